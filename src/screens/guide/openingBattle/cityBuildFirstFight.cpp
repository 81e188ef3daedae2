#include "screens/guide/openingBattle/cityBuildFirstFight.h"

#include <glm/common.hpp>

#include "base/constants/cityBuildConstDef.h"
#include "base/records/guide.h"
#include "base/records/mainCity.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/layout/layout.h"
#include "engine/text/text.h"
#include "screens/city/buildings/cityBuildLockArea.h"
#include "screens/city/citySites.h"
#include "screens/city/mainCityView.h"
#include "state/city/cityltCtrl.h"
#include "state/guide/guideCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/refit.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(cityBuildFirstFight)

using engine::Vec2;
using namespace cityBuildConstDef;

static const std::string closedAgain = "first_fight_lock_area_";
constexpr float fade = 0.6f;
constexpr float faceToFace = 1.5f, wholeArmy = 1.15f, atTheGate = 1.45f;  // scales of the camera

cityBuildFirstFight::cityBuildFirstFight() : basePanel("cityFirstFightView") {
    engine::setTouch(node(), engine::Touch::Off);  // the city below can be dragged
    const engine::Size screen = engine::screenSize();
    effectWarFire = firstFightEffects::createEffectWarFire();
    effectWarFire->setPosition({screen.w / 2, 0});
    node().add(effectWarFire, 5);

    auto& label = child<engine::Text>("text_pass");
    label.setText(i18n("common_text_1037"));
    if (const float wider = label.size().w - 104; wider > 0) {
        btn_pass.setSize({btn_pass.size().w + wider, btn_pass.size().h});
        for (engine::Node* part : {static_cast<engine::Node*>(&label), &child("frame_guide_lace_01_1"), &child("frame_guide_lace_02_2")})
            part->setPosition(part->position() + Vec2(wider / 2, 0));
    }
    btn_pass.onClick([this] { btnPass(); });
    child<engine::Button>("btn_replay").onClick([this] { btnReplay(); });
    child<engine::Button>("btn_end").onClick([this] { btnEnd(); });

    auto curtain = engine::create<engine::Panel>();
    panelMask = curtain.get();
    fillScreen(*curtain);
    curtain->setBackground({0, 0, 0}, 255);
    curtain->setOpacity(0);
    curtain->setVisible(false);
    engine::setTouch(*curtain, engine::Touch::Swallow);
    curtain->add(engine::loadLayout("duskScene"));
    auto& dusk = curtain->add(engine::create<engine::Panel>());
    fillScreen(dusk);
    dusk.setBackground({0, 0, 0}, 120);
    node().add(curtain, 6);
    auto tip = engine::create<engine::Text>();
    text_tip = tip.get();
    tip->name = "Text_tip";
    tip->setStyle({.size = 24, .align = engine::Align::Centre, .font = "heading", .outline = 1.8f});
    tip->setSize({screen.w - 80, 0});
    tip->setText(i18n("common_text_1033"));
    tip->setAnchor({0.5f, 0.5f});
    tip->setPosition({screen.w / 2, 350});  // on the sand before the castle
    tip->setVisible(false);
    panelMask->add(tip, 10);
}

void cityBuildFirstFight::open(const engine::Value&) {
    if (auto* city = dynamic_cast<mainCityView*>(VeskDCurrentSceneShowView("mainCityView"))) initWithData(*city);
    else refuseRecord("it is fought in the city, which is not shown");
}

void cityBuildFirstFight::onMessageListener() {
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_CLOSE_FIRST_FIGHT>(this, [this](auto&) { closeSelf(); });
}

void cityBuildFirstFight::initWithData(mainCityView& city) {
    city_ = &city;
    VeskDPlayMusic("", "worldMap", true);
    loadFromFightData();
    loadLockArea();
    VeskDSendMessage(MESSAGE_MAINSCEN_HIDE_SCENEVIEW_MAINUI{{.isHideMainUI = true}, &node()});
    moveCameraToEnemyChief();
}

void cityBuildFirstFight::after(float seconds, engine::Fn<> fn) {
    node().run(engine::sequence({engine::delay(seconds), engine::call(std::move(fn))}));
}

// --- Before the battle

void cityBuildFirstFight::moveCameraToEnemyChief() {
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_MOVE_CAMERA_TO{1, onGround({2640, 2340}), faceToFace});
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_STEP_ON{1002});
    after(3, [this] { moveCameraToOuterCity(); });
}

void cityBuildFirstFight::moveCameraToOuterCity() {
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_STEP_ON{1003});
    showArmy(3.5f);
    after(3.6f, [this] {
        showScountAnimation();
        city_->disableMoveForDuration(16);
    });
}

void cityBuildFirstFight::showArmy(float seconds) const {
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_MOVE_CAMERA_TO{seconds, city_->getDefaultOuterCityPos(), wholeArmy});
}
void cityBuildFirstFight::showGate(float seconds) const {
    const Vec2 gate = city_->footOf(buildIndexDef::index_wall) + Vec2(200, -300) * groundScale;
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_MOVE_CAMERA_TO{seconds, gate, atTheGate});
}

/// The camera goes to meet him, and comes along.
void cityBuildFirstFight::follow(engine::Node& rider, float seconds) const {
    constexpr float untilTheyMeet = 1.2f;
    const Vec2 apart = city_->viewScrollView->centre() - onGround(rider.position());
    rider.run(engine::tween(seconds, 0, seconds, [=, &rider](float passed) {
        const float left = 1 - glm::smoothstep(0.f, untilTheyMeet, passed);
        VeskDSendMessage(
            MESSAGE_MAINCITYVIEW_MOVE_CAMERA_TO{0, onGround(rider.position()) + apart * left, std::lerp(faceToFace, wholeArmy, left)});
    }));
}

/// The scout has come back and tells what he saw; then the lord gives his sign.
void cityBuildFirstFight::report() {
    constexpr float seconds = 2;
    showArmy(seconds);
    after(seconds, [this] { showGate(seconds); });
    after(seconds * 2, [this] { showArmy(seconds); });
    for (const int step : {1004, 1005, 1006, 1007})
        after(seconds * float(step - 1003), [step] { VeskDSendMessage(MESSAGE_SERVER_GUIDE_STEP_ON{step}); });
    after(seconds * 4, [this] { showLordAnimation(); });
}

void cityBuildFirstFight::showLordAnimation() {
    VeskDCallOnNextFrame(node(), [this] { startAll(soldierType_Lord); });
}

void cityBuildFirstFight::lordStands() {
    after(5, [this] { showGate(2.5f); });
    after(11, [this] { showMaskPanel(); });
}

// --- The battle

void cityBuildFirstFight::playAnimation() {
    btn_pass.setVisible(false);
    for (const auto& soldier : tblStaticSoldiers) runDeadAnimation(soldier);
    for (const auto& soldier : tblDynamicSoldiers) {
        if (soldier->data.soldierType == soldierType_Scout || soldier->data.soldierType == soldierType_Lord) continue;
        restart(*soldier);
        runActionForSoldier(soldier);
    }
    for (const auto& piece : tblBuilds) {
        restart(*piece);
        runMoveAnimation(piece);
    }
    for (const auto& effect : tblEffects) {
        runEffectDelayAnimation(*effect);
        runEffectMoveAnimation(effect);
    }
    const auto noise = VeskDPlaySound("firstWar", 1, 7.f);
    if (noise && *noise > 0) soundGuideBegin = noise;  // else the one before goes on
}

void cityBuildFirstFight::btnPass() {
    VeskDPlaySound();
    doEnd(true);
}
void cityBuildFirstFight::btnReplay() {
    VeskDPlaySound();
    if (!ended_) playAnimation();
}

void cityBuildFirstFight::btnEnd() {
    node().stopActions();  // what was still to be said
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_STEP_END{1007});
    showMaskPanel();
}

// --- After it

void cityBuildFirstFight::showMaskPanel() {
    if (panelMask->visible()) return;
    panelMask->setVisible(true);
    panelMask->run(engine::sequence({engine::fadeTo(fade, 255), engine::call([this] { text_tip->setVisible(true); }), engine::delay(1.6f),
                                     engine::call([this] { doEnd(false); })}));
}

/// Skipped, ended by hand or played to its end: whatever comes first counts.
void cityBuildFirstFight::doEnd(bool isPass) {
    if (std::exchange(ended_, true)) return;
    if (isPass) {
        panelMask->stopActions();
        panelMask->setOpacity(255);
    }
    panelMask->setVisible(true);
    VeskDGetCtrl<guideCtrl>().setSkipFirstFight(true);
    top_op.setVisible(false);
    VeskDCallOnNextFrame(*panelMask, [this] {
        text_tip->setVisible(true);
        cleanAll();
        btn_pass.setVisible(false);
        VeskDSendMessage(MESSAGE_SERVER_GUIDE_STEP_END{1007});
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_FIRST_FIGHT_END{});
    });
}

void cityBuildFirstFight::cleanAll() {
    for (Units* units : {&tblBuilds, &tblStaticSoldiers, &tblDynamicSoldiers, &tblEffects}) units->clear();
    cleanLockArea();
    if (const auto fire = std::exchange(effectWarFire, nullptr)) fire->remove();
    if (soundGuideBegin) VeskDPlayStopEffect(*soundGuideBegin);
    VeskDPlayMusic("", "mainCity", true);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_CLEAN_FIRST_FIGHT{});
    city_->disableMoveForDuration(0);  // the city is his: nothing holds it still any longer
    node().stopActions();
}

void cityBuildFirstFight::close(engine::Node* sender, engine::Phase phase) {
    if (sender && city_) doEnd(true);
    else basePanel::close(sender, phase);
}

void cityBuildFirstFight::closeSelf() {
    text_tip->setVisible(false);
    panelMask->stopActions();
    panelMask->run(engine::sequence({engine::fadeTo(fade, 0), engine::call([this] {
                                         close();
                                         VeskDSendMessage(MESSAGE_SERVER_GUIDE_STEP_END{1007});
                                     })}));
}

/// Put away before its end, by a logout or another screen: nothing of it goes on in the city.
void cityBuildFirstFight::onExitPanel() {
    if (city_ && effectWarFire) cleanAll();
}

void cityBuildFirstFight::moveCameraToCastle() const {
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_MOVE_CAMERA_TO{1.5f, city_->footOf(buildIndexDef::index_Castle) + Vec2(0, 60), 0.9f});
}

/// Nothing in the city is anybody's while it is fought for, and nothing can be tapped. Ground that the player has opened is closed again.
void cityBuildFirstFight::loadLockArea() {
    city_->showSigns(false);
    city_->isFoughtFor = true;
    city_->takesTap = [](int64_t) { return true; };
    for (const auto& area : cityltCtrl::areas()) {
        if (city_->buildings->find("lockArea_" + std::to_string(area.areaid))) continue;
        auto closed = engine::create<cityBuildLockArea>(area.areaid);
        closed->node().name = closedAgain + std::to_string(area.areaid);
        city_->buildings->add(closed, citySites::depthOf(area));
        closed->hideBoardAndLv();
    }
}
void cityBuildFirstFight::cleanLockArea() {
    city_->showSigns(true);
    city_->isFoughtFor = false;
    city_->takesTap = nullptr;
    for (const auto& area : cityltCtrl::areas())
        if (auto* closed = city_->buildings->find(closedAgain + std::to_string(area.areaid))) closed->remove();
}
