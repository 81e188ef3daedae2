#pragma once
#include "engine/object/types.h"

/// The colours of texts by what they mean. Layouts know them by the same names, from res/art/palette.csv.
namespace colours {
// On blue and on pictures
inline constexpr auto cream = engine::Colour::hex(0xfff3d6), quiet = engine::Colour::hex(0xc9d4ff), value = engine::Colour::hex(0xffd98a),
                      good = engine::Colour::hex(0xb4f470), missing = engine::Colour::hex(0xffb0a0), link = engine::Colour::hex(0x8fd4ff);
// On parchment
inline constexpr auto cardHeading = engine::Colour::hex(0x5a2410), cardText = engine::Colour::hex(0x6f4a2c),
                      cardGood = engine::Colour::hex(0x14602f), cardMissing = engine::Colour::hex(0xb3261e);
inline constexpr auto ink = engine::Colour::hex(0x150d2e);  // outlines and shades
}  // namespace colours

/// The frames of buttons by what they are for, as the styles of layouts have them.
namespace buttonFrames {
inline constexpr const char *doIt = "btn_green", *pay = "btn_amber", *step = "btn_blue", *no = "btn_blue", *refuse = "btn_red";
}

/// Plain colour names, in the tones that can be read on blue.
namespace COLOR3 {
inline constexpr engine::Colour WHITE{255, 255, 255}, YELLOW = colours::value, RED = colours::missing, GREEN = colours::good,
                                                      BLUE = colours::link, ORANGE{255, 190, 110}, MAGENTA{224, 168, 255},
                                                      GREE{195, 205, 230}, BLACK{0, 0, 0};  // GREE is a grey
}  // namespace COLOR3
