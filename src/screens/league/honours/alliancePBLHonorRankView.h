#pragma once
#include "screens/league/honours/honourScreen.h"

class commonAutoScrollList;

/// The legions that stood out in a pinnacle season: the strongest, those who surprised, and the newcomers.
class alliancePBLHonorRankView : public honourScreen {
public:
    alliancePBLHonorRankView();
    void initData(int season);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void askForRanking();
    void showRanking();
    void fillLegion(engine::Node& row, const GloryLegion& legion, int place);

    int season_ = 0, kind_;
    commonAutoScrollList& list_;
    engine::Node& template_ = child("Node_clone");
};
