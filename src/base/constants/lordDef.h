#pragma once
#include <cstdint>

#include "base/constants/edition.h"

// clang-format off

// The player's lord: skills, rankings, searches, titles.

/// Skill trees by name, as numbers, and what a tree's page shows.
namespace LORD_ATTR { inline constexpr TextValue Auxiliary = "auxiliary", Develop = "develop", Battle = "battle"; }
namespace gLordSkillType { inline constexpr int BATTLE = 1, DEVELOP = 2, AUXILIARY = 3; }
namespace lordSkillDefine { inline constexpr int skillNone = 0, skillDes = 1, skillActive = 2, skillTree = 3; }
/// Skills that the client knows by itself.
namespace lordSkillIDDefine {
inline constexpr int
    backAtonce = 11011,  rescue = 11028,       gmobilization = 11029,  skill_11042 = 11042,   duel = 11055,
    siegeLore = 11056,   killBarrier = 11057,  harvest = 12008,        crazycollect = 12022,  collectprotect = 12023,
    transres = 12042,    trapAction = 13020,   fullHP = 13021,         fastmarch = 13022,     steal = 13040;
}

namespace lordRankingsDef {
inline constexpr int
    alliancePower = 1,        allianceKill = 2,  lordPower = 3,              lordKill = 4,                lordCastle = 5,
    lordLevel = 6,            htStage = 7,       htLike = 8,                 achieveDoneRatio = 9,        flowerNum = 10,
    militaryRank = 11,        kingWarRank = 12,  allianceTerrScore = 13,     newTrialTimeRank = 14,       allianceLegionPower = 16,
    lordCastleStarLamp = 17,  partyRank = 101,   alibabaTreasureRank = 102,  eidTycoonGlobalStage = 103;
}

/// What a lord is looked for.
namespace lordSearchType { inline constexpr int PIGEON = 1, OFFICIAL_APPOINT = 2, ALLIANCE = 3, ALLIANCE_MEMBER = 4; }
/// Where, or which alliance.
namespace gSearchStyle {
inline constexpr int
    LORD_KINGDOM = 1,  LORD_ALL_WORLD = 2,  ALLIANCE_KINGDOM = 3,  ALLIANCE_WORLD = 4,  LORD_ALL_JOIN = 5,  LORD_ALL_JOIN_ATLANTIS = 6;
}

/// How a value of the lord's page is written, and whether a colon follows its name.
namespace gLordInfoValueType {
inline constexpr int
    percentage = 1,             oppoPercentage = 2,  numberThousands = 3,  oppoNumberThousands = 4,
    symbolNumberThousands = 5,  toString = 6,        arenaType = 7;
}
namespace gLordInfoNameType { inline constexpr int haveColon = 1, notHaveColon = 2; }

/// Offices that a lord shows beside his name. Of several the one of the greatest weight shows.
namespace gShowOfficialType { inline constexpr int KING = 1, HEGEMON = 2, LEGEND = 3, ATLANTIS = 4, NEBULA = 5, NEBULA2 = 6, KINGSTAR = 7; }
namespace gShowOfficialRank { inline constexpr int BIG = 1, BAD = 2, SMALL = 3; }
int gShowOfficialTypeWeight(int type, int rank);
// clang-format on
