#include "app/game/commonView/commonItemShowBox.h"

#include "app/common/i18n.h"
#include "app/common/scrollers.h"
#include "app/game/commonUIWidget/commonItemAward.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/viewClass.h"
#include "engine/object/value.h"
#include "state/items/backpackltCtrl.h"
#include "state/texts/itemDesRead.h"

REGISTER_VIEW(commonItemShowBox)

void commonItemShowBox::open(const engine::Value& record) { initData(record.value("itemID", ItemId{710102})); }

void commonItemShowBox::initData(ItemId box) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(itemDesRead::getName(box));
    child<engine::Text>("Text_des").setText(i18n("bag_text_oneOfThese"));
    Items items;
    for (const Reward& each : backpackltCtrl::getRandomGiftShowItems(box)) {
        const auto cell = engine::create<commonItemAward>();
        cell->initData(each.id, each.count);
        items.push_back(&cell->node());
    }
    engine::Node& place = child("Node_list");
    const auto list = VeskDCreateScrollGrid({.view = place.size(), .cellSize = {118, 122}, .column = 4}, std::move(items));
    place.add(list);
}
