#pragma once
#include "app/game/basePanel.h"
#include "app/game/commonView/touchBaseView.h"
#include "engine/object/value.h"

class atlantisKindomRankNode;

/// The rankings of the season: of kingdoms, of players, and of players by the battle's titles.
class atlantisRankView : public basePanel {
public:
    atlantisRankView();

private:
    void selectTab(int tag);
    std::vector<atlantisKindomRankNode*> lists_;
};

/// What one of the battle's titles is won for.
class atlantisTitleRuleView : public touchBaseView {
public:
    atlantisTitleRuleView();
    void initData(int index);  // its place among the titles, from 1
    void open(const engine::Value& record) override { initData(record.value("index", 1)); }
};
