#include "screens/masteries/masteryDetailSkillSingle.h"

#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/particle/particles.h"
#include "engine/scene/part.h"
#include "screens/masteries/masterySkillPopView.h"
#include "state/masteries/specializationRead.h"
#include "ui/panels/press.h"
#include "ui/sound.h"

void replayMasteryEffect(engine::Node& group) {
    group.setVisible(true);
    engine::restartParticles(group);
}

masteryDetailSkillSingle::masteryDetailSkillSingle(engine::Body slot) : baseView(std::move(slot)) {
    up_.onClick([this] {
        VeskDPlaySound();
        addStar_(skill_.buffID);
    });
    engine::onTap(child("Image_touch"), [this](engine::Touch&) { showTable(); });
}

void masteryDetailSkillSingle::initData(const Skill& skill) {
    skill_ = skill;
    icon_.setFrame(specializationRead::getBuffIcon(skill.buffID));
    stars_.setText(std::to_string(skill.buffLv));
    value_.setText(i18n("common_text_1470", {{"num", specializationRead::getBuffDesBase(skill.buffID) + " "},
                                             {"char", specializationRead::getMasteryBuffValue(skill.mid, skill.buffID, skill.buffLv)}}));
    lock_.setVisible(skill.isLocked);
    const bool isHighest = skill.buffLv >= specializationRead::highestSkillLevel;
    up_.setVisible(!skill.isLocked);
    up_.setTitle(i18n(isHighest ? "common_text_max" : "specialization_text_10"));
    setUsable(up_, !isHighest);
    if (!skill.hasStar) up_.setBright(false);  // a tap says where stars come from
    icon_.setVisible(!skill.isLocked);
    frame_.setGrey(skill.isLocked);
    star_.setGrey(skill.isLocked);
    stars_.setColour(skill.isLocked ? COLOR3::GREE : colours::value);
    value_.setColour(skill.isLocked ? COLOR3::GREE : colours::cream);
}

void masteryDetailSkillSingle::showSetStarEffect() { replayMasteryEffect(engine::part(node(), "Node_effect_set")); }
void masteryDetailSkillSingle::showResetEffect() { replayMasteryEffect(engine::part(node(), "Node_effect_reset")); }

void masteryDetailSkillSingle::showTable() const {
    VeskDPlaySound();
    const auto table = engine::create<masterySkillPopView>();
    table->initData({skill_.mid, skill_.buffID, skill_.buffLv});
    table->show();
}
