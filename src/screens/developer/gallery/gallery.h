#pragma once
#include "engine/list/scrollView.h"
#include "ui/basePanel.h"

/// Every shared widget, frame, colour and text size on one sheet, so that they can be judged together.
class gallery : public basePanel {
public:
    gallery();
    /// "section": begins with the one of that number.
    void open(const engine::Value& record) override;

private:
    engine::ScrollView& sheet_ = child<engine::ScrollView>("Size_ScrollView_list");
    std::vector<float> sections_;  // how far each begins below the top
};
