#pragma once
#include "engine/widget/widgets.h"
#include "screens/alliance/beast/beastRewards.h"
#include "ui/touchBaseView.h"

class commonPopBox;

/// What a trial brings at each level that the beast can still reach, and its start.
class alliancePetRewardPopView : public touchBaseView {
public:
    alliancePetRewardPopView();
    void setRewardInfo(int64_t petType);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void initData();
    void browse(int step);
    bool checkBtnState();
    bool mayBegin();

    int64_t petType = 0;
    int maxTrailLv = 0, minTrailLv = 0, curLv = 0, curShowLv = 0;
    commonPopBox& box_;
    engine::Node& inner_ = child("Image_3");
    engine::Button& pre_ = child<engine::Button>("Button_pre");
    engine::Button& next_ = child<engine::Button>("Button_next");
    engine::Button& trial_ = child<engine::Button>("Button_trial");
    BeastRewards rewards_{*this, child("Node_content"), 0};
};
