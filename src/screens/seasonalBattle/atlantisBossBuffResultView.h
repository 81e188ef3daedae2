#pragma once
#include "base/records/seasonalWar.h"
#include "ui/touchBaseView.h"

/// What the bosses brought: the boosts and skills that the camps got, and the best player of each winner.
class atlantisBossBuffResultView : public touchBaseView {
public:
    using CampMap = std::map<int, BossCampResult>;
    atlantisBossBuffResultView();
    void open(const engine::Value& record) override;
    void initData(const CampMap& camps, int bossClassID);
    void onExitPanel() override;

private:
    static void refreshBuffIcon(engine::Node& icon, int64_t buffId);
};
