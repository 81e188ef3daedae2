#include "state/alliance/allianceDesRead.h"

#include <fmt/format.h>

#include "base/constants/conquestWarDef.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/ranks.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/posts.h"
#include "state/alliance/rules/settings.h"
#include "state/alliance/rules/standing.h"
#include "state/descriptions/buffDesRead.h"
#include "state/descriptions/msgNotice.h"
#include "state/wars/conquestWarCtrl.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/worldMapDefine.h"

namespace allianceDesRead {
namespace {
struct LandColour {
    int red = 0, green = 0, blue = 0;
    COLUMNS(red, green, blue)
};
const engine::Table<LandColour> landColours("allianceColours");

const Realm& realm() { return Realm::running(); }
int64_t ownAid() { return allianceIdOf(realm(), realm().uid()); }

bool stops(bool condition, ErrCode why, bool quiet) {
    if (condition && !quiet) VeskDSendMessage(MESSAGE_MAINSCEN_MESSAGEINFO{i18n(msgNotice::getTipCode(why))});
    return condition;
}

std::string numberedText(std::string_view stem, int64_t number, const std::vector<TextParameter>& parameters = {}) {
    const std::string key = fmt::format("{}_{}", stem, number);
    return hasText(key) ? i18n(key, parameters) : std::string();
}

const MapObjectKind* kindOfBuilding(int64_t bid) {
    const MapObject building = bid >= firstAllianceResourceBid ? newAllianceResource(0, bid, 0) : newAllianceBuilding(0, int(bid));
    return findMapObjectKind(building.type, building.subType);
}

std::string perMilleText(int64_t value) { return numberText(double(value) / 10) + "%"; }
}  // namespace

int getOwnRank() { return membershipOf(realm(), realm().uid()).rank; }

bool checkRank(int rank, bool showTip, const std::string& tip) {
    if (reachesRank(getOwnRank(), rank)) return true;
    if (showTip) VeskDSendMessage(MESSAGE_MAINSCEN_MESSAGEINFO{tip.empty() ? i18n("alliance_society_needsRank", {{"rank", rank}}) : tip});
    return false;
}

bool getPlayerConquestWarMigration(bool quiet) {
    return stops(VeskDGetCtrl<conquestWarCtrl>().isPlayerConquestWarMigration(), allianceErrors::atWar, quiet);
}
bool getPlayerBattleGroundMigration(bool quiet) { return stops(worldMapDefine::isInWar(), allianceErrors::atWar, quiet); }
bool getAllianceConquestWarMigration(bool quiet) {
    const bool warRuns = VeskDGetCtrl<conquestWarCtrl>().getConquestWarState() != gConquestWarState::LOCK;
    return stops(warRuns && realm().read<AllianceStanding>(ownAid()).isMigrating, allianceErrors::migrating, quiet);
}

std::string getIcon(int rank) { return fmt::format("alliance_rank_{}", rank); }
std::string getCrown(int rank) { return fmt::format("alliance_crown_{}", rank); }
std::string getFlg(int rank) { return fmt::format("alliance_pennant_{}", rank); }
std::string getOfficialName(int official) { return numberedText("alliance_post_name", official); }
std::string getOfficialBg(int official) { return findAlliancePost(official) ? findAlliancePost(official)->badge : std::string(); }
std::string getOfficialDes(int official) {
    return numberedText("alliance_post_des", official, {{"attribute", getOfficialAttribute(official)}});
}
std::string getOfficialAttribute(int official) {
    const AlliancePost* post = findAlliancePost(official);
    return post ? numberedText("alliance_post_attribute", official, {{"value", perMilleText(post->value)}}) : std::string();
}

std::string getPermissionName(int id) { return numberedText("alliance_permission_name", id); }
std::string getPermissionIcon(int id) { return fmt::format("alliance_permission_{}", id); }
std::string getPermissionDes(int id) { return numberedText("alliance_permission_des", id); }
std::string getManageName(int id) { return numberedText("alliance_manage_name", id); }
std::string getManageIcon(int id) { return fmt::format("alliance_manage_{}", id); }
std::string getSettingsName(int kind) { return numberedText("alliance_setting_name", kind); }
std::string getLanguageName(int64_t lid) { return numberedText("alliance_language", lid); }

bool isScience(int64_t id) { return allianceltCtrl::findScience(id) != nullptr; }
std::string getScienceName(int64_t tech) { return numberedText("alliance_science_name", tech); }
std::string getScienceDes(int64_t tech) { return numberedText("alliance_science_des", tech); }
std::string getScienceIcon(int64_t tech) { return fmt::format("alliance_science_{}", tech); }
std::string getBuildName(int64_t bid) { return kindOfBuilding(bid) ? i18n(kindOfBuilding(bid)->name) : std::string(); }
std::string getBuildIcon(int64_t bid) { return kindOfBuilding(bid) ? kindOfBuilding(bid)->frame : std::string(); }
std::string getBuildDes(int64_t bid) { return numberedText("alliance_build_des", bid); }
std::optional<std::string> getTitleBase(int effect) { return buffDesRead::getTitleBase(effect); }
std::string getTitleWithValue(int effect, int64_t value) { return buffDesRead::getTitleValueWithValue(effect, value); }
std::string getBuildClassName(int list) { return numberedText("alliance_build_class", list); }
std::string getBuildConditionDes(int64_t condition, int64_t aim) {
    return numberedText("alliance_build_condition", condition, {{"aim", aim}});
}
std::string getBuildConditionIcon(int64_t condition) { return fmt::format("alliance_condition_{}", condition); }

std::vector<int64_t> getFlagList() { return flagsOfferedTo(realm(), ownAid()); }
int64_t getAllianceFlagPrice(int64_t flag) { return priceOfFlag(realm(), ownAid(), flag); }
std::string getFlagIcon(int64_t flag) { return fmt::format("alliance_flag_{:02}", flag); }

std::vector<engine::Colour> landcolor() {
    std::vector<engine::Colour> colours;
    for (const LandColour& row : landColours.rows()) colours.push_back({uint8_t(row.red), uint8_t(row.green), uint8_t(row.blue)});
    return colours;
}

engine::Colour getTerritoryColor(int index) {
    const std::vector<engine::Colour> colours = landcolor();
    return index >= 1 && index <= std::ssize(colours) ? colours[index - 1] : engine::Colour();
}
}  // namespace allianceDesRead
