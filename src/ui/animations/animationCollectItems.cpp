#include "ui/animations/animationCollectItems.h"

#include <glm/geometric.hpp>

#include "base/constants/cityBuildConstDef.h"
#include "base/records/city.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/scene/overlaps.h"
#include "state/descriptions/publicRead.h"
#include "state/worldMap/marches/errand.h"
#include "ui/costs.h"
#include "ui/nodes/refit.h"
#include "ui/scenes.h"
#include "ui/viewClass.h"
#include "ui/widgets/mailItemBox.h"

REGISTER_VIEW(animationCollectItems)

static const char* const viewName = "animationCollectItems";
static constexpr float apart = 0.15f;

animationCollectItems::animationCollectItems() : baseView(engine::screenSize()) {
    node().name = viewName;
    fillScreen(node());
    engine::setTouch(node(), engine::Touch::Off);
    engine::setOverlaps(node());
    tick_ = engine::scheduler().every(id(), apart, [this](float) { startNext(); });
}

void animationCollectItems::onMessageListener() {
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS>(this, [this](auto& gained) { initWithData(gained.items, gained.actTpye); });
}
void animationCollectItems::onExitOther() { engine::scheduler().cancel(tick_); }

void animationCollectItems::initWithData(const std::vector<ItemStack>& items, int kind) {
    using namespace cityBuildConstDef;
    auto* list = kind == itemActType::default_ ? &itemList_ : kind == itemActType::actBag ? &itemListBag_ : nullptr;
    if (list) addGoods(*list, items);
}

static animationCollectItems* flyingLayer() {
    const engine::Node* found = engine::scene().find(viewName, true);
    return found ? found->attached<animationCollectItems>() : nullptr;
}

void animationCollectItems::keepDown(ItemId told) {
    if (animationCollectItems* layer = flyingLayer())
        for (auto* list : {&layer->itemListBag_, &layer->itemList_})
            std::erase_if(*list, [=](const ItemStack& each) { return each.id == told; });
}

void animationCollectItems::wait(float seconds) {
    if (animationCollectItems* layer = flyingLayer()) layer->waits_ = seconds;
}

bool animationCollectItems::isAnythingFlying() {
    const animationCollectItems* layer = flyingLayer();
    return layer && !(layer->itemList_.empty() && layer->itemListBag_.empty() && layer->node().children().empty());
}

/// What comes while nobody looks, or behind the picture of a login, flies together afterwards.
void animationCollectItems::startNext() {
    if (!VeskDCurrentSceneShowView() || !engine::input::isPlayerThere()) return;
    if (waits_ > 0) return void(waits_ -= apart);
    for (auto* list : {&itemListBag_, &itemList_}) {
        if (list->empty()) continue;
        fly(list->front(), list == &itemListBag_);
        list->erase(list->begin());
    }
}

/// A resource's picture, or an item on its tile; what was gained stands below.
static engine::Ref<engine::Node> makeGained(const ItemStack& item) {
    constexpr float width = 70;
    auto gained = engine::create<engine::Node>();
    if (VeskDJudgeResOrItem(item.id)) {
        auto& box = gained->add(engine::create<mailItemBox>());
        box.initWithData({item.id});
        box.node().setAnchor({0.5f, 0.5f});
        box.node().setScale(width / box.getItemWidth());
    } else {
        auto& picture = gained->add(engine::create<engine::Image>());
        picture.setFrame(publicRead::getIcon(item.id));
        picture.setSize({64.5f, 67.5f});
    }
    auto& count = gained->add(engine::create<engine::Text>());
    count.setStyle({.size = 16, .colour = COLOR3::GREEN, .align = engine::Align::Centre, .bold = true, .outline = 1.5f});
    count.setText(i18n("common_text_1470", {{"num", "+"}, {"char", item.count}}));
    count.setAnchor({0.5f, 0});
    count.setPosition({0, -30});
    return gained;
}

void animationCollectItems::fly(const ItemStack& item, bool toBag) {
    const engine::Vec2 middle{engine::screenSize().w / 2, engine::screenSize().h / 2}, start = middle - engine::Vec2{0, 30},
                                                                                       top = middle + engine::Vec2{0, 30};
    const engine::Vec2 end = toBag ? bagPosition() : middle - engine::Vec2{0, 260};
    const float rise = glm::distance(start, top) / 300, fall = glm::distance(top, end) / 650;
    const engine::Ref<engine::Node> gained = makeGained(item);
    gained->setPosition(start);
    gained->setScale(0.7f);
    gained->setOpacity(0);
    node().add(gained, 2);
    gained->run(engine::sequence({
        engine::together({engine::moveTo(rise, top).ease(engine::Ease::BounceOut), engine::scaleTo(rise, 1), engine::fadeTo(rise, 255)}),
        engine::delay(0.15f),
        engine::call([raw = gained.get()] { raw->setZ(1); }),
        engine::together({engine::moveTo(fall, end).ease(engine::Ease::SineIn), engine::scaleTo(fall, 0.6f), engine::fadeTo(fall, 85)}),
        engine::removeSelf(),
    }));
}

/// Where the main interface has its bag; without one where all else goes.
engine::Vec2 animationCollectItems::bagPosition() const {
    const engine::Node* interface = engine::scene().find("mainUI", true);
    const engine::Node* bag = interface ? interface->find("Button_items") : nullptr;
    if (!bag) return {engine::screenSize().w / 2, engine::screenSize().h / 2 - 260};
    return node().toLocal(bag->toWorld({bag->size().w / 2, bag->size().h / 2}));
}
