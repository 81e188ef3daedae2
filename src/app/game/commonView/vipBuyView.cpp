#include "app/game/commonView/vipBuyView.h"

#include <fmt/format.h>

#include "app/common/helpers/dialogs.h"
#include "app/constdef/gameIDDef.h"
#include "app/constdef/wholeDefineItem.h"
#include "app/game/animations/animationCollectItems.h"
#include "app/game/animations/animationMailGainItems.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/resourcePackSingle.h"
#include "app/game/viewClass.h"
#include "app/records/city.h"
#include "app/records/player.h"
#include "app/text/format.h"
#include "app/text/i18n.h"
#include "engine/object/value.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/shopCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "state/player/vip.h"
#include "state/texts/buffDesRead.h"
#include "state/texts/vipLocalData.h"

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
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK, MESSAGE_MALL_SUCCESS, MESSAGE_LORDVALUE_VIP>(this, [this](auto&) { refresh(); });
    // What was bought is used at once, and a chest may hold anything. What came out of many is more than one can read as it flies.
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS>(this, [](auto& gained) {
        constexpr size_t atAGlance = 4;
        animationCollectItems::keepDown();
        if (gained.items.size() > atAGlance) return VeskDOpenGiftView(gained.items);
        std::vector<GainedItem> items;
        for (const auto& [id, count] : gained.items) items.push_back({id, count});
        VeskDMailGainItems(std::move(items));
    });
}

void vipBuyView::initData(std::set<int64_t> itemTypes) {
    itemTypes_ = std::move(itemTypes);
    if (itemTypes_.contains(gItemType::VIP_TIME) && !vip_.visible()) {
        constexpr float gap = 8;
        const float top = list_.position().y + list_.size().h / 2, room = vip_.size().h + gap;
        widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("screen_vipCenterView"));
        stretchAt(top + 1, room);
        highestList_ -= room;  // the whole stays as high as it was
        vip_.setPosition({vip_.position().x, top + room / 2});
        vip_.setVisible(true);
    }
    refresh();
}

/// "Training Speed +10%, ... and 1 free minute of each building work".
static std::string inWords(const VipGains& gains) {
    std::vector<std::string> all;
    for (const auto& [effect, value] : gains.effects)
        if (const auto name = buffDesRead::getTitleBase(effect))
            all.push_back(*name + " " + buffDesRead::getTitleValueWithValue(effect, value));
    if (gains.freeTime) all.push_back(i18n("mainui_text_vipFree", {{"minutes", gains.freeTime / 60}}));
    return fmt::format("{}", fmt::join(all, i18n("realm_text_comma") + " "));
}

/// What it gives, until when, and what the next level adds.
void vipBuyView::tellVip() {
    const Vip vip = VeskDGetCtrl<lordInfoCtrl>().getVip();
    const VipGains now = gainsOfVipLevel(vip.level), next = gainsOfVipLevel(vip.level + 1).beyond(now);
    const auto name = [](int level) { return vipLocalData::getVipSmallFntChar(level); };
    std::string text;
    if (now.freeTime) {
        const auto left = durationInWords(vipLeft());
        text = i18n(vip.isActivated ? "mainui_text_vipGives" : "mainui_text_vipWouldGive", {{"vip", name(vip.level)}, {"time", left}}) +
               "\n" + inWords(now) + "\n";
    }
    if (next.freeTime)
        text += i18n("mainui_text_vipNext", {{"vip", name(vip.level + 1)}, {"points", pointsToNextVipLevel()}}) + "\n" + inWords(next);
    vip_.setText(text);
}

void vipBuyView::refresh() {
    if (vip_.visible()) tellVip();
    resourcePackSingle::Rows rows;
    const auto isWanted = [this](ItemId item) {
        const bool givesPoints = itemTypes_.contains(gItemType::VIP_POINT) && resourcePackSingle::gives(item, gIDDef::VIP_POINT);
        return givesPoints || itemTypes_.contains(backpackltCtrl::getItemType(item));
    };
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
