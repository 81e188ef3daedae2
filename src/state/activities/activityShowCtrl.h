#pragma once
#include <optional>

#include "app/constdef/activityDef.h"
#include "state/ctrl.h"

/// The timetable of activities. None runs.
class activityShowCtrl : public Ctrl {
public:
    int getStateByID(int64_t) const { return gActivityState::CLOSE; }
    bool isActivityOpen(int64_t id) const { return getStateByID(id) == gActivityState::OPEN; }
};
