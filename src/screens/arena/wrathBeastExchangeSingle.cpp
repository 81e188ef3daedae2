#include "screens/arena/wrathBeastExchangeSingle.h"

#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/scene/part.h"
#include "screens/items/shops/shopSingleBuy.h"
#include "state/activities/activityShowCtrl.h"
#include "state/descriptions/publicRead.h"
#include "state/items/activityExchangeMallCtrl.h"
#include "state/items/possessions.h"
#include "ui/itemUse.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/htmlRichText.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(wrathBeastExchangeSingle)

using engine::part;
using engine::Text;

static activityExchangeMallCtrl& mall() { return VeskDGetCtrl<activityExchangeMallCtrl>(); }

wrathBeastExchangeSingle::wrathBeastExchangeSingle(engine::Body body)
    : baseView(furnished(std::move(body), "wrathBeastExchangeSingle")), time_(VeskDCreateTimerLabel(child<Text>("Text_time"))) {
    button_.setTitle(i18n("common_text_1889"));
    button_.onClick([this] { exchange(); });
    remind_.onChange([this](bool on) {
        VeskDPlaySound();
        mall().reqExchangeRemind(row_.itemData.shopItemID, on);
    });
}

int64_t wrathBeastExchangeSingle::leftExchangeNum() const {
    const auto& offer = row_.itemData;
    return std::max<int64_t>(0, offer.limitnum - mall().getExchangeNum(offer.activityID, offer.shopItemID));
}

void wrathBeastExchangeSingle::initData(const Row& row) {
    row_ = row;
    const auto& offer = row.itemData;
    const int64_t exchanges = leftExchangeNum();
    award_.initData(offer.shopitem, offer.shopitemnum);
    if (row.view) award_.setOwnView(*row.view);
    part<Text>(node(), "Text_name").setText(publicRead::getName(offer.shopitem));
    auto& price = part<Text>(node(), "Text_price");
    price.setText(formatnumberthousands(offer.exchangenum));
    price.setColour(offer.exchangenum <= ownCount(offer.exchangeitem) ? COLOR3::YELLOW : COLOR3::RED);
    part<engine::Image>(node(), "Image_token").setFrame(publicRead::getSmallIcon(offer.exchangeitem));
    VeskDToCenter(part(node(), "Node_price"), 6, VeskDFIsRA());
    part<Text>(node(), "Text_limit")
        .setMarkup(i18n_html("common_text_155",
                             {{"member", exchanges, {.colour = exchanges ? COLOR3::WHITE : COLOR3::RED}}, {"total", offer.limitnum}}));
    button_.setBright(exchanges > 0 && itemLogic::getUselessReason(offer.shopitem).empty());  // a tap tells why not
    remind_.setChecked(mall().getRemindStatus(offer.activityID, offer.shopItemID) == 1);
    time_.removeTime();
    time_.setString("");
    if (const int64_t left = secondsLeft(); left > 0) time_.beginTime(double(left));
}

int64_t wrathBeastExchangeSingle::secondsLeft() const {
    return VeskDGetCtrl<activityShowCtrl>().getTimeInfoByID(row_.itemData.activityID).value_or(activityShowCtrl::TimeInfo{}).remainTime;
}

void wrathBeastExchangeSingle::exchange() {
    VeskDPlaySound();
    const auto offer = row_.itemData;
    const int64_t left = leftExchangeNum(), payable = ownCount(offer.exchangeitem) / std::max<int64_t>(1, offer.exchangenum);
    if (!left) return itemLogic::tellMissing(offer.shopitem, i18n(offer.upperLimit ? "common_text_4445" : "tips_exchange_num_limit"));
    if (!payable)
        return itemLogic::tellMissing(offer.shopitem, i18n("common_text_1806", {{"item", publicRead::getName(offer.exchangeitem)}}));
    const auto dialog = engine::create<shopSingleBuy>();
    dialog->initExchangeData({.targetID = offer.shopitem,
                              .exchangeID = offer.exchangeitem,
                              .singCount = offer.exchangenum,
                              .curNum = double(std::min(left, payable)),
                              .huntCount = offer.shopitemnum});
    dialog->setExchangeHandler([id = offer.shopItemID, view = engine::WeakRef<engine::Node>(row_.view)](int64_t times) {
        mall().reqActivityExchange(id, times);
        if (engine::Node* screen = view.get()) VeskDShowLoading(screen);
    });
    dialog->show();
}
