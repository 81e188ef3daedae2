#include "base/text/colours.h"

#include <gtest/gtest.h>

#include "base/text/legible.h"
#include "engine/texture/art.h"

namespace {
engine::Vec4 ofPalette(std::string_view name) { return engine::findTones(name)->mid; }

float luminance(engine::Vec4 colour) {
    const auto linear = [](float part) { return part <= 0.04045f ? part / 12.92f : std::pow((part + 0.055f) / 1.055f, 2.4f); };
    return 0.2126f * linear(colour.x) + 0.7152f * linear(colour.y) + 0.0722f * linear(colour.z);
}

float contrast(engine::Vec4 a, engine::Vec4 b) {
    const float ratio = (luminance(a) + 0.05f) / (luminance(b) + 0.05f);
    return std::max(ratio, 1 / ratio);
}
}  // namespace

TEST(Colours, AreThoseOfThePaletteAndStandOutFromTheirGround) {
    using namespace colours;
    const struct {
        const char* name;
        engine::Colour colour;
        const char* ground;
    } rows[] = {{"cream", cream, "panelTop"},           {"quiet", quiet, "panelTop"},
                {"value", value, "panelTop"},           {"good", good, "panelTop"},
                {"missing", missing, "panelTop"},       {"link", colours::link, "panelTop"},
                {"cardText", cardText, "parchmentLow"}, {"cardHeading", cardHeading, "parchmentLow"},
                {"cardGood", cardGood, "parchmentLow"}, {"cardMissing", cardMissing, "parchment"}};
    for (const auto& [name, colour, ground] : rows) {
        const engine::Vec4 tone = ofPalette(name) * 255.f + 0.5f;
        EXPECT_EQ((engine::Colour{uint8_t(tone.x), uint8_t(tone.y), uint8_t(tone.z)}), colour) << name;
        EXPECT_GE(contrast(ofPalette(name), ofPalette(ground)), 4.5f) << name;
    }
}

TEST(Colours, OfAWordLetItBeReadWhereTheOthersCan) {
    const auto tone = [](engine::Colour colour) { return engine::Vec4(colour.r, colour.g, colour.b, 255) / 255.f; };
    for (const uint32_t wanted : {0x00ee00u, 0x9a52e6u, 0xf0902au, 0xe23f4cu, 0x3b86eau, 0x7c89adu}) {
        const auto colour = engine::Colour::hex(wanted);
        EXPECT_GE(contrast(tone(legible(colour, colours::cardText)), ofPalette("parchmentLow")), 4.5f) << std::hex << wanted;
        EXPECT_GE(contrast(tone(legible(colour, colours::cream)), ofPalette("panelTop")), 3.5f) << std::hex << wanted;
    }
    EXPECT_EQ(legible(colours::cardGood, colours::cardText), colours::cardGood);  // what can be read stays
    EXPECT_EQ(legible(colours::good, colours::cream), colours::good);
}
