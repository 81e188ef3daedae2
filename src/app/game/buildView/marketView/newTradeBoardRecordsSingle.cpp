/*
 * Fills one row of an auction log with its words, coloured by whether the player lost or gained,
 * and hands whole lists of such lines to a scroll list.
 */
#include "app/game/buildView/marketView/newTradeBoardRecordsSingle.h"

#include "app/common/text/colours.h"
#include "app/common/text/format.h"
#include "app/game/commonUIWidget/lists/commonAutoScrollList.h"
#include "app/game/viewClass.h"

REGISTER_VIEW(newTradeBoardRecordsSingle)

newTradeBoardRecordsSingle::newTradeBoardRecordsSingle(engine::Body body)
    : baseView(furnished(std::move(body), "newTradeBoardRecordsSingle")) {}

void newTradeBoardRecordsSingle::initData(const AuctionLine& line) {
    auto& text = child<engine::Text>("Text_log");
    text.setText(line.text);
    text.setColour(line.isLoss ? colours::cardMissing : colours::cardGood);
    // A line without a time sets an empty text, so a row that is filled again keeps no earlier
    // date.
    child<engine::Text>("Text_time").setText(line.time ? VeskDConvertTimeToDate(*line.time, {.appendPostfix = true}) : "");
}

void showAuctionLines(commonAutoScrollList& list, std::vector<AuctionLine> lines) {
    list.updateScrollView<newTradeBoardRecordsSingle>({530, 80}, std::move(lines));
}
