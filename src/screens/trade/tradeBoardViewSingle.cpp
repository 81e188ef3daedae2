#include "screens/trade/tradeBoardViewSingle.h"

#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/trade/newTradeBoardViewSingle.h"
#include "state/descriptions/publicRead.h"
#include "state/items/itemLogic.h"
#include "state/player/gametop.h"
#include "state/trade/salesRoomAgCtrl.h"
#include "ui/costs.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(tradeBoardViewSingle)

tradeBoardViewSingle::tradeBoardViewSingle(engine::Body body)
    : baseView(furnished(std::move(body), "tradeBoardViewSingle")),
      item_(widget<commonItemAward>("CCS_commonItemAward_item")),
      time_(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))) {
    child<engine::Text>("Text_priceTitle").setText(i18n("common_text_2807"));
    auto& button = child<engine::Button>("Button_bid");
    button.setTitle(i18n("common_text_2806"));
    button.onClick([this] { bid(); });
    entry_.onEvent([this](engine::EditBox::Event event) {
        if (event == engine::EditBox::Event::Ended) entry_.setText(cleanBid(entry_.text()));
    });
}

std::string tradeBoardViewSingle::cleanBid(std::string_view typed) {
    const size_t first = std::min(typed.find_first_of("0123456789"), typed.size());
    std::string digits(typed.substr(first, typed.find_first_not_of("0123456789", first) - first));
    digits.erase(0, std::min(digits.find_first_not_of('0'), digits.size()));
    return digits;
}

void tradeBoardViewSingle::setOwnView(engine::Node& view) { item_.setOwnView(view); }

/// What he is typing stays as long as the row shows the same listing.
void tradeBoardViewSingle::initData(const Listing& listing) {
    const bool isOther = std::exchange(myInfo_, listing).shopID != listing.shopID;
    isMyPrice_ = listing.ownUid == gametop::getPlayerID();
    child<engine::Text>("Text_price").setText(formatnumberthousands(listing.price));
    if (isOther || isMyPrice_) entry_.setText("");
    entry_.setPlaceholder(isMyPrice_ ? "" : i18n("common_text_3030", {{"price", myInfo_.nextPrice()}}));
    child("Node_leads").setVisible(isMyPrice_);
    child<engine::Button>("Button_bid").setBright(!isMyPrice_);
    const std::string whyNot = isMyPrice_ ? "" : itemLogic::getUselessReason(listing.item.id, listing.item.count);
    child<engine::Text>("Text_useless").setText(whyNot);
    child("Node_entry").setVisible(!isMyPrice_ && whyNot.empty());
    child("Button_bid").setVisible(whyNot.empty());
    time_.beginTime(double(std::max<int64_t>(0, listing.end - serverTime())));
    item_.initData(listing.item.id, listing.item.count);
    child<engine::Text>("Text_name").setText(publicRead::getName(listing.item.id));
}

void tradeBoardViewSingle::bid() {
    VeskDPlaySound();
    if (isMyPrice_) return VeskDShowMsgTip(i18n("common_text_2845"));
    const std::string typed = cleanBid(entry_.text());
    // The lowest bid isn't written into the field: whoever declined and typed his own would continue it.
    const int64_t amount = typed.empty() ? myInfo_.nextPrice() : std::strtoll(typed.c_str(), nullptr, 10);
    if (amount < myInfo_.nextPrice()) return VeskDShowMsgTip(i18n("common_text_3110"));
    if (!VeskDEnoughGold(amount)) return;
    const std::string goods = i18n("common_text_1460", {{"name", publicRead::getName(myInfo_.item.id)}, {"count", myInfo_.item.count}});
    const auto answered = [shopID = myInfo_.shopID, amount](int answer, commonPromptBox&) {
        if (answer != MSGBOX_CALLBACK_YES) return;
        VeskDGetCtrl<salesRoomAgCtrl>().sendAddPlusMsg(shopID, amount);
        VeskDShowLoading();
    };
    closeWithAuction(VeskDShowMsgBox(i18n("common_text_2812", {{"item", goods}, {"gold", amount}}), i18n("common_text_054"),
                                     i18n("common_text_185"), answered),
                     myInfo_);
}
