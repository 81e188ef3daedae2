#pragma once
#include <optional>
#include <string_view>

#include "base/constants/romeActivityDef.h"
#include "state/ctrl.h"

/// The Romans' attack on the alliance. MESSAGE_SERVER_EVENTCENTER_ROMANSOUL_EVENTREFRESH tells of each bout.
class romeActivityCtrl : public Ctrl {
public:
    int getActivityState() const;  // gRomeActivityState
    int getState() const;          // of the player's alliance: gAllianceRomeActivityState
    int getTimes() const;          // the bout that runs, from 1 on
    bool isOpenAllianceRomeActivity() const { return getState() == gAllianceRomeActivityState::RUNNING; }

    /// Server time at which it ends, or begins again. None: nobody knows.
    std::optional<int64_t> queryQueue() const;
    /// ROME_ACTIVITY_ATTACK_KEY: that of the next attack. None after the last.
    std::optional<int64_t> queryQueue(std::string_view key) const;
};
