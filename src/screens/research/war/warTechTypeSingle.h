#pragma once
#include <string>

#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A type of war technology on the ring, behind a gate of building levels and stars. Its node is called like the type.
class warTechTypeSingle : public baseView {
public:
    warTechTypeSingle();
    void initData(std::string_view type);
    void updateData();
    /// Whether its gate holds; if not, the tip names the first thing that is missing.
    bool checkIsUnlock();

    engine::Button& Button_touch = child<engine::Button>("Button_touch");

private:
    void tapped();

    std::string type_, tip_;
    engine::Node& lock_ = child("Image_lock");
    engine::Node& effect_ = child("Node_effect");
};
