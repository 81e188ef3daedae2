#include "ui/widgets/resourcePackSingle.h"

#include "base/constants/buildDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/constants/wholeDefineTask.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "state/city/buildLogic.h"
#include "state/city/maincityDesRead.h"
#include "state/descriptions/goodsInWords.h"
#include "state/descriptions/publicRead.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/items/shopCtrl.h"
#include "ui/costs.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/itemUse.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/controls/commonGoldSmallBtn.h"

REGISTER_VIEW(resourcePackSingle)

resourcePackSingle::resourcePackSingle(engine::Body body) : baseView(furnished(std::move(body), "resourcePackSingle")) {
    use_.setTitle(i18n("common_text_314"));
}

bool resourcePackSingle::gives(ItemId pack, ItemId resource) {
    const auto& result = backpackltCtrl::getResult(pack);
    return backpackltCtrl::canUse(pack) && result.size() == 1 && stockOf(result.front().id) == resource;
}

void resourcePackSingle::show(ItemId pack, std::optional<int64_t> count) {
    cell_.initData({pack, count});
    name_.setText(publicRead::getName(pack));
    text_.setText(publicRead::getDes(pack));
    use_.setVisible(count.has_value());
    buy_.node().setVisible(!count);
}

void resourcePackSingle::initOwned(const ItemStack& pack, int64_t missing) {
    show(pack.id, pack.count);
    itemLogic::offer(use_, text_, itemLogic::getIdleReason(pack.id));
    const auto& gives = backpackltCtrl::getResult(pack.id);
    const int64_t each = gives.empty() ? 1 : std::max<int64_t>(1, gives.front().count);
    const int64_t best = std::clamp<int64_t>((missing + each - 1) / each, 1, pack.count);
    use_.onClick([pack, best] {
        VeskDPlaySound();
        if (pack.count == 1) itemLogic::confirmLowCastle(pack.id, 1, [=] { VeskDGetCtrl<backpackCtrl>().reqUseItem(pack.id, 1); });
        else VeskDOpenPanel("itemSingleUse", {{"id", pack.id}, {"count", pack.count}, {"bestNum", best}});
    });
}

void resourcePackSingle::showPlace(int64_t bid) {
    show(bid, {});
    buy_.node().setVisible(false);
    use_.setVisible(true);
    use_.setTitle(i18n("common_text_477"));
}

void resourcePackSingle::initMade(const cityltCtrl::Building& field) {
    const int64_t bid = field.bid;
    showPlace(bid);
    itemLogic::offer(use_, text_, buildLogic::isBuildingUnlock(bid, 0) ? "" : maincityDesRead::getOpensAt(field.opens));
    use_.onClick([bid] {
        VeskDPlaySound();
        VeskDRemoveAllPanelFromManager();
        mildGuideManager::starMildByNewPlayerQuestID(gNewPLayerTaskType::HARVEST_RESOURCE, {{"bid", bid}});
    });
}

void resourcePackSingle::initWished(const ItemStack& ofOneWish) {
    showPlace(BUILDID::WISHING_WELL);
    text_.setText(i18n("common_text_wishBrings", {{"goods", goodInWords(ofOneWish)}}));
    use_.onClick([] {
        VeskDPlaySound();
        VeskDOpenPanel("treasureHuntView");
    });
}

void resourcePackSingle::initSold(const ShopGood& good) {
    show(good.itemId, {});
    if (!backpackltCtrl::canUse(good.itemId)) {  // work takes so many of them: he counts along
        constexpr float belowCount = 40;
        owned_.setText(i18n("common_text_owned", {{"count", ownCount(good.itemId)}}));
        buy_.node().setPosition({buy_.node().position().x, belowCount});
    }
    const int64_t price = VeskDGetCtrl<shopCtrl>().getNextPrice(good);
    buy_.initData({.title = i18n("common_text_buy"), .gold = price, .icon = "icon_small_gold.png"});
    // Speed-ups and badges go into the bag: work needs them.
    const bool usesAtOnce = backpackltCtrl::canUse(good.itemId) && !backpackltCtrl::getSpeedUpType(good.itemId);
    const auto limit = VeskDGetCtrl<shopCtrl>().getLimitDataByID(good.shopItemID);
    const bool isSoldOut = limit && limit->cur <= 0;
    const std::string whyNot = isSoldOut ? i18n("shop_text_17") : itemLogic::getVainPurchaseReason(good.itemId, usesAtOnce);
    if (whyNot.empty()) buy_.checkEnoughGold(price);  // else it isn't for want of gold
    itemLogic::offer(buy_.getBtnInstance(), text_, whyNot);
    buy_.getBtnInstance().onClick([=, this] {
        VeskDPlaySound();
        if (!VeskDEnoughGold(price)) return;
        const auto buy = [=] { VeskDGetCtrl<shopCtrl>().reqBuyInItemShop(good.shopItemID, 1, usesAtOnce); };
        if (usesAtOnce) itemLogic::confirmBuyAndUse(good.itemId, price, buy);
        else buying_.askAt(buy_.node(), buy);
    });
}

constexpr float gapOfPacks = 8;

float resourcePackSingle::heightOf(const Rows& rows) {
    return rows.empty() ? 0 : (rows.front()->node().size().h + gapOfPacks) * float(rows.size());
}

void resourcePackSingle::fillList(engine::ScrollView& list, const Rows& rows) {
    list.content().removeChildren();
    list.setContentSize({list.size().w, heightOf(rows)}, engine::ScrollView::Hold::Top);
    float top = list.contentSize().h;
    for (const auto& row : rows) {
        list.content().add(row);
        row->node().setPosition({(list.size().w - row->node().size().w) / 2, top -= row->node().size().h + gapOfPacks});
    }
}
