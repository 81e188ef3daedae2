#pragma once
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

/// The hub of the league: what the season asks of the player's legion now, and the ways to legions, history, shop, ranking, prizes and
/// playoffs.
class pyramidBattleView : public basePanel {
public:
    pyramidBattleView();
    void onMessageListener() override;
    void onEnterPanel() override;
    void onExitPanel() override;

protected:
    void fitToScreen() override;

private:
    void host();
    void updateView();
    void updateButton();
    void updateShopMark();
    void updatePBLMark();
    void updatePlayoffs();
    void initSpine();

    int seasonType_ = 0;  // for which the hosted panel was made
    engine::Ref<baseView> hosted_;
    std::optional<int> ambience_;
    engine::Node &stage_ = child("Bottom_Node"), &mark_ = child("Node_out");
    engine::Button &legions_ = child<engine::Button>("Button_group"), &history_ = child<engine::Button>("Button_history"),
                   &shop_ = child<engine::Button>("Button_shop"), &ranks_ = child<engine::Button>("Button_rank"),
                   &prizes_ = child<engine::Button>("Button_price"), &playoffs_ = child<engine::Button>("Button_playoffs");
};
