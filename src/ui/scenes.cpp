/*
 * Gives callers access to what the running main scene shows, and builds the nodes that stand above
 * it. The getters fetch MainScene::running() afresh and answer null or nothing without it, so
 * callers must check. The gain views, the pointer and the red frame are found again by node name,
 * which is why the name is set when they are made. The curtain is looked for in engine::scene()
 * instead, and so does not depend on the main scene.
 */
#include "ui/scenes.h"

#include "base/gameMessageManager.h"
#include "base/text/i18n.h"
#include "engine/phone/phone.h"
#include "engine/widget/widgets.h"
#include "state/activities/activityShowCtrl.h"
#include "ui/basePanel.h"
#include "ui/mainScene.h"
#include "ui/nodes/refit.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/switcherView.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/gainView.h"
#include "ui/widgets/timerLabel.h"

using engine::Node;

static engine::Vec2 middle(float raised = 0) { return {engine::screenSize().w / 2, engine::screenSize().h / 2 + raised}; }

baseView* VeskDCurrentSceneShowView(std::string_view targetName) {
    const MainScene* scene = MainScene::running();
    baseView* view = scene ? scene->currentSceneShowView() : nullptr;
    return view && (targetName.empty() || view->className() == targetName) ? view : nullptr;
}

mainUI* VeskDCurrentMainUI() {
    const MainScene* scene = MainScene::running();
    return scene ? scene->currentMainUI() : nullptr;
}

void whenInPlay(engine::Fn<> act) {
    static const engine::OwnerId waiting = engine::ownerKey("whenInPlay");
    if (VeskDCurrentSceneShowView()) return act();
    VeskDAddMessage<MESSAGE_CITY_STANDS>(waiting, [act = std::move(act)](auto&) {
        // Taken off before act() runs, so the wish is carried out once and not again when the city
        // next stands.
        VeskDRemoveMessageByTarget(waiting);
        act();
    });
}

void VeskDMainSceneShowView() {
    if (MainScene* scene = MainScene::running()) scene->showView({});
}

std::optional<int> VeskDIsGameGuide() {
    const MainScene* scene = MainScene::running();
    return scene ? scene->getGameGuideStep() : std::nullopt;
}

void VeskDHideCurrentSceneViewAndMainUI(HideData hideData, Node* owner) {
    VeskDSendMessage(MESSAGE_MAINSCEN_HIDE_SCENEVIEW_MAINUI{.hideData = hideData, .owner = owner});
}

void VeskDResetBackGroundMusic() {
    // At most one of the two matches, since a view has one class name; with no view shown the
    // music stays as it is.
    if (VeskDCurrentSceneShowView("mainCityView")) VeskDPlayMusic("", "mainCity", true);
    if (VeskDCurrentSceneShowView("worldMapView")) VeskDPlayMusic("", "worldMap", true);
}

void VeskDClearViewMessages() {
    if (const MainScene* scene = MainScene::running())
        for (const baseView* view : scene->getCheckViewList()) VeskDRemoveMessageByTarget(view->id());
}
void VeskDResumeViewMessage() {
    // A view that still has messages under its id is skipped, so that it does not register a
    // second time.
    if (const MainScene* scene = MainScene::running())
        for (baseView* view : scene->getCheckViewList())
            if (!VesDHasMessageByTarget(view->id())) view->onMessageListener();
}

// --- Above the scene

template <class Gain>
static gainView* gainOf(float raised) {
    MainScene* scene = MainScene::running();
    if (!scene) return nullptr;
    const std::string_view name = messageBus::nameOf<Gain>();
    // A node made earlier is reused as it stands, so `raised` counts only when the scene has none
    // of this type yet.
    if (Node* made = scene->find(name, true)) return made->attached<Gain>();
    Gain& gain = *engine::create<Gain>();
    gain.node().name = name;
    followScreen(gain.node(), [&node = gain.node(), raised] { node.setPosition(middle(raised)); });
    gain.node().setVisible(false);
    scene->add(engine::Ref<Node>(&gain.node()), 6);
    return &gain;
}

gainView* VeskDShowPowerChange(std::optional<int64_t> change) {
    gainView* gain = gainOf<Node_powerup>(150);
    // A change of 0 is still a number and is played; an empty optional is not.
    if (gain && change) gain->playAct(*change);
    return gain;
}
gainView* VeskDShowEXPChange(int64_t addEXP) {
    gainView* gain = gainOf<Node_EXPUp>(100);
    // Experience gained while the node is visible is neither shown nor added to the running number
    // here.
    if (gain && !gain->node().visible()) gain->playAct(addEXP);
    return gain;
}

Node* VeskDGetWorldMapFaceToDistanceNode() {
    constexpr std::string_view name = "worldMapFaceToDistance";
    Node* panels = MainScene::panelLayer();
    if (!panels || !findView(name)) return nullptr;
    if (Node* made = panels->find(name, true)) return made;
    Node& pointer = VeskDCreatePanel(name)->node();
    pointer.name = name;
    pointer.setPosition(middle());
    pointer.setVisible(false);
    return &panels->add(engine::Ref<Node>(&pointer), 1);
}

engine::Image* VeskDGetRedWarnning(std::string_view image) {
    MainScene* scene = MainScene::running();
    if (!scene) return nullptr;
    // The image doubles as the node's name, so two images give two frames and the same image gives
    // the same one.
    if (auto* made = scene->find<engine::Image>(image, true)) return made;
    auto frame = engine::create<engine::Image>();
    frame->name = image;
    frame->setFrame(image);
    fillScreen(*frame);
    frame->setVisible(false);
    return &scene->add(frame, 7);
}

switcherView* VeskDGetCurSwitcherView() {
    Node* curtain = engine::scene().find(userSDKManager::isFA() ? "switcherView_fa" : "switcherView", true);
    return curtain ? curtain->attached<switcherView>() : nullptr;
}
void VeskDShowSwitcherView(engine::Fn<> covered) {
    // The old curtain is removed without closeSwitcher, so two do not lie over each other.
    if (switcherView* old = VeskDGetCurSwitcherView()) old->node().remove();
    const engine::Ref<switcherView> curtain =
        userSDKManager::isFA() ? engine::create<switcherView_fa>(std::move(covered)) : engine::create<switcherView>(std::move(covered));
    curtain->showSwitcher(engine::scene());
}
void VeskDCloseSwitcherView() {
    if (switcherView* curtain = VeskDGetCurSwitcherView()) curtain->closeSwitcher();
}

Node* VesDShowWorldResourceMap() {
    MainScene* scene = MainScene::running();
    return scene ? scene->createWorldResourceMap() : nullptr;
}
void VesDCloseWordResourceMap() {
    if (MainScene* scene = MainScene::running()) scene->removeWorldResourceMap();
}

timerLabel& VeskDSetTextTime(baseView& view, engine::Text& textTime, int64_t activityID) {
    timerLabel& counting = VeskDCreateTimerLabel(textTime);
    counting.setTimeLast([](const std::string& time, double) { return i18n("common_text_766", {{"time", time}}); });
    // The weak reference lets the view go before the time is up; the cast gives null then, and
    // also for a view that is no basePanel.
    counting.setTimeEndListener(
        [view = engine::WeakRef<baseView>(&view)] { VeskDRemoveAllAfterPanelFromManager(dynamic_cast<basePanel*>(view.get())); });
    // Text and end listener are set before the start, so the first count already finds them. For
    // an activity without time info the label is returned without counting.
    if (const auto times = VeskDGetCtrl<activityShowCtrl>().getTimeInfoByID(activityID)) counting.beginTime(double(times->remainTime));
    return counting;
}
