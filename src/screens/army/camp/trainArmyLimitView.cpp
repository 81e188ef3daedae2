#include "base/constants/wholeDefineItem.h"
#include "base/records/army.h"
#include "base/records/items.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "state/army/armyCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "ui/itemUse.h"
#include "ui/panels/panels.h"
#include "ui/touchBaseView.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/itemBuyScroll.h"

/// What lets a camp train more soldiers at once: to use, or to buy.
class trainArmyLimitView : public touchBaseView {
public:
    trainArmyLimitView() : touchBaseView("trainArmyLimitView") {
        widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("soldier_text_boosts"));
    }

    void initData(int itemType) {
        itemType_ = itemType;
        refresh();
    }
    void open(const engine::Value& record) override { initData(record.value("itemType", int(gItemType::SINGLE_TRAIN_ADD_COUNT))); }

    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_ARMY_TOOL_UPDATE, MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { refresh(); });
    }

private:
    void refresh() {
        const auto boost = VeskDGetCtrl<armyCtrl>().getSingleAddInfo().value_or(armyCtrl::Boost{});
        child<engine::Text>("Text_left").setText(i18n("soldier_text_boostsLeft", {{"count", boost.itemCount}, {"more", boost.addCount}}));
        itemBuyScroll::Param list{.itemStyle = "resourcePackSingle", .itemSize = {540, 110}};
        for (const ItemId id : backpackltCtrl::itemsWithEffect(gItemEffectDef::SINGLE_TRAIN_ADD_COUNT))
            if (backpackltCtrl::getItemType(id) == itemType_) list.itemList.push_back(id);
        list.itemCallBack = [](itemBuyScroll::Control tapped) {
            if (tapped.use) itemLogic::useItemsLine(tapped.itemID, tapped.itemCount);
            else VeskDOpenPanel("shopSingleBuy", {{"itemID", tapped.itemID}});
        };
        widget<itemBuyScroll>("VirtualList_items").initData(std::move(list));
    }

    int itemType_ = 0;
};

REGISTER_VIEW(trainArmyLimitView)
