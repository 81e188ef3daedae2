#pragma once
#include <cstdint>
#include <map>
#include <span>
#include <string_view>
#include <vector>

// clang-format off

// The nebula war: home kingdoms form regions, and those of a hegemony region fight in two camps over four rounds.

namespace NEBULA_REGION_TYPE { inline constexpr int SEPARATIST_REGIME = 1, PREPARE_FOR_WAR = 2, HEGEMONY_REGION = 3; }
/// Kingdoms of a region: 16 groups of 6 at most.
inline constexpr int NEBULA_REGION_MIN_KINGDOM_NUM = 48, NEBULA_REGION_MAX_KINGDOM_NUM = 96;
inline constexpr int NEBULA_WAR_CASTLE_LEVEL = 110, NEBULA_WAR_IN_WAR_PLAYER_LIMIT = 2000;
namespace NEBULA_WAR_CAMP { inline constexpr int SOUTH = 1, NORTH = 2; }
namespace NEBULA_WAR_MOVECITY_TYPE { inline constexpr int ENTER = 1, MANUAL_QUIT = 2, END_WAR = 3, FIX = 4; }
namespace gNebulaWarBuildingTimerEventType { inline constexpr int occupy = 1001; }
/// Whether a building is a palace.
constexpr bool NEBULA_WAR_PALACE_ID(int64_t buildingId) { return buildingId == 9000 || buildingId == 9001 || buildingId == 9003; }

/// Phases of a region's season, in the order of time.
namespace NEBULA_REGION_STATE {
inline constexpr int
    NONE = 0,             SCREEN_SEED_KINGDOM = 1,  SCREEN_OTHER_KINGDOM = 2,  REGION_SHOW = 3,  ROUND1MATCH = 4,
    ROUND1FOMATION = 5,   ROUND1ROOM = 6,           ROUND1BATTLE = 7,          ROUND1END = 8,    ROUND2MATCH = 9,
    ROUND2FOMATION = 10,  ROUND2ROOM = 11,          ROUND2BATTLE = 12,         ROUND2END = 13,   ROUND3MATCH = 14,
    ROUND3FOMATION = 15,  ROUND3ROOM = 16,          ROUND3BATTLE = 17,         ROUND3END = 18,   ROUND4MATCH = 19,
    ROUND4FOMATION = 20,  ROUND4ROOM = 21,          ROUND4BATTLE = 22,         ROUND4END = 23,   SETTLE = 24,
    FINISH = 25;
}
/// Seconds from the season's start to a phase.
int64_t NEBULA_REGION_TIME(int state);
/// The event that leads into a phase; none for the first two.
std::string_view NEBULA_REGION_FSM_EVENT(int state);

/// Who fights whom in a round (1 to 4). A pairing's id is its place, from 1.
struct NebulaPairing {
    std::vector<int> southGroups, northGroups;
};
std::span<const NebulaPairing> NEBULA_REGION_AGAINST(int round);
/// A group's pairing and camp in each round; empty for a group that there isn't.
struct NebulaGroupCamp {
    int againstId, camp;
    bool operator==(const NebulaGroupCamp&) const = default;
};
std::map<int, NebulaGroupCamp> getNebulaGroupCamp(int groupId);
// clang-format on
