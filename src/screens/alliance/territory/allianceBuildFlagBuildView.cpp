#include "screens/alliance/territory/allianceBuildFlagBuildView.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/records/alliance.h"
#include "base/records/territory.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/alliance/allianceManners.h"
#include "screens/alliance/territory/buildPlacement.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "state/descriptions/msgNotice.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceBuildFlagBuildView)

using gAllianceBuilding::FLAG;

allianceBuildFlagBuildView::allianceBuildFlagBuildView() : touchBaseView("allianceBuildFlagBuildView") {
    const std::string name = i18n("common_text_2903");
    auto& frame = widget<commonPopBox>("CCS_commonPopBox_bg");
    frame.setTitleName(name);
    frame.showCard();

    child<engine::Text>("Text_notice").setText(i18n("common_text_3003"));
    auto& rank = child<engine::Text>("Text_pointNotice");
    rank.setText(buildPlacement::rankNotice(FLAG));
    rank.setColour(buildPlacement::isOfMyRank(FLAG) ? colours::cardHeading : colours::cardMissing);
    showNextFlag();
    const auto [size, radioation] = worldMapDefine::getAllianceBuildInfo(FLAG).value_or(worldMapDefine::AllianceBuildInfo{1, 1});
    const int side = size + 2 * radioation;
    child<engine::Text>("Text_des").setText(i18n("common_text_3005", {{"build", name}, {"count", side * side}}));

    const auto alliance = VeskDGetCtrl<allianceMgr>().getAlliance();
    allianceDesRead::getFlagWithParticle(alliance ? alliance->flag : 1, child("Node_flag"));
    onPress(child<engine::Button>("Button_point"), [this] { place(); });
}

void allianceBuildFlagBuildView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_BE_KICKED>(this, [](auto&) { VeskDRemoveAllPanelFromManager(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_BUILDING_CHANGE>(this, [this](auto&) { showNextFlag(); });  // perhaps an ally placed one
    VeskDAddMessage<MESSAGE_ALLIANCE_BUILDING_DESTROY>(this, [this](auto&) { showNextFlag(); });
}

void allianceBuildFlagBuildView::showNextFlag() {
    const auto& territory = VeskDGetCtrl<allianceTerritoryAPI>();
    const int64_t count = territory.getAllianceFlagCount(), price = territory.getCreateBuildingBonusCount(FLAG, count + 1);
    const bool isFull = count >= territory.getFlagLimit();
    child("Node_canBuild").setVisible(!isFull);
    child("Text_notice").setVisible(isFull);
    child<engine::Button>("Button_point").setBright(buildPlacement::canBuild(FLAG));
    child<engine::Text>("Text_cost").setText(i18n("common_text_3009", {{"count", count + 1}, {"point", price}}));
    child<engine::Text>("Text_point").setText(formatnumberthousands(price));
    child<engine::Text>("Text_curCount").setText(i18n("common_text_2989", {{"count", count}}));
}

/// The first palace of a new alliance doesn't count here.
void allianceBuildFlagBuildView::place() {
    const auto& territory = VeskDGetCtrl<allianceTerritoryAPI>();
    if (const ErrCode err = territory.whyNotBuild(FLAG)) return VeskDShowMsgTip(i18n(msgNotice::getTipCode(err)));
    const auto isPalace = [](const BurningBuilding& building) { return building.bid == gAllianceBuilding::PALACE; };
    if (std::ranges::none_of(territory.getAllBuildingPos(), isPalace)) return VeskDShowMsgTip(i18n("common_text_3065"));
    if (!buildPlacement::isOfMyRank(FLAG)) return VeskDShowMsgTip(buildPlacement::rankNotice(FLAG));
    const auto alliance = VeskDGetCtrl<allianceMgr>().getAlliance();
    if (!alliance || alliance->bonus < territory.getCreateBuildingBonusCount(FLAG, territory.getAllianceFlagCount() + 1))
        return allianceManners::confirm(
            i18n("common_text_273"), [] { VeskDOpenPanel("allianceScienceView"); }, "common_text_1684");
    if (!handle_) return;
    handle_(gAllianceCreateBuildingCostType::BONUS);
    closePanel();
}
