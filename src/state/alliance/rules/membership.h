#pragma once
#include "state/alliance/rules/engagements.h"
#include "state/kingdom/alliances.h"

// What members do with each other, and every way out of an alliance.

/// By one, from the rank in which the officer saw him.
ErrCode promoteMember(Realm& realm, Uid officer, Uid member, int from);
ErrCode demoteMember(Realm& realm, Uid officer, Uid member, int from);
/// The ways are gAPermission's QUIT and DISMISS, and with a `member` EXPEL_MEMBER, DEMISE and REPLACE_LEADER, whatever gold he has.
Refusal whyNoWayOut(const Realm& realm, Uid lord, int way, Uid member = 0);
ErrCode handOverAlliance(Realm& realm, Uid leader, Uid member);
ErrCode replaceLeader(Realm& realm, Uid member, Uid leader);
/// To that tile, or near the officer's city.
ErrCode inviteToMove(Realm& realm, Uid officer, Uid member, std::optional<Tile> tile);

ErrCode quitAlliance(Realm& realm, Uid lord);
ErrCode expelMember(Realm& realm, Uid officer, Uid member);
ErrCode disbandAlliance(Realm& realm, Uid leader);
