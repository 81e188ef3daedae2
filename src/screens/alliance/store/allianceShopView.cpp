/*
 * Shows the alliance store under two tabs, one for buying with honour and one for stocking with
 * the alliance's points. currency_ holds the chosen tab, and the points, the goods, the log and
 * the help all follow it. endShow asks for the store's data, and the messages that answer it lead
 * to updateScrollWithData, which rebuilds the rows from the controller's lists.
 */
#include "screens/alliance/store/allianceShopView.h"

#include "base/constants/gameIDDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/alliance/store/allianceShopLogView.h"
#include "screens/alliance/store/allianceShopSingle.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/store/allianceStore.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(allianceShopView)

allianceShopView::allianceShopView() : basePanel("allianceShopView"), list_(widget<commonAutoScrollList>("Top_Size_ScrollView_items")) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("common_text_192"));
    auto& log = child<engine::Button>("Button_log");
    log.setTitle(i18n("common_text_836"));
    onPress(child<engine::Button>("Button_help"), [this] { showHelp(); });
    onPress(log, [this] {
        const auto view = engine::create<allianceShopLogView>();
        view->initData(currency_);
        view->show();
    });
    // Sets the captions and currency_ without building rows, because the data is not requested
    // until endShow.
    changeState(true);
}

void allianceShopView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_GET_STORE_LIST_SUCCESS, MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE>(
        this, [this](auto&) { updateScrollWithData(); });
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) {  // his rank, and with it the buttons
        // Redrawing also closes the loading and jumps to the top. While an answer is awaited, a
        // mere change of a member would end that wait too early, and the answer redraws the list
        // anyway.
        if (!VeskDGetLoading(&list_.node())) updateScrollWithData();
    });
}

void allianceShopView::endShow() {
    // A migrated player gets no store: the panel removes itself before anything is requested.
    if (allianceDesRead::isPlayerMigrated()) return node().remove();
    VeskDAskForPage(list_.node(), [] { VeskDGetCtrl<allianceStore>().reqAllianceItemStoreData(); });
}

bool allianceShopView::isStore() const { return currency_ == gIDDef::ALLIANCE_HONOR; }

void allianceShopView::changeState(bool isStore) {
    currency_ = isStore ? gIDDef::ALLIANCE_HONOR : gIDDef::ALLIANCE_SCORE;
    type_.setText(i18n(isStore ? "common_text_266" : "common_text_032"));
    typeIcon_.setFrame(isStore ? "icon_alliance_honor.png" : "icon_alliance_point.png");
    tabs_.choose(isStore ? 0 : 1);
}

void allianceShopView::chooseTab(bool isStore) {
    changeState(isStore);
    updateScrollWithData();
    // The other tab has different goods, so the old scroll position means nothing there.
    list_.jumpIndexToTop();
}

void allianceShopView::updatePoint() {
    constexpr float gap = 10;
    const int64_t points = isStore() ? VeskDGetCtrl<memberMgr>().getOwnMember().value_or(AllianceMember()).playerHonor
                                     : VeskDGetCtrl<allianceMgr>().getAlliance().value_or(Alliance()).bonus;
    point_.setText(formatnumberthousands(points));
    // The number stands beside the caption, 10 beyond its drawn width: with the caption at 600 and
    // 120 wide it lands at 470, and mirrored layouts go the other way. The caption must be set
    // first, as changeState does, because its width is measured here.
    point_.setPosition({type_.position().x + VeskDFSign(-type_.drawnSize().w - gap), point_.position().y});
}

void allianceShopView::updateScrollWithData() {
    updatePoint();
    // The points above are updated even if the list cannot be filled yet.
    if (VeskDIsUnknown(list_.node())) return;
    const auto& store = VeskDGetCtrl<allianceStore>();
    const std::vector<AllianceGood> goods = isStore() ? store.getItemList() : store.getShopList();
    std::vector<allianceShopSingle::Row> rows;
    // Pairs the goods: 5 of them make 3 rows, the last without a right half. An empty store makes
    // no rows.
    for (size_t i = 0; i < goods.size(); i += 2)
        rows.push_back({.currency = currency_,
                        .left = goods[i],
                        .right = i + 1 < goods.size() ? std::optional(goods[i + 1]) : std::nullopt,
                        .isFirst = i == 0,
                        .list = &list_.node()});
    list_.updateScrollView<allianceShopSingle>(allianceShopSingle::size, std::move(rows));
    // Must be asked before the loading is closed below, since the loading is what tells an awaited
    // answer from an unasked change.
    if (VeskDGetLoading(&list_.node())) list_.jumpIndexToTop();  // what allies do moves no goods from under the player's finger
    VeskDCloseLoading(&list_.node());
}

void allianceShopView::showHelp() const {
    if (isStore()) VeskDShowFixWindow(i18n("common_text_266"), {i18n("common_text_658"), i18n("common_text_659")});
    else VeskDShowFixWindow(i18n("common_text_032"), {i18n("common_text_274"), i18n("common_text_275")});
}
