#pragma once
#include "base/records/seasonalWar.h"
#include "engine/list/scrollView.h"
#include "ui/touchBaseView.h"

struct AtlantisBuild;

/// How the camps fared against the bosses of one kind, two camps to each. Closed, it shows what was won.
class atlantisBossResultView : public touchBaseView {
public:
    atlantisBossResultView();
    void open(const engine::Value& record) override;  // {bossClassID}: of the last fight against them
    void initData(BossFightResult notifyData);
    void onExitPanel() override;

private:
    engine::Ref<engine::Node> makeRow(const AtlantisBuild& boss) const;
    void showCamps(engine::Node& row, const AtlantisBuild& boss) const;

    BossFightResult result_;
    int bossClassID_ = 0;
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_1");
};
