/*
 * Takes the player from a mastery to its detail screen, to its building in the city or to a site
 * for one. The detail is shown first, and messages then tell the city view where the building has
 * to appear. The upgrade route looks up the building's cell and falls back to the site route when
 * there is none.
 */
#include "screens/masteries/masteryJumps.h"

#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/SDKDef.h"
#include "base/records/cityEdge.h"
#include "base/records/mainCity.h"
#include "screens/masteries/masteryDetailView.h"
#include "state/city/cityCtrl.h"
#include "state/city/mainCityFunctions.h"
#include "ui/navigation.h"
#include "ui/panels/panels.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"

void mainCityFunctions::masteryJumpToDetailView(int64_t bid, std::optional<int64_t> iid, bool needBack) {
    const int64_t shown = iid.value_or(VeskDGetCtrl<cityCtrl>().getBuildMaxLv(bid).iid);
    const int64_t mid = specializationRead::getMasteryID(bid);
    const auto detail = engine::create<masteryDetailView>();
    detail->initData({bid, shown, mid, specializationRead::getMasteryState(bid, mid).state, needBack});
    // If the detail can't be shown, no message goes out and the city view is left as it was.
    if (!detail->show()) return;
    // The hall has a constant index; for other buildings it is looked up from `bid` and `shown`.
    const bool isHall = bid == cityBuildConstDef::fixedBuildDef::Mastery;
    const engine::Vec2 stage = detail->buildingPlace();
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{
        .buildIndex = isHall ? cityBuildConstDef::buildIndexDef::index_Mastery : getBuildIndexByBid(bid, shown),
        .xOffset = stage.x,
        .yOffset = stage.y});
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_PASS_EDGE{});
}

void mainCityFunctions::masteryJumpToBuildUpgrade(int64_t bid, int64_t iid) {
    // The cell is sought under the id that getRatedBuilding gives, while the fallback to a site
    // uses `bid` itself.
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(specializationRead::getRatedBuilding(bid), iid);
    if (!cell) return masteryJumpToSite(bid);
    if (cell->state != BUILD_STATE::NORMAL)  // the builders are there already
        return VeskDGotoCityBuild({.bid = cell->bid, .iid = cell->iid, .isRecover = true});
    VeskDOpenPanel("buildCreateInfoPanel", {{"bid", cell->bid}, {"iid", cell->iid}, {"index", cell->index}});
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{.buildIndex = cell->index});
}

void mainCityFunctions::masteryJumpToSite(int64_t bid) {
    GLOBAL_BUILD_PRE_BID = int(bid);
    VeskDGotoCityBuild({.bid = bid, .isRecover = true});
}

void showMasteryHelp() {
    VeskDPlaySound();
    userSDKManager::showFAQSection(gSDKDef::FAQSectionType::BUILD_MASTERY.forChannel(userSDKManager::getChannel()));
}
