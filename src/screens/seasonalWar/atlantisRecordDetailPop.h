#pragma once
#include "base/records/seasonalWar.h"
#include "ui/touchBaseView.h"

class commonPopBox;
class commonTopThreeRankNode;

/// The best three players whom a kingdom had in a season.
class atlantisRecordDetailPop : public touchBaseView {
public:
    struct Data {
        int season = 0;
        WarSeason::Place rankData;
    };
    atlantisRecordDetailPop();
    void open(const engine::Value& record) override;
    void initData(const Data& data);

private:
    commonPopBox& box_ = widget<commonPopBox>("CCS_commonPopBox");
    commonTopThreeRankNode& best_ = widget<commonTopThreeRankNode>("CCS_commonTopThreeRankNode");
};
