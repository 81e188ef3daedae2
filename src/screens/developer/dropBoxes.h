#pragma once
#include "ui/widgets/controls/commonDropBox.h"

/// A drop-down list for one of the console's forms, with its middle at that point.
struct DropBoxPlace {
    std::string_view name;
    engine::Vec2 at{0, 0};
    commonDropBox::Config sizes{.width = 200, .singleWidth = 150, .sliderHeight = 250, .showPanelHeight = 350};
    bool hasSlider = true;
};
engine::Ref<commonDropBox> addDropBox(engine::Node& form, const DropBoxPlace& place, std::vector<commonDropBox::Entry> entries = {});
/// What is chosen in the box of that name; nothing in an empty one.
const commonDropBox::Entry* chosenIn(engine::Node& form, std::string_view name);
