/*
 * Lays out prizes as copies of a template and tells what an item is while a finger holds it.
 * showPrizeItems finds earlier copies by name and refills them, and hands the button of a new copy
 * to leaguePrizeTip::listen. The item is read from the button's tag at the touch, so a refilled
 * copy tells of its new item.
 */
#include "screens/league/prizes/leaguePrizeItems.h"

#include "base/text/format.h"
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "engine/scene/part.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/publicRead.h"
#include "ui/nodes/mirroring.h"
#include "ui/widgets/commonItemTips.h"

leaguePrizeTip::leaguePrizeTip(engine::ScrollView& list, float above) : list_(list), above_(above), tip_(engine::create<commonItemTips>()) {
    tip_->node().setScale(0.8f);
    tip_->node().setVisible(false);
    list_.content().add(tip_, 2);
}

void leaguePrizeTip::listen(engine::Node& button) {
    engine::setTouch(button, engine::Touch::Pass);
    // The tip and the button are held by address, so the tip must stay in place for as long as the
    // button can be touched.
    engine::observeTouch(button, [this, &button](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Began) show(button);
        else if (phase != engine::Phase::Moved) tip_->node().setVisible(false);
    });
}

void leaguePrizeTip::show(const engine::Node& button) {
    constexpr float aside = 110;
    const engine::Size size = button.size();
    // The tip is a child of the list's content, so the button's middle is taken through world
    // coordinates into that space. Only the height is used; sideways the tip keeps to the list's
    // middle, shifted by 110.
    const float height = list_.content().toLocal(button.toWorld({size.w / 2, size.h / 2})).y;
    tip_->node().setPosition({list_.size().w / 2 + VeskDFSign(aside), height + above_});
    tip_->node().setVisible(tip_->initData(button.tag));
}

void showPrizeItems(engine::Node& single, const std::vector<ItemStack>& items, const PrizeItemsLook& look) {
    using engine::part;
    engine::Node& row = *single.parent();
    single.setVisible(false);
    const auto nameOf = [](size_t index) { return "item_" + std::to_string(index + 1); };
    for (size_t i = 0; i < items.size(); ++i) {
        engine::Node* item = row.find(nameOf(i), true);
        if (!item) {
            item = &row.add(single.clone());
            item->name = nameOf(i);
            // Done for new copies only, otherwise each refill would add another listener to the
            // same button.
            if (look.tip) look.tip->listen(part(*item, "Button_item"));
        }
        item->setVisible(true);
        item->setPosition(look.place(int(i)));
        part(*item, "Button_item").tag = items[i].id;
        part<engine::Image>(*item, "Image_bg").setFrame(publicRead::getBg(items[i].id));
        part<engine::Image>(*item, "Image_item").setFrame(publicRead::getIcon(items[i].id));
        part<engine::Text>(*item, "Text_num").setText(formatnumberthousands(items[i].count));
        if (auto* figure = item->find<engine::Text>("Text_figure")) figure->setText(itemDesRead::getNumByID(items[i].id));
        if (auto* name = item->find<engine::Text>("Text_name")) name->setText(publicRead::getName(items[i].id));
    }
    // Names run from item_1 without a gap, so the first missing one ends the walk. After five
    // prizes, a refill with three hides item_4 and item_5 and stops at item_6.
    for (size_t i = items.size(); engine::Node* surplus = row.find(nameOf(i), true); ++i) surplus->setVisible(false);
}
