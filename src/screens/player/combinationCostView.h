#pragma once
#include "engine/text/text.h"
#include "engine/widget/widgets.h"
#include "state/player/combinationCtrl.h"
#include "ui/touchBaseView.h"

/// Says what putting a combination on costs, helps to get what is missing, and puts it on.
class combinationCostView : public touchBaseView {
public:
    combinationCostView();
    void initData(int64_t setID);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void showQuestion(const std::string& name, int64_t gemPanel);
    void showCost(const combinationCtrl::Mithril& cost);
    void onClickUse();
    bool checkEnough();
    int64_t set_ = 0;
    engine::Node& cost_ = child("Node_single");
    engine::Text& tip_ = child<engine::Text>("Text_tips");
    engine::Text& free_ = child<engine::Text>("Text_free");
    engine::Button& use_ = child<engine::Button>("Button_ok");
};
