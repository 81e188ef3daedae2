#pragma once
#include "state/ctrl.h"

/// The live room.
class djCtrl : public Ctrl {
public:
    bool isListen = false;  // the player hears it
};
