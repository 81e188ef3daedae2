#pragma once
#include "engine/list/scrollView.h"
#include "state/alliance/science/prosperity.h"
#include "ui/touchBaseView.h"

/// What the alliance's prosperity gives now, and what its next level adds.
class allianceProsperityBonusPopView : public touchBaseView {
public:
    allianceProsperityBonusPopView();
    void onMessageListener() override;

private:
    struct Row {
        std::string title;  // of a heading; else it is a bonus
        ProsperityBonus property;
        bool showBg = false;
    };
    std::vector<Row> getShowList();
    void initData();
    engine::Ref<engine::Node> createSingleItem(const Row& row) const;

    std::vector<ProsperityBonus> propertyList_;  // as it was last shown
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_items");
    engine::Node& heading_ = child("Node_title");
    engine::Node& cell_ = child("Node_cell");
};
