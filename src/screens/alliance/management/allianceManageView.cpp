/*
 * Shows the alliance's management menu and takes the player to whatever entry he taps. The panel
 * gets the entry ids from permissionCtrl, again whenever members or settings change, and hands one
 * id to each row. The row looks up its icon and name by that id and decides from it what a tap
 * opens. Name and flag come from the player's own alliance, and the flag has a message of its own.
 */
#include "screens/alliance/management/allianceManageView.h"

#include "base/constants/allianceMenuDef.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/alliance/management/leaving.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceRelationCtrl.h"
#include "state/alliance/permissionCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/panels/uiManager.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonRedPoint.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceManageView)
REGISTER_VIEW(allianceManageSingle)

allianceManageView::allianceManageView() : basePanel("allianceManageView") {
    static constexpr engine::Size entrySize{200, 155};
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("common_text_187"));
    list_.setSource({.count = [this] { return int(entries_.size()); },
                     .measure = [](int) { return entrySize; },
                     .make = makeCell<allianceManageSingle>,
                     .fill = [this](engine::Node& cell, int i) { cell.attach<allianceManageSingle>().initData(entries_[size_t(i)]); }});
    // Both run once here, since the messages tell of later changes.
    initData();
    updateFlag();
}

void allianceManageView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) { initData(); });
    VeskDAddMessage<MESSAGE_ALLIACNE_CHANGE_FLAG_SUCCESS>(this, [this](auto&) { updateFlag(); });
    VeskDAddMessage<MESSAGE_ALLIACNE_SETTINGS_SUCCESS>(this, [this](auto&) { initData(); });
}

void allianceManageView::endShow() {
    if (allianceDesRead::isPlayerMigrated()) closePanel();
}

void allianceManageView::initData() {
    // Replaced before the refresh, because the list's count and fill read entries_. The menu is
    // asked for anew each time, as a change of rank can change what the player may do.
    entries_ = VeskDGetCtrl<permissionCtrl>().getManageMenu();
    list_.refresh();
    if (const auto own = VeskDGetCtrl<allianceMgr>().getAlliance()) name_.setText(formatPlayerName(own->abbr, own->name));
}

void allianceManageView::updateFlag() {
    // Without an alliance nothing is drawn, and the flag shown before stays.
    if (const auto own = VeskDGetCtrl<allianceMgr>().getAlliance()) allianceDesRead::getFlagWithParticle(own->flag, flag_);
}

allianceManageSingle::allianceManageSingle(engine::Body body) : baseView(furnished(std::move(body), "allianceManageSingle")) {
    onPress(button_, [this] { showManageSecondView(); });
}

void allianceManageSingle::initData(int mid) {
    mid_ = mid;
    icon_.setFrame(allianceDesRead::getManageIcon(mid));
    name_.setText(allianceDesRead::getManageName(mid));
    // Comes after mid_ is set, for the badge depends on it. Without this call the badge would wait
    // for the next MESSAGE_GREEN_POINT_UPDATE.
    updateGreen();
}

void allianceManageSingle::onMessageListener() {
    VeskDAddMessage<MESSAGE_GREEN_POINT_UPDATE>(this, [this](auto&) { updateGreen(); });
}

void allianceManageSingle::updateGreen() {
    // Invitations count for the relation entry alone, and for a player who passes checkRank. Other
    // rows are set to 0 rather than skipped, so no row keeps an earlier number.
    const bool counts = mid_ == gAManage::ALLIANCE_RELATION && allianceDesRead::checkRank();
    badge_.updateRedPoint(counts ? VeskDGetCtrl<allianceRelationCtrl>().getAllyInviteNum() : 0);
}

// Opens what the entry stands for. Ids that need no more than a panel's name are in the table; the
// others need an argument, another way of opening, or a question first. An id found in neither
// place does nothing. A new plain screen needs one more line in the table.
void allianceManageSingle::showManageSecondView() {
    static const std::map<int, std::string_view> screens{{gAManage::BWLIST, "allianceBlackWhiteView"},
                                                         {gAManage::SETTINGS, "allianceSettingsView"},
                                                         {gAManage::RANK_INFO, "allianceMemberRankInfoView"},
                                                         {gAManage::VIEW_BANNER, "allianceChangeFlagView"},
                                                         {gAManage::ALLIANCE_WAREHOUSE, "allianceWarehouseView"},
                                                         {gAManage::ALLIANCE_RELATION, "allianceRelationView"},
                                                         {gAManage::DONATE_RANKINGS, "allianceDonateRankingsView"},
                                                         {gAManage::UNLOCK_MESSAGES, "allianceUnlockMessagesView"}};
    // For these three a false from checkPwXianXiaSai ends the tap. SETTINGS is also in the table,
    // so the test has to come before the lookup.
    const bool leagueMayForbid = mid_ == gAManage::SETTINGS || mid_ == gAManage::QUIT || mid_ == gAManage::DISMISS;
    if (leagueMayForbid && !pyramidWarltCtrl::checkPwXianXiaSai()) return;

    if (screens.contains(mid_)) VeskDOpenPanel(screens.at(mid_));
    else if (mid_ == gAManage::OTHER_ALLIANCE) uiManager::show("AllianceJoinView");
    else if (mid_ == gAManage::VIEW_ALLIANCE) VeskDOpenPanel("allianceInfoView", {{"aid", VeskDGetCtrl<allianceMgr>().getOwnAid()}});
    else if (mid_ == gAManage::QUIT) leaving::askToQuit(button_);
    else if (mid_ == gAManage::DISMISS) leaving::askToDismiss();
}
