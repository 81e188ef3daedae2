#pragma once
#include "base/records/seasonalWar.h"
#include "engine/text/text.h"
#include "ui/basePanel.h"

class commonAutoScrollList;

/// The past seasons of the seasonal war.
class atlantisRecordView : public basePanel {
public:
    explicit atlantisRecordView(engine::Body body = "atlantisRecordView");
    void onMessageListener() override;
    void onEnterPanel() override;

private:
    void showSeasons(const std::vector<WarSeason>& seasons);
    engine::Node& single_ = child("Node_Single");
    commonAutoScrollList& list_;
};

/// The card of a season: when it was, and its best three kingdoms.
class atlantisRecordSingle : public baseView {
public:
    explicit atlantisRecordSingle(engine::Body body);
    void initData(WarSeason season);

private:
    void showKingdom(size_t place);
    WarSeason season_;
    engine::Node &none_ = child("Node_none"), &kingdoms_ = child("Node_TopThree");
};
