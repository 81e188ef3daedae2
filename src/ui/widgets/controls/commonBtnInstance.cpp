/*
 * Gives a node taps, holds, item tips and a bounce. Setters such as setHandle and setItemInfo
 * store their flags and then call listen(), because the allowed movement and the hold depend on
 * them. Touches go on to pressed(), tapped() and held(), which choose between sound, handler and
 * tip. The order of the setters matters, as several of them overwrite longTouch_.
 */
#include "ui/widgets/controls/commonBtnInstance.h"

#include "base/constants/buffDef.h"
#include "base/constants/gameDefines.h"
#include "engine/widget/widgets.h"
#include "state/items/backpackltCtrl.h"
#include "ui/panels/itemTips.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonBtnInstance)

using engine::Phase;

// The scale at construction is kept as the one at rest, to which the bounce returns.
commonBtnInstance::commonBtnInstance(engine::Body body) : baseView(std::move(body)), scale_(node().scale().x) { listen(); }

void commonBtnInstance::listen() {
    constexpr float untilHeld = 0.4f, anywhere = 1e6f;
    engine::observeTouch(node(), [this](engine::Touch&, Phase phase) {
        if (phase == Phase::Began) pressed();
        if (touchShow_ && (phase == Phase::Cancelled || (phase == Phase::Ended && !handle_))) VeskDCloseCommonTips();
    });
    // For a long touch or an ignored move the limit is so wide that a wandering finger still
    // counts as a tap.
    engine::onTap(node(), [this](engine::Touch&) { tapped(); },
                  {.slop = longTouch_ || ignoreMove_ ? anywhere : float(TOUCH_MOVED_ERROR_VALUE)});
    // The other branch passes no handler, since an earlier listen() may have set up a hold that
    // setHandle or setTouchShowTips has since turned off.
    if (longTouch_)
        engine::onHold(
            node(), untilHeld, [this](engine::Touch&) { held(); }, [] { VeskDCloseCommonTips(); });
    else engine::onHold(node(), 0, nullptr);
}

void commonBtnInstance::setHandle(Handler tapped) {
    handle_ = std::move(tapped);
    // tapHandler_ stays set, so a later setItemInfo can add a hold for the tip while taps still
    // reach this handler.
    tapHandler_ = true, longTouch_ = false;
    listen();
}
void commonBtnInstance::setLongHandle(Handler held) {
    handle_ = std::move(held);
    longTouch_ = true;
    listen();
}
void commonBtnInstance::setItemInfo(ItemId itemID, int64_t itemCount) {
    item_ = {itemID, itemCount};
    longTouch_ = true;
    listen();
}
// Shows the tip at the press instead of after a hold. Call it after setItemInfo, which would turn
// the long touch on again.
void commonBtnInstance::setTouchShowTips(bool on) {
    touchShow_ = on;
    longTouch_ = false, ignoreMove_ = true;
    listen();
}
void commonBtnInstance::setIgnoreMove() {
    ignoreMove_ = true;
    listen();
}

void commonBtnInstance::openClickActSwitch(std::optional<engine::Action> customAct) {
    bounces_ = true;
    customAct_ = std::move(customAct);
    // The bounce scales the same node, so the button's own zoom is turned off to keep the two from
    // competing.
    if (auto* button = dynamic_cast<engine::Button*>(&node())) button->setPressZoom(false);
}

void commonBtnInstance::playSound() const {
    if (sound_.group.empty()) VeskDPlaySound();
    else VeskDPlaySound(sound_.group, sound_.index, sound_.delay);
}

void commonBtnInstance::pressed() {
    // A long touch sounds at the press and tapped() then stays silent, so one touch does not sound
    // twice. It also returns before the bounce.
    if (longTouch_) return playSound();
    // Items that open a panel wait for the tap, in released().
    if (touchShow_ && item_.id && !checkIsSpecialItemShow()) showItemTip();
    if (bounces_) runCustomAct();
}

void commonBtnInstance::tapped() {
    if (!longTouch_) playSound();
    released();
}

void commonBtnInstance::released() {
    // A handler goes before the tip. One given by setLongHandle alone is not run by a tap, as
    // longTouch_ is on and tapHandler_ is not.
    if (handle_ && (tapHandler_ || !longTouch_)) handle_(node(), Phase::Ended, item_.id);
    else if (!handle_ && touchShow_ && !longTouch_ && checkIsSpecialItemShow()) showItemTip();
}

void commonBtnInstance::held() {
    // With an item set, the hold shows its tip and the handler is not called. Otherwise the
    // handler gets Began, where a tap gives it Ended.
    if (item_.id) showItemTip();
    else handle_(node(), Phase::Began, 0);
}

static bool listsContents(ItemId id) { return !backpackltCtrl::getRandomGiftShowItems(id).empty(); }
bool commonBtnInstance::checkIsSpecialItemShow() const { return listsContents(item_.id) || backpackltCtrl::isSkinShow(item_.id); }

// The first match wins: a list of contents goes before a skin, and an item with no panel of its
// own gets the common tip.
void commonBtnInstance::showItemTip() {
    const engine::Value item{{"itemID", item_.id}};
    if (listsContents(item_.id)) VeskDOpenPanel("commonItemShowBox", item);
    else if (backpackltCtrl::isSkinShow(item_.id)) VeskDOpenPanel("commonDressPreview", item);
    else if (item_.id == gBuffEffect::LEV_29_INSTANT_BUILD_SPEED_BOOST) VeskDOpenPanel("princeGiftBuffPreviewPopView");
    else VeskDShowCommonTips(node(), item_.id, {.parent = tipParent_.get(), .edge = tipEdge_});
}

void commonBtnInstance::runCustomAct() {
    constexpr int bounce = 200;
    using namespace engine;
    // A quick second press may stop a bounce halfway, so the resting scale is restored before the
    // next one starts.
    node().stop(bounce);
    node().setScale(scale_);
    // From a resting scale of 1 the default bounce grows to 1.1 and falls back to 1.
    node().run(
        customAct_.value_or(sequence({scaleTo(1 / 6.f, scale_ + 0.1f).ease(Ease::BackOut), scaleTo(0.5f, scale_).ease(Ease::BounceOut)})),
        bounce);
}
