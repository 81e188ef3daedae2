#include "screens/fountain/treasureHuntSingle.h"

#include "base/chance.h"
#include "base/constants/exaltedPrivilegeDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "state/city/cityCtrl.h"
#include "state/city/maincityDesRead.h"
#include "state/descriptions/resDesRead.h"
#include "state/fountain/treviFountainCtrl.h"
#include "state/purchases/exaltedPrivilegeCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/htmlRichText.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(treasureHuntSingle)

constexpr float aboveTheRest = 10;

treasureHuntSingle::treasureHuntSingle(engine::Body body)
    : basePanel(std::move(body)),
      isShowTen_(VeskDGetCtrl<exaltedPrivilegeCtrl>().checkPrivilege(gExaltedPrivilegeType::WISH_RESOURCE).has_value()) {
    for (const char* name : {"Node_common", "Text_addCount", "btn_cw_lock", "Node_lock", "Node_cost", "Node_free", "text_ownSteel",
                             "Particle_harvest", "Button_ten_free", "Button_ten_cost"})
        child(name).setVisible(false);
    text("Text_tip").setText(i18n("common_text_428"));
    text("Text_free_ten").setText(i18n("privilege_text_110"));
    icon_.setZ(aboveTheRest);
    bonus_.setZ(aboveTheRest + 1);
    for (engine::Button* button : {&button_, &wish_, &tenFree_, &tenPaid_})
        engine::observeTouch(*button, [this](engine::Touch& touch, engine::Phase phase) { btnSingleClick(touch, phase); });
    if (const auto background = VeskDCreatAnimation("Node_Effect_xycSingleBg")) content_.add(background, -1);
}

void treasureHuntSingle::open(const engine::Value& record) {
    const int64_t gives = record.value("gives", int64_t{12500});
    initData({.resid = record.value("resid", ItemId{gIDDef::WOOD}),
              .needGold = TREASUREHUNT_MIN_GOLD_COST,
              .resper = FountainWish{.resTotal = gives, .otherTotal = gives, .actTotal = gives / 2},
              .isLocked = false},
             record.value("isFree", false));
}

void treasureHuntSingle::setIsTenClick(bool isTenClick) {
    isTenClick_ = isTenClick;
    frame_.setFrame(isTenClick ? "frame_xycyh_hsqq.png" : "frame_xycyh_lsqq.png");
}

// --- What it shows

void treasureHuntSingle::initData(const Record& record, bool isFree) {
    record_ = record;
    icon_.setFrame(resDesRead::getTreasureIcon(record.resid));
    child("Node_lock").setVisible(record.isLocked);
    child("btn_cw_lock").setVisible(record.isLocked);
    child("Node_common").setVisible(!record.isLocked);
    button_.setEnabled(!record.isLocked);
    if (!record.isLocked) engine::setTouch(button_, engine::Touch::Pass);
    button_.setBright(!record.isLocked);
    if (record.isLocked) return showLocked();

    const FountainWish gives = record.resper.value_or(FountainWish{});
    text("Text_num").setText(formatnumberthousands(gives.otherTotal));
    bonus_.setVisible(gives.actTotal > 0);
    bonus_.setText(i18n("common_text_1470", {{"num", "+"}, {"char", gives.actTotal}}));
    setIsFree(isFree);
    if (record.resid != gIDDef::STEEL) return;
    const int64_t held = VeskDGetCtrl<cityCtrl>().getResCount(gIDDef::STEEL);
    text("text_ownSteel").setVisible(isFromEquip_);
    text("text_ownSteel").setText(i18n("common_text_1377", {{"count", VeskDConvertNumberWithUnit(double(held))}}));
}

void treasureHuntSingle::showLocked() {
    for (const char* name : {"Text_addCount", "btn_xyc_wish", "Button_ten_free", "Button_ten_cost"}) child(name).setVisible(false);
    text("Text_unlock").setText(maincityDesRead::getOpensAt(resDesRead::getUnLockLevel(record_.resid)));
}

void treasureHuntSingle::setIsFree(bool isFree) {
    child("Node_free").setVisible(isFree);
    child("Node_cost").setVisible(!isFree);
    text("Text_gold").setText(i18n("common_text_429", {{"price", record_.needGold}}));
    wish_.setVisible(!isTenClick_);
    const auto& fountain = VeskDGetCtrl<treviFountainCtrl>();
    wish_.setBright(!fountain.whyNotWish(record_.resid));  // a tap tells why
    tenPaid_.setBright(!fountain.whyNotWish(record_.resid, true));
    if (!isShowTen_) return;
    const int64_t forTen = record_.needGoldTen.value_or(0);
    tenFree_.setVisible(isTenClick_ && forTen <= 0);
    tenPaid_.setVisible(isTenClick_ && forTen > 0);
    text("Text_gold_ten").setMarkup(i18n_html("privilege_text_111", {{"gold", forTen, {.colour = colours::value}}}));
}

// --- Touches

void treasureHuntSingle::btnSingleClick(engine::Touch& touch, engine::Phase phase) {
    constexpr float slop = 5;
    if (phase == engine::Phase::Began) return node().pauseActions(true);
    if (phase == engine::Phase::Moved) return void(singleIsMoved_ |= touch.dragged(slop));
    node().pauseActions(false);
    if (std::exchange(singleIsMoved_, false) || phase == engine::Phase::Cancelled) return;
    VeskDPlaySound("uicontrol", 41);
    if (handlHunt_)
        handlHunt_(record_.resid, record_.resper.value_or(FountainWish{}).resTotal,
                   isTenClick_ ? record_.needGoldTen : std::optional(record_.needGold), isTenClick_);
    pop();
}

// --- Motion

void treasureHuntSingle::setOpacity(float opacity) {
    content_.stopActions();
    content_.setOpacity(opacity);
}

void treasureHuntSingle::fadeIn(float seconds) { content_.run(engine::fadeTo(seconds, 255)); }

void treasureHuntSingle::pop() {
    constexpr int popping = 1;
    icon_.stop(popping);
    icon_.setScale(1);
    showBowen(true);
    icon_.run(engine::sequence(
                  {engine::scaleTo(0.6f, 1.1f).ease(engine::Ease::BounceOut), engine::scaleTo(0.6f, 1.f).ease(engine::Ease::ExpoOut)}),
              popping);
}

void treasureHuntSingle::showBowen(bool isPlay) {
    if (!isPlay) {
        if (effectPop_) effectPop_->setVisible(false);
        return;
    }
    if (!effectPop_) {
        effectPop_ = VeskDCreatAnimationEx("Node_Effect_xycSinglePop", {.loop = false});
        if (effectPop_) content_.add(effectPop_, 1);
        return;
    }
    VeskDResetEffectNode(*effectPop_);
    effectPop_->setVisible(true);
    if (engine::Timeline* timeline = effectPop_->timeline()) timeline->play(false, 0, 60);
}

void treasureHuntSingle::doAction() {
    if (!std::exchange(bobs_, true)) bob(true);
}

/// Up and down for ever, each time a little differently.
void treasureHuntSingle::bob(bool isFirst) {
    constexpr float height = 8;
    const auto roll = [](int64_t least, int64_t most) { return float(VeskDGetRandNum(1, least, most).front()); };
    const float wait = isFirst ? roll(0, 100) / 100 : 0;
    const float up = isFirst ? height : height * roll(-50, 50) / 100;
    const float rising = isFirst ? 2 : 2 * roll(50, 100) / 60, sinking = isFirst ? 2 : 2 * roll(80, 100) / 60;
    icon_.run(engine::sequence(
        {engine::delay(wait), engine::moveBy(rising, {0, up}), engine::moveBy(sinking, {0, -up}), engine::call([this] { bob(false); })}));
}
