#include "app/game/buildView/arenaView/wrathBeastExchangeSingle.h"

#include "app/common/helpers/itemUse.h"
#include "app/common/helpers/loading.h"
#include "app/common/helpers/sound.h"
#include "app/common/nodes/arrange.h"
#include "app/common/nodes/htmlRichText.h"
#include "app/common/nodes/mirroring.h"
#include "app/game/bagView/shopSingleBuy.h"
#include "app/game/commonUIWidget/commonItemAward.h"
#include "app/game/commonUIWidget/timerLabel.h"
#include "app/game/viewClass.h"
#include "app/text/colours.h"
#include "app/text/format.h"
#include "app/text/i18n.h"
#include "app/text/richText.h"
#include "engine/scene/part.h"
#include "state/activities/activityShowCtrl.h"
#include "state/items/activityExchangeMallCtrl.h"
#include "state/items/possessions.h"
#include "state/texts/publicRead.h"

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
    if (!left) return itemLogic::tellMissing(offer.shopitem, i18n("tips_exchange_num_limit"));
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
