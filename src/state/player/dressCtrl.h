#pragma once
#include "state/ctrl.h"
#include "state/player/dresses.h"

/// What the player wears.
class dressCtrl : public Ctrl {
public:
    int64_t getCurDressID(std::string_view kind) const { return dressOf(realm(), realm().uid(), kind); }  // gDressType; 0: nothing
};
