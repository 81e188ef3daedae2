#pragma once
#include "engine/list/virtualList.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "ui/touchBaseView.h"

class commonTabBtnEX;

/// What the seasonal war pays for a battle and for a season, by kingdoms, players and titles.
class atlantisRewardView : public touchBaseView {
public:
    atlantisRewardView();

private:
    enum War { Single = 1, Season = 2 };
    enum Row { Heading, FirstKingdom, Reward };
    void chooseWar(War war);
    void chooseType(int type);
    Row kindAt(int index) const;
    engine::Ref<engine::Node> make(int kind);
    void fill(engine::Node& cell, int index);
    void fillHeading(engine::Node& cell, const atlantisActivityRead::RewardRow& row);
    engine::Ref<engine::Node> makeFirstKingdom();

    std::vector<atlantisActivityRead::RewardRow> rows_;
    commonTabBtnEX& tabs_ = widget<commonTabBtnEX>("CCS_commonTabBtnEX_2");
    engine::Button &single_ = child<engine::Button>("Button_1"), &season_ = child<engine::Button>("Button_2");
    engine::VirtualList& list_ = child<engine::VirtualList>("ScrollView_reward");
    engine::Node &headingModel_ = child("Node_Title"), &kingdomModel_ = child("Node_kno1"), &rewardModel_ = child("Node_Single");
};
