#include "ui/widgets/controls/commonGoldBtn.h"

#include "base/constants/wholeDefineInterface.h"
#include "base/records/city.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/input/touch.h"
#include "ui/costs.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/secondTap.h"
#include "ui/widgets/commonRedPoint.h"
#include "ui/widgets/timerLabel.h"

commonGoldBtn::commonGoldBtn(engine::Body body, const Form& form)
    : baseView(furnished(std::move(body), form.layout)),
      form_(form),
      button_(child<engine::Button>(form.button)),
      valueColour_(form.price),
      colour_(gBtnColorDef::YELLOW) {
    if (node().size().w > 0 && node().size() != button_.size()) setBtnSize(node().size());
    button_.setPosition({node().size().w / 2, node().size().h / 2});
    setHandle({});
}

void commonGoldBtn::initData(Param param, int show) {
    if (param.icon.empty()) param.icon = form_.icon;
    setShowType(show);
    initView(param);
}

void commonGoldBtn::initView(const Param& param) {
    if (auto* countdown = gold_.attached<timerLabel>()) countdown->removeTime();
    const bool priced = btnType_ != normal;
    row_.setVisible(priced);
    title_.setVisible(priced && btnType_ != resource);
    title_.setText(param.title ? *param.title : i18n("common_text_426"));
    setEnouhGold(true);
    button_.setTitle(priced ? "" : param.text);
    if (!priced) return;
    if (btnType_ > resource) return showOwn(param);
    if (btnType_ == resource) row_.setPosition({row_.position().x, button_.size().h / 2});
    if (!param.icon.empty()) icon_.setFrame(param.icon);
    setGoldText(param.gold);
}

void commonGoldBtn::showAmount(std::string_view text) {
    gold_.setText(text);
    VeskDToCenter(row_, interval_, VeskDFIsRA());
}
void commonGoldBtn::setGoldText(int64_t amount) {
    amount_ = amount;
    showAmount(formatnumberthousands(amount));
}
void commonGoldBtn::setGoldText(std::string_view text) {
    amount_ = wholeNumber(text).value_or(0);
    showAmount(text);
}

void commonGoldBtn::setTextGoldColor(engine::Colour colour) {
    valueColour_ = colour;
    gold_.setColour(colour);
}
void commonGoldBtn::showPrice(int64_t gold) {
    setGoldText(gold);
    if (!gold) showAmount(i18n("common_text_049"));
    checkEnoughGold(gold);
}
void commonGoldBtn::checkEnoughGold(int64_t needGold) {
    setEnouhGold(VeskDEnoughGold(needGold, true));
    neededGold_ = needGold;
}
void commonGoldBtn::setEnouhGold(bool enough) {
    neededGold_.reset();
    showPayable(gold_, enough, valueColour_);
}
/// He gains and spends gold while it shows.
void commonGoldBtn::onMessageListener() {
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) {
        if (neededGold_) checkEnoughGold(*neededGold_);
    });
}

void commonGoldBtn::setTitleFontSize(float size) {
    engine::TextStyle style = title_.style();
    style.size = size;
    title_.setStyle(style);
}
void commonGoldBtn::setTitleSize(engine::Size box) { VeskDSetTextWidthHeight(title_, box); }
void commonGoldBtn::setAmberCollegeVisible(bool isAmberLack) {
    row_.setVisible(!isAmberLack);
    title_.setPosition({title_.position().x, isAmberLack ? 35.f : 20.f});
}

void commonGoldBtn::load(std::string_view skin) {
    static constexpr std::string_view colours[] = {"green", "red", "yellow", "blue", "grey"};
    if (colour_ >= 0 && colour_ < int(std::size(colours)))
        button_.setFrames("btn_" + std::string(colours[colour_]) + "_" + std::string(skin) + "_01.png");
}
void commonGoldBtn::setColor(int colour) {
    colour_ = colour;
    load(form_.skin);
}
/// The title keeps its distance from both sides.
void commonGoldBtn::resize(engine::Size size) {
    const float beside = button_.size().w - title_.size().w;
    button_.setSize(size);
    setTitleSize({size.w - beside, title_.size().h});
}
void commonGoldBtn::changeTo(engine::Size size) {
    load("normal");
    resize(size);
    row_.setPosition({size.w / 2, 46});
    title_.setPosition({size.w / 2, 22});
}
/// What the button grows goes mostly below the price.
void commonGoldBtn::setBtnSize(engine::Size size) {
    const float before = button_.size().h, more = size.h - before, rowAt = before - form_.rowBelowTop;
    resize(size);
    title_.setPosition({size.w / 2, std::max(23.f, 0.3f * more + 22)});
    row_.setPosition({size.w / 2, std::max(rowAt, 0.7f * more + rowAt)});
}

void commonGoldBtn::setRedPoint(bool on) {
    if (!badge_) {
        badge_ = &node().add(engine::create<commonRedPoint>(), 1);
        badge_->node().setScale(0.8f);
        badge_->node().setPosition(engine::Vec2{node().size().w / 2, node().size().h / 2} + form_.badge);
    }
    badge_->updateRedPoint(on ? -1 : 0);
}

/// Whoever taps twice in a hurry pays once.
void commonGoldBtn::setHandle(engine::Fn<engine::Button&, engine::Phase> handle) {
    engine::observeTouch(button_, [this, handle = std::move(handle)](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Ended) shieldFromSecondTap();
        handle(button_, phase);
    });
}
