/*
 * Presents a gained item in the middle of the screen, then shrinks it towards the lower edge and
 * removes the view. Callers fill it through initData or initDataByIcon, which start the motion.
 * Several views can stand at once; they share the list of those with a background, so that only
 * the oldest one dims the screen, and tell each other of their closing by a message.
 */
#include "app/game/animations/animationGainItem.h"

#include "app/common/helpers/sound.h"
#include "app/common/nodes/animations.h"
#include "app/common/nodes/effects.h"
#include "app/common/nodes/refit.h"
#include "app/game/viewClass.h"
#include "app/records/items.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/layout/layout.h"
#include "engine/object/value.h"
#include "engine/time/clock.h"
#include "state/texts/publicRead.h"

REGISTER_VIEW(animationGainItem)

using namespace engine;

static std::vector<animationGainItem*> standing;  // oldest first

animationGainItem::animationGainItem() : ccsView("animationGainItem") {
    fillScreen(node());
    setTouch(node(), Touch::Pass);
    moving_.setScale(0.1f);
    moving_.setOpacity(0);
}

void animationGainItem::fitToScreen() {
    for (Node* part : {&moving_, &effect_}) part->setPosition({320, screenSize().h / 2 + 160});
}

void animationGainItem::open(const Value& record) {
    initData({record.value("itemID", ItemId{500501}), record.value("itemCount", int64_t{3})});
    show();
}

void animationGainItem::initData(const ItemStack& item, bool isHideBg, bool isShowFrameBg) {
    // This has to be set before the view enters the scene, since onEnterOther reads it to decide
    // whether the view joins the dimming list.
    isHideBg_ = isHideBg;
    tile_.setVisible(!isHideBg || isShowFrameBg);
    frame_.setVisible(!isHideBg || isShowFrameBg);
    fill({publicRead::getIcon(item.id), publicRead::getBg(item.id), item.count});
    // Only this way of filling lets a tap cut the show short; with initDataByIcon it runs its full
    // 1.8 seconds.
    onTap(node(), [this](Touch&) { stopAction(); });
    setTouch(node(), Touch::Pass);
    palyAnimation();
}

void animationGainItem::initDataByIcon(const Picture& data, std::optional<Vec2> pos) {
    fill(data);
    palyAnimation(pos);
}

void animationGainItem::fill(const Picture& data) {
    count_.setText("x" + std::to_string(data.itemCount));
    picture_.setFrame(data.icon);
    if (!data.bg.empty()) tile_.setFrame(data.bg);
    VeskDPlaySound("normalcontrol", 4);
}

void animationGainItem::show() {
    constexpr float abovePanels = 201;
    node().name = "AnimationGainItem";
    scene().add(Ref<animationGainItem>(this), abovePanels);
}

void animationGainItem::palyAnimation(std::optional<Vec2> pos) {
    // The burst is made once, so a second call on the same view does not stack another on top.
    if (effect_.children().empty())
        if (const auto burst = VeskDCreatAnimation("animationGainItemEffect", false)) {
            setMixtureGLONE(*burst);
            effect_.add(burst);
        }
    if (pos) moving_.setPosition(*pos), effect_.setPosition(*pos);
    scaleIn(moving_);
}

void animationGainItem::setMixtureGLONE(const Node& burst) {
    for (const Ref<Node>& part : burst.children()) VeskDMixtureGLONE(*part);
}

void animationGainItem::scaleIn(Node& shown) {
    shown.run(sequence({
        together({scaleTo(0.2f, 1), fadeTo(0.2f, 255)}),
        delay(1.1f),
        together({moveTo(0.5f, {320, 0}).ease(Ease::BackIn), scaleTo(0.5f, 0.1f).ease(Ease::BackIn)}),
        call([this] { node().remove(); }),
    }));
}

void animationGainItem::stopAction() {
    // Further taps are ignored, as each would start the way out again from the beginning.
    if (std::exchange(leaving_, true)) return;
    // The running sequence must stop first, or it would go on moving the node and remove the view
    // by itself.
    moving_.stopActions();
    moving_.run(sequence({together({moveTo(0.4f, {320, 0}).ease(Ease::BackIn), scaleTo(0.4f, 0.1f).ease(Ease::BackIn)}),
                          call([this] { node().remove(); })}));
}

static void dimOnce() {
    constexpr float dimmed = 127.5f;
    // When the oldest leaves, the next in line takes over the dimming, so the screen never darkens
    // twice over.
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
    // The view leaves the list before the message goes out, because the others choose the new
    // oldest one on receiving it.
    std::erase(standing, this);
    VeskDSendMessage(MESSAGE_ANIMATION_GAIN_ITEM_CLOSE{});
}
