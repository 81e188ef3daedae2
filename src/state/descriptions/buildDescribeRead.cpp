#include "state/descriptions/buildDescribeRead.h"

#include "base/constants/buildDef.h"
#include "base/constants/edition.h"
#include "base/constants/queueTypeDef.h"
#include "base/text/i18n.h"
#include "state/army/hospitals.h"
#include "state/city/buildFacts.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/queues/queues.h"

/// An edition in which the building does something else may have words of its own.
static std::string buildingText(std::string_view what, int64_t bid) {
    const std::string key = "buildDes_" + std::string(what) + "_" + std::to_string(bid), own = key + byEdition("", "_wib");
    return hasText(own) ? i18n(own) : hasText(key) ? i18n(key) : "";
}

std::string buildDescribeRead::getName(int64_t bid) { return buildingText("name", bid); }
std::string buildDescribeRead::getNameAndLevel(int64_t bid, int level) {
    const ShownLevel shown = VeskDGetBuildWarLv(level);
    return shown.isShowWarLv ? i18n("common_text_1957", {{"build", getName(bid)}, {"lv", shown.des}})
                             : i18n("common_text_334", {{"name", getName(bid)}, {"lv", shown.des}});
}
std::string buildDescribeRead::getBrief(int64_t bid) { return buildingText("brief", bid); }
std::string buildDescribeRead::getDes(int64_t bid) { return getBrief(bid); }
std::string buildDescribeRead::getUpgradeDes(int64_t bid) { return buildingText("upgrade", bid); }
std::string buildDescribeRead::getStarDes(int64_t bid) {
    return i18n(bid == BUILDID::STAR_BRAVE_STATUE ? "buildDes_common_statueStar" : "buildDes_common_star");
}
std::string buildDescribeRead::getWarDes(int64_t) { return i18n("buildDes_common_war"); }
std::string buildDescribeRead::getStatueNeed(int stars) {
    const int missing = stars - VeskDGetCtrl<cityCtrl>().getBuildMaxStarLv(BUILDID::STAR_BRAVE_STATUE).lv;
    const std::string name = cityltCtrl::getStarBraveStatueLvStr(stars);
    return missing > 0 ? i18n("Soldiers_armor_text_need", {{"name", name}, {"count", missing}}) : name;
}

std::string buildDescribeRead::getIcon(int64_t bid, bool hashForm) {
    const auto* building = cityltCtrl::building(bid);
    if (!building) return "";
    return (hashForm ? "#" : "") + (building->icon.empty() ? building->image : building->icon) + ".png";
}

std::optional<int64_t> buildDescribeRead::getQueueType(int64_t bid) {
    if (bid == BUILDID::STAR_BRAVE_STATUE) {
        const bool forges = Realm::seen().player<Queues>().find(gQueueTypeDef::armor_forging);
        return int64_t(forges ? gQueueTypeDef::armor_forging : gQueueTypeDef::craft_study);
    }
    if (bid == BUILDID::HOSTPITAL) return healingQueueOf(hospitalOf(Realm::seen(), Realm::seen().uid()));
    const auto* building = cityltCtrl::building(bid);
    return building && building->queue ? std::optional(building->queue) : std::nullopt;
}
