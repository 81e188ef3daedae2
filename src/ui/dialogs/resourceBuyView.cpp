#include "ui/dialogs/resourceBuyView.h"

#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "base/prices.h"
#include "base/records/city.h"
#include "base/records/items.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "state/descriptions/publicRead.h"
#include "state/fountain/treviFountainCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/possessions.h"
#include "state/items/shopCtrl.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/commonProgressBar.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/resourcePackSingle.h"

REGISTER_VIEW(resourceBuyView)

resourceBuyView::resourceBuyView() : touchBaseView("resourceBuyView") {}

void resourceBuyView::open(const engine::Value& record) {
    std::vector<ResNeed> missing;
    for (const engine::Value& need : record["missing"].items())
        missing.push_back({need.value("resid", ItemId{0}), need.value("rescount", int64_t{0})});
    initData(record.value("resid", ItemId{gIDDef::FOOD}), std::move(missing));
}

void resourceBuyView::onMessageListener() {
    if (!missing_.empty()) closeWithAsker();  // who lacks it
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE, MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK, MESSAGE_MALL_SUCCESS>(this, [this](auto&) { follow(); });
}

void resourceBuyView::initData(ItemId resid, std::vector<ResNeed> missing) {
    missing_ = std::move(missing);
    tabs_.node().setVisible(missing_.size() > 1);
    const float below = missing_.size() > 1 ? 58 : 34, tabs = tabs_.node().position().y;  // without tabs in their place
    for (engine::Node* part : std::initializer_list<engine::Node*>{&icon_, &held_, &need_.node()})
        part->setPosition({part->position().x, tabs - below});
    need_.node().setVisible(!missing_.empty());
    held_.setVisible(missing_.empty());
    commonTabBtn::Tabs row{.defaultClick = int(resid)};
    for (const ResNeed& each : missing_)
        row.tabsetArray.push_back({.title = publicRead::getName(each.resid),
                                   .tag = int(each.resid),
                                   .handle = [this](int tag, const std::string&) { choose(tag); }});
    if (missing_.empty()) choose(resid);
    else tabs_.initView(row);
}

/// Once there is enough of one, he goes on with the next that is missing.
void resourceBuyView::follow() {
    constexpr float toBeRead = 1;  // who buys one pack after another doesn't buy of the next unawares
    const auto next = std::ranges::find_if(missing_, [](const ResNeed& each) { return ownCount(each.resid) < each.rescount; });
    if (next != missing_.end() && wasLacking_ && lacking() <= 0) {
        tabs_.clickByTag(int(next->resid));
        letRest(list_, toBeRead);
    } else if (next != missing_.end() || missing_.empty()) refresh();
    else closePanel();
}

int64_t resourceBuyView::lacking() const {
    const auto* need = findIn(missing_, resid_, &ResNeed::resid);
    return need ? need->rescount - ownCount(resid_) : 0;
}

void resourceBuyView::choose(ItemId resid) {
    resid_ = resid;
    box_.setTitleName(i18n("common_text_topUp", {{"name", publicRead::getName(resid)}}));
    icon_.setFrame(publicRead::getIcon(resid));
    refresh();
}

/// What the next wish at the fountain brings of it; 0 if he has none, or if as much gold buys more elsewhere.
static int64_t cheaplyWished(ItemId resid) {
    const auto& fountain = VeskDGetCtrl<treviFountainCtrl>();
    if (fountain.whyNotWish(resid)) return 0;
    const FountainData data = fountain.getTreviFountainData();
    const FountainWish& wish = data.multipleResource.at(resid);
    return data.multipleTimes || wish.gold < serviceFunctions::resConvertToGold(resid, wish.resTotal) ? wish.resTotal : 0;
}

/// What the player has and makes stands above what he can buy.
void resourceBuyView::refresh() {
    const int64_t held = ownCount(resid_), missing = lacking();
    wasLacking_ = missing > 0;
    held_.setText(i18n("common_text_owned", {{"count", held}}));
    need_.setProgressDate({.maxValue = double(held + missing), .curValue = double(held)});

    std::vector<engine::Ref<resourcePackSingle>> rows;
    const auto add = [&](auto fill) {
        rows.push_back(engine::create<resourcePackSingle>());
        fill(*rows.back());
    };
    const Backpack bag = VeskDGetCtrl<backpackCtrl>().getBackpack(gBackpackDef::PROPS);
    for (const BagItem& pack : bag.getList())
        if (resourcePackSingle::gives(pack.id, resid_))
            add([&](resourcePackSingle& row) { row.initOwned({pack.id, pack.count}, missing); });
    for (const auto& field : cityltCtrl::buildings())
        if (field.yields == resid_) add([&](resourcePackSingle& row) { row.initMade(field); });
    if (const int64_t wished = cheaplyWished(resid_)) add([&](resourcePackSingle& row) { row.initWished({resid_, wished}); });
    for (const ShopGood& good : VeskDGetCtrl<shopCtrl>().getShopItemList().resource)
        if (resourcePackSingle::gives(good.itemId, resid_)) add([&](resourcePackSingle& row) { row.initSold(good); });

    const float shown = rows.empty() ? highestList_ : std::min(resourcePackSingle::heightOf(rows), highestList_);
    stretchAt(list_.position().y, shown - list_.size().h);
    resourcePackSingle::fillList(list_, rows);
}
