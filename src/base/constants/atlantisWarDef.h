#pragma once
#include <optional>
#include <string_view>

#include "base/constants/edition.h"
#include "base/constants/gameIDDef.h"

// clang-format off

// The Atlantis war between kingdoms. Times in seconds.

/// Phases of a season, and how the event is called that leads into one.
namespace ATLANTIS_WAR_STATE { inline constexpr int NONE = 0, PREPARE = 1, MATCH = 2, SETTEAM = 3, BATTLE = 4, FINISH = 5; }
namespace ATLANTIS_WAR_FSM_EVENT {
inline constexpr TextValue PREPARE = "prepare", MATCH = "match", SETTEAM = "setteam", BATTLE = "battle", FINISH = "finish";
}
/// Stages of a battle: two bosses (wlyn, sd), then the war area, each prepared and fought.
namespace gAtlantisWarStageType {
inline constexpr int wlynReady = 1, wlynIng = 2, sdReady = 3, sdIng = 4, warAreaReady = 5, warAreaIng = 6, battleEnd = 7;
}
namespace ATLANTIS_WAR_AREA { inline constexpr int CAMP1 = 1, CAMP2 = 2, CAMP3 = 3, CAMP4 = 4, CAMP5 = 5, CAMP6 = 6, WAR = 7; }
namespace ATLANTIS_WAR_MOVECITY_TYPE { inline constexpr int ENTER = 1, MANUAL_QUIT = 2, END_WAR = 3, FIX = 4, MEMBER_CLASS_0 = 5; }

/// A member's class in the kingdom's team, the manager highest.
namespace gAtlantisRankType { inline constexpr int R0 = 0, R1 = 1, R2 = 2, R3 = 3, Manager = 4; }
namespace gAtlantisOfficialType {
inline constexpr int NONE = 0, QZWZ = 1, QZYS = 2, QYWS = 3, QFWS = 4, QPWS = 5, DSX = 6, JZS = 7, QJJT = 8, JXG = 9;
}
namespace gAtlantisRewardType {
inline constexpr int
    Kingdon_Single = 1,        Personal_Single = 2,  Title_Single = 3,  Kingdon_Season = 4,
    Kingdon_Honor_Season = 5,  Personal_Season = 6,  Title_Season = 7;
}
namespace ATLANTIS_WAR_RANK_TYPE {
inline constexpr int
    PLAYER_TOTAL_SCORE = 1,  PLAYER_KILL_ALL_BOSS_FC = 2,  PLAYER_KILL_PLAYER_SCORE = 3,  PLAYER_OCCUPY_SCORE = 4,  PLAYER_SPEED_QUEUE = 5;
}
/// Titles won in battle.
namespace gAtlantisTitleType { inline constexpr int killer = 1, warrior = 2, shadow = 3, judger = 4; }

namespace ATLANTIS_WAR_SKILL_TYPE {
inline constexpr int
    BUFF = 1,                      MASS_SLAVE_IMMEDIATELY_ARRIVE = 2,   GET_MAX_LV_ARMY = 3,
    QUEUE_IMMEDIATELY_ARRIVE = 4,  IMMEDIATELY_CURE_MAX_LV_ARMY = 5,    AREA_TROOP_ATTACK_BOOST = 6,
    AREA_TROOP_DEFENSE_BOOST = 7,  AREA_TROOP_HP_BOOST = 8,             AREA_TROOP_DAMAGE_BOOST = 9,
    AREA_MARCH_SPEED_BOOST = 10,   AREA_CURE_SOLDIER_SPEED_BOOST = 11,  AREA_HALLOFWAR_ARMY_UP = 12;
}
/// How a skill of quality 1 to 3 looks: colour, name, title, frame.
struct AtlantisQuality {
    uint8_t r, g, b;
    TextValue qName, tName, qImage;
};
constexpr AtlantisQuality gAtlantisQualityConfig(int quality) {
    if (quality == 3) return {230, 120, 10, "atlantiswar_skill_text_018", "atlantiswar_skill_text_023", "frame_shmc_skill_ss.png"};
    if (quality == 2) return {236, 6, 240, "atlantiswar_skill_text_019", "atlantiswar_skill_text_022", "frame_shmc_skill_xy.png"};
    return {40, 110, 190, "atlantiswar_skill_text_020", "atlantiswar_skill_text_021", "frame_shmc_skill_pt.png"};
}
/// The effect that a boss's buff switches on; none for other buffs. Such buffs are shown with the skills, not among the city's.
std::optional<int> ATLANTIS_WAR_BOSS_ACTIVE_BUFF(int64_t buffEffect);

inline constexpr EditionValue ATLANTIS_WAR_CASTLE_LEVEL{.yul = 110, .wib = 90};    // to take part
inline constexpr int
    ATLANTIS_WAR_MARSHAL_TIME = 1200,
    MAX_SKILL_LOTTERY_TIMES = 250,              // draws in a season
    ATLANTIS_WAR_QUITFILED_CD = 1800;           // after leaving the battlefield
/// What a skill is drawn with, and what speeds a march up for free.
inline constexpr ItemId ATLANTIS_WAR_SKILL_CAR = 839601, ATLANTIS_WAR_FREE_MARCH_SPEED = 311701;
// clang-format on
