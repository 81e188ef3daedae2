#pragma once
#include "screens/worldMap/marchLists/allianceWarCard.h"

/// What the player is in a rally, and what he may do about it. Both the rally's card and links in chats go by it.
struct RallyRole {
    MarchSides sides;
    int viewType = 0;  // gAWarViewMemberType: he leads it (ATTACKER), is its goal (DEFENDER), may reinforce that (ALLY), or NONE
    std::vector<PlayerCard> attackers, defenders;
    int64_t massNum = 0;          // soldiers on his alliance's side, without the first march
    int64_t maxCount = 0;         // for so many more there is room
    bool showPlus = true;         // there is some
    bool showClose = false;       // he leads it while it gathers, or is attacked
    bool hasMyArmy = false;       // he takes part
    bool isShowHeroPlus = false;  // there is a place for one more march

    /// The troops' lords of his alliance; nobody when it has no part in it.
    const std::vector<PlayerCard>& members() const;
};
RallyRole rallyRoleOf(const QueueRoot& root, const March& rally);

/// For screens that are opened by name. Without an indexID the alliance's first rally, or else an example.
struct RallyLine {
    int64_t indexID = 0;
    March leader;
};
std::optional<RallyLine> rallyToOpen(int64_t indexID);
