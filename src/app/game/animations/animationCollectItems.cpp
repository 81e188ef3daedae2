/*
 * Lets gained items pop up in the middle of the screen and fly off, one after another. A message
 * puts them into one of two queues by its kind, and a tick every 0.15 seconds takes the front of
 * each queue and gives it to fly, which builds a node that removes itself at the end. The two
 * queues differ only in where their items land: at the bag's button or below the middle.
 */
#include "app/game/animations/animationCollectItems.h"

#include <glm/geometric.hpp>

#include "app/common/helpers/costs.h"
#include "app/common/helpers/scenes.h"
#include "app/common/nodes/refit.h"
#include "app/common/text/colours.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/constdef/cityBuildConstDef.h"
#include "app/game/commonUIWidget/mailItemBox.h"
#include "app/game/viewClass.h"
#include "app/records/city.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/scene/overlaps.h"
#include "state/texts/publicRead.h"

REGISTER_VIEW(animationCollectItems)

using namespace engine;

animationCollectItems::animationCollectItems() : baseView(screenSize()) {
    constexpr float apart = 0.15f;
    fillScreen(node());
    setTouch(node(), Touch::Off);
    setOverlaps(node());
    tick_ = scheduler().every(id(), apart, [this](float) { startNext(); });
}

void animationCollectItems::onMessageListener() {
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS>(this, [this](auto& gained) { initWithData(gained.items, gained.actTpye); });
}
// The tick's callback holds this view, so it must not outlive it.
void animationCollectItems::onExitOther() { scheduler().cancel(tick_); }

void animationCollectItems::initWithData(const std::vector<ItemStack>& items, int kind) {
    using namespace cityBuildConstDef;
    // Items of another kind find no queue and are dropped without a sign.
    auto* list = kind == itemActType::default_ ? &itemList_ : kind == itemActType::actBag ? &itemListBag_ : nullptr;
    if (list) list->insert(list->end(), items.begin(), items.end());
}

void animationCollectItems::startNext() {
    for (auto* list : {&itemListBag_, &itemList_}) {
        if (list->empty()) continue;
        // The item is passed by reference into the queue, so it may be popped only after fly has
        // used it.
        fly(list->front(), list == &itemListBag_);
        list->pop_front();
    }
}

/// A resource's picture, or an item on its tile; what was gained stands below.
static Ref<Node> makeGained(const ItemStack& item) {
    constexpr float width = 70;
    auto gained = create<Node>();
    if (VeskDJudgeResOrItem(item.id)) {
        auto& box = gained->add(create<mailItemBox>());
        box.initWithData({item.id});
        // Scaling by the box's own width makes it 70 wide whatever its size: a box of 140 is
        // halved.
        box.node().setAnchor({0.5f, 0.5f});
        box.node().setScale(width / box.getItemWidth());
    } else {
        auto& picture = gained->add(create<Image>());
        picture.setFrame(publicRead::getIcon(item.id));
        picture.setSize({64.5f, 67.5f});
    }
    auto& count = gained->add(create<Text>());
    count.setStyle({.size = 16, .colour = COLOR3::GREEN, .align = Align::Centre, .bold = true, .outline = 1.5f});
    count.setText(i18n("common_text_1470", {{"num", "+"}, {"char", formatnumberthousands(item.count)}}));
    count.setAnchor({0.5f, 0});
    count.setPosition({0, -30});
    return gained;
}

void animationCollectItems::fly(const ItemStack& item, bool toBag) {
    const Vec2 middle{screenSize().w / 2, screenSize().h / 2}, start = middle - Vec2{0, 30}, top = middle + Vec2{0, 30};
    const Vec2 end = toBag ? bagPosition() : middle - Vec2{0, 260};
    // Times follow from distances, so the speed stays the same for a near or a far goal. The rise
    // of 60 takes 0.2 seconds; the fall of 290 without a bag takes about 0.45.
    const float rise = glm::distance(start, top) / 300, fall = glm::distance(top, end) / 650;
    const Ref<Node> gained = makeGained(item);
    gained->setPosition(start);
    gained->setScale(0.7f);
    gained->setOpacity(0);
    node().add(gained, 2);
    gained->run(sequence({
        together({moveTo(rise, top).ease(Ease::BounceOut), scaleTo(rise, 1), fadeTo(rise, 255)}),
        delay(0.15f),
        call([raw = gained.get()] { raw->setZ(1); }),
        together({moveTo(fall, end).ease(Ease::SineIn), scaleTo(fall, 0.6f), fadeTo(fall, 85)}),
        removeSelf(),
    }));
}

/// Where the main interface has its bag; without one where all else goes.
Vec2 animationCollectItems::bagPosition() const {
    const Node* interface = scene().find("mainUI", true);
    const Node* bag = interface ? interface->find("Button_items") : nullptr;
    if (!bag) return {screenSize().w / 2, screenSize().h / 2 - 260};
    // The button's centre is taken through world coordinates because it belongs to another branch
    // of the scene than this view.
    return node().toLocal(bag->toWorld({bag->size().w / 2, bag->size().h / 2}));
}
