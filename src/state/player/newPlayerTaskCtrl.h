#pragma once
#include "state/ctrl.h"

/// The tasks of a new player. None is open.
class newPlayerTaskCtrl : public Ctrl {
public:
    int64_t getCurChapterID() const { return 0; }
    bool isTaskFinish(int64_t) const { return true; }
};
