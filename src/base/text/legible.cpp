/*
 * Moves a colour toward dark or light until it can be read beside given words. Dark words are
 * taken to stand on a light ground, so a bright colour is dimmed; light words mean the reverse.
 * The sums are done on light, not on screen values, as brightness() weighs light too. The Markup
 * form sends each coloured piece through the Colour form and leaves the others alone.
 */
#include "base/text/legible.h"

#include <glm/common.hpp>
#include <glm/exponential.hpp>

using engine::Colour;
using engine::Markup;

namespace {
using Light = glm::vec3;
constexpr float gammaOfScreens = 2.2f;

Light lightOf(Colour colour) { return glm::pow(Light(colour.r, colour.g, colour.b) / 255.f, Light(gammaOfScreens)); }
Colour colourOf(Light light) {
    const Light parts = glm::pow(light, Light(1 / gammaOfScreens)) * 255.f + 0.5f;
    return {uint8_t(parts.r), uint8_t(parts.g), uint8_t(parts.b)};
}
}  // namespace

float brightness(Colour colour) {
    static const std::array<float, 256> light = [] {  // asked for each pixel behind a text
        std::array<float, 256> table{};
        for (size_t i = 0; i < table.size(); ++i) table[i] = std::pow(float(i) / 255, gammaOfScreens);
        return table;
    }();
    return 0.2126f * light[colour.r] + 0.7152f * light[colour.g] + 0.0722f * light[colour.b];
}

Colour legible(Colour colour, Colour words) {
    constexpr float darkWords = 0.18f, mostOnLight = 0.088f, leastOnDark = 0.4f;
    const Light light = lightOf(colour);
    const float has = brightness(colour);
    // One factor for all three parts brings the brightness down to 0.088 and keeps their
    // proportion, hence the hue.
    if (brightness(words) < darkWords) return has > mostOnLight ? colourOf(light * (mostOnLight / has)) : colour;
    // The share of white solves has + share * (1 - has) = 0.4. Black has 0, so each part gets 0.4
    // of full light, which is 168 on the screen.
    return has < leastOnDark ? colourOf(glm::mix(light, Light(1), (leastOnDark - has) / (1 - has))) : colour;
}

Markup legible(const Markup& text, Colour words) {
    if (std::ranges::none_of(text.pieces(), [](const Markup::Piece& piece) { return piece.style.colour.has_value(); })) return text;
    Markup clear;
    for (const Markup::Piece& piece : text.pieces()) {
        engine::SpanStyle style = piece.style;
        if (style.colour) style.colour = legible(*style.colour, words);
        clear += Markup::span(piece.box ? Markup::box(*piece.box) : Markup(piece.text), style);
    }
    return clear;
}
