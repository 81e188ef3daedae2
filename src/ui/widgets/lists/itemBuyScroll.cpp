#include "ui/widgets/lists/itemBuyScroll.h"

#include "base/text/i18n.h"
#include "engine/layout/layout.h"
#include "engine/scene/part.h"
#include "state/descriptions/publicRead.h"
#include "state/items/backpackCtrl.h"
#include "state/items/shopCtrl.h"
#include "ui/follow.h"
#include "ui/itemUse.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/controls/commonGoldSmallBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(itemBuyScroll)

using engine::part;

static std::string whyVain(const itemBuyScroll::Control& bar) {
    return bar.use ? itemLogic::getIdleReason(bar.itemID) : itemLogic::getVainPurchaseReason(bar.itemID, true);
}

itemBuyScroll::itemBuyScroll(engine::Body body) : baseView(std::move(body)), list_(node().attach<commonAutoScrollList>()) {
    const auto reasons = [this] {
        std::vector<std::string> all;
        std::ranges::transform(bars_, std::back_inserter(all), whyVain);
        return all;
    };
    VeskDFollow(id(), reasons, [this] { initData(param_); });
}

void itemBuyScroll::initData(Param param) {
    param_ = std::move(param);
    bars_.clear();
    for (const ItemId id : param_.itemList) {
        const int64_t owned = VeskDGetCtrl<backpackCtrl>().getItemCount(id);
        const auto good = VeskDGetCtrl<shopCtrl>().getShopItemByItemID(id);
        if (owned > 0) bars_.push_back({.use = true, .itemID = id, .itemCount = owned});
        else if (good) bars_.push_back({.buy = true, .needGold = good->price, .itemID = id});
    }
    list_.setSingleCreate([style = param_.itemStyle] { return engine::loadLayout(style); });
    list_.updateScrollView(param_.itemSize, bars_, [this](engine::Node& bar, const Control& control) { fill(bar, control); });
}

void itemBuyScroll::fill(engine::Node& bar, const Control& control) const {
    const auto tell = [callBack = param_.itemCallBack, control] { callBack(control); };
    part(bar, "CCS_commonItems_item")
        .attach<commonItems>()
        .initData({control.itemID, control.use ? std::optional(control.itemCount) : std::nullopt});
    part<engine::Text>(bar, "Text_name").setText(publicRead::getName(control.itemID));
    auto& text = part<engine::Text>(bar, "Text_des");
    text.setText(publicRead::getDes(control.itemID));
    auto& use = part<engine::Button>(bar, "Button_use");
    use.setVisible(control.use);
    use.setTitle(i18n("common_text_314"));
    onPress(use, tell);
    auto& buy = part(bar, "CCS_commonGoldSmallBtn_buy").attach<commonGoldSmallBtn>();
    buy.node().setVisible(control.buy);
    buy.initData({.title = i18n("common_text_buy"), .gold = control.needGold, .icon = "icon_small_gold.png"});
    onPress(buy.getBtnInstance(), tell);
    const std::string whyNot = whyVain(control);
    if (whyNot.empty()) buy.checkEnoughGold(control.needGold);  // else it isn't for want of gold
    itemLogic::offer(control.use ? use : buy.getBtnInstance(), text, whyNot);
}
