#include "ui/animations/animationGainItem.h"

#include "base/records/items.h"
#include "base/text/format.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/time/clock.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/publicRead.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/refit.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(animationGainItem)

static std::vector<animationGainItem*> standing;  // oldest first

animationGainItem::animationGainItem() : ccsView("animationGainItem") {
    fillScreen(node());
    engine::setTouch(node(), engine::Touch::Pass);
    moving_.setScale(0.1f);
    moving_.setOpacity(0);
}

void animationGainItem::fitToScreen() {
    for (engine::Node* part : {&moving_, &effect_}) part->setPosition({320, engine::screenSize().h / 2 + 160});
}

void animationGainItem::open(const engine::Value& record) {
    initData({record.value("itemID", ItemId{500501}), record.value("itemCount", int64_t{3})});
    show();
}

void animationGainItem::initData(const ItemStack& item, bool isHideBg, bool isShowFrameBg) {
    isHideBg_ = isHideBg;
    tile_.setVisible(!isHideBg || isShowFrameBg);
    frame_.setVisible(!isHideBg || isShowFrameBg);
    fill({publicRead::getIcon(item.id), publicRead::getBg(item.id), item.count, itemDesRead::getNumByID(item.id)});
    engine::onTap(node(), [this](engine::Touch&) { stopAction(); });
    engine::setTouch(node(), engine::Touch::Pass);
    palyAnimation();
}

void animationGainItem::initDataByIcon(const Picture& data, std::optional<engine::Vec2> pos) {
    fill(data);
    palyAnimation(pos);
}

void animationGainItem::fill(const Picture& data) {
    count_.setText(timesText(data.itemCount));
    figure_.setText(data.figure);
    picture_.setFrame(data.icon);
    if (!data.bg.empty()) tile_.setFrame(data.bg);
    VeskDPlaySound("normalcontrol", 4);
}

void animationGainItem::show() {
    constexpr float abovePanels = 201;
    node().name = "AnimationGainItem";
    engine::scene().add(engine::Ref<animationGainItem>(this), abovePanels);
}

void animationGainItem::palyAnimation(std::optional<engine::Vec2> pos) {
    if (effect_.children().empty())
        if (const auto burst = VeskDCreatAnimation("animationGainItemEffect", false)) {
            setMixtureGLONE(*burst);
            effect_.add(burst);
        }
    if (pos) moving_.setPosition(*pos), effect_.setPosition(*pos);
    scaleIn(moving_);
}

void animationGainItem::setMixtureGLONE(const engine::Node& burst) {
    for (const engine::Ref<engine::Node>& part : burst.children()) VeskDMixtureGLONE(*part);
}

void animationGainItem::scaleIn(engine::Node& shown) {
    shown.run(engine::sequence({
        engine::together({engine::scaleTo(0.2f, 1), engine::fadeTo(0.2f, 255)}),
        engine::delay(1.1f),
        engine::together(
            {engine::moveTo(0.5f, {320, 0}).ease(engine::Ease::BackIn), engine::scaleTo(0.5f, 0.1f).ease(engine::Ease::BackIn)}),
        engine::call([this] { node().remove(); }),
    }));
}

void animationGainItem::stopAction() {
    if (std::exchange(leaving_, true)) return;
    moving_.stopActions();
    moving_.run(engine::sequence({engine::together({engine::moveTo(0.4f, {320, 0}).ease(engine::Ease::BackIn),
                                                    engine::scaleTo(0.4f, 0.1f).ease(engine::Ease::BackIn)}),
                                  engine::call([this] { node().remove(); })}));
}

static void dimOnce() {
    constexpr float dimmed = 127.5f;
    for (animationGainItem* each : standing) each->setBackGround(each == standing.front() ? dimmed : 0);
}

void animationGainItem::onMessageListener() {
    VeskDAddMessage<MESSAGE_ANIMATION_GAIN_ITEM_CLOSE>(this, [](auto&) { dimOnce(); });
}
void animationGainItem::onEnterOther() {
    VeskDSendMessage(MESSAGE_ANIMATION_GAIN_ITEM_SHOW{});
    if (!isHideBg_) standing.push_back(this);
    dimOnce();
}
void animationGainItem::onExitOther() {
    std::erase(standing, this);
    VeskDSendMessage(MESSAGE_ANIMATION_GAIN_ITEM_CLOSE{});
}
