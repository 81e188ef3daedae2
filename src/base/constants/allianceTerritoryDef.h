#pragma once
#include "base/constants/buffDef.h"

// What an alliance owns: buildings, science, store, treasure, beast. Numbered by us.

/// Kinds of buildings, as on the map (gMapAllianceBuildType).
namespace gAllianceBuilding {
inline constexpr int
    PALACE = 1,  FORT = 2,  WAR_HALL = 3,  SHELTER = 4,  KNOWLEDGE_TOWER = 5,  FLAG = 6,  ALTAR = 8,  PRIMARY_PALACE = 9;
}
namespace gAllianceBuildingStatus {
inline constexpr int NONE = 0, BUILDING = 1, PERFECT = 2, BURNING = 3, RECOVERING = 4, DESTROY = 5;     // main buildings and flags
inline constexpr int UNSET = 10, LOCK = 11, FREE = 12, BUILD = 13, COMPLETE = 14;                       // resource buildings, and BUILDING
}
/// What a resource building asks of its alliance before it can be built.
namespace gAllianceBuildCondition { inline constexpr int FLAGS = 1, MEMBERS = 2, SCORE = 3; }
/// Sections of the list of buildings. STATE: on fire. RECYCLE: to be placed again.
namespace gAllianceBuildUIListType { inline constexpr int MAIN_BUILD = 1, RESOURCE = 2, FLAG = 3, STATE = 4, RECYCLE = 5; }
/// Paid with the alliance's points or the player's gold.
namespace gAllianceCreateBuildingCostType { inline constexpr int BONUS = 1, GOLD = 2; }
namespace gAllianceBuildingRestoreCostType = gAllianceCreateBuildingCostType;
/// What the map lays on a tile that a player looks for.
namespace worldMapLayInstanceTypeDef {
inline constexpr int layInstanceNone = 0, layInstanceAllianceManor = 1, layInstanceAllianceResource = 2;
}

/// What an alliance has as a whole, numbered like gBuffEffect: those who may join one rally, and its members.
namespace gAllianceEffect { inline constexpr int RALLY_SIZE = 56, MEMBER_LIMIT = 5105; }

/// The effects that sciences raise.
namespace gAScienceType {
using namespace gBuffEffect;
inline constexpr int all[] = {gAllianceEffect::MEMBER_LIMIT, gAllianceEffect::RALLY_SIZE, BUILD_SPEED_BOOST,           RESEARCH_SPEED_BOOST,
                              TRAIN_SPEED_BOOST,      GATHER_SPEED_BOOST,        FOOD_OUTPUT_BOOST,           WOOD_OUTPUT_BOOST,
                              IRON_OUTPUT_BOOST,      MITHRIL_OUTPUT_BOOST,      RESOURCE_PROTECT_BOOST,      MARCH_SPEED_BOOST,
                              MARCH_LIMIT_BOOST,      MARCH_MONSTER_SPEED_BOOST, WOUNDED_SOLDIER_LIMIT_BOOST, TROOP_ATTACK_BOOST,
                              TROOP_DEFENSE_BOOST,    TROOP_HP_BOOST,            HALLOFWAR_ARMY_UP_PERCENT,   REINFORCEMENTS_MAX_COUNT};
}
/// What is asked of a science; what is asked of one of its levels, for each size of a donation.
enum class gAScienceInfo { GROUP, MAXLV, MAXSTAR };
enum class gAScienceLv {
    JUNIOR_USE, JUNIOR_HONOR, JUNIOR_SCI_POINT, MIDDLE_USE, MIDDLE_HONOR, MIDDLE_SCI_POINT, SENIOR_USE, SENIOR_HONOR, SENIOR_SCI_POINT
};
/// The queues of an alliance's research and of a member's donations. They are none of gQueueTypeDef.
inline constexpr int SCIENCE_RESEARCH_QUEUE = 1, SCIENCE_DONATE_QUEUE = 2;
/// Sizes of a donation.
namespace gAScienceDonateType { inline constexpr int Junior = 1, Middle = 2, Senior = 3; }
/// Logs of the store, one for each of its tabs.
namespace gAllianceStoreRecordType { inline constexpr int STORE = 1, ITEMSHOP = 2; }

/// The treasure: what the next dig costs, the player's own chests, those of others.
namespace gTreasureBtnStatus { inline constexpr int FREE = 1, COST_GOLD = 2, UNDIG = 3; }
namespace gTreasureDigStatus { inline constexpr int CALL_HELP = 1, CALLED_HELP = 2, BE_HELPED = 3, REWARD = 4; }
namespace gTreasureHelpStatus { inline constexpr int REWARD = 1, CAN_HELP = 2, CANNOT_HELP = 3, HELPED = 4; }

/// The beast: none yet, its blessing is at work, fed by donations, fought at the altar.
namespace gAlliancePetState { inline constexpr int CALL = 0, BLESS = 1, DONATE = 2, TRIAL = 3; }
/// A beast that can be called: for free, for gold, not known yet.
namespace gAlliancePetCallState { inline constexpr int UNLOCKED = 1, LOCKED = 2, UNKNOW = 3; }
