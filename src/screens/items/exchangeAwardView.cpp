#include "screens/items/exchangeAwardView.h"
#include "ui/animations/animationGainItem.h"

#include "base/constants/errDef.h"
#include "base/records/items.h"
#include "base/records/scenes.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/items/shops/shopSingleBuy.h"
#include "state/activities/newKingRisesCtrl.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackCtrl.h"
#include "ui/itemUse.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/itemTips.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(exchangeAwardView)

using engine::part;

static constexpr float rowHeight = 160;

exchangeAwardView::exchangeAwardView() : basePanel("exchangeAwardView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_exchangeAward").setTitle(i18n("common_text_3812"));
    single_.detach();
}

void exchangeAwardView::open(const engine::Value& record) {
    constexpr ItemId ticket = 828001;
    initData(record.value("id", ticket));
}

void exchangeAwardView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_EXCHANGE_REFRESH>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        updateRows();
        if (answer.err == gErrDef::Err_None && answer.result.id) VeskDPopGainItem(answer.result.id, answer.result.count);
    });
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { updateRows(); });
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWDAY>(this, [this](auto&) { updateRows(); });  // with a week the limits begin anew
}

void exchangeAwardView::initData(ItemId itemID) {
    itemID_ = itemID;
    records_ = VeskDGetCtrl<exchangeDataModuleAPI>().getExchangeList(itemID);
    for (const Exchange& record : records_) addRow(record);
    fitToScreen();
    updateRows();
}

void exchangeAwardView::fitToScreen() {
    const float height = std::max(list_.size().h, rowHeight * float(rows_.size()));
    list_.setContentSize({list_.size().w, height}, engine::ScrollView::Hold::Start);
    for (size_t i = 0; i < rows_.size(); ++i) rows_[i]->setPosition({list_.size().w / 2, height - rowHeight * float(i + 1)});
}

/// Held, it tells what it is.
static void tellWhileHeld(engine::Button& side, ItemId id) {
    engine::observeTouch(side, [&side, id](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Moved) return;
        VeskDCloseCommonTips();
        if (phase != engine::Phase::Began) return;
        VeskDPlaySound();
        VeskDShowCommonTips(side, id);
    });
}

void exchangeAwardView::addRow(const Exchange& record) {
    engine::Node& row = list_.content().add(single_.clone());
    row.name = "exchange_" + std::to_string(record.exchangeID);
    row.setAnchor({0.5f, 0});
    tellWhileHeld(part<engine::Button>(row, "Button_from"), record.useItem.front().id);
    tellWhileHeld(part<engine::Button>(row, "Button_to"), record.result.front().id);
    onPress(part<engine::Button>(row, "Button_exchange"), [this, record] { exchange(record); });
    rows_.push_back(&row);
}

std::optional<int64_t> exchangeAwardView::leftOf(const Exchange& record) const {
    if (!record.limit) return {};
    return std::max<int64_t>(0, *record.limit - VeskDGetCtrl<newKingRisesCtrl>().getExchangeNum(record.index));
}

void exchangeAwardView::updateRows() {
    held_ = VeskDGetCtrl<backpackCtrl>().getItemCount(itemID_);
    for (size_t i = 0; i < rows_.size(); ++i) updateRow(i);
}

void exchangeAwardView::updateRow(size_t index) {
    const Exchange& record = records_[index];
    engine::Node& row = *rows_[index];
    const ItemStack cost = record.useItem.front(), award = record.result.front();
    const bool canExchange = held_ >= cost.count;

    engine::Node& from = part(row, "Button_from");
    showSide(from, cost, directionMarks::around("/" + formatnumberthousands(cost.count)));
    auto &held = part<engine::Text>(from, "Text_cur_count"), &needed = part<engine::Text>(from, "Text_count");
    held.setText(formatnumberthousands(held_));
    held.setColour(canExchange ? COLOR3::WHITE : COLOR3::RED);
    // Both read as one, from its outer end.
    constexpr float start = 10, end = 100;
    const bool fromLeft = VeskDFIsRA();
    engine::Text &first = fromLeft ? held : needed, &second = fromLeft ? needed : held;
    for (engine::Text* text : {&first, &second}) text->setAnchor({fromLeft ? 0.f : 1.f, 0.5f});
    first.setPosition({fromLeft ? start : end, first.position().y});
    second.setPosition({fromLeft ? start + first.size().w : end - first.size().w, first.position().y});
    showSide(part(row, "Button_to"), award, formatnumberthousands(award.count));

    auto& button = part<engine::Button>(row, "Button_exchange");
    const auto left = leftOf(record);
    button.setBright(canExchange && left != 0 && itemLogic::getUselessReason(award.id).empty());
    showPayable(button.title(), left != 0, canExchange ? COLOR3::WHITE : engine::Colour{200, 200, 200});
    if (!left) return;
    part<engine::Text>(row, "Text_Limit").setText(i18n("common_text_4417", {{"cur", *record.limit - *left}, {"total", *record.limit}}));
}

void exchangeAwardView::showSide(engine::Node& side, const ItemStack& stack, std::string_view count) {
    part<engine::Image>(side, "Image_item_bg").setFrame(itemDesRead::getBg(stack.id));
    part<engine::Image>(side, "Image_item").setFrame(itemDesRead::getIcon(stack.id));
    part<engine::Text>(side, "Text_count").setText(count);
    part<engine::Text>(side, "Text_LabNum").setText(itemDesRead::getNumByID(stack.id));
}

void exchangeAwardView::exchange(const Exchange& record) {
    const ItemStack cost = record.useItem.front();
    const auto left = leftOf(record);
    if (left == 0) return VeskDShowMsgTip(i18n("common_text_1865"));
    if (held_ < cost.count)
        return itemLogic::tellMissing(record.result.front().id, i18n("common_text_1806", {{"item", itemDesRead::getName(cost.id)}}));
    const int64_t most = std::min(held_ / cost.count, left.value_or(held_));
    const auto dialog = engine::create<shopSingleBuy>();
    dialog->initExchangeData({.targetID = record.result.front().id,
                              .exchangeID = cost.id,
                              .singCount = cost.count,
                              .curNum = double(most),
                              .singleGet = record.result.front().count});
    dialog->setExchangeHandler([screen = engine::WeakRef(this), exchangeID = record.exchangeID](int64_t count) {
        if (const engine::Ref<exchangeAwardView> open = screen.get()) VeskDShowLoading(&open->node());
        VeskDGetCtrl<exchangeDataModuleAPI>().exchange(exchangeID, count);
    });
    dialog->show();
}
