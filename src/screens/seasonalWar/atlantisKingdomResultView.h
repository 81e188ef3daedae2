#pragma once
#include "base/records/seasonalWar.h"
#include "ui/touchBaseView.h"

/// How a battle of the seasonal war ended: the kingdoms by their points.
class atlantisKingdomResultView : public touchBaseView {
public:
    atlantisKingdomResultView();
    void open(const engine::Value& record) override;  // the last battle's, or an example
    void initData(BattleResult result);
    void onExitPanel() override;

protected:
    void fitToScreen() override;

private:
    BattleResult result_;
};
