#pragma once
#include "base/records/alliance.h"
#include "state/ctrl.h"

/// What the player's allies know of his work, and whom he has helped.
struct AllianceHelp {
    static constexpr std::string_view name = "allianceHelp";

    /// One member's call for help.
    struct Call {
        Uid lord = 0;
        int64_t queue = 0;  // its type
        int64_t at = 0;     // when he asked
        bool operator==(const Call&) const = default;
        KEPT(lord, queue, at)
    };
    engine::Value asked;        // by type of queue: what his own works on
    std::vector<Call> helped;   // that may still run
    std::vector<Call> further;  // that a cheat has added
    KEPT(asked, helped, further)
};

/// Help among allies: each member once takes some time off the work of another.
class allianceHelp : public Ctrl {
public:
    /// All work that may still be helped with: the others' first, then the player's own.
    std::vector<HelpRequest> getHelpList() const;
    /// Somebody waits for the player's help.
    bool getIsCanHelp() const;
    int64_t getOpenCalls() const;  // how many do
    /// Each answers with MESSAGE_ALLIACNE_GET_ALLIANCE_HELP_LIST_SUCCESS.
    void reqAllianceHelpData();
    void reqHelpOne(Uid uid, int64_t queueType);
    void reqHelpAll();

    /// Work of his own that nobody was asked to help with yet.
    bool getCanBeHelped(int64_t queueType) const;
    /// Allies help one after the other: MESSAGE_ITEM_SPEED_UP_BACK for each. `about` tells them what the queue works on.
    void reqAllianceHelp(int64_t queueType, const engine::Value& about = {});
};
