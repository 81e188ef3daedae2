#pragma once
#include "screens/league/honours/honourScreen.h"

/// The sixteen legions of a pinnacle season's bracket, by how far they came.
class alliancePBLHonorTopRankView : public honourScreen {
public:
    alliancePBLHonorTopRankView();
    /// It shows what the hall has asked for, and asks for nothing itself.
    void initData(int season);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void fitToScreen() override;
    void showPlace(int place, const GloryLegion& legion);

    int season_ = 0;
    bool isAlone_ = false;  // opened without the hall
};
