/*
 * Names the numbers that describe the world map, from the kinds of kingdoms and objects to marches
 * and messages. They are plain ints whose lists overlap, so a number has a meaning only within its
 * own namespace, and the compiler does not notice a mix-up. Where the editions disagree about a
 * number, the name is an EditionValue. Ids of kingdoms go through KingdomRange, which tests a
 * single range, or through kingdomClassOf, which turns an id into a kind; gBossType2LimitType does
 * the like for bosses that share limits.
 */
#pragma once
#include "base/constants/edition.h"

// clang-format off

// The world map: kinds of maps, what stands on them, marches, and the changes that the server reports.

// --- Maps

/// Kind of a kingdom's map. Two kinds have two names.
namespace gKingdomClassType {
// ruins and remains are both 4, devilValley and newTrial both 5. The names of such a pair compare
// equal, so a switch cannot have a case for each of them. The kinds do not follow the order of the
// ids either: pyramid is 2 and starts at 50000, legendLord is 3 and starts at 9998.
inline constexpr int
    normal = 1,       pyramid = 2,   legendLord = 3,  ruins = 4,     remains = 4,
    devilValley = 5,  newTrial = 5,  radiance = 6,    atlantis = 7,  nebula = 8;
}

/// The ids of kingdoms by kind of map. Whatever is no GAME is a war's.
struct KingdomRange {
    // Included, and the same in both editions. kingdomClassOf looks at this bound alone, so moving
    // it also moves the point where the kind below gives way to this one.
    int START;
    // A smaller end leaves ids free before the next range: RUINS ends at 29999 in yul and at 15000
    // in wib, while DEVIL_VALLEY starts at 30000 in both.
    EditionValue END;       // included
    // One end for both editions: NEBULA{90000, 99999} hands 99999 on twice.
    constexpr KingdomRange(int start, int end) : KingdomRange(start, end, end) {}
    // The end for yul comes first. Both are ints, so ends given in the wrong order still compile.
    constexpr KingdomRange(int start, int endInYul, int endInWib) : START(start), END{endInYul, endInWib} {}
    // The edition's end is fetched at each call, and the id is compared in 64 bits, so a large one
    // is not cut down first. This is stricter than kingdomClassOf: with the wib end of 15000 the
    // id 17000 is not in RUINS, yet its kind is ruins.
    bool contains(int64_t kingdomId) const { return START <= kingdomId && kingdomId <= END.get(); }
};
namespace GAME_KINGDOM_ID_ASSIGN {
// The ranges rise and do not overlap, so an id lies in one of them at most. Ids below 1 or above
// 99999 lie in none, though kingdomClassOf still calls the former normal and the latter nebula. A
// new war's range also needs a row in the table of kingdomClassOf, placed so that the starts there
// keep descending.
inline constexpr KingdomRange
    GAME{1, 9997},
    LEGEND{9998, 9999},
    RUINS{10000, 29999, 15000},
    DEVIL_VALLEY{30000, 49999, 35000},
    PYRAMID{50000, 69999, 55000},
    RADIANCE{70000, 79999, 75000},
    ATLANTIS{80000, 89999, 85000},
    NEBULA{90000, 99999};
}
/// The gKingdomClassType of a kingdom. Ids that an edition leaves free after a war's count as that war's.
int kingdomClassOf(int64_t kingdomId);

/// Where the player fights.
namespace gPlayerBattleGround {
// Numbered apart from gKingdomClassType: PYRAMID is 3 here and 2 there, RADIANCE 9 and 6. Three
// names here begin with LEGEND where that list has one legendLord, so a kind of map does not
// settle the battleground.
inline constexpr int
    CUR_KINGDOM = 1,         CONQUEST_WAR_ENEMY_KINGDOM = 2,  PYRAMID = 3,   LEGEND_LORD = 4,  RUINS = 5,    DEVIL_VALLEY = 6,
    LEGEND_LORD_GROUND = 7,  LEGEND_HEGEMON_GROUND = 8,       RADIANCE = 9,  ATLANTIS = 10,    NEBULA = 11;
}
/// How a city comes to another kingdom.
namespace CHANGE_KINGDOM_MOVECITY_TYPE {
// The numbers 3 and 4 have no name here, so these values are no unbroken run to count or loop
// over.
inline constexpr int NEW_PLAYER = 1, KINGDOM_WAR = 2, MOVE_OTHER_KINGDOM_ACTIVITY = 5, MIGRATE = 6;
}
namespace gMapTranferToOtherKindomState { inline constexpr int start = 1, finish = 2; }

// --- What stands on a map

namespace gMapObjTypeDef {
// The run has holes at 2, 3, 11 and 26. The first three are named only in gWorldTypeServerDef, as
// rivers, stone and ref; 26 depends on the edition and follows below.
inline constexpr int
    mapTypePlain = 1,               mapObjTypePlayer = 4,              mapObjTypeResource = 5,           mapObjTypeNpc = 6,
    mapObjTypeRelics = 7,           mapObjTypeCampsite = 8,            mapObjTypeCastale = 9,            mapObjTypeBattery = 10,
    mapObjTypeTreasure = 12,        mapObjTypeChest = 13,              mapObjTypeSuperResource = 14,     mapObjTypeBoss = 15,
    mapObjTypeEscort = 16,          mapObjTypeBattlefieldSite = 17,    mapObjTypeFortress = 18,          mapObjTypeAllianceBuild = 19,
    mapTypeTreasureBowl = 20,       mapObjTypeKingdomLevelBuild = 21,  mapObjTypeLegendLord = 22,        mapTypeHeroBattleBoss1 = 23,
    mapTypeHeroBattleBoss2 = 24,    mapObjTypeRemainsWar = 25,         mapObjNewTrialCity = 27,          mapObjSeaMonsterInvade = 28,
    mapTypeWrathBeast = 29,         mapTypeEndlessTrialsPortal = 30,   mapTypeATBuilding = 31,           mapTypeWerewolf = 32,
    mapTypeFireTreasure = 33,       mapTypeWarTreasure = 34,           mapTypeFortyThieves = 35,         mapTypeRadianceWarPalace = 36,
    mapTypeRadianceWarGate = 37,    mapTypeRadianceWarBeacon = 38,     mapTypeRadianceWarResource = 39,  mapTypeSemluk = 40,
    mapTypePyramidGloryBuild = 41,  mapType20Campfire = 42,            mapTypeLostRuins = 43,            mapTypeHuntFair = 44,
    mapTypeIceSnowWonder = 45,      mapTypeWindTower = 46,             mapTypeRamadanFeast = 47,         mapTypeAtlantisWarBuilding = 48,
    mapTypeAtlantisWarBoss = 49,    mapTypeMine = 50,                  stronghold = 51,                  wastelandBoss = 52,
    mapTypeSnowWolfLost = 53,       starTreasure = 54,                 nebulaWarBuilding = 55,           nebulaNpc = 56,
    nebulaWarMine = 57;
// The number 26 is a different object in each edition: a monster fiesta in yul, a Christmas tree
// in wib. It has to be compared through the edition's value, as the bare number fits both.
inline constexpr EditionValue mapTypeMonsterFiesta{.yul = 26}, mapObjTypeChristmasTree{.wib = 26};
}
/// An alliance's territory, as the player sees it.
namespace gMapAllianceRelationType { inline constexpr int ALLY = 1, FRIENDLY = 2, ENEMY = 3, SELF = 4, NORMAL = 5; }
namespace gMapObjStateTypeDef {
inline constexpr int gMapObjStateTypeFree = 1, gMapObjStateTypeFighting = 2, gMapObjStateTypeHurtDie = 3, gMapObjStateTypeWorking = 4;
}
/// Who holds a resource point.
namespace gWorldResourceMapPlayerType { inline constexpr int youSelf = 1, leader = 2, other = 3; }
namespace gMapResourceLvBgColorDef { inline constexpr int lvBgColorNormal = 1, lvBgColorSilver = 2, lvBgColorGold = 3; }
namespace gMapNpcFaceTypeDef { inline constexpr int monsterFaceType_LeftBottom = 1, monsterFaceType_RightBottom = 2; }
namespace gRelicsExploreResultType {
inline constexpr int inTrap = 1, findFood = 2, findWood = 3, killGuard = 4, killGuardFail = 5, findMaterial = 6, findSteel = 7;
}

// Kinds within a kind.
namespace gWorldTypeDef {
// There is no gold here, so each resource is one lower than in gMapResourceTypeDef: iron is 3 here
// and 4 there.
inline constexpr int subMapTypeMineFood = 1, subMapTypeMineWood = 2, subMapTypeMineIron = 3, subMapTypeMineMithril = 4;
}
namespace gMapResourceTypeDef {
// Gold takes 1 and shifts the others: food is 2 here, but 1 for mines and for an alliance's
// resource points. The kind of the object must be known before its kind within the kind is read.
inline constexpr int
    subMapObjTypeResGold = 1,  subMapObjTypeResFood = 2,     subMapObjTypeResWood = 3,
    subMapObjTypeResIron = 4,  subMapObjTypeResMithril = 5;
}
namespace gMapAllianceResourceTypeDef {
// Crystal is 5 here, where ordinary resource points have mithril. In the server's list crystal is
// 6 for resource points and 5 for rich ones.
inline constexpr int
    subMapObjTypeResFood = 1,     subMapObjTypeResWood = 2,     subMapObjTypeResIron = 3,
    subMapObjTypeResMithril = 4,  subMapObjTypeResCrystal = 5;
}
namespace gMapBattlefieldSiteTypeDef {
// The first nine match the server's subMapTypeAW names number for number, from the great pyramid
// to the battery. The bell tower and the armory have no name in that list.
inline constexpr int
    subMapObjTypeBigPyramid = 1,  subMapObjTypeSmallPyramid = 2,   subMapObjTypeSuplly = 3,  subMapObjTypeTransport = 4,
    subMapObjTypeBlessTower = 5,  subMapObjTypeMedicalCenter = 6,  subMapObjTypeStage = 7,   subMapObjTypeRelic = 8,
    subMapObjTypeBattery = 9,     subMapTypeAWBellTower = 10,      subMapTypeAWArmory = 11;
}
namespace gMapAllianceBuildType {
// The number 7 is left out here and in the server's list alike, so the highest number, 9, is not
// the count of the buildings. An array indexed by these values needs ten places.
inline constexpr int
    subTypeAlliancePalace = 1,          subTypeAllianceFort = 2,  subTypeAllianceWarHall = 3,  subTypeAllianceShelter = 4,
    subTypeAllianceKnowledgeTower = 5,  subTypeAllianceFlag = 6,  subTypeAllianceAltar = 8,    subTypeAlliancePriPalace = 9;
}
namespace gMapNewTrialBuildType { inline constexpr int subMapTypeDVWCastle = 1, subMapTypeDVWBattery = 2; }

/// The server's own kinds, several sets in one. Those of objects are numbered as above up to 46, some under another name.
namespace gWorldTypeServerDef {
// Names from different sets share numbers: 1 is mapSettingResource, mapAllRefreshHour and
// mapTypePlain, and 22 is both mapObjResource and mapTypeLegendLordWarBuilding. A value may be
// compared only with names of its own set. Among objects, 47 is mapTypeSnowWolfLost here but
// mapTypeRamadanFeast in gMapObjTypeDef, which has the snow wolf at 53. 26 is a plain int here and
// takes no account of the edition.
inline constexpr int
    mapObjPlayer = 21,                  mapObjResource = 22,              mapObjNpc = 23,
    mapObjRelics = 24,                  mapSettingResource = 1,           mapSettingNpc = 2,
    mapSettingRelics = 3,               mapAllRefreshHour = 1,            mapTypeNone = 0,
    mapTypePlain = 1,                   mapTypeRivers = 2,                mapTypeStone = 3,
    mapTypePlayer = 4,                  mapTypeResource = 5,              mapTypeNpc = 6,
    mapTypeRelics = 7,                  mapTypeCamp = 8,                  mapTypeCastle = 9,
    mapTypeBattery = 10,                mapTypeRef = 11,                  mapTypeTreasure = 12,
    mapTypeChest = 13,                  mapTypeSuperResource = 14,        mapTypeBoss = 15,
    mapTypeEscort = 16,                 mapTypeAllianceWarBuilding = 17,  mapTypeKingWarBuilding = 18,
    mapTypeAllianceBuild = 19,          mapTypeTreasureBowl = 20,         mapTypeKingdomLevelBuild = 21,
    mapTypeLegendLordWarBuilding = 22,  mapTypeHeroBattleBoss1 = 23,      mapTypeHeroBattleBoss2 = 24,
    mapTypeRuinsWarBuilding = 25,       mapTypeMonsterFiesta = 26,        mapTypeDevilValleyWarBuilding = 27,
    mapTypeSeaMonsterInvade = 28,       mapTypeWrathBeast = 29,           mapTypeEndlessTrialsPortal = 30,
    mapTypeATBuilding = 31,             mapTypeWerewolf = 32,             mapTypeFireTreasure = 33,
    mapTypeWarTreasure = 34,            mapTypeFortyThieves = 35,         mapTypeRadianceWarPalace = 36,
    mapTypeRadianceWarGate = 37,        mapTypeRadianceWarBeacon = 38,    mapTypeRadianceWarResource = 39,
    mapTypeSemruk = 40,                 mapTypePyramidGloryBuild = 41,    mapType20Campfire = 42,
    mapTypeLostRuins = 43,              mapTypeHuntFair = 44,             mapTypeIceSnowWonder = 45,
    mapTypeWindTower = 46,              mapTypeSnowWolfLost = 47,         mapTypeAtlantisWarBuilding = 48,
    nebulaWarBuilding = 55;
// Kinds within a kind: a war's treasure, resource points, rich resource points,
inline constexpr int
    subMapTypeWarTreasureDrum = 1,  subMapTypeWarTreasureMedicine = 2,  subMapTypeResGold = 1,       subMapTypeResFood = 2,
    subMapTypeResWood = 3,          subMapTypeResIron = 4,              subMapTypeResMithril = 5,    subMapTypeResCrystal = 6,
    subMapTypeSuperResFood = 1,     subMapTypeSuperResWood = 2,         subMapTypeSuperResIron = 3,  subMapTypeSuperResMithril = 4,
    subMapTypeSuperResCrystal = 5;
// places of the alliance war and the kingdom war,
inline constexpr int
    subMapTypeAWGreatPyramid = 1,  subMapTypeAWSmallPyramid = 2,  subMapTypeAWSupplyPoint = 3,  subMapTypeAWTransPoint = 4,
    subMapTypeAWBlessedTower = 5,  subMapTypeAWMedicalHall = 6,   subMapTypeAWStation = 7,      subMapTypeAWRelic = 8,
    subMapTypeAWBattery = 9,       subMapTypeKWFort = 3;
// an alliance's buildings, a statue, buildings of the new trial,
inline constexpr int
    subTypeAlliancePalace = 1,          subTypeAllianceFort = 2,  subTypeAllianceWarHall = 3,  subTypeAllianceShelter = 4,
    subTypeAllianceKnowledgeTower = 5,  subTypeAllianceFlag = 6,  subTypeAllianceAltar = 8,    subTypeAlliancePriPalace = 9,
    subMapTypeLLWMainStatue = 1,        subMapTypeDVWCastle = 1,  subMapTypeDVWBattery = 2;
// resources of the radiance war, buildings of the Atlantis war and the nebula war.
inline constexpr int
    subMapTypeRadianceWarResMedalWorkshop = 1,  subMapTypeRadianceWarResAdvMedalWorkshop = 2,  subMapTypeRadianceWarResRadiantQuarry = 3,
    subMapTypeRadianceWarResAstralRuins = 4,    subMapTypeRadianceWarResAmberMine = 5,         subMapTypeRadianceWarResAstralMine = 6,
    subMapTypeAtlantisWarPalace = 1,            subMapTypeAtlantisWarFort = 2,                 subMapTypeAtlantisWarBattery = 3,
    subTypeNebulaWarPalace = 1,                 subTypeNebulaWarFort = 2,                      subTypeNebulaWarCamp = 3,
    subTypeNebulaWarTower = 4;
}

/// Width of an object, in tiles.
inline constexpr int gCitySize = 2, gRelicsSize = 2, gCastleSize = 3, gBatterySize = 2, gRefSize = 1, gMapObjDefaultSize = 1;

namespace gBossType {
// The eight bosses of the endless trial must stay one run, 15 to 22, because gBossType2LimitType
// tests them as a range. A ninth numbered after 37 would get limits of its own. The numbers 10 and
// 11 have no name.
inline constexpr int
    boss = 1,                manuPlaceBoss = 2,       manuPlaceSheep = 3,      heroBattleBoss1 = 4,     heroBattleBoss2 = 5,
    christmasTree1 = 6,      christmasTree2 = 7,      christmasTree3 = 8,      christmasTree4 = 9,      seaInvadeBoss = 12,
    wrathBeastDrqsc = 13,    wrathBeastDrq = 14,      endlessTrialBoss1 = 15,  endlessTrialBoss2 = 16,  endlessTrialBoss3 = 17,
    endlessTrialBoss4 = 18,  endlessTrialBoss5 = 19,  endlessTrialBoss6 = 20,  endlessTrialBoss7 = 21,  endlessTrialBoss8 = 22,
    werewolf = 23,           ruinsWarMyBoss = 24,     ruinsWarZjssgBoss = 25,  ruinsWarBxmsBoss = 26,   ruinsWarMmjxBoss = 27,
    lostRuinsBoss = 28,      huntFairBoss = 29,       windTowerBoss = 30,      seaInvadeBoss2 = 31,     atlantisWarWlyn = 32,
    atlantisWarSd = 33,      baboonBoss = 34,         wastelandBoss = 35,      snowWolfLostBoss = 36,   mirajBoss = 37;
}
/// The boss whose limits of attacks and rewards a boss shares.
constexpr int gBossType2LimitType(int boss) {
    using namespace gBossType;
    // Placed sheep count together with placed bosses: 3 gives 2.
    if (boss == manuPlaceSheep) return manuPlaceBoss;
    // Both hero battle bosses use the first one's limits: 5 gives 4.
    if (boss == heroBattleBoss2) return heroBattleBoss1;
    // All eight fall under the first: 18 gives 15. The first itself is left to the last line,
    // which returns it unchanged.
    if (endlessTrialBoss2 <= boss && boss <= endlessTrialBoss8) return endlessTrialBoss1;
    // Any other boss, or an unknown number, has limits of its own: christmasTree2 stays 7, and
    // seaInvadeBoss2 stays 31 rather than joining seaInvadeBoss at 12. A result put in again comes
    // back the same, so folding twice does no harm.
    return boss;
}
inline constexpr int gMaxNpcLevel = 40;         // of ordinary monsters

/// Bookmarks.
namespace gCollectType { inline constexpr int favorite = 1, friends = 2, enemy = 3, alliance = 4; }

// --- The war for the kingdom

namespace gKingdomWarStatusType { inline constexpr int close = 1, inWar = 2, rule = 3; }
/// The player's part in it.
namespace gKingStatus { inline constexpr int none = 1, notKing = 2, proxy = 3, king = 4; }
namespace gKingOfficialType { inline constexpr int king = 1; }
/// The batteries, by place.
namespace gKWBattery { inline constexpr int NORTH = 11, WEST = 12, SOUTH = 13, EAST = 14; }
// Lies clear of the batteries in gKWBattery, which are 11 to 14.
inline constexpr int gPlaceId = 1;              // the castle
/// Lines of a place's log.
namespace gPlaceLogType {
// The rallied form of an entry is the plain one plus 3: occupy 1 and massOccupy 4, attackOccupy 2
// and massAttackOccupy 5, defendOccupy 3 and massDefendOccupy 6.
inline constexpr int
    occupy = 1,            attackOccupy = 2,      defendOccupy = 3,  massOccupy = 4,
    massAttackOccupy = 5,  massDefendOccupy = 6,  help = 7,          ownFortCmdPost = 8;
}
inline constexpr int gPlaceLogNum4Client = 20;
// That is 8 hours to win and one day between changes of the rate.
inline constexpr int gKingdomWarWinTime = 28800, gChangeResourceRateCD = 86400;     // seconds
namespace gAllianceWarCampType { inline constexpr int red = 1, blue = 2; }

// --- Marches

/// The server's kinds. A rally is its leader's march; those of its members are slaves.
namespace gMapMoveLineServerType {
// Rallies are spread over several numbers, among them 9, 21, 29, 30, 36, 38 and 48, so a test for
// moveLineTypeMass alone misses those against bosses, beasts and buildings. The numbers 25, 26 and
// 31 to 33 have no name. The last two names lack the usual prefix, and a search for moveLineType
// does not find them.
inline constexpr int
    moveLineTypeKillNpc = 1,              moveLineTypeAttackLord = 2,                moveLineTypeScout = 3,
    moveLineTypeCollResource = 4,         moveLineTypeRelicsExplore = 5,             moveLineTypeToCamp = 6,
    moveLineTypeResourceHelp = 7,         moveLineTypeArmyHelp = 8,                  moveLineTypeMass = 9,
    moveLineTypeReturn = 10,              moveLineTypeAttackCamp = 11,               moveLineTypeAttackResource = 12,
    moveLineTypeMassSlave = 13,           moveLineTypeOccupyMass = 14,               moveLineTypeOccupy = 15,
    moveLineTypeNpcAttack = 16,           moveLineTypeDigTreasure = 17,              moveLineTypeAttackTreasure = 18,
    moveLineTypeChest = 19,               moveLineTypeSuperResource = 20,            moveLineTypeMassBoss = 21,
    moveLineTypeEscort = 22,              moveLineTypeEscortAssist = 23,             moveLineTypeEscortRob = 24,
    moveLineTypeGuardAllianceBuild = 27,  moveLineTypeAttackAllianceBuild = 28,      moveLineTypeMassAllianceBuild = 29,
    moveLineTypeMassABeast = 30,          moveLineTypeTree = 34,                     moveLineTypeKillWBeast = 35,
    moveLineTypeMassWBeast = 36,          moveLineTypeATBuilding = 37,               moveLineTypeMassATBuilding = 38,
    moveLineTypeCollTorchMine = 39,       moveLineTypeAtkTorchMine = 40,             moveLineTypeCollWarTreasure = 41,
    moveLineTypeAttackWarTreasure = 42,   moveLineTypeCollRadianceWarResource = 43,  moveLineTypeAnnCampfire = 44,
    moveLineTypeKillBoss = 45,            moveLineTypeSurvey = 46,                   moveLineTypeRamadanFeast = 47,
    moveLineTypeMassAtlantisBoss = 48,    killStrongholdNpc = 49,                    collNebulaWarMine = 50;
}
/// The client's own kinds, numbered apart.
namespace gMapMoveLineType {
// Names shared with the server's list have other numbers here: moveLineTypeScout is 2 and not 3,
// moveLineTypeMass 7 and not 9. An untranslated server number passes unnoticed as another kind: 10
// is a return there and moveLineTypeSuperRes here.
inline constexpr int
    moveLineTypeAttackLord = 1,    moveLineTypeScout = 2,         moveLineTypecapture = 3,  moveLineTypeRelicsExplore = 4,
    moveLineTypeResourceHelp = 5,  moveLineTypeArmyHelp = 6,      moveLineTypeMass = 7,     moveLineTypeReturn = 8,
    moveLineTypeRomanSoul = 9,     moveLineTypeSuperRes = 10,     moveLineTypeEscort = 11,  moveLineTypeEscortRob = 12,
    moveLineTypeEscortHelp = 13,   moveLineTypeAnnCampfire = 14;
}
namespace gMapMoveLineClientType = gMapMoveLineType;
namespace gMapMoveLineStatusType {
// Counting starts at 0, unlike the neighbouring lists, so a status that was merely zeroed reads as
// a rally, and testing it for truth does not tell whether one was set.
inline constexpr int
    moveLineStatusTypeRally = 0,  moveLineStatusTypeMoving = 1,  moveLineStatusTypeWorking = 2,  moveLineStatusTypeFinished = 3;
}
namespace gMapMoveLineModel { inline constexpr int moveLineModelGoOut = 1, moveLineModelGoBack = 2; }
namespace gMapMoveLineColor {
inline constexpr int
    moveLineColorWhite = 1,  moveLineColorGreen = 2,   moveLineColorRed = 3,    moveLineColorPurple = 4,
    moveLineColorBlue = 5,   moveLineColorYellow = 6,  moveLineColorAzure = 7;
}
/// What is drawn on the line.
namespace gMapMoveLineMatrixType {
// This is neither the kind of the march nor its number: an escort is 7 here and 11 in
// gMapMoveLineType, and moveLineMatrixTypeHeroBack and moveLineMatrixTypeNewTrial have no kind of
// that name there.
inline constexpr int
    moveLineMatrixTypeTroop = 1,      moveLineMatrixTypeDetection = 2,  moveLineMatrixTypeCollection = 3,
    moveLineMatrixTypeTrade = 4,      moveLineMatrixTypeRomanSoul = 5,  moveLineMatrixTypeChest = 6,
    moveLineMatrixTypeEscort = 7,     moveLineMatrixTypeEscortRob = 8,  moveLineMatrixTypeEscortHelp = 9,
    moveLineMatrixTypeHeroBack = 10,  moveLineMatrixTypeNewTrial = 11;
}
namespace gMapMoveLineAttrType { inline constexpr int moveLineAttrTypeNormal = 1, moveLineAttrTypeWarArea = 2; }
namespace MAP_TROOP_EFFECT_TYPE { inline constexpr int LOVE = 1, SNOW = 2, COLOUR = 3; }
/// Sections of the war list. What has no section is pvp.
namespace gAllianceQueueClassType { inline constexpr int pvp = 1, pve = 2, pvp_def = 3, pve_moving = 4; }
/// From which kind of place an army comes.
namespace gArmyFromType { inline constexpr int castle = 1, rome = 2, allianceWar = 3, ruinsWar = 4, devilValley = 5; }
inline constexpr int gScoutMoveSpeed = 50, gResourceHelpMoveSpeed = 15, gHourSeconds = 3600;
// Both are doubles because they share one declaration, so adding the 1 turns a whole coordinate
// into a floating one: 3 becomes 4.0 and needs a cast before it can index an array.
inline constexpr double gMovelinePointCorrect = 0.5, gPointClientPointPlus = 1;

// --- What the server reports

namespace gWorldMsgType {
// Marches come in four sets, plain, local, occupying and boss, each with its own numbers to add,
// update and remove. The plain set has no message for many at once, and the local set has addMore
// and removeAll but no removeMore. Whoever handles one set has to look for its bulk messages too,
// as they stand far from the single ones: removeOccupyQueue is 22, removeMoreOccupyQueue 28. The
// numbers 10, 15, 18, 19 and 43 have no name.
inline constexpr int
    addQueue = 1,                                       removeQueue = 2,                    updateQueueStatus = 3,
    addMapObj = 4,                                      removeMapObj = 5,                   updateMapObj = 6,
    addLocalQueue = 7,                                  removeLocalQueue = 8,               updateLocalQueueStatus = 9,
    moveCity = 11,                                      protectStatus = 12,                 mapData = 13,
    queueData = 14,                                     errorCode = 16,                     moveCity2OtherKingdom = 17,
    addOccupyQueue = 20,                                updateOccupyQueue = 21,             removeOccupyQueue = 22,
    kingChange = 23,                                    addMoreLocalQueue = 24,             addMoreOccupyQueue = 25,
    removeAllLocalQueue = 26,                           removeAllOccupyQueue = 27,          removeMoreOccupyQueue = 28,
    maxNpcLevel = 29,                                   massReturnTime = 30,                updateLocalQueueAid = 31,
    addBossQueue = 32,                                  updateBossQueue = 33,               removeBossQueue = 34,
    removeAllBossQueue = 35,                            removeMoreBossQueue = 36,           addMoreBossQueue = 37,
    superResQueueChange = 38,                           bossRewardsStatus = 39,             maxMapNpcLevel = 40,
    activityNpcInfo = 41,                               updateQueueRobEscort = 42,          finishOccupy = 44,
    updateRemindFreeMoveTimesByTransPoints = 45,        updateCamps4AllianceWar = 46,       kingWarRankAndPackEndTime = 47,
    forceRandomMoveCity4AllianceWar = 48,               forbitWarTimeUpdate = 49,           protect3MinEndStatus = 50,
    forceRandomMoveCity4LegendLordWarInBlackLand = 51,  forceMoveCityToCamp4RuinsWar = 52,  mapFogUnlock = 54,
    forbidMapObjWarTimeUpdate = 55,                     changeMapId = 100;
// The gap at 53 above is filled by edition: an upgrade of the kingdom's decoration in yul, a
// kingdom buff in wib. The same message must be read differently in each.
inline constexpr EditionValue palatialCeremonyKingdomDecorateUpgrade{.yul = 53}, kingdomBuff{.wib = 53};
}
namespace gMapSyncMsgType {
// For the first four actions the number for a queue is that for an object plus 10: REMOVE_MAPOBJ
// is 3 and REMOVE_QUEUE 13. The rule stops there, as 5 and 15 are unrelated.
inline constexpr int
    ADD_PIECE_MAP = 1,  ADD_MAPOBJ = 2,     REMOVE_MAPOBJ = 3,  UPDATE_MAPOBJ = 4,      FLASH_ON_MAPOBJ = 5,  ADD_PIECE_QUEUE = 11,
    ADD_QUEUE = 12,     REMOVE_QUEUE = 13,  UPDATE_QUEUE = 14,  UPDATE_SUPER_RES = 15,  SYNC_NUM = 21;
}
namespace gMapDataMsgType {
// An alliance's buildings can be added as a list or singly, removed and updated. Strongholds have
// only the list, 21, and the update, 22, so there is no message here to take one away.
inline constexpr int
    ADD_MAPOBJ_BEGIN = 1,        ADD_MAPOBJ_END = 2,          ADD_ALLIANCE_BUILDS = 11,  ADD_ALLIANCE_BUILD = 12,
    REMOVE_ALLIANCE_BUILD = 13,  UPDATE_ALLIANCE_BUILD = 14,  ADD_STRONGHOLDS = 21,      UPDATE_STRONGHOLD = 22;
}
namespace gQueueSyncMsgType {
// The likeness to gMapBuffMsgType ends after 2: 3 is UPDATE here and SET there, 4 is ADD_ALL here
// and SET_ALL there.
inline constexpr int ADD = 1, REMOVE = 2, UPDATE = 3, ADD_ALL = 4, REMOVE_ALL = 5, DEL_WATCH_POS = 11, QUEUE_TARGET_STATUS = 21;
}
namespace gMapBuffMsgType { inline constexpr int ADD = 1, DEL = 2, SET = 3, SET_ALL = 4; }
/// Messages of the kingdom war, the alliance war, the legend-lord war.
namespace gKWMsgType {
// The wars number like events differently: warStatusChange is 3 here and 1 in gAWMsgType,
// allianceBuffChange 9 and 6. Only placeOccupyAllianceChange is 2 in both. A message's number
// therefore has to be read with its war.
inline constexpr int
    clientStatusChange = 1,  placeOccupyAllianceChange = 2,  warStatusChange = 3,       placeCaptainChange = 4,  kingStatusChange = 5,
    kingInfoChange = 6,      kingdomInfoChange = 7,          placeOwnerInfoChange = 8,  allianceBuffChange = 9;
}
namespace gAWMsgType {
// Three of these names are also in gWorldMsgType under other numbers: finishOccupy is 44 there,
// updateCamps4AllianceWar 46 and updateRemindFreeMoveTimesByTransPoints 45.
inline constexpr int
    warStatusChange = 1,          placeOccupyAllianceChange = 2,  placeOwnerInfoChange = 3,                    finishOccupy = 4,
    updateCamps4AllianceWar = 5,  allianceBuffChange = 6,         updateRemindFreeMoveTimesByTransPoints = 7;
}
namespace LLW_MSG_TYPE { inline constexpr int WAR_DATA = 1, WAR_PERSONAL_RESULT = 2, PERSONAL_DATA = 3, OCCUPY_ALLIANCE_CHANGE = 4; }
namespace gMapEventTypeDef { inline constexpr int mapEventTypeMapInstance = 1, mapEventTypeTroopInstance = 2; }
namespace gMapEventStateDef { inline constexpr int mapEventStateAdd = 1, mapEventStateModify = 2, mapEventStateDelete = 3; }

// --- The legend-lord war. Widths in tiles, times in seconds.

inline constexpr int LLW_FORBIDDEN_AREA_WIDE = 10, LLW_FORBIDDEN_MAGMA_WIDE = 50;
namespace LLW_MOVECITY_TYPE { inline constexpr int ENTER = 1, EXIT = 2, INSIDE = 3; }
// The war's limit is 24 hours and the occupation that wins takes 12, so a full occupation fits in
// only if it begins by the middle of the war. The first kill time is 1 hour, the caution comes at
// 30 minutes left, protection is 5 minutes and the update interval 1 minute. If either of the
// first two is changed, the other should be checked against it.
inline constexpr int
    LLW_WAR_MAX_TIME = 86400,  LLW_OCCUPY_WIN_TIME = 43200,       LLW_OCCUPY_FIRST_KILL_TIME = 3600,
    LLW_TIME_UPDATE_INV = 60,  LLW_CAUTION_WIN_LEFT_TIME = 1800,  LLW_MOVECITY_PROTECT_TIME = 300;
// clang-format on
