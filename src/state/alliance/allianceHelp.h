#pragma once
#include "state/ctrl.h"

/// What the player's allies know of his work, and when he last helped with theirs. Some of them always build something.
struct AllianceHelp {
    static constexpr std::string_view name = "allianceHelp";
    engine::Value asked;  // by type of queue: what it works on
    int64_t helpedAt = 0;
    KEPT(asked, helpedAt)
};

/// Help among allies: each one takes some time off the work of another.
class allianceHelp : public Ctrl {
public:
    /// Somebody waits for the player's help.
    bool getIsCanHelp() const;
    void reqHelpAll();

    /// Work of his own that nobody was asked to help with yet.
    bool getCanBeHelped(int64_t queueType) const;
    /// Allies help one after the other: MESSAGE_ITEM_SPEED_UP_BACK for each. `about` tells them what the queue works on.
    void reqAllianceHelp(int64_t queueType, const engine::Value& about = {});
};
