#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/constants/allianceDef.h"
#include "engine/object/types.h"

/// Names, pictures and prices of all that belongs to alliances, and the tests that their screens share. Pictures are names of frames.
/// What draws stands in screens/alliance/allianceFlag.h.
namespace allianceDesRead {
// --- Tests. Unless they are quiet, they tell the player what stops him.

int getOwnRank();
/// His rank is at least that one; who holds a post stands between R4 and R5.
bool checkRank(int rank = gAllianceRank::R4, bool showTip = false, const std::string& tip = {});
bool getPlayerConquestWarMigration(bool quiet = false);
bool getPlayerBattleGroundMigration(bool quiet = false);
inline bool isPlayerMigrated(bool quiet = false) { return getPlayerConquestWarMigration(quiet) || getPlayerBattleGroundMigration(quiet); }
bool getAllianceConquestWarMigration(bool quiet = false);

// --- Ranks and posts

std::string getIcon(int rank);  // R0 to OFFICIAL
std::string getCrown(int rank);
std::string getFlg(int rank);
std::string getOfficialName(int official);  // these four are empty for what is no post
std::string getOfficialBg(int official);
std::string getOfficialDes(int official);
std::string getOfficialAttribute(int official);

// --- Menus

std::string getPermissionName(int id);
std::string getPermissionIcon(int id);
std::string getPermissionDes(int id);
std::string getManageName(int id);
std::string getManageIcon(int id);
std::string getSettingsName(int kind);
std::string getLanguageName(int64_t lid);  // in that language itself

// --- Science and buildings

bool isScience(int64_t id);  // one that this client knows
std::string getScienceName(int64_t tech);
std::string getScienceDes(int64_t tech);
std::string getScienceIcon(int64_t tech);
std::string getBuildName(int64_t bid);  // a gAllianceBuilding, or a resource building
std::string getBuildIcon(int64_t bid);
std::string getBuildDes(int64_t bid);
std::string getBuildClassName(int list);                           // a gAllianceBuildUIListType
std::string getBuildConditionDes(int64_t condition, int64_t aim);  // a gAllianceBuildCondition
std::string getBuildConditionIcon(int64_t condition);
inline std::string getBuildNewDes(int64_t bid) { return getBuildDes(bid); }  // before it is built
/// What the alliance as a whole or its members have more of: a gAllianceEffect or gBuffEffect.
std::optional<std::string> getTitleBase(int effect);
std::string getTitleWithValue(int effect, int64_t value);

// --- Flags and colours

inline constexpr int64_t bestAllianceFlag = 16, mobiBestAllianceFlag = 17;
/// Flags that the player's alliance may choose now.
std::vector<int64_t> getFlagList();
int64_t getAllianceFlagPrice(int64_t flag);
std::string getFlagIcon(int64_t flag);
/// A colour's id is its place here, from 1.
std::vector<engine::Colour> landcolor();
engine::Colour getTerritoryColor(int index);
}  // namespace allianceDesRead
