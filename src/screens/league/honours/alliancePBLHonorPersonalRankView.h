#pragma once
#include "screens/league/honours/honourScreen.h"
#include "ui/panels/asking.h"

class commonAutoScrollList;

/// The best players of a pinnacle season: they are praised here, and the first three have a word.
class alliancePBLHonorPersonalRankView : public honourScreen {
public:
    alliancePBLHonorPersonalRankView();
    void initData(int season);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void showStars();
    void fillStar(engine::Node& cell, const GloryPlayer& star);
    void updateTips(const std::vector<GloryPlayer>& stars);
    void leaveRoomForTips(bool hasTips);

    int season_ = 0;
    bool hasTips_ = true;
    Asking praise_;
    commonAutoScrollList& list_;
    engine::Node& template_ = child("Node_clone");
    engine::Node& tip_ = child("Top_Node_tip");
};
