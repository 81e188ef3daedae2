#pragma once
#include "base/records/allianceEvents.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class commonTabBtnEX;

/// The most active alliances and members, of several periods, and the way to what their places bring.
class allianceActiveRankView : public touchBaseView {
public:
    explicit allianceActiveRankView(engine::Body body = "allianceActiveRankView");
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void chooseKind(bool isAllianceRank);
    void btnTabClick(int tag);
    void makeRoom(bool forRewards);
    void showTip(int tag);
    void updateRank(const ActiveRanking& ranking);
    void showOwn(const ActiveRank& own);
    void openRewards();

    bool isAllianceRank_ = true;
    int rIndex_ = 1;
    engine::Button& members_ = child<engine::Button>("Button_1");
    engine::Button& alliances_ = child<engine::Button>("Button_2");
    engine::Node& list_ = child("ScrollView_rank");
    engine::Node& myRow_ = child("Node_my");
    engine::Text& tip_ = child<engine::Text>("Text_Tips");
    engine::Node& tipPlate_ = child("Image_TextBg");
};
