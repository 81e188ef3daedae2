#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A card with a heading around one section of a screen. Its origin is the middle of its top edge.
class commonOptimizationBox : public baseView {
public:
    static constexpr float headingHeight = 72;
    explicit commonOptimizationBox(engine::Body body = "commonOptimizationBox") : baseView(std::move(body)) {}
    /// `height`: with the gap to the section above.
    void CustomSize(float height, std::string_view title);

private:
    engine::Image& card_ = child<engine::Image>("Image_card");
    engine::Text& title_ = child<engine::Text>("Text_title");
};
