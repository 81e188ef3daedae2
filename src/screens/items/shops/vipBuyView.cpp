#include "screens/items/shops/vipBuyView.h"

#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/city.h"
#include "base/records/player.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/shopCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/animations/animationMailGainItems.h"
#include "ui/panels/dialogs.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/resourcePackSingle.h"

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
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { bagChanged(); });
    VeskDAddMessage<MESSAGE_MALL_SUCCESS, MESSAGE_LORDVALUE_VIP>(this, [this](auto&) { refresh(); });
    // What was bought is used at once, and a chest may hold anything. What came out of many is more than one can read as it flies.
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS>(this, [](auto& gained) {
        constexpr size_t atAGlance = 4;
        if (gained.items.size() > atAGlance) return VeskDOpenGiftView(gained.items);
        std::vector<GainedItem> items;
        for (const auto& [id, count] : gained.items) items.push_back({id, count});
        VeskDMailGainItems(std::move(items));
    });
}

void vipBuyView::initData(std::set<int64_t> itemTypes) {
    itemTypes_ = std::move(itemTypes);
    const bool isVip = itemTypes_.contains(gItemType::VIP_TIME);
    card_.node().setVisible(isVip);
    if (isVip) widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("screen_vipCenterView"));
    refresh();
}

/// It hangs above the goods, which make room for it.
void vipBuyView::showCard() {
    constexpr float gap = 12;
    const float foot = well_.box().y + well_.size().h, needed = card_.refresh() + gap;
    stretchAt(foot + 1, needed - std::exchange(cardRoom_, needed));
    card_.node().setPosition({card_.node().position().x, foot + needed});
}

/// While VIP is idle, what activates it stands first: its points gain nothing before.
void vipBuyView::refresh() {
    constexpr float besides = 90;  // of the screen, above and below
    if (card_.node().visible()) showCard();
    resourcePackSingle::Rows rows, later;
    const bool isIdle = !VeskDGetCtrl<lordInfoCtrl>().getVip().isActivated;
    const auto addRow = [&](ItemId item) -> resourcePackSingle& {
        const bool activates = backpackltCtrl::getItemType(item) == gItemType::VIP_TIME;
        return *(isIdle && !activates ? later : rows).emplace_back(engine::create<resourcePackSingle>());
    };
    const auto isWanted = [this](ItemId item) {
        const bool givesPoints = itemTypes_.contains(gItemType::VIP_POINT) && resourcePackSingle::gives(item, gIDDef::VIP_POINT);
        return givesPoints || itemTypes_.contains(backpackltCtrl::getItemType(item));
    };
    const Backpack bag = VeskDGetCtrl<backpackCtrl>().getBackpack(gBackpackDef::PROPS);
    for (const BagItem& item : bag.getList())
        if (isWanted(item.id) && backpackltCtrl::canUse(item.id)) addRow(item.id).initOwned({item.id, item.count}, 0);
    const shopCtrl::Goods goods = VeskDGetCtrl<shopCtrl>().getShopItemList();
    for (const auto* shelf : {&goods.resource, &goods.battle, &goods.gain, &goods.other})
        for (const ShopGood& good : *shelf)
            if (isWanted(good.itemId)) addRow(good.itemId).initSold(good);
    rows.insert(rows.end(), later.begin(), later.end());
    const float highest = engine::screenSize().h - besides - (layoutRoot()->size().h - list_.size().h);
    const float shown = rows.empty() ? list_.size().h : std::min(resourcePackSingle::heightOf(rows), highest);
    stretchAt(list_.position().y, shown - list_.size().h);
    resourcePackSingle::fillList(list_, rows);
}
