#pragma once
#include "engine/list/scrollView.h"
#include "ui/basePanel.h"

/// Which class of the war team may do what.
class atlantisMemberRankInfoView : public basePanel {
public:
    atlantisMemberRankInfoView();

protected:
    void fitToScreen() override;

private:
    float addRow(const std::string& words, const std::vector<int64_t>& classes, float top);

    float height_ = 0;  // of the table
    engine::ScrollView& scroll_ = child<engine::ScrollView>("Top_Size_ScrollView_rank");
    engine::Node &table_ = child("Node_table"), &values_ = child("Node_value"), &single_ = child("Node_single");
};
