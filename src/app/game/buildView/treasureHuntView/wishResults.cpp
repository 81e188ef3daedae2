/*
 * Plays what a wish brings in the treasure hunt: effects, flying icons, rising amounts, won items
 * and a sound. huntAction first clears what the last wish left in the way, then sends out the
 * icons, and ends with either one total or, through doTenHuntAction, one amount per result. The
 * nodes remove themselves when their actions end. The view therefore keeps only weak references to
 * the icons and amounts, which let the next wish take them away early.
 */
#include "app/common/core/chance.h"
#include "app/common/helpers/sound.h"
#include "app/common/helpers/timers.h"
#include "app/common/nodes/effects.h"
#include "app/common/nodes/labels.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/constdef/gameIDDef.h"
#include "app/game/buildView/treasureHuntView/treasureHuntView.h"
#include "app/game/commonUIWidget/commonResourcesMenu.h"
#include "app/game/commonUIWidget/mailItemBox.h"
#include "engine/action/action.h"
#include "state/texts/resDesRead.h"

using namespace engine;

namespace {
constexpr int aboveAll = 1000;
// The scale at which amounts begin before popUp enlarges them, and the opacity to which an icon
// fades when it has nowhere to fly.
constexpr float shrunk = 0.2f, justShown = 0.1f;

/// In the digits of battles.
Ref<Text> makeDigits(const std::string& digits, Vec2 place) {
    auto label = VeskDCreateLabel({.text = digits, .style = {.size = 40, .align = Align::Right, .font = "title"}, .position = place});
    label->setScale(shrunk);
    return label;
}
std::string timesText(int multiplier) { return "x" + std::to_string(multiplier); }

/// It grows a little beyond its size, and back to it.
Action popUp(float beyond, float size) { return sequence({scaleTo(0.2f, beyond), scaleTo(0.1f, size)}); }

// The node may have ended its action and removed itself already; the weak reference is empty then
// and nothing happens.
void removeNode(const WeakRef<Node>& node) {
    if (Node* standing = node.get()) standing->remove();
}

int soundOf(ItemId resource) {
    switch (resource) {
        case gIDDef::FOOD:
            return 24;
        case gIDDef::WOOD:
            return 28;
        case gIDDef::MITHRIL:
            return 27;
        case gIDDef::CRYSTAL:
            return 23;
        default:
            return 26;  // iron and steel
    }
}
}  // namespace

void treasureHuntView::addWishSuccessEffect() {
    Node& effect = child("Node_wishSuccess");
    effect.setVisible(true);
    VeskDResetEffectNode(effect);
}

// Plays on top of the ordinary success effect, not in its place.
void treasureHuntView::addWishSuccessCriticalEffect() {
    addWishSuccessEffect();
    Node& effect = child("Node_wishCrit");
    effect.setVisible(true);
    VeskDResetEffectNode(effect);
}

/// Icons leap out of the pool and fly to what the player has; the amount stands over it.
void treasureHuntView::huntAction(int multiplier, ItemId resId, int64_t resCount, const std::vector<WishResult>& resData) {
    // Three icons for each multiple: a wish times 10 sends out 30.
    const int icons = multiplier * 3;
    const auto py = int64_t(pool_.position().y);
    // Random landing places: with the pool at y 200, the icons come down between 300 and 380.
    const auto across = VeskDGetRandNum(icons, 100, 550), upwards = VeskDGetRandNum(icons, py + 100, py + 180);
    // Has to come before the new icons are stored, as it empties the slots they go into.
    clearAnimationCache(size_t(icons));
    // Only grows. After a wish with 30 icons, one with 3 takes the first three slots, and the
    // other 27 still refer to icons in flight.
    resImgArray_.resize(std::max(resImgArray_.size(), size_t(icons)));
    for (size_t i = 0; i < size_t(icons); ++i) {
        flyIcon(resId, {float(across[i]), float(upwards[i])});
        // Relies on flyIcon adding exactly one child to top_, as the last one.
        resImgArray_[i] = WeakRef<Node>(&*top_.children().back());
    }
    // With single results at hand, resCount is not shown; each result brings its own amount.
    if (!resData.empty()) return doTenHuntAction(resData);

    const auto show = [&](const std::string& digits, Vec2 place) {
        auto& label = top_.add(makeDigits(digits, place));
        // Stands for about 1.8 seconds in all: 0.3 to pop up, 1 at rest and 0.5 to fade.
        label.run(sequence({popUp(1.2f, 1), delay(1), fadeTo(0.5f, 0), removeSelf()}));
        return WeakRef<Node>(&label);
    };
    bnfontLab1_ = show(formatnumberthousands(resCount), {320, -300});
    if (multiplier > 1) bnfontLab2_ = show(timesText(multiplier), {500, -250});
}

void treasureHuntView::flyIcon(ItemId resId, Vec2 landing) {
    auto& icon = top_.add(create<Sprite>(resDesRead::getIcon(resId)));
    icon.setPosition(pool_.position() + Vec2(0, 50));
    icon.setGlobalZ(aboveAll);
    // The target is a world position and must be converted into the space of top_, where the icon
    // lives. A resource without a place in the menu has no target, so its icon fades where it
    // landed.
    const auto home = resources_.getResWorldPos(resId);
    const Action leaves = home ? moveTo(0.5f, top_.toLocal(*home)) : fadeTo(1, justShown);
    icon.run(sequence({jumpTo(0.5f, landing, 50, 2), delay(0.5f), leaves.ease(Ease::ExpoOut), removeSelf()}));
}

/// The amounts appear one after the other, multiplied ones larger.
void treasureHuntView::doTenHuntAction(const std::vector<WishResult>& resData) {
    // Seconds between two results: the first appears after 0.13, the tenth after 1.3.
    constexpr float apart = 0.13f, rise = 50;
    const auto show = [&](size_t turn, const std::string& digits, Vec2 place, float size, float beyond) {
        auto& label = top_.add(makeDigits(digits, place));
        label.setGlobalZ(aboveAll + 1);
        // All labels are created at once in the same spot, so each stays hidden until its delay is
        // over.
        label.setVisible(false);
        label.run(sequence({delay(float(turn) * apart), engine::show(), popUp(beyond, size),
                            together({moveBy(0.5f, {0, rise}), fadeTo(0.5f, 0)}), removeSelf()}));
        bnfontLabList_.push_back(WeakRef<Node>(&label));
    };
    for (size_t i = 0; i < resData.size(); ++i) {
        const auto& [must, amount, drop] = resData[i];
        // A result with a must of 1 pops to 1.2 and settles at 1; a multiplied one pops to 1.8 and
        // settles at 1.5. Its "x" label shares the same turn, so the two appear together.
        const float size = must > 1 ? 1.5f : 1;
        show(i + 1, formatnumberthousands(amount), {320, -200}, size, 1.2f * size);
        if (must > 1) show(i + 1, timesText(must), {500, -150}, 1, 1.2f);
    }
}

/// What of the wish before is in the way of a new one; the rest finishes its flight.
void treasureHuntView::clearAnimationCache(size_t multiple) {
    // Clears only as many slots as the new wish will fill. The exchange empties the slot in the
    // same step, so no old reference stays behind.
    for (size_t i = 0; i < std::min(multiple, resImgArray_.size()); ++i) removeNode(std::exchange(resImgArray_[i], {}));
    removeNode(std::exchange(bnfontLab1_, {}));
    removeNode(std::exchange(bnfontLab2_, {}));
    for (const auto& label : std::exchange(bnfontLabList_, {})) removeNode(label);
}

/// Items rise out of the middle and sink away, the first on top.
void treasureHuntView::harvestItems(const std::vector<ItemStack>& itemList) {
    const Size screen = node().size();
    const Vec2 start(screen.w / 2, screen.h / 2 - 30), top(screen.w / 2, screen.h / 2 + 30), end(screen.w / 2, screen.h / 2 - 260);
    // Times follow from distances: 60 up at 300 a second takes 0.2 seconds, 290 down at 650 about
    // 0.45.
    const float rising = distance(start, top) / 300, sinking = distance(top, end) / 650;
    for (size_t i = 0; i < itemList.size(); ++i) {
        const auto& [item, count] = itemList[i];
        // Earlier items get the higher z: of three items the first has 4, the last 2.
        const float z = float(itemList.size() - i) + 1;
        auto box = create<mailItemBox>();
        box->initWithData({.id = item});
        box->setNodeOpacity(0);
        Node& body = node().add(box, z).node();
        body.setAnchor({0.5f, 0.5f});
        body.setPosition(start);
        body.setScale(0.7f);
        auto label = VeskDCreateLabel({.text = i18n("common_text_1470", {{"num", "+"}, {"char", formatnumberthousands(count)}}),
                                       .style = {.size = 16, .colour = {0, 255, 0}, .align = Align::Centre, .bold = true, .outline = 1.4f},
                                       .position = Vec2(53, -15)});
        label->setAnchor({0.5f, 0});
        body.add(label);
        // Each item starts 0.15 seconds after the one before. The calls hold a plain pointer to
        // the box, which is sound only because they run from an action on the box's own node.
        body.run(sequence({delay(0.15f * float(i)), call([box = &*box, rising] { box->runAnimFadeIn(rising); }),
                           together({moveTo(rising, top).ease(Ease::BounceOut), scaleTo(rising, 1.f)}), delay(0.15f),
                           call([box = &*box, sinking, z] {
                               // One step down as it begins to sink, from 4 to 3 for the first of
                               // three, so it no longer ranks above the item that follows.
                               box->node().setZ(z - 1);
                               box->runAnimFadeOut(1.5f * sinking);
                           }),
                           together({moveTo(sinking, end).ease(Ease::SineIn), scaleTo(sinking, 0.6f)}), removeSelf()}));
    }
}

void treasureHuntView::soundAction(ItemId rid) {
    // Played at once and again after 0.2 seconds. The lambda holds just the sound's number, so the
    // delayed call does not touch the view.
    const auto play = [sound = soundOf(rid)] { VeskDPlaySound("uicontrol", sound); };
    play();
    VeskDCreateDelayTimer(id(), play, 0.2f);
}
