#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A frame with a title around a group of options. It hangs from the middle of its upper edge.
class commonGameOptionBox : public baseView {
public:
    explicit commonGameOptionBox(engine::Body body = "commonGameOptionBox");
    void CustomSize(float height, std::string_view title);

private:
    engine::Node& background_ = child("panelBg");
    engine::Text& title_ = child<engine::Text>("textTitle");
};
