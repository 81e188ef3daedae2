#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class commonItemAward;
class commonSlider;

/// A chest of whose contents the player takes one kind: he chooses which, and how many chests to open for it.
class commonSelectResourceBox : public touchBaseView {
public:
    commonSelectResourceBox();
    void initData(ItemId itemID);
    void open(const engine::Value& record) override;

private:
    void choose(int place);
    void use();

    ItemId itemID_ = 0;
    int chosen_ = 0;    // from 1 on
    float room_ = 236;  // for the contents, from top to bottom
    std::vector<engine::Ref<commonItemAward>> cells_;
    engine::Node& grid_ = child("Node_list");
    engine::Node& mark_ = child("Image_select");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Button& useButton_ = child<engine::Button>("Button_use");
    commonSlider& slider_ = widget<commonSlider>("CCS_commonSlider_slider");
};
