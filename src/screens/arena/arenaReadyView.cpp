#include "screens/arena/arenaReadyView.h"

#include "base/constants/activityDef.h"
#include "base/constants/arenaDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/guideDef.h"
#include "base/records/activities.h"
#include "base/records/city.h"
#include "base/records/guide.h"
#include "base/records/mainCity.h"
#include "base/settings.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/animation/animation.h"
#include "engine/scene/part.h"
#include "screens/arena/arenaMainView.h"
#include "screens/arena/arenaSelectView.h"
#include "screens/arena/wrathBeastExchangeSingle.h"
#include "state/activities/activityShowCtrl.h"
#include "state/arena/arenaltCtrl.h"
#include "state/army/armyCtrl.h"
#include "state/guide/guideCtrl.h"
#include "state/items/activityExchangeMallCtrl.h"
#include "state/items/possessions.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/lordFigure.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(arenaReadyView)

namespace {
constexpr int64_t storeActivity = gActivityTimeActivityID::EXCHANGE_MALL_ARENA;
/// An arena's number in the log of those that he has entered.
int64_t enterMark(int battleType) { return battleType == gArenaBattleType::ARENA_LOCAL ? 2 : 1; }
}  // namespace

arenaReadyView::arenaReadyView()
    : basePanel("arenaReadyView"),
      list_(child("Top_Size_Scroll").attach<commonAutoScrollList>()),
      tabs_(widget<commonTabBtn>("Top_CCS_commonTabBtn_tab")),
      acTime_(VeskDCreateTimerLabel(child<engine::Text>("Text_acTime"))),
      banners_{{gArenaBattleType::ARENA_LOCAL, child("Node_left"), child("Image_localTip"), child<engine::Image>("Image_localState"), 160},
               {gArenaBattleType::AREAN_GLOBAL, child("Node_right"), child("Image_foreignTip"), child<engine::Image>("Image_foreignState"),
                480}} {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_arenaReady").setTitle(i18n("arena_btn_01"));
    child<engine::Text>("Text_local").setText(i18n("arena_text_01") + "\n" + arenaltCtrl::showGroupServer());
    child<engine::Text>("Text_foreign").setText(i18n("arena_text_33"));
    child<engine::Text>("textZero").setText(i18n("shop_text_04"));
    child<engine::Button>("left_cloth").onClick([this] { imgLeftClothClick(); });
    child<engine::Button>("right_cloth").onClick([this] { imgRightClothClick(); });
    child<engine::Button>("Button_help").onClick([] {
        VeskDPlaySound();
        VeskDShowHelpMsgTip(i18n("arena_text_05"));
    });
    tabs_.initView({.tabsetArray = {{.title = i18n("arena_btn_01"), .handle = [this](int, auto&) { onArenaView(); }},
                                    {.title = i18n("common_text_1809"), .handle = [this](int, auto&) { onStoreView(); }}}});
    initData();
    startGuide();
    addDecoration();
    refreshTabBtn();
    VeskDTestButton(node(), [this] { initData(); });
}

void arenaReadyView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_ARENA_GLOBALCHANGE, MESSAGE_SERVER_ARENA_MYINFOCHANGE, MESSAGE_SERVER_ARENA_GROUPCHANGE>(
        this, [this](auto&) { initData(); });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_TIPCHANGE>(this, [this](auto&) { initTipIcon(); });
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { showVouchers(); });
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(this, [this](auto&) { judgeClose(); });
    VeskDAddMessage<MESSAGE_SERVER_GUIDE_END>(this, [this](auto&) {
        if (VeskDCurrentTopPanelFromManager() == this) startGuide();  // the one that led here is over
    });
    VeskDAddMessage<MESSAGE_SERVER_ACTIVITY_EXCHANGE_MALL_REFRESH>(this, [this](auto& change) {
        refreshTabBtn();
        VeskDCloseLoading(&node());
        if (change.name != "remind") initExchangeData();
    });
    VeskDAddMessage<MESSAGE_SERVER_ACTIVITY_EXCHANGE_MALL_CLOSELOADING>(this, [this](auto&) { VeskDCloseLoading(&node()); });
}

void arenaReadyView::initData() {
    battleInfo_ = VeskDGetCtrl<arenaCtrl>().getBattleInfo();
    timerQueue_ = VeskDGetCtrl<arenaCtrl>().getGlobalQueueTimer();
    initView();
}

void arenaReadyView::initView() {
    initTipIcon();
    const int phase = battleInfo_.globalArena.arenaStatus;
    const bool opens = phase == gActivityState::CLOSE, closes = phase == gActivityState::OPEN;
    child<engine::Button>("right_cloth").setBright(closes);
    acTime_.removeTime();
    acTime_.setString("");
    if (!timerQueue_ || (!opens && !closes)) return;
    acTime_.setTimeLast([key = closes ? "common_text_607" : "common_text_606"](const std::string& time, double) {
        return i18n(key, {{"time", time}});
    });
    acTime_.beginTime(double(*timerQueue_));
}

void arenaReadyView::initTipIcon() {
    static constexpr engine::Vec2 scales[] = {{1, 1}, {1, 1}, {1, 1}, {0.7f, -0.7f}, {0.9f, 0.9f}};
    for (Banner& banner : banners_) {
        const auto tip = VeskDGetCtrl<arenaCtrl>().getTipState(banner.battleType);
        banner.tip.setVisible(tip.kind > 0);
        if (!tip.kind || tip.icon.empty()) continue;
        banner.state.setFrame(tip.icon);
        banner.state.setScale(scales[tip.kind]);
    }
}

// --- Tabs

void arenaReadyView::showTab(Tab tab) {
    for (const char* name : {"Top_Size_Scroll", "Top_Node_zero", "Top_Image_midBar", "Top_Image_head"})
        child(name).setVisible(tab == Store);
    child("Top_Node").setVisible(tab == Arena);
}
void arenaReadyView::onArenaView() { showTab(Arena); }
void arenaReadyView::onStoreView() {
    showTab(Store);
    initExchangeData();
    refreshTabBtn();
}

void arenaReadyView::showVouchers() {
    child<engine::Text>("Text_vouchers").setText(formatnumberthousands(ownCount(gIDDef::ARENA_VOUCHER)));
}

void arenaReadyView::initExchangeData() {
    showVouchers();
    std::vector<wrathBeastExchangeSingle::Row> rows;
    for (const auto& offer : activityExchangeMallRead::getShopItemList(storeActivity)) rows.push_back({offer, &node()});
    list_.updateScrollView<wrathBeastExchangeSingle>({624, 162}, rows);
}

void arenaReadyView::refreshTabBtn() {
    tabs_.setBigRedPointCount(Store, VeskDGetCtrl<activityExchangeMallCtrl>().getReceiveStatusAndNum(storeActivity).count);
}

// --- Into an arena

void arenaReadyView::clickTheTip(int battleType) { VeskDGetCtrl<arenaCtrl>().clickTip(battleType); }
bool arenaReadyView::judgeIsAreadyEnter(int battleType) {
    return VeskDConfigGet(Config::ArenaReadyView_enterLog).value_or(0) & enterMark(battleType);
}

/// To the sections, as long as he has no rank.
void arenaReadyView::enter(int battleType, const ArenaInfo& info) {
    clickTheTip(battleType);
    if (info.myRank <= 0) {
        const auto sections = engine::create<arenaSelectView>();
        sections->req4info(battleType);
        sections->show();
        return;
    }
    const auto* section = arenaltCtrl::sectionGraded(info.arenaGroup);
    const auto arena = engine::create<arenaMainView>();
    arena->req4init(battleType);
    arena->initBeforeView(section ? section->index : 1);
    arena->show();
}
void arenaReadyView::imgLeftClothClick() {
    VeskDPlaySound();
    enter(gArenaBattleType::ARENA_LOCAL, battleInfo_.localArena);
}
void arenaReadyView::imgRightClothClick() {
    VeskDPlaySound();
    if (!battleInfo_.globalArena.serverUnlock) return VeskDShowMsgTip(i18n("common_text_699"));
    enter(gArenaBattleType::AREAN_GLOBAL, battleInfo_.globalArena);
}

/// It ends with a stored defence, so it begins with soldiers.
void arenaReadyView::startGuide() {
    if (VeskDGetCtrl<armyCtrl>().getTotalArmyCount() > 0) VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::ARENA_INNER);
}

void arenaReadyView::judgeClose() {
    if (VeskDGetCtrl<activityShowCtrl>().isActivityOpen(gActivityTimeActivityID::ARENA_ACTIVITY)) return;
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_DRILL_ARENA_TOP_TIP{});
    VeskDShowMsgTip(i18n("mail_text_118"));
    closeWithAllOpened();
}

// --- Decoration

/// The drill ground stops to glow once the lesson that leads here is over.
void arenaReadyView::onExitPanel() { VeskDSendMessage(MESSAGE_SERVER_ARENA_BUILDGUIDE{}); }

/// A fight may have won the vouchers for what he wanted to be reminded of.
void arenaReadyView::onIntoPanel() { refreshTabBtn(); }

void arenaReadyView::onEnterPanel() {
    if (!std::exchange(hasFlownIn_, true)) flyIn();
}

/// The cloths hang from below the countdown. They and the ring are larger on a tall screen.
void arenaReadyView::fitToScreen() {
    constexpr float laidOut = 960, lift = 50, clothHeight = 680, top = 756;
    const float height = getPanelOffsetHeight();
    const bool isShort = std::floor(height) <= engine::lowestScreen;
    const float scale = isShort ? 0.9f : std::clamp(height / laidOut, 1.f, 1.08f);
    child("Bottom_Image_ring").setScale(std::max(1.f, height / laidOut));
    for (Banner& banner : banners_) {
        banner.frame.setScale(scale);
        banner.frame.setPosition({banner.x, isShort ? clothHeight / 2 + 60 + lift : top - scale * clothHeight / 2});
    }
}

/// Both cloths fly out of the middle.
void arenaReadyView::flyIn() {
    using namespace engine;
    constexpr float middle = 320, seconds = 0.4f;
    for (Banner& banner : banners_) {
        const Vec2 to = banner.frame.position();
        const float size = banner.frame.scale().x;
        banner.frame.setPosition({middle, to.y});
        banner.frame.setScale(0.1f);
        const Vec2 bend{(middle + to.x) / 2, to.y + 120};
        banner.frame.run(together({bezierTo(seconds, bend, {to.x, to.y + 60}, to), scaleTo(seconds, size)}));
    }
}

void arenaReadyView::addDecoration() {
    using engine::part;
    const auto portrait = [&](const char* place, int64_t id) {
        const auto figure = lordFigure(id);
        figure->setFlip(true, false);
        child(place).add(figure);
    };
    portrait("Node_spine_left", 1501);
    portrait("Node_spine_right", 1405);

    const auto light = VeskDCreatAnimation("Node_Effect_arena");
    if (light) {
        light->setScale(0.6f);
        child("Node_right").add(light, -1);
    }
    for (const auto& [frame, effect] : {std::pair("Node_left", "Node_Effect_arena_left"), {"Node_right", "Node_Effect_arena_right"}})
        if (const auto eyes = VeskDCreatAnimation(effect)) {
            VeskDMixtureGLONEByParent(*eyes);
            child(frame).add(eyes, 1);
        }
    for (const char* panel : {"Panel_1", "Panel_2"})
        if (const auto shine = VeskDCreatAnimation("Node_Effect_arena_shine")) child(panel).add(shine, 1);
}
