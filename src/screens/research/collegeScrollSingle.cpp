#include "screens/research/collegeScrollSingle.h"

#include "base/constants/buildDef.h"
#include "base/text/colours.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "state/queues/queueCtrl.h"
#include "state/research/technologyltCtrl.h"
#include "ui/guide/hand.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(collegeScrollSingle)

const technologyNode::Look collegeScrollSingle::look{"collegeScrollSingle", "Button_touch", "Image_techBg", colours::value, colours::value};

collegeScrollSingle::collegeScrollSingle(engine::Body body)
    : technologyNode(std::move(body), look), countdown_(VeskDCreateTimerLabel(time_)) {
    runEffect(false);
}

void collegeScrollSingle::onMessageListener() {
    technologyNode::onMessageListener();
    VeskDAddMessage<MESSAGE_JUMPTO_TID_EFFECT>(this, [this](auto& wish) {
        if (wish.tid == tid_ && node().visible()) pointAtIt();
    });
}

bool collegeScrollSingle::lacksBuilding() const {
    return std::ranges::any_of(details_.build,
                               [](const auto& need) { return !need.isContentmented && need.bid != BUILDID::NEBULA_PALACE; });
}

bool collegeScrollSingle::canStudy() const { return !lacksBuilding() && canPayResources(); }

void collegeScrollSingle::showState(State state) {
    runEffect(state == State::Studying && allowsEffect_);
    showLock(state == State::Blocked && lacksBuilding());
    showCountdown(state == State::Studying);
}

void collegeScrollSingle::runEffect(bool on) {
    for (const char* name : {"Node_effect_bg", "Node_effect_fg"}) {
        engine::Node& effect = engine::part(node(), name);
        effect.setVisible(on);
        if (on) VeskDResetEffectNode(effect);
        else VeskDStopEffectNode(effect);
    }
}

void collegeScrollSingle::showLock(bool shown) {
    if (shown && !lock_) {
        node().add(lock_ = engine::create<engine::Sprite>("frame_techtree_lock_01.png"), 1);
        lock_->name = "Sprite_lock";
        lock_->setPosition(VeskDFPoint({-50, -30}, 0));
    }
    if (lock_) lock_->setVisible(shown);
}

void collegeScrollSingle::showCountdown(bool isStudying) {
    countdown_.removeTime();
    const auto secondsLeft = [type = technologyltCtrl::queueType(tid_)] { return VeskDGetCtrl<queueCtrl>().secondsLeft(type); };
    time_.setVisible(isStudying && showsTime_ && secondsLeft() > 0);
    if (time_.visible()) countdown_.beginTimeNode(secondsLeft);
}

void collegeScrollSingle::setTimeVisble(bool visible) {
    showsTime_ = visible;
    showCountdown(details_.upgradeIngTechnology);
}

void collegeScrollSingle::hideName() { engine::part(node(), "Node_name").setVisible(false); }

void collegeScrollSingle::hideNameLv() {
    hideName();
    engine::part(node(), "Node_lv").setVisible(false);
}

void collegeScrollSingle::pointAtIt() {
    constexpr float seconds = 3;
    showHand(node(), engine::Vec2(0, 3), {.untilTouch = false}).run(engine::sequence({engine::delay(seconds), engine::removeSelf()}));
}
