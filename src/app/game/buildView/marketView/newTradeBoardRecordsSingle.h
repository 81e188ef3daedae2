#pragma once
#include "app/game/baseView.h"

class commonAutoScrollList;

/// What happened in an auction, in words.
struct AuctionLine {
    std::string text;
    std::optional<int64_t> time;
    bool isLoss = false;  // for the player
};

/// A row that says it, in the records of both boards.
class newTradeBoardRecordsSingle : public baseView {
public:
    explicit newTradeBoardRecordsSingle(engine::Body body = "newTradeBoardRecordsSingle");
    void initData(const AuctionLine& line);
};
void showAuctionLines(commonAutoScrollList& list, std::vector<AuctionLine> lines);
