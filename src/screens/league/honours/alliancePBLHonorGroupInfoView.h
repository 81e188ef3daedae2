#pragma once
#include "screens/league/honours/honourScreen.h"

class honourDeclaration;

/// A legion's card in the hall of honour: its place, its best fighters, and what it has to say.
class alliancePBLHonorGroupInfoView : public honourScreen {
public:
    alliancePBLHonorGroupInfoView();
    /// `fromRankType` (gGloryRankTypeDef) is the ranking in which it stands at place `index`, from 1.
    void initData(const GloryLegion& data, int pinnacleRank, int season, int fromRankType, int index);
    void open(const engine::Value& record) override;  // the legion at a place among the best sixteen
    void onMessageListener() override;

private:
    void fitToScreen() override;
    void showLegion();
    void showFighters();
    bool checkRank() const;
    void rankingCame();

    GloryLegion legion_;
    int place_ = 0, season_ = 0, rankType_ = 0, index_ = 0;
    engine::Node &top_ = child("Node_top"), &bottom_ = child("Node_bottom");
    honourDeclaration& words_ = widget<honourDeclaration>("CCS_honourDeclaration_words");
};
