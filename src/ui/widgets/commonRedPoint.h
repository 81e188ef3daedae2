#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A badge over a corner: a number, or only a dot.
class commonRedPoint : public baseView {
public:
    explicit commonRedPoint(engine::Body body = "commonRedPoint");
    void updateRedPoint(int64_t count);  // 0 hides it, -1 is the dot without a number

private:
    engine::Image& plate_ = child<engine::Image>("Image_plate");
    engine::Text& number_ = child<engine::Text>("Text_number");
};

/// Makes a round badge as wide as the number inside it needs.
void widenBadge(engine::Node& badge, engine::Text& number);
