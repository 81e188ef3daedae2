#pragma once
#include <optional>
#include <span>
#include <string>

#include "base/constants/buildDef.h"

struct Vip;
namespace cityltCtrl {
struct Quality;
}

// What screens ask about the player again and again.

/// The level of the highest building of that kind (BUILDID).
int VeskDGetBuildLv(int64_t bid = BUILDID::CASTLE);
int VeskDGetBuildStarLv(int64_t bid = BUILDID::CASTLE);                              // its stars
cityltCtrl::Quality VeskDGetBuildQuality(int64_t bid = BUILDID::STAR_BRAVE_STATUE);  // what its stars are shown as
int VeskDGetCastleLv();                                                              // of the castle itself
/// One for every ten levels from 40 on.
int VeskDGetCastleWarLv();

struct CastleModel {
    int model;
    bool isSkin;
    bool operator==(const CastleModel&) const = default;
};
/// How the castle looks, as it is dressed or would be in `dress`: a BUILD_CASTLE_MODEL, and whether that is a skin.
CastleModel VeskDGetCastleModel(std::optional<int64_t> dress = {});

int VeskDGetLordLv();  // of the player himself
Vip VeskDGetVipLv();   // the level counts only while it is active

int VeskDGetKingdomLv();  // it limits the stars of buildings
/// The id of a kingdom that nobody knows.
std::string VeskDGetKingdomName(int64_t kid);
bool VeskDIsSelfKing();  // he rules his kingdom
/// Whether the map shows his own kingdom; true before it showed any.
bool VeskDIsLookMyKingdom();
/// Whether he came from the king's own screens.
bool VeskDClickFromKingManager();
/// Fetches the report of a battle; `needView` also opens it.
void VeskDRequestMailReport(int64_t mailId, bool needView = false);

/// The kind of an id (gIDType); nothing for an unknown one.
std::optional<int> JudgeItemType(int64_t itemId);

/// One of FACTION_TYPE: how castle and troops look.
int VeskDGetFactionType();

/// Day, dusk, night or dawn (gDay), where the player is.
int VeskDGetDayPeriod();

/// What something asks of the player before it opens.
struct Condition {
    int condKey = 0;          // gConditionType; what is none asks nothing
    int64_t condValue = 0;    // the level, or which privilege
    int64_t targetValue = 0;  // how much of the privilege
    bool operator==(const Condition&) const = default;
};
namespace serviceFunctions {
/// The first that is not met. A privilege decides alone: who has it needs nothing of what follows.
std::optional<Condition> checkCondtion(std::span<const Condition> conditions);
}  // namespace serviceFunctions
