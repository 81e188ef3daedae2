#include "screens/trade/newTradeBoardRecordsSingle.h"

#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/lists.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/text/text.h"
#include "state/descriptions/publicRead.h"
#include "ui/viewClass.h"

REGISTER_VIEW(newTradeBoardRecordsSingle)
REGISTER_VIEW(tradeBoardRecordsSingle)

std::string auctionGoods(ItemId item, int64_t count) {
    return i18n("common_text_1460", {{"name", publicRead::getName(item)}, {"count", count}});
}

newTradeBoardRecordsSingle::newTradeBoardRecordsSingle(engine::Body body)
    : baseView(furnished(std::move(body), "newTradeBoardRecordsSingle")) {}

void newTradeBoardRecordsSingle::show(const std::string& words, std::string_view time, bool isLoss) {
    auto& text = child<engine::Text>("Text_log");
    text.setText(words);
    text.setColour(isLoss ? colours::cardMissing : colours::cardGood);
    child<engine::Text>("Text_time").setText(time);
}

static std::string timeOf(std::optional<int64_t> time) { return time ? VeskDConvertTimeToDate(*time, {.appendPostfix = true}) : ""; }

void newTradeBoardRecordsSingle::initData(const BidLog& entry, const ItemStack& item) {
    const std::string goods = auctionGoods(item.id, item.count);
    const bool isOwnCurrency = entry.costid == gIDDef::BORE;
    const bool isLoss = entry.logType == std::atoi(gSalesRoomLogType::MORE_THAN_MY_PRICE);
    if (isLoss) return show(i18n(isOwnCurrency ? "auction_text_11" : "auction_text_10", {{"item", goods}}), timeOf(entry.time), isLoss);
    show(i18n(isOwnCurrency ? "auction_text_09" : "auction_text_08",
              {{"name", entry.name2}, {"kid", std::to_string(entry.kid2)}, {"item", goods}, {"gold", entry.costnum}}),
         timeOf(entry.time), isLoss);
}

void tradeBoardRecordsSingle::initData(const AuctionLog& entry) {
    struct Wording {
        const char *logType, *text;
        bool isLoss = false;
    };
    using namespace gSalesRoomLogType;
    static constexpr Wording wordings[] = {{SELF_FIRST_PRICE, "common_text_2828"},
                                           {MORE_THAN_MY_PRICE, "common_text_2816", true},
                                           {MORE_THAN_OTHER_PRICE, "common_text_2827"},
                                           {SELF_GET_ITEM, "common_text_2826"},
                                           {OTHER_GET_ITEM, "common_text_2817", true}};
    const std::string time = timeOf(entry.time);
    const auto* wording = findIn(wordings, entry.logType, [](const Wording& each) { return std::atoi(each.logType); });
    if (!wording) return show("", time, false);
    show(i18n(wording->text, {{"time", time},
                              {"item", entry.num ? auctionGoods(entry.item, *entry.num) : publicRead::getName(entry.item)},
                              {"gold", entry.myGold},
                              {"lord", entry.otherInfo.nickName},
                              {"num", std::to_string(entry.otherInfo.kid)}}),
         time, wording->isLoss);
}
