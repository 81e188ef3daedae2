/*
 * Gives the text colour for a quality as red, green and blue. Numbers outside WHITE to RED give
 * none, so the caller must have a colour of his own ready.
 */
#include "base/constants/wholeDefine.h"

std::optional<TextColour> gQualityTextColorDef(int quality) {
    switch (quality) {
        case gQualityDef::WHITE: return TextColour{255, 255, 255};
        case gQualityDef::GREEN: return TextColour{175, 215, 95};
        case gQualityDef::BLUE: return TextColour{105, 165, 235};
        case gQualityDef::PURPLE: return TextColour{230, 110, 220};
        case gQualityDef::ORANGE: return TextColour{230, 130, 70};
        case gQualityDef::GOLD: return TextColour{230, 210, 90};
        case gQualityDef::RED: return TextColour{230, 50, 50};
        default: return {};
    }
}
