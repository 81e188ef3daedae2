#pragma once
#include "app/play/pictures.h"
#include "engine/text/text.h"

namespace play {
/// How well a colour stands out from another: 1 (not at all) to 21.
float contrast(engine::Colour one, engine::Colour other);

/// What the screen shows behind a text.
class Ground {
public:
    /// Draws that `part` of the panel or interface with the text and without. What lies behind them counts as dark.
    Ground(engine::Node& screen, engine::Text& text, engine::Rect part);

    /// How letters in these areas stand out: half of the ground that they touch differs less from them. Nothing when something lies over
    /// them.
    std::optional<float> contrast(engine::Colour letters, const std::vector<engine::Rect>& areas) const;

private:
    engine::Vec2 origin_;  // in points
    Painted ground_;       // without the text; transparent where it changes nothing
};
}  // namespace play
