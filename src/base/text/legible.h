#pragma once
#include "engine/text/text.h"

/// As the eye weighs a colour, 0 to 1.
float brightness(engine::Colour colour);
/// That colour, as dark or light as it must be to be read beside words of the colour `words`. Its hue stays.
engine::Colour legible(engine::Colour colour, engine::Colour words);
/// The same for all coloured words of a text.
engine::Markup legible(const engine::Markup& text, engine::Colour words);
