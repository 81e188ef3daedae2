#include "base/chance.h"
#include "base/constants/gameIDDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "screens/fountain/treasureHuntView.h"
#include "state/descriptions/resDesRead.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/labels.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/widgets/commonResourcesMenu.h"
#include "ui/widgets/mailItemBox.h"

namespace {
constexpr int aboveAll = 1000;
constexpr float shrunk = 0.2f, justShown = 0.1f;

/// In the digits of battles.
engine::Ref<engine::Text> makeDigits(const std::string& digits, engine::Vec2 place) {
    auto label =
        VeskDCreateLabel({.text = digits, .style = {.size = 40, .align = engine::Align::Right, .font = "title"}, .position = place});
    label->setScale(shrunk);
    return label;
}

/// It grows a little beyond its size, and back to it.
engine::Action popUp(float beyond, float size) { return engine::sequence({engine::scaleTo(0.2f, beyond), engine::scaleTo(0.1f, size)}); }

void removeNode(const engine::WeakRef<engine::Node>& node) {
    if (engine::Node* standing = node.get()) standing->remove();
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
    engine::Node& effect = child("Node_wishSuccess");
    effect.setVisible(true);
    VeskDResetEffectNode(effect);
}

void treasureHuntView::addWishSuccessCriticalEffect() {
    addWishSuccessEffect();
    engine::Node& effect = child("Node_wishCrit");
    effect.setVisible(true);
    VeskDResetEffectNode(effect);
}

/// Icons leap out of the pool and fly to what the player has; the amount stands over it.
void treasureHuntView::huntAction(int multiplier, ItemId resId, int64_t resCount, const std::vector<WishResult>& resData) {
    const int icons = multiplier * 3;
    const auto py = int64_t(pool_.position().y);
    const auto across = VeskDGetRandNum(icons, 100, 550), upwards = VeskDGetRandNum(icons, py + 100, py + 180);
    clearAnimationCache(size_t(icons));
    resImgArray_.resize(std::max(resImgArray_.size(), size_t(icons)));
    for (size_t i = 0; i < size_t(icons); ++i) {
        flyIcon(resId, {float(across[i]), float(upwards[i])});
        resImgArray_[i] = engine::WeakRef<engine::Node>(&*top_.children().back());
    }
    if (!resData.empty()) return doTenHuntAction(resData);

    const auto show = [&](const std::string& digits, engine::Vec2 place) {
        auto& label = top_.add(makeDigits(digits, place));
        label.setGlobalZ(aboveAll + 1);
        label.run(engine::sequence({popUp(1.2f, 1), engine::delay(1), engine::fadeTo(0.5f, 0), engine::removeSelf()}));
        return engine::WeakRef<engine::Node>(&label);
    };
    bnfontLab1_ = show(formatnumberthousands(resCount), {320, -300});
    if (multiplier > 1) bnfontLab2_ = show(timesText(multiplier), {500, -250});
}

void treasureHuntView::flyIcon(ItemId resId, engine::Vec2 landing) {
    auto& icon = top_.add(engine::create<engine::Sprite>(resDesRead::getIcon(resId)));
    icon.setPosition(pool_.position() + engine::Vec2(0, 50));
    icon.setGlobalZ(aboveAll);
    const auto home = resources_.getResWorldPos(resId);
    const engine::Action leaves = home ? engine::moveTo(0.5f, top_.toLocal(*home)) : engine::fadeTo(1, justShown);
    icon.run(engine::sequence(
        {engine::jumpTo(0.5f, landing, 50, 2), engine::delay(0.5f), leaves.ease(engine::Ease::ExpoOut), engine::removeSelf()}));
}

/// The amounts appear one after the other, those larger that count several times.
void treasureHuntView::doTenHuntAction(const std::vector<WishResult>& resData) {
    constexpr float apart = 0.13f, rise = 50;
    const auto show = [&](size_t turn, const std::string& digits, engine::Vec2 place, float size, float beyond) {
        auto& label = top_.add(makeDigits(digits, place));
        label.setGlobalZ(aboveAll + 1);
        label.setVisible(false);
        label.run(engine::sequence({engine::delay(float(turn) * apart), engine::show(), popUp(beyond, size),
                                    engine::together({engine::moveBy(0.5f, {0, rise}), engine::fadeTo(0.5f, 0)}), engine::removeSelf()}));
        bnfontLabList_.push_back(engine::WeakRef<engine::Node>(&label));
    };
    for (size_t i = 0; i < resData.size(); ++i) {
        const auto& [must, amount, drop] = resData[i];
        const float size = must > 1 ? 1.5f : 1;
        show(i + 1, formatnumberthousands(amount / must), {320, -200}, size, 1.2f * size);
        if (must > 1) show(i + 1, timesText(must), {500, -150}, 1, 1.2f);
    }
}

/// What of the wish before is in the way of a new one; the rest finishes its flight.
void treasureHuntView::clearAnimationCache(size_t multiple) {
    for (size_t i = 0; i < std::min(multiple, resImgArray_.size()); ++i) removeNode(std::exchange(resImgArray_[i], {}));
    removeNode(std::exchange(bnfontLab1_, {}));
    removeNode(std::exchange(bnfontLab2_, {}));
    for (const auto& label : std::exchange(bnfontLabList_, {})) removeNode(label);
}

/// Items rise out of the middle and sink away, the first on top.
void treasureHuntView::harvestItems(const std::vector<ItemStack>& itemList) {
    const engine::Size screen = node().size();
    const engine::Vec2 start(screen.w / 2, screen.h / 2 - 30), top(screen.w / 2, screen.h / 2 + 30), end(screen.w / 2, screen.h / 2 - 260);
    const float rising = distance(start, top) / 300, sinking = distance(top, end) / 650;
    for (size_t i = 0; i < itemList.size(); ++i) {
        const auto& [item, count] = itemList[i];
        const float z = float(itemList.size() - i) + 1;
        auto box = engine::create<mailItemBox>();
        box->initWithData({.id = item});
        box->setNodeOpacity(0);
        engine::Node& body = node().add(box, z).node();
        body.setAnchor({0.5f, 0.5f});
        body.setPosition(start);
        body.setScale(0.7f);
        auto label =
            VeskDCreateLabel({.text = i18n("common_text_1470", {{"num", "+"}, {"char", count}}),
                              .style = {.size = 16, .colour = colours::good, .align = engine::Align::Centre, .bold = true, .outline = 1.4f},
                              .position = engine::Vec2(53, -15)});
        label->setAnchor({0.5f, 0});
        body.add(label);
        body.run(
            engine::sequence({engine::delay(0.15f * float(i)), engine::call([box = &*box, rising] { box->runAnimFadeIn(rising); }),
                              engine::together({engine::moveTo(rising, top).ease(engine::Ease::BounceOut), engine::scaleTo(rising, 1.f)}),
                              engine::delay(0.15f), engine::call([box = &*box, sinking, z] {
                                  box->node().setZ(z - 1);
                                  box->runAnimFadeOut(1.5f * sinking);
                              }),
                              engine::together({engine::moveTo(sinking, end).ease(engine::Ease::SineIn), engine::scaleTo(sinking, 0.6f)}),
                              engine::removeSelf()}));
    }
}

void treasureHuntView::soundAction(ItemId rid) {
    const auto play = [sound = soundOf(rid)] { VeskDPlaySound("uicontrol", sound); };
    play();
    VeskDCreateDelayTimer(id(), play, 0.2f);
}
