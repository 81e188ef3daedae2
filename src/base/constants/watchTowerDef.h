/*
 * Kinds and states for the watch tower's reports, and the rule for which details of a march a
 * tower shows. The table pairs each detail with the lowest level that reveals it; one function
 * looks that level up and the other compares it with the tower's.
 */
#pragma once
#include <limits>

// clang-format off
// What the watch tower reports of marches against the player and for him.

namespace gIntelligenceType {
inline constexpr int reinforcementSent = 1, resourceHelp = 2, scouts = 3, attack = 4, mass = 5, escortAssist = 6;
}
namespace gDataType { inline constexpr int march = 1, resource = 2; }
namespace gAttackStatus { inline constexpr int assembled = 1, march = 2, attack = 3, treasure = 4; }
/// What is scouted or attacked.
namespace gScoutsType { inline constexpr int castle = 1, collect = 2, stationed = 3, treasure = 4, allianceBuild = 5; }
namespace gAttackType = gScoutsType;
namespace gWatchTowerDataOptType { inline constexpr int add = 1, remove = 2, update = 3; }
namespace gClientStyleType { inline constexpr int normal = 1, romanSoul = 2; }

/// Details of a march, and the tower's level that reveals each.
namespace gWatchTowerAuthType {
inline constexpr int
    target = 2001,    targetPos = 2002,   reciveTime = 2003,     totalArmy = 2004,  allLordLevel = 2005,
    armyType = 2006,  detailArmy = 2007,  tech = 2008,           skill = 2009,      heroNum = 2010,
    heroType = 2011,  heroAll = 2012,     godArms_march = 2013;
}
struct WatchTowerDetail {
    int level, detail;
};
// Sorted by level, not by detail: tech is 2008 but comes only at 26, after heroType, 2011, at 19.
inline constexpr WatchTowerDetail gWatchTowerSetting[] = {
    {1, gWatchTowerAuthType::target},       {3, gWatchTowerAuthType::targetPos},     {5, gWatchTowerAuthType::reciveTime},
    {7, gWatchTowerAuthType::totalArmy},    {9, gWatchTowerAuthType::allLordLevel},  {11, gWatchTowerAuthType::armyType},
    {13, gWatchTowerAuthType::detailArmy},  {15, gWatchTowerAuthType::heroNum},      {17, gWatchTowerAuthType::godArms_march},
    {19, gWatchTowerAuthType::heroType},    {26, gWatchTowerAuthType::tech},         {27, gWatchTowerAuthType::heroAll},
    {29, gWatchTowerAuthType::skill},
};
// A detail without a row gets the greatest int, a level no real tower reaches, so it stays hidden.
constexpr int watchTowerLevelFor(int detail) {
    for (auto& row : gWatchTowerSetting) {
        if (row.detail == detail) return row.level;
    }
    return std::numeric_limits<int>::max();
}
// The level itself is enough: a tower of level 9 shows allLordLevel, but armyType needs 11.
constexpr bool watchTowerReveals(int towerLevel, int detail) { return watchTowerLevelFor(detail) <= towerLevel; }
// clang-format on
