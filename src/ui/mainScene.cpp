#include "ui/mainScene.h"

#include "base/calendar.h"
#include "base/constants/gameDefines.h"
#include "base/constants/mapDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/lists.h"
#include "base/records/alliance.h"
#include "base/records/army.h"
#include "base/records/buildingRing.h"
#include "base/records/city.h"
#include "base/records/items.h"
#include "base/records/league.h"
#include "base/records/platform.h"
#include "base/records/realm.h"
#include "base/records/serverTime.h"
#include "base/records/worldmap.h"
#include "base/settings.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/loop/window.h"
#include "engine/object/bounded.h"
#include "engine/phone/phone.h"
#include "engine/render/fading.h"
#include "engine/text/text.h"
#include "engine/texture/ahead.h"
#include "engine/texture/texture.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "state/descriptions/msgNotice.h"
#include "state/descriptions/publicRead.h"
#include "state/guide/guideCtrl.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/realm/realm.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/animations/animationCollectItems.h"
#include "ui/basePanel.h"
#include "ui/dialogs/commonPromptTip.h"
#include "ui/itemUse.h"
#include "ui/login.h"
#include "ui/navigation.h"
#include "ui/nodes/closers.h"
#include "ui/nodes/refit.h"
#include "ui/panels/autoPopups.h"
#include "ui/panels/awaitedSign.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/secondTap.h"
#include "ui/phone/purchases/purchaseEnds.h"
#include "ui/phone/userSDKManager.h"
#include "ui/scenes.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/warRoutes.h"

namespace {
/// The league is fought by alliances, and the market sends to allies.
bool isForAllies(const engine::Ref<basePanel>& panel) {
    static constexpr std::string_view rooms[] = {"alliance", "pyramidBattle", "marketView"};
    return std::ranges::any_of(rooms, [&](std::string_view room) { return panel->className().starts_with(room); });
}

/// Whoever is busy with something else goes on with it.
void leaveAllianceScreens(std::string_view why) {
    if (std::ranges::any_of(VeskDPanelManager(), isForAllies)) {
        VeskDCloseLoading();
        VeskDRemoveAllPanelFromManager();
    }
    VeskDShowMsgTip(i18n(why));
}
}  // namespace

using engine::Node;

static std::string_view classOf(int viewType) { return viewType == VIEW_TYPE_MAP ? "worldMapView" : "mainCityView"; }

namespace {
/// Screens open at once, and their large figures follow.
class PanelLayer : public Node {
public:
    void visit(engine::Canvas& canvas) override {
        const engine::FiguresFollow follow;
        Node::visit(canvas);
    }
};
}  // namespace

engine::Ref<MainScene> MainScene::enter() {
    auto scene = engine::create<MainScene>();
    engine::showScene(scene);
    engine::onResize([](float) {
        if (running() && running()->interface_) refitToScreen(running()->interface_->node());  // what lies below it keeps clear of it
        refitToScreen(engine::scene());
    });
    engine::onBack([] { return running() && running()->goBack(); });
    return scene;
}

MainScene* MainScene::running() { return dynamic_cast<MainScene*>(&engine::scene()); }

Node* MainScene::panelLayer() {
    MainScene* scene = running();
    return scene ? scene->panelView : nullptr;
}

MainScene::MainScene() : panelView(&add(engine::create<PanelLayer>(), 1)) {
    name = "MainScene";
    panelView->name = "panelView";
    setSize(engine::screenSize());
    fillScreen(*panelView);
}

void MainScene::onEnter() {
    listen();
    engine::scheduler().every(id(), 0, [this](float) { updateAwaitedSign(), tellNext(); });  // a login ends all other timers
}
void MainScene::onExit() {
    engine::scheduler().cancelAll(id());
    VeskDRemoveMessageByTarget(id());
}

/// Begun anew after each logout, which ends all subscriptions.
void MainScene::listen() {
    constexpr float aboveAll = 1e6f;
    add(engine::create<SecondTapGuard>(), aboveAll);
    add(engine::create<animationCollectItems>(), 2);  // what is gained on a panel flies over it
    VeskDAddMessage<MESSAGE_MAINSCEN_LOGINAGAIN_QUICK>(this, [this](auto&) { loggingIn_ = isStale_ = true; });
    VeskDAddMessage<MESSAGE_MAINSCEN_LOGINFINSH>(this, [this](auto&) { loggedIn(); });
    VeskDAddMessage<MESSAGE_MAINSCEN_ONSHOW>(this, [this](auto& message) { change(message); });
    VeskDAddMessage<MESSAGE_MAINSCEN_HIDE_SCENEVIEW_MAINUI>(this, [this](auto& message) { wish(message); });
    VeskDAddMessage<MESSAGE_PANELS_CHANGED>(this, [this](auto&) {
        const auto panels = VeskDPanelManager();
        std::erase_if(wishes_, [&](const auto& wish) {
            return std::ranges::none_of(panels, [&](const auto& panel) { return panel->node().id() == wish.first; });
        });
        hideWhatPanelsWish();
    });
    VeskDAddMessage<MESSAGE_MAINSCEN_COMMON_ICON_TIP>(this, [this](auto& message) { showIconTip(message); });
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [](auto& refusal) {
        if (!refusal.isTold) VeskDShowMsgTip(i18n(msgNotice::getTipCode(refusal.err)));
    });
    VeskDAddMessage<MESSAGE_REALM_CATCHES_UP>(this, [this](auto& absence) { cover(absence); });
    VeskDAddMessage<MESSAGE_ALLIANCE_QUIT_SUCCESS>(this, [](auto&) { leaveAllianceScreens("alliance_society_left"); });
    VeskDAddMessage<MESSAGE_ALLIANCE_DISMISS_SUCCESS>(this, [](auto&) { leaveAllianceScreens("alliance_society_disbanded"); });
    VeskDAddMessage<MESSAGE_ALLIACNE_BE_KICKED>(this, [](auto&) { leaveAllianceScreens("alliance_society_expelled"); });
    VeskDAddMessage<MESSAGE_MAINSCEN_MESSAGEINFO>(this, [this](auto& notice) { tell(notice.content); });
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWS>(this, [this](auto& news) { tellLater(engine::create<commonPromptTip>(news)); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_TIP_SHOWN>(this, [this](auto& ring) { hasRing_ = ring.isShown; });
    VeskDAddMessage<MESSAGE_MAINSCEN_CHANGE_IMG_QUALITY>(this, [](auto&) { engine::setFinePictures(gIsGameHeighQuality); });
    VeskDAddMessage<MESSAGE_MAINSCEN_POWER_UPDATE>(this, [this](auto& gain) { powerWon_ += gain.change; });
    VeskDAddMessage<MESSAGE_MAINSCEN_EXP_UPDATE>(this, [this](auto& gain) { expWon_ += gain.addEXP; });
    VeskDAddMessage<MESSAGE_MAINSCEN_WARNING_UPDATE>(this, [](auto& warning) { VeskDGetRedWarnning()->setVisible(warning.isShow); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_CASTLE_LEVELUP>(this, [](auto&) { VeskDShowCastleUnlockView(); });
    itemLogic::openAnswers(this);
    followWars(this);
    tellPurchaseEnds(this);
    VeskDAddMessage<MESSAGE_SERVER_LEVEL_GIFT>(this, [](auto& gift) { VeskDAnnounceLevelGift(gift); });
    VeskDAddMessage<MESSAGE_TREASURECRYSTAL_GAINED>(this, [](auto& gain) { VeskDOpenPanel("getCrystalView", {{"id", gain.id}}); });
    VeskDAddMessage<MESSAGE_COLLECT_SEND_CHECK>(this, [](auto& wish) {
        if (!VeskDCurrentTopPanelFromManager()) return;  // he has left the chat
        VeskDOpenPanel("treasureMapPreView",
                       {{"id", wish.fragmentID}, {"uid", wish.uid}, {"nickName", wish.nickName}, {"indexID", wish.indexID}});
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_WEAR_WARFRAME_BACK>(this, [](auto& worn) {
        std::vector<engine::Value> gained;
        for (const auto& [id, num] : worn.gained) gained.push_back({{"id", id}, {"num", num}});
        const bool hasLeft = !VeskDCurrentTopPanelFromManager();  // the forge, or the camp
        if (!gained.empty() && !hasLeft) VeskDOpenPanel("warframeGainSoldier", {{"gained", engine::Value::list(gained)}});
    });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_ENTERBATTLE>(this, [](auto&) {
        VeskDRemoveAllPanelFromManager();
        VeskDGotoWorldMapPoint({}, {.inPyramid = true});
    });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_RESULT>(this, [this](auto&) {
        if (VeskDSearchPanelFromManagerByName("pyramidBattleNewWinPopView")) return;  // from which he is logging in again
        VeskDRemoveAllPanelFromManager();
        const auto showResult = [] {
            if (VeskDGetCtrl<pyramidWarCtrl>().getWarResult()) VeskDOpenPanel("pyramidBattleNewWinPopView"), passOverHastyTaps();
        };
        change({VIEW_TYPE_CITY, showResult});
    });
    VeskDAddMessage<MESSAGE_MAIN_AGREEMENT_BOX>(this, [](auto&) {
        if (engine::platform() != engine::Platform::Ios) return;  // nobody else asks for consent
        VeskDConfigSet(Config::IOSNoticePush_saveTime, serverTime());
        engine::ask("notices", "askConsent");
    });
}

// --- City and map

void MainScene::showView(ShowView what) {
    const std::string_view wanted = classOf(what.viewType ? what.viewType : wanted_);
    if (const auto old = std::exchange(shown_, nullptr)) {
        old->node().remove();
        VeskDSendMessage(MESSAGE_MAINSCEN_CURRENT_SHOWVIEW_HIDED{});
    }
    hasRing_ = false;
    if (std::exchange(isStale_, false) && interface_) std::exchange(interface_, nullptr)->node().remove();
    userSDKManager::TimeInfo times = userSDKManager::timeInfo();
    times.t_maincity.tbegin = VeskDGetSocketTime();
    shown_ = VeskDCreatePanel(wanted);
    add(shown_, 0);
    times.t_maincity.tend = times.t_mainui.tbegin = VeskDGetSocketTime();
    if (!interface_ && findView("mainUI")) add(interface_ = VeskDCreatePanel("mainUI"), 0.9f);
    times.t_mainui.tend = times.t_maincityp.tbegin = VeskDGetSocketTime();
    hideWhatPanelsWish();
    VeskDResetBackGroundMusic();
    if (wanted == classOf(VIEW_TYPE_CITY)) {
        VeskDSendMessage(MESSAGE_CITY_STANDS{std::exchange(cityIsUnseen_, false)});
        engine::prepareOpenings(shown_->id());
        constexpr float meanwhile = 2;  // s: then he looks around, and what many screens begin with is read
        engine::scheduler().once(shown_->id(), meanwhile, [] {
            VeskDCreateBasePanel("plainPanel");
            VeskDCreatePanel("commonFramTitle");
            VeskDCreateCSBNode("allianceFlagSparks");
        });
    }
    times.t_maincityp.tend = times.t_total.tend = VeskDGetSocketTime();
    if (what.isFromLogin) userSDKManager::timeInfo() = times;
}

mainUI* MainScene::currentMainUI() const { return interface_ ? static_cast<mainUI*>(findView("mainUI")->cast(interface_.get())) : nullptr; }

void MainScene::change(const MESSAGE_MAINSCEN_ONSHOW& message) {
    if (message.viewType == VIEW_TYPE_NONE) return;
    if (loggingIn_) {
        afterLogin_ = message;
        return;
    }
    // The map of another place is another map.
    const bool stands =
        !isStale_ && VeskDCurrentSceneShowView(classOf(message.viewType)) && !std::holds_alternative<MapTarget>(message.otherData);
    if (stands) {
        VeskDCloseSwitcherView();  // it may be about to show the other one
        return arrived(message.otherData);
    }
    VeskDDelayCallOnce(id(), "arrived", [] {});  // who was about to arrive elsewhere would take the new curtain away
    VeskDShowSwitcherView([this, message] {
        // A developer's console is for both, so it stays.
        if (basePanel* console = VeskDSearchPanelFromManagerByName("cheatView")) VeskDRemoveAllExceptPanelFromManager(console);
        else VeskDRemoveAllPanelFromManager();
        const auto* place = std::get_if<MapTarget>(&message.otherData);
        worldMapDefine::currentMapKindomID = place && place->kingdomID ? *place->kingdomID : worldMapDefine::ownMapId();
        showView({.viewType = message.viewType});
        if (place) arrived(*place);  // before anything else of the map is painted
        // The curtain goes when the new view has been drawn once.
        VeskDDelayCallOnce(
            id(), "arrived",
            [this, message] {
                VeskDCloseSwitcherView();
                if (!std::holds_alternative<MapTarget>(message.otherData)) arrived(message.otherData);
            },
            0.05f);
    });
}

void MainScene::arrived(const AfterShow& then) {
    if (const auto* map = std::get_if<MapTarget>(&then))
        VeskDSendMessage(MESSAGE_WORLD_MAP_GOTO_TILEPOINT{map->kingdomID, map->tilePoint, map->isSelected, false, map->layInstance,
                                                          map->layInstanceData});
    if (const auto* next = std::get_if<engine::Fn<>>(&then)) (*next)();
}

std::vector<baseView*> MainScene::getCheckViewList() const {
    std::vector<baseView*> views;
    for (const engine::Ref<baseView>& view : {shown_, interface_})
        if (view) views.push_back(view.get());
    return views;
}

// --- What panels hide

void MainScene::wish(const MESSAGE_MAINSCEN_HIDE_SCENEVIEW_MAINUI& message) {
    const auto merge = [&](HideData& into) {
        if (message.hideData.isHideCurrentSceneView) into.isHideCurrentSceneView = message.hideData.isHideCurrentSceneView;
        if (message.hideData.isHideMainUI) into.isHideMainUI = message.hideData.isHideMainUI;
    };
    if (message.owner) lastWish_.reset();
    else lastWish_.emplace();
    merge(message.owner ? wishes_[message.owner->id()] : *lastWish_);
    hideWhatPanelsWish();
}

/// The topmost panel that has a wish decides. A wish that comes before its panel counts when the panel stands.
void MainScene::hideWhatPanelsWish() {
    std::vector<HideData> topFirst;
    if (lastWish_) topFirst.push_back(*lastWish_);
    const auto panels = VeskDPanelManager();
    for (auto panel = panels.rbegin(); panel != panels.rend(); ++panel)
        if (const auto wish = wishes_.find((*panel)->node().id()); wish != wishes_.end()) topFirst.push_back(wish->second);
    const auto hides = [&](std::optional<bool> HideData::*what) {
        const auto* decides = findIf(topFirst, [&](const HideData& wish) { return (wish.*what).has_value(); });
        return decides && *((*decides).*what);
    };
    if (shown_) shown_->node().setVisible(!hides(&HideData::isHideCurrentSceneView));
    if (!interface_ || interface_->node().visible() == !hides(&HideData::isHideMainUI)) return;
    const bool comes = !interface_->node().visible();
    if (!comes && shown_ && shown_->node().visible()) engine::fadeOut(interface_->node(), true);
    interface_->node().setVisible(comes);
    if (comes) engine::fadeIn(interface_->node());
}

// --- Login

void MainScene::createLoginView(int showViewType, const std::string& kingdomClass) {
    VeskDRemoveAllPanelFromManager();
    for (auto* view : {&shown_, &interface_, &resourceMap_}) *view = nullptr;
    loginView = nullptr;
    for (const engine::Ref<Node>& each : std::vector(children()))  // only what he is being told floats away by itself
        if (each.get() != panelView && !each->attached<commonPromptTip>()) each->remove();
    wishes_.clear();
    lastWish_.reset();
    afterLogin_.reset();
    std::erase_if(untold_, std::not_fn(&commonPromptTip::isBegun));
    wanted_ = showViewType;
    powerWon_ = expWon_ = 0;
    loggingIn_ = true;
    VeskDRemoveMessageByTarget(id());
    listen();
    const auto view = VeskDCreatePanel("loginView");
    view->open({{"kingdomClass", kingdomClass}});
    loginView = view.get();
    add(view, 0.95f);
}

void MainScene::loggedIn() {
    userSDKManager::timeInfo().t_gamedata.tend = VeskDGetSocketTime();
    loggingIn_ = false;
    cityIsUnseen_ = true;
    VeskDCloseLoading();
    if (!shown_ || (isStale_ && !afterLogin_)) showView({.isFromLogin = true});
    removeLoginView();
    if (const auto waiting = std::exchange(afterLogin_, std::nullopt)) change(*waiting);
    constexpr float untilHeLooks = 1;
    isLooking_ = false;
    VeskDDelayCallOnce(
        id(), "news", [this] { isLooking_ = true; }, untilHeLooks);
}

/// A line that floats past; who is logging in reads it when he sees his city.
void MainScene::tell(const std::string& notice) {
    if (loggingIn_) VeskDSendMessage(MESSAGE_MAINSCEN_NEWS{[notice] { return notice; }});
    else VeskDShowMsgTip(notice);
}

void MainScene::tellLater(engine::Ref<commonPromptTip> message) {
    untold_.insert(std::ranges::upper_bound(untold_, message->urgency(), std::ranges::greater(), &commonPromptTip::urgency), message);
}

/// What happens while nobody is there waits: news also for the next start.
void MainScene::tellNext() {
    const bool isThere = !loggingIn_ && engine::input::isPlayerThere();
    if (const int64_t won = isThere ? std::exchange(powerWon_, 0) : 0) VeskDShowPowerChange(won);
    if (const int64_t won = isThere ? std::exchange(expWon_, 0) : 0) VeskDShowEXPChange(won);
    if (untold_.empty()) return;
    const bool readsNews = isThere && isLooking_ && gShowMsgTip && !Realm::seen().isCatchingUp() && !commonPromptTip::areNewsHeld();
    const auto hasTurn = [&](const auto& each) { return (readsNews || !each->isNews()) && each->hasRoom(); };
    for (auto next = untold_.begin(); (next = std::ranges::find_if(untold_, hasTurn)) != untold_.end();) {
        const engine::Ref<commonPromptTip> message = *next;
        untold_.erase(next);
        message->tell();
    }
}

void MainScene::removeLoginView() {
    const engine::Ref<baseView> view = std::exchange(loginView, nullptr);
    if (!view) return;
    view->node().setZ(panelView->z() + 1);               // panels that open already are seen when it has faded
    engine::setTouch(view->node(), engine::Touch::Off);  // what is behind can be played already
    const auto gone = [] { engine::log(engine::LogLevel::Debug, "login", "the game is in sight"); };  // bench/run waits for it
    view->node().run(engine::sequence({engine::fadeTo(0.2f, 0), engine::call(gone), engine::removeSelf()}));
}

// --- The rest

/// The clock has jumped far ahead: until all that lies between has happened, nothing can be asked for.
void MainScene::cover(const MESSAGE_REALM_CATCHES_UP& absence) {
    constexpr int mark = gShowLoadingMark::catchingUp;
    constexpr float asLongAsItTakes = 86400;
    if (!absence.time) VeskDCloseLoading(nullptr, mark);
    else if (!loginView && !VeskDGetLoading()) VeskDShowLoading(nullptr, {.mark = mark, .timeOut = asLongAsItTakes});
}

Node* MainScene::createWorldResourceMap() {
    removeWorldResourceMap();
    resourceMap_ = VeskDCreatePanel("worldResourceMap");
    return resourceMap_ ? &add(resourceMap_, 1).node() : nullptr;
}
void MainScene::removeWorldResourceMap() {
    if (const auto map = std::exchange(resourceMap_, nullptr)) map->node().remove();
}

void MainScene::showIconTip(const MESSAGE_MAINSCEN_COMMON_ICON_TIP& message) {
    if (const auto old = std::exchange(iconTip_, nullptr)) old->remove();
    if (!message.id) return;
    const auto label = engine::create<engine::Text>();
    label->setStyle({.size = 20, .colour = colours::cream, .outline = 1.5f});
    label->setText(publicRead::getName(*message.id));
    label->setAnchor({0.5f, 0});
    const float half = label->size().w / 2 + 8;
    label->setPosition({engine::bounded(message.pos.x, half, size().w - half), message.pos.y + 12});
    add(iconTip_ = label, 999999);
}

std::optional<int> MainScene::getGameGuideStep() const { return VeskDGetCtrl<guideCtrl>().getCurForceGuideStep(); }

static bool takesBack(const Node& node) {
    auto* view = node.attached<baseView>();
    return view && node.visible() && view->takesBack();
}

bool MainScene::goBack() {
    if (!loginView) VeskDCloseLoading();  // who goes back waits no longer
    const std::vector<engine::Ref<Node>> layers = children();
    for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
        const engine::Ref<basePanel> top = layer->get() == panelView ? VeskDCurrentTopPanelFromManager() : nullptr;
        if (top && closeOpenList(top->node())) return true;
        if (top && !top->takesBack() && !top->isCantCloseByReturn) top->close(&top->node());
        if (top || takesBack(**layer)) return true;
    }
    VeskDAskToLeave();
    return true;
}
