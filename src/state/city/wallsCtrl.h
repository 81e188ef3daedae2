#pragma once
#include "base/records/city.h"
#include "state/ctrl.h"

/// The city's wall. MESSAGE_WALLS_NOTIFY_UPDATE tells of every change, after a request MESSAGE_WALLS_NOTIFY_SUCCESS too.
class wallsCtrl : public Ctrl {
public:
    int64_t getMaxDefence() const { return wall().maxDefence; }
    int64_t getCurDefence() const { return wall().defence; }
    int64_t getBurningTime() const { return wall().burningTime; }  // s; 0: no fire
    /// Puts the fire out, for gold.
    void wallsFire();
    /// Gives some points, and can't be done again for half an hour.
    void addDefence();

private:
    Wall wall() const;
};
