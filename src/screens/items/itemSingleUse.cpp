#include "screens/items/itemSingleUse.h"

#include "base/records/city.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "ui/itemUse.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonSlider.h"

REGISTER_VIEW(itemSingleUse)

itemSingleUse::itemSingleUse()
    : touchBaseView("itemSingleUse"),
      box_(widget<commonPopBox>("CCS_commonPopBox_bg")),
      picture_(widget<commonItems>("CCS_commonItems_item")),
      slider_(widget<commonSlider>("CCS_commonSlider_slider")) {
    useButton_.setTitle(i18n("common_text_314"));
    useButton_.onClick([this] { use(); });
    slider_.setSliderCallBack([this](int64_t count) { countChanged(count); });
}

void itemSingleUse::open(const engine::Value& record) {
    initData({record.value("id", ItemId{500501}), record.value("count", int64_t{20}), record["bestNum"].whole()});
}

void itemSingleUse::onMessageListener() {
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { coverNeed(); });
}

void itemSingleUse::initData(const Item& item, std::optional<std::string> notice) {
    item_ = item;
    notice_ = std::move(notice);
    box_.setTitleName(itemDesRead::getName(item.id));
    picture_.initData({item.id, item.count});
    const int64_t most = itemLogic::getItemUseCount(item.id, item.count);
    const int64_t first = item.bestNum.value_or(backpackltCtrl::isChooseFull(item.id) ? most : 1);
    mostText_.setText(i18n("common_text_outOf", {{"most", most}}));
    slider_.initData({.maxValue = double(most), .minValue = 1, .curValue = double(first)});
}

void itemSingleUse::setBtnTitle(std::string_view title) { useButton_.setTitle(title); }

void itemSingleUse::setNeedResCount(std::map<ItemId, int64_t> needed) {
    lines_.setNeeded(std::move(needed));
    coverNeed();
}

void itemSingleUse::coverNeed() {
    if (!lines_.hasNeed()) return;
    if (const int64_t covers = lines_.covers(item_.id))
        slider_.initData({.maxValue = double(itemLogic::getItemUseCount(item_.id, item_.count)),
                          .minValue = 1,
                          .curValue = double(std::min(item_.count, covers))});
    showLines(slider_.getSliderCurValue());
}

void itemSingleUse::countChanged(int64_t count) {
    const std::string name = itemDesRead::getName(item_.id);
    setUsable(useButton_, count > 0);
    noticeText_.setText(count > 0 ? notice_.value_or(i18n("common_text_315", {{"name", name}}))
                                  : i18n("common_text_1862", {{"item", name}}));
    showLines(count);
}

/// What a few items say in place of what they give.
static std::optional<std::string> ownNotice(ItemId id, int64_t count) {
    static const std::map<ItemId, int64_t> flowers = {{802901, 1}, {803001, 10}, {803101, 100}};
    constexpr ItemId blessing = 816101, wishingCoin = 500301;
    if (const auto each = flowers.find(id); each != flowers.end())
        return i18n("common_text_4325", {{"count", count}, {"num", each->second * count}});
    if (id == blessing) return i18n("palace_text_18") + formatnumberthousands(VeskDGetCtrl<backpackCtrl>().getItemCount(blessing));
    if (id == wishingCoin) return i18n("bag_text_gainsWishes", {{"count", count}});
    return {};
}

void itemSingleUse::showLines(int64_t count) {
    const auto own = ownNotice(item_.id, count);
    const bool isLabelled = labelHandler_ && count > 0;
    lines_.total.setVisible(isLabelled);
    if (isLabelled) labelHandler_(lines_.total, count);
    lines_.show(item_.id, count,
                {.gain = own ? own : gainText("common_text_1956", item_.id, count), .total = !isLabelled || lines_.tellsTotal(item_.id)});
    engine::Node& room = child("Node_room");
    fitPart(room, lines_.height());
    lines_.standIn(room);
}

void itemSingleUse::use() {
    VeskDPlaySound();
    const ItemId id = item_.id;
    const int64_t count = slider_.getSliderCurValue();
    if (useHandler_) useHandler_(*this, id, count);
    else if (!itemLogic::checkItemSpecial(id, count))
        itemLogic::confirmLowCastle(id, count, [=] { VeskDGetCtrl<backpackCtrl>().reqUseItem(id, count); });
    basePanel::closePanel();  // at once, since what it brings comes above the bag
}
