#include "screens/worldMap/marches/speedUpReCallBuyView.h"

#include "base/constants/wholeDefineInterface.h"
#include "base/records/player.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/worldMap/marches/marchWords.h"
#include "state/descriptions/msgNotice.h"
#include "state/descriptions/publicRead.h"
#include "state/items/possessions.h"
#include "state/items/shopCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/marches/marches.h"
#include "ui/costs.h"
#include "ui/itemUse.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonGoldSmallBtn.h"

REGISTER_VIEW(speedUpReCallBuyView)

using engine::part;

speedUpReCallBuyView::speedUpReCallBuyView() : touchBaseView("speedUpReCallBuyView") {}

ErrCode speedUpReCallBuyView::refusalOf(int itemType, const MarchRecord& march) {
    const std::vector<ItemId> items = marchItemsFor(march, itemType);
    return items.empty() ? marchErrors::needsItem : mapCtrl().checkMarchItem(march, items.front());
}

void speedUpReCallBuyView::open(const engine::Value& record) {
    initData(record.value("itemType", int(gItemType::MARCH_SPEED_UP)), {record.value("troopsID", int64_t{0})});
}

void speedUpReCallBuyView::initData(int itemType, Target target) {
    constexpr float lastRowEnds = 130, rowPitch = 108;
    itemType_ = itemType, marchId_ = target.troopsID;
    const MarchRecord* march = mapCtrl().getMarch(marchId_);
    if (march) stage_ = march->stage;
    items_ = marchItemsFor(march ? *march : MarchRecord(), itemType);
    items_.resize(std::min(items_.size(), rows_.size()));
    for (size_t i = 0; i < rows_.size(); ++i) rows_[i]->setVisible(i < items_.size());
    for (size_t i = items_.size(); i < rows_.size(); ++i) stretchAt(lastRowEnds, -rowPitch);
    widget<commonPopBox>("CCS_commonPopBox_bg")
        .setTitleName(i18n(itemType == gItemType::MARCH_BACK ? "map_btn_recall" : "map_btn_speedUp"));
}

void speedUpReCallBuyView::onMessageListener() {
    VeskDAddMessage<MESSAGE_WORLD_MAP_MARCH_CHANGED>(this, [this](auto& changed) {
        if (changed.id == marchId_) refresh();
    });
    VeskDAddMessage<MESSAGE_WORLD_MAP_MARCH_ITEM_USED>(this, [this](auto&) { VeskDCloseLoading(&node()); });
    VeskDAddMessage<MESSAGE_LORDINFO_UPDATE_BASE>(this, [this](auto&) { refresh(); });  // his gold
}

void speedUpReCallBuyView::onEnterOther() {
    touchBaseView::onEnterOther();
    VeskDCreateTimerEx(
        id(), [this](float) { showTime(); }, marchWords::tickSeconds);
    refresh();
}

void speedUpReCallBuyView::refresh() {
    const MarchRecord* march = mapCtrl().getMarch(marchId_);
    if (stage_ && (!march || march->stage != stage_)) return closePanel();
    if (const ErrCode refusal = march ? refusalOf(itemType_, *march) : 0) {
        VeskDShowMsgTip(i18n(msgNotice::getTipCode(refusal)));
        return closePanel();
    }
    for (size_t i = 0; i < items_.size(); ++i) fill(*rows_[i], items_[i]);
    showTime();
}

void speedUpReCallBuyView::showTime() {
    const MarchRecord* march = mapCtrl().getMarch(marchId_);
    part<engine::ProgressBar>(node(), "ProgressBar_way").setPercent(march ? marchWords::percentOf(*march) : 0);
    part<engine::Text>(node(), "Text_time")
        .setText(march ? i18n("march_text_arrives", {{"time", marchWords::timeOf(*march)}}) : i18n("march_text_none"));
}

void speedUpReCallBuyView::fill(engine::Node& row, ItemId item) {
    const int64_t owned = ownCount(item);
    const auto good = owned ? std::nullopt : VeskDGetCtrl<shopCtrl>().getShopItemByItemID(item);
    part(row, "CCS_commonItems_item").attach<commonItems>().initData({item, owned});
    part<engine::Text>(row, "Text_name").setText(publicRead::getName(item));
    part<engine::Text>(row, "Text_des").setText(publicRead::getDes(item));

    auto& useButton = part<engine::Button>(row, "Button_use");
    useButton.setTitle(i18n("common_text_314"));
    useButton.setVisible(!good);
    useButton.setBright(owned > 0);
    useButton.onClick([this, item] { use(item, {}); });
    auto& buy = part(row, "CCS_commonGoldSmallBtn_buy").attach<commonGoldSmallBtn>();
    buy.node().setVisible(good.has_value());
    if (!good) return;
    buy.initData({.title = i18n("march_text_buy"), .gold = good->price, .icon = "icon_small_gold.png"});
    buy.checkEnoughGold(good->price);
    buy.getBtnInstance().onClick([this, item, price = good->price] { use(item, price); });
}

void speedUpReCallBuyView::use(ItemId item, std::optional<int64_t> price) {
    VeskDPlaySound();
    if (!price) return request(item, false);
    // "Use" may have been there a moment ago.
    if (VeskDEnoughGold(*price))
        itemLogic::confirmBuyAndUse(item, *price, [self = engine::WeakRef(this), item] {
            if (self.get()) self.get()->request(item, true);
        });
}

void speedUpReCallBuyView::request(ItemId item, bool buys) {
    VeskDShowLoading(&node());
    mapCtrl().reqUseMarchItem(marchId_, item, buys);
}
