#include "app/game/commonView/vipBuyView.h"

#include "app/common/helpers/dialogs.h"
#include "app/constdef/wholeDefineItem.h"
#include "app/game/animations/animationMailGainItems.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/resourcePackSingle.h"
#include "app/game/viewClass.h"
#include "app/records/city.h"
#include "app/text/i18n.h"
#include "engine/object/value.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/shopCtrl.h"

REGISTER_VIEW(vipBuyView)

vipBuyView::vipBuyView() : touchBaseView("vipBuyView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_270"));
}

void vipBuyView::open(const engine::Value& record) {
    std::set<int64_t> types;
    for (const engine::Value& type : record["itemTypes"].items()) types.insert(int64_t(type.number().value_or(0)));
    initData(types.empty() ? std::set<int64_t>{gItemType::VIP_POINT, gItemType::VIP_TIME} : std::move(types));
}

void vipBuyView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK, MESSAGE_MALL_SUCCESS>(this, [this](auto&) { refresh(); });
    // What was bought is used at once, and a chest may hold anything.
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS>(this, [](auto& gained) {
        std::vector<GainedItem> items;
        for (const auto& [id, count] : gained.items) items.push_back({id, count});
        VeskDMailGainItems(std::move(items));
    });
}

void vipBuyView::initData(std::set<int64_t> itemTypes) {
    itemTypes_ = std::move(itemTypes);
    refresh();
}

void vipBuyView::refresh() {
    resourcePackSingle::Rows rows;
    const auto isWanted = [this](ItemId item) { return itemTypes_.contains(backpackltCtrl::getItemType(item)); };
    const Backpack bag = VeskDGetCtrl<backpackCtrl>().getBackpack(gBackpackDef::PROPS);
    for (const BagItem& item : bag.getList())
        if (isWanted(item.id) && backpackltCtrl::canUse(item.id))
            rows.emplace_back(engine::create<resourcePackSingle>())->initOwned({item.id, item.count}, 0);
    const shopCtrl::Goods goods = VeskDGetCtrl<shopCtrl>().getShopItemList();
    for (const auto* shelf : {&goods.resource, &goods.battle, &goods.gain, &goods.other})
        for (const ShopGood& good : *shelf)
            if (isWanted(good.itemId)) rows.emplace_back(engine::create<resourcePackSingle>())->initSold(good);
    const float shown = rows.empty() ? highestList_ : std::min(resourcePackSingle::heightOf(rows), highestList_);
    stretchAt(list_.position().y, shown - list_.size().h);
    resourcePackSingle::fillList(list_, rows);
}
