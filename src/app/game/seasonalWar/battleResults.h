#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "app/records/seasonalWar.h"
#include "engine/layout/layout.h"
#include "engine/list/scrollView.h"

// How a battle ended, in up to three pop-ups. Each opens the next one that has something to show when it closes.

/// The kingdoms by their points.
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

/// The best player, and who won the four titles.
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

/// The player's own points.
class atlantisPersonResultView : public touchBaseView {
public:
    atlantisPersonResultView();
    void open(const engine::Value& record) override;
    void initData(const PointRank& own);

protected:
    void fitToScreen() override;
};
