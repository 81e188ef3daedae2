#pragma once
#include "engine/text/text.h"

namespace play {
/// How well a colour stands out from another: 1 (not at all) to 21.
float contrast(engine::Colour one, engine::Colour other);

/// What the screen shows behind a text.
class Ground {
public:
    /// Draws that `part` of the screen with the text and without. What lies behind the panel, interface or map that the text stands in
    /// counts as dark.
    Ground(engine::Text& text, engine::Rect part);

    /// How letters in these areas stand out: half of the ground that they touch differs less from them. Nothing when something lies over
    /// them.
    std::optional<float> contrast(engine::Colour letters, const std::vector<engine::Rect>& areas) const;

private:
    engine::Vec2 origin_;          // in points
    int width_, height_;           // in pixels
    std::vector<uint8_t> pixels_;  // without the text; transparent where it changes nothing
};
}  // namespace play
