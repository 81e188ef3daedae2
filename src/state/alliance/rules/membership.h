#pragma once
#include "state/kingdom/alliances.h"

// What members do with each other, and every way out of an alliance.

ErrCode promoteMember(Realm& realm, Uid officer, Uid member);
ErrCode demoteMember(Realm& realm, Uid officer, Uid member);
ErrCode handOverAlliance(Realm& realm, Uid leader, Uid member);
ErrCode whyNotReplace(const Realm& realm, Uid member, Uid leader);  // whatever gold he has
ErrCode replaceLeader(Realm& realm, Uid member, Uid leader);
/// To that tile, or near the officer's city.
ErrCode inviteToMove(Realm& realm, Uid officer, Uid member, std::optional<Tile> tile);

ErrCode quitAlliance(Realm& realm, Uid lord);
ErrCode expelMember(Realm& realm, Uid officer, Uid member);
ErrCode disbandAlliance(Realm& realm, Uid leader);

/// What keeps a lord in his alliance and his place for now, so that he can neither quit, be expelled, dismiss it nor follow an
/// invitation to move; or only from some `steps`:
///
///     const LeavingBar rally([](const Realm& realm, Uid lord) { return leadsRally(realm, lord) ? rallyErrors::underWay : ErrCode{}; });
struct LeavingBar {
    enum Step { quits = 1, isExpelled = 2, dismisses = 4, changesLeader = 8, moves = 16 };
    explicit LeavingBar(ErrCode (*check)(const Realm& realm, Uid lord), int steps = quits | isExpelled | dismisses | moves);
};
