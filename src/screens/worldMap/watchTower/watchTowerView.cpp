/*
 * Shows the marches that the tower sees as a scrolling list with a filter header, and lets the
 * player silence the alert for them together. The tower is the source; data_ holds the rows made
 * from it, and window_ creates and fills the nodes for them. Messages change data_, whose
 * listeners then bring the window and the ignore-all button up to date. A change of the settings
 * or a full refresh empties both and loads the tower again. Once an escort has accepted help, the
 * panel also opens the dispatch of troops to it.
 */
#include "screens/worldMap/watchTower/watchTowerView.h"

#include "base/constants/buildDef.h"
#include "base/lists.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "screens/worldMap/dispatch/worldDispatchArmyView.h"
#include "screens/worldMap/watchTower/watchTowerSingle.h"
#include "state/city/cityCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/worldMap/escorts.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/watchTower.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(watchTowerView)

using engine::Text;

static WatchTower& tower() { return mapCtrl().getWatchTowerQueue(); }

watchTowerView::watchTowerView()
    : basePanel("watchTowerView"),
      window_(scroll_, {.margin = 100, .freeSeconds = 0.1, .emptyNotice = &child("Center_Text_noArmy"), .filterHeader = &filterHeader_},
              {.kind = [](int64_t) { return std::string_view("row"); },
               .make =
                   [](std::string_view) {
                       auto& node = engine::create<watchTowerSingle>()->node();
                       node.setAnchor({0.5f, 1});
                       return engine::Ref<engine::Node>(&node);
                   },
               .fill =
                   [this](engine::Node& node, int64_t indexID) {
                       const auto* row = data_.getRow(indexID);
                       auto& single = node.attach<watchTowerSingle>();
                       // Both cases are set explicitly, because the node may have shown a row with
                       // the other state before.
                       if (row->isFilter) single.dark();
                       else single.undark();
                       single.initData(row->data);
                   }}) {
    isHideCurrentSceneView = true;
    const int level = VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::WATCH_TOWER).lv;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_watchTower").setTitle(buildDescribeRead::getNameAndLevel(BUILDID::WATCH_TOWER, level));
    child<Text>("Center_Text_noArmy").setText(i18n("common_text_592"));
    child<Text>("Text_filer").setText(i18n("commom_text_4300"));
    placeOrnaments();
    ignoreAll_.setTitle(i18n("common_text_1266"));
    VeskDAutoSizeButtonText(ignoreAll_, engine::Size{200, 65});
    ignoreAll_.onClick([this] { ignoreAll(); });
    child<engine::Button>("Top_Button_setting").onClick([] {
        VeskDPlaySound();
        VeskDOpenPanel("allianceWarSettingView", {{"viewType", 1}});
    });
    // The header scrolls with the rows, above them.
    engine::Ref<engine::Node> header = filterHeader_.detach();
    scroll_.content().add(header, 2);
    // The listeners and the window's data are in place before initData adds the first rows.
    data_.listen({.refreshByData =
                      [this](const watchTowerData::Row* row, bool isStale) {
                          // Only a stale row's id is passed on; for other changes the window is
                          // told that rows changed, without naming one.
                          window_.rowsChanged(row && isStale ? std::optional(row->indexID) : std::nullopt);
                          checkIgnoreAll();
                      },
                  .refreshSinggleByData =
                      [this](const watchTowerData::Row& row) {
                          // A row without a node at the moment is passed over. When the window
                          // fills a node for it, it reads the new data from data_.
                          if (engine::Node* node = window_.getRow(row.indexID)) node->attach<watchTowerSingle>().initData(row.data);
                      }});
    window_.setData(data_);
    initData();
    VeskdCreateTimer(id(), [this](float dt) { window_.openTimeUp(dt); });
}

void watchTowerView::fitToScreen() {
    // data_ gets the new height before the window is laid out again.
    data_.updateQueueScrollH(scroll_.size().h);
    refreshData();
}

// Must run after the header's text is set, because it measures the drawn width. A text 200 wide
// gives 100 + 50, so the laces stand 150 to the right and left of its position.
void watchTowerView::placeOrnaments() {
    constexpr float beside = 50;
    const Text& header = child<Text>("Text_filer");
    const float half = header.drawnSize().w / 2 + beside;
    child("sprite_lace_R").setPosition({header.position().x + half, header.position().y});
    child("sprite_lace_L").setPosition({header.position().x - half, header.position().y});
}

void watchTowerView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_WATCHTOWER_ADDINFO>(this, [this](auto& news) { data_.dataLinkAdd(news.indexID, news.data); });
    VeskDAddMessage<MESSAGE_SERVER_WATCHTOWER_REMOVEINFO>(this, [this](auto& news) { data_.dataLinkDelete(news.indexID); });
    VeskDAddMessage<MESSAGE_SERVER_WATCHTOWER_EDITINFO>(this, [this](auto& news) { data_.dataLinkUpdate(news.indexID, news.data); });
    // The settings can change which marches the list hides, so they lead to a full reload just as
    // the tower's own refresh does.
    VeskDAddMessage<MESSAGE_SERVER_WATCHTOWER_REFRESHALL, MESSAGE_ALLIACNE_WAR_SETTING>(this, [this](auto&) { refreshView(); });
    VeskDAddMessage<MESSAGE_SERVER_ESCORT_WATCHTOWER_INVITE_ACCEPTED>(this, [this](auto& accepted) { helpEscort(accepted.uid); });
    VeskDAddMessage<MESSAGE_CLIENT_WATCHTOWER_INGORECONTROL>(this, [this](auto&) { checkIgnoreAll(); });
    // Comes from the detail panel, which has already changed the tower's record. Here only the
    // row's mark follows.
    VeskDAddMessage<MESSAGE_CLIENT_WATCHTOWER_INGORECONTROLONE>(
        this, [this](auto& mark) { mark.controlType == IgnoreMark::add ? data_.ignoreQueue(mark.qid) : data_.noIgnoreQueue(mark.qid); });
    VeskDAddMessage<MESSAGE_MAINSCEN_GOTO_FOREG_BACK_GROUD>(this, [this](auto&) { closePanel(); });
}

void watchTowerView::initData() {
    // The rows go in first; one refresh after the loop lays them out and sets the button.
    for (const auto& [id, march] : tower().getAllWatchTowerQueue()) data_.dataLinkAdd(id, march, true);
    refreshData();
}

void watchTowerView::refreshView() {
    // The window is emptied before its data, so that no node is left for a row that is gone.
    // initData then loads both again.
    window_.clearScrollData();
    data_.clean();
    initData();
}

void watchTowerView::refreshData() {
    window_.refresh();
    checkIgnoreAll();
}

// --- The red alert

void watchTowerView::checkIgnoreAll() {
    const bool canIgnore = data_.checkIgnore();
    setUsable(ignoreAll_, canIgnore);
}

void watchTowerView::ignoreAll() {
    VeskDPlaySound();
    // The panel may close while the question is open, so the answer holds it only weakly. The
    // tower is silenced in either case, and the rows are marked only if the panel still exists.
    VeskDShowMsgBox(i18n("common_text_1268"), i18n("common_text_204"), {}, [self = engine::WeakRef(this)](int answer, commonPromptBox&) {
        if (answer != MSGBOX_CALLBACK_YES) return;
        tower().addRecordQ();
        // The rows are marked before the message goes out, because its listener asks data_ whether
        // anything is left to ignore.
        if (auto* view = self.get()) view->data_.ignoreAll();
        VeskDSendMessage(MESSAGE_CLIENT_WATCHTOWER_INGORECONTROL{});
    });
}

// --- Escorts

void watchTowerView::helpEscort(Uid uid) {
    const auto& all = tower().getAllWatchTowerQueue();
    // One player may have several marches in the tower, so the type is compared as well as the
    // uid.
    const auto* cart = findIf(all, [uid](const auto& each) {
        return each.second.uid == uid && each.second.queueType == gMapMoveLineServerType::moveLineTypeEscort;
    });
    // Nothing opens if there aren't enough troops or if the escort has left the tower by now.
    if (!VeskDEnoughTroops() || !cart) return;
    const March& march = cart->second;
    const auto dispatch = engine::create<worldDispatchArmyView>();
    // The troops go to the place and map object the cart sets out from, and massId ties them to
    // its march.
    dispatch->initData({.toPoint = {march.from.x, march.from.y},
                        .dispatchType = worldMapDefine::worldMapTipButtonType_bangzhuyayun,
                        .instanceID = march.from.mapObjId,
                        .otherData = {.massId = march.id}});
    dispatch->show();
}
