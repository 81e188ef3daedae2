#pragma once
#include "base/records/seasonalWar.h"
#include "engine/list/scrollView.h"
#include "ui/touchBaseView.h"

/// How a battle of the seasonal war ended: the best player, and who won the four titles.
class atlantisResultView : public touchBaseView {
public:
    atlantisResultView();
    void open(const engine::Value& record) override;
    void initData(BattleResult result);
    void onExitPanel() override;

protected:
    void fitToScreen() override;

private:
    void addTitle(int place, int titleType, const PointRank& holder);
    BattleResult result_;
    int titles_ = 0;
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_titles");
};
