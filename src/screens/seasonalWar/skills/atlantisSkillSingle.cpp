#include "screens/seasonalWar/skills/atlantisSkillSingle.h"

#include "base/constants/atlantisWarDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/animation/animation.h"
#include "engine/layout/layout.h"
#include "engine/particle/particles.h"
#include "screens/seasonalWar/skills/atlantisSkillChange.h"
#include "screens/seasonalWar/skills/atlantisSkillDetail.h"
#include "screens/seasonalWar/skills/skillLooks.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(atlantisSkillSingle)

static atlantisActivityCtrl& seasonOfSlot() { return VeskDGetCtrl<atlantisActivityCtrl>(); }

atlantisSkillSingle::atlantisSkillSingle(engine::Body body) : baseView(furnished(std::move(body), "atlantisSkillSingle")) {
    VeskDAutoSizeButtonTextByContent(change_);
    child<engine::Text>("Text_cost").setText(timesText(skillLooks::cardsForDraw));
    onPress(get_, [this] {
        if (curState_ == NO_SKILL) draw();
    });
    onPress(detail_, [this] {
        if (curState_ != HAS_SKILL || !data_.skillSlot) return;
        const auto detail = engine::create<atlantisSkillDetail>();
        detail->initData(data_.skillSlot->skillId);
        detail->show();
    });
    onPress(change_, [this] {
        if (curState_ == HAS_SKILL) change();
    });
    onPress(click_, [this] {
        if (curState_ == LOCK) clickLock();
    });
    lock_ = VeskDCreateCSBNode("petCarUnlock");
    if (lock_) {
        child("Node_lock").add(lock_);
        engine::stopParticles(*lock_);
        if (engine::Timeline* burst = lock_->timeline()) burst->holdAt(0);
    }
    setState(NO_SKILL);
}

void atlantisSkillSingle::open(const engine::Value&) { initData({.index = 1, .skillSlot = SkillSlot{.skillId = 108}}); }

void atlantisSkillSingle::setState(StateType state) {
    curState_ = state;
    empty_.setVisible(state == NO_SKILL);
    filled_.setVisible(state == HAS_SKILL);
    locked_.setVisible(state == LOCK);
    frame_.setVisible(state != NO_SKILL);
    showUse();
    if (state != NO_SKILL || empty_.find("film")) return;
    // The whole of an empty slot shines and draws a skill.
    const auto film = engine::Movie::load("JN_cz.usm", true);
    film->name = "film";
    film->setAnchor({0.5f, 0.5f});
    child("Node_film").add(film);
    film->play();
}

void atlantisSkillSingle::showUse() {
    const bool isOfUse = seasonOfSlot().areSkillsOfUse();
    for (engine::Button* button : {&get_, &change_}) button->setGrey(!isOfUse, true);
    child("Node_film").setVisible(isOfUse);
}

void atlantisSkillSingle::initData(const Data& data) {
    data_ = data;
    const bool comesWithGift = data.index > freeSkillSlots;
    const AtlantisSkill* skill = data.skillSlot ? findAtlantisSkill(data.skillSlot->skillId) : nullptr;
    if (comesWithGift && data.isPrivilegeLock == false) return setState(LOCK);
    if (!skill) return setState(NO_SKILL);
    setState(HAS_SKILL);
    skillLooks::show(filled_, skillLooks::faceOf(*skill));
    frame_.setFrame(skillLooks::slotFrame(skill->quality));
}

void atlantisSkillSingle::initSeasonGift() {
    setState(LOCK);
    click_.setVisible(false);
}

// --- Effects

void atlantisSkillSingle::settleAfter(float seconds, engine::Fn<> settle) {
    VeskDShowLoading(&node(), {.isTransparent = true});
    VeskDDelayCallOnce(
        id(), "settle",
        [this, settle = std::move(settle)] {
            VeskDCloseLoading(&node());
            settle();
        },
        seconds);
}

void atlantisSkillSingle::showChangeSkillEffect() {
    constexpr float seconds = 0.5f;
    skillLooks::playOnce(node(), "G_JNBH.usm");
    settleAfter(seconds, [this] { initData({.index = data_.index, .skillSlot = skillLooks::heldIn(data_.index)}); });
}

void atlantisSkillSingle::showUnLockEffect() {
    constexpr float seconds = 0.7f;
    if (lock_) {
        engine::restartParticles(*lock_);
        if (engine::Timeline* burst = lock_->timeline()) burst->play();
    }
    settleAfter(seconds, [this] { initData({.index = data_.index, .isPrivilegeLock = true}); });
}

// --- What a tap does

bool atlantisSkillSingle::checkSeasonFinish() const {
    if (seasonOfSlot().areSkillsOfUse()) return false;
    VeskDShowMsgTip(i18n("atlantiswar_text_0253"));
    return true;
}

/// An impatient second tap spends no second card.
void atlantisSkillSingle::draw() {
    if (!checkSeasonFinish() && skillLooks::checkCards()) draw_.ask([this] { seasonOfSlot().reqSkillLottery(data_.index); });
}

void atlantisSkillSingle::change() {
    if (checkSeasonFinish()) return;
    const auto popup = engine::create<atlantisSkillChange>();
    popup->initData(data_.index);
    popup->show();
}

void atlantisSkillSingle::clickLock() {
    if (checkSeasonFinish()) return;
    if (seasonOfSlot().getIsTest()) return VeskDShowMsgTip(i18n("common_text_699"));
    VeskDOpenPanel("atlantisSeasonGift");
}
