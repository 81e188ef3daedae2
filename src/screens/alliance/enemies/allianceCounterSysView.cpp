/*
 * Shows two lists of enemies behind tabs and adds an entry with their counts to the alliance menu.
 * fightData_ keeps one list for each tab, and a missing key means not fetched yet. Choosing a tab
 * shows the list that is there, or else takes the alliance's from the controller or goes through
 * fetchOwn for the player's own. Messages renew or drop these lists, but rows are rebuilt only for
 * the tab in view. showList ends in showGuide, so the guiding finger follows what is listed.
 */
#include "screens/alliance/enemies/allianceCounterSysView.h"

#include "base/constants/allianceMenuDef.h"
#include "base/constants/gameDefines.h"
#include "base/records/scenes.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/layout/styles.h"
#include "screens/alliance/enemies/allianceCounterSysSingle.h"
#include "screens/alliance/menuFeature.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/enemies/allianceCounterSysCtrl.h"
#include "ui/guide/hand.h"
#include "ui/nodes/copies.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/panels/uiManager.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(allianceCounterSysView)

namespace {
allianceCounterSysCtrl& enemyLists() { return VeskDGetCtrl<allianceCounterSysCtrl>(); }
// Both numbers are given as functions, so they can be asked for anew instead of being fixed when
// this static object is built.
const AllianceMenuFeature counterEntry(ALLIANCE_MAIN_MENU_TYPE::COUNTER_SYS,
                                       {.count = [] { return enemyLists().getNewPoint(); },
                                        .secondLine =
                                            [] {
                                                return i18n("CounterSystem_text_13", {{"num", enemyLists().getAllianceEnemyCount()}});
                                            }});
}  // namespace

allianceCounterSysView::allianceCounterSysView()
    : basePanel("allianceCounterSysView"), tabs_(widget<commonTabBtn>("CCS_commonTabBtn_tab")) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("ring_op_OpCounterSys"));
    template_.setVisible(false);
    join_.setVisible(false);
    join_.setTitle(i18n("common_text_167"));
    onPress(join_, [this] {
        uiManager::show("AllianceJoinView");
        closePanel();
    });
    onPress(child<engine::Button>("Button_help"), [] { VeskDShowHelpMsgTip(i18n("CounterSystem_text_21")); });
    enemyLists().getUpdateList();
    const auto chosen = [this](int tag, const std::string&) { tabChosen(tag); };
    tabs_.initView({.tabsetArray = {{i18n("CounterSystem_btn_05"), alliance, chosen}, {i18n("CounterSystem_btn_06"), own, chosen}}});
    tabs_.setRedPointState(alliance, enemyLists().getNewPoint() > 0);
}

void allianceCounterSysView::open(const engine::Value& record) {
    // A record without a tab means the alliance's, with which curTab_ starts, so nothing is
    // clicked for it.
    if (const int tab = record.value("tab", alliance); tab != alliance) tabChange(tab);
}

void allianceCounterSysView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_COUNTER_LIST_MOVE>(this, [this](auto&) { showGuide(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_COUNTER_OWN_REFRESH>(this, [this](auto&) {
        VeskDCloseLoading();
        // Out of view, the list is only dropped: the missing key makes tabChosen fetch it when the
        // player next goes there.
        if (curTab_ == own) fetchOwn();
        else fightData_.erase(own);
    });
    VeskDAddMessage<MESSAGE_GREEN_POINT_UPDATE>(this, [this](auto& news) {
        // Comes before the check of the type, so news about any other green point closes the
        // loading sign too.
        VeskDCloseLoading();
        if (news.type != GREEN_POINT_NOTICE_TYPE::COUNTER_SYS) return;
        // Stored even while the other tab is in view, since tabChosen later shows what it finds
        // here without asking again.
        fightData_[alliance] = enemyLists().getAllianceList();
        if (curTab_ != alliance) return;
        offerToJoin();  // he may have joined one meanwhile
        if (!news.justPoint) showList();
        tabs_.setRedPointState(alliance, enemyLists().getNewPoint() > 0);
    });
}

void allianceCounterSysView::endShow() {
    basePanel::endShow();
    if (allianceDesRead::isPlayerMigrated()) closePanel();
}
void allianceCounterSysView::onExitPanel() {
    basePanel::onExitPanel();
    // Done on leaving and not on opening, so that rows filled meanwhile can still get their red
    // point from checkNewPoint.
    enemyLists().readNewPoint();
}

void allianceCounterSysView::tabChange(int tag) { tabs_.clickByTag(tag); }
// With no keys left, both lists count as not fetched. The rows on screen stay until a tab is
// chosen or a message rebuilds them.
void allianceCounterSysView::initData() { fightData_.clear(); }

void allianceCounterSysView::tabChosen(int tag) {
    // Set first, because offerToJoin and showList go by curTab_ and aren't told the tag.
    curTab_ = tag;
    list_.attach<commonAutoScrollList>().resetScroll();
    offerToJoin();
    VeskDAskForPage(list_, [tag] {
        // The result is dropped: this call is there to make the controller ask, and fetchOwn below
        // reads the list with false.
        if (tag == own) enemyLists().getOwnList(true);  // which asks only for what isn't known yet
    });
    // The key decides, not the length: a list that was fetched and is empty is shown as empty, not
    // fetched again.
    if (fightData_.contains(tag)) return showList();
    if (tag == own) return fetchOwn();
    fightData_[alliance] = enemyLists().getAllianceList();
    showList();
}

/// An empty list says why it is.
void allianceCounterSysView::offerToJoin() {
    const bool mayJoin = curTab_ == alliance && !VeskDGetCtrl<allianceMgr>().hasJoinAlliance();
    // Three cases: on the alliance tab without an alliance, common_text_583 together with the join
    // button; on the own tab, CounterSystem_text_35; on the alliance tab of a member,
    // common_text_1464.
    engine::setEmptyNotice(list_, i18n(mayJoin ? "common_text_583" : curTab_ == own ? "CounterSystem_text_35" : "common_text_1464"));
    join_.setVisible(mayJoin);
}

void allianceCounterSysView::fetchOwn() {
    if (auto list = enemyLists().getOwnList(false)) {
        fightData_[own] = std::move(*list);
        showList();
    } else {
        // No list at all is not the same as an empty one. Without its key the tab still counts as
        // not fetched, and the refresh message leads back to fetchOwn while the tab is in view.
        fightData_.erase(own);
        list_.attach<commonAutoScrollList>().resetScroll();
        engine::setEmptyNotice(list_, "");
    }
}

void allianceCounterSysView::showList() {
    struct Row {
        CounterEnemy enemy;
        int index;
    };
    offerToJoin();
    std::vector<Row> rows;
    // Callers make sure the key is there; otherwise [] would add an empty list that then passes
    // for a fetched one. The index is taken before the row is added, so three enemies get 1, 2 and
    // 3.
    for (const CounterEnemy& enemy : fightData_[curTab_]) rows.push_back({enemy, int(rows.size()) + 1});
    auto& list = list_.attach<commonAutoScrollList>();
    list.setSingleCreate([this] { return shownCopy(template_); });
    // The tab is copied, so a cell filled later still gets the tab its rows were made for, even if
    // curTab_ has changed.
    list.updateScrollView({640, 120}, std::move(rows), [tab = curTab_](engine::Node& cell, const Row& row) {
        cell.attach<allianceCounterSysSingle>().initData(row.enemy, tab, row.index);
    });
    showGuide();
}

// --- Until he has once slid a row open, a finger shows how

void allianceCounterSysView::showGuide() {
    constexpr float from = 200, way = 400, time = 2, aboveRows = 10;
    // A setting never stored counts as true. contains has to come before [], which would add an
    // empty list and make the own tab look fetched.
    const bool isShown = VeskDConfigGet(Config::Guide_allianceCounterSys).value_or(true) && curTab_ == own && fightData_.contains(own) &&
                         !fightData_[own].empty();
    if (isShown && !finger_) {
        finger_ = engine::create<engine::Node>();
        node().add(finger_, aboveRows);
        // Before the finger exists fitToScreen does nothing, so it has to be called once more here
        // to place it.
        fitToScreen();
        // Jumps to x 200, glides 400 to the left within two seconds, to -200, and starts over.
        finger_->add(VeskDFingerAction())
            .run(engine::forever(engine::sequence({engine::moveTo(0, {from, 0}), engine::moveBy(time, {-way, 0})})));
    }
    if (finger_) finger_->setVisible(isShown);
}

void allianceCounterSysView::fitToScreen() {
    constexpr float belowTop = 210;
    if (finger_) finger_->setPosition({320, engine::screenSize().h - belowTop});
}
