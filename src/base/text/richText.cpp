/*
 * Builds marked texts from keys, boxes and tags, and turns colours into text and back. i18n_html()
 * has i18nPattern() choose the forms first and then fills the braces itself, because its values
 * are Markup with a style of their own. Tags are read in VeskDFormatHtml() alone.
 */
#include "base/text/richText.h"

#include <fmt/format.h>

#include <charconv>

#include "base/text/plurals.h"
#include "engine/dev/log.h"
#include "engine/text/unicode.h"
#include "engine/texture/texture.h"

using engine::Markup;

Markup i18n_html(std::string_view key, const std::vector<MarkupParameter>& parameters, const engine::SpanStyle& whole) {
    std::vector<TextParameter> plain;
    // The choice of a form needs the bare value, such as a count, so marks are dropped for it.
    for (const MarkupParameter& each : parameters) plain.emplace_back(each.name, each.value.plain());
    const std::string pattern = i18nPattern(key, plain);
    Markup text;
    for (size_t from = 0; from < pattern.size();) {
        // Without another brace both places are the end of the pattern: the name is empty, the
        // rest is added and the loop ends.
        const size_t open = std::min(pattern.find('{', from), pattern.size()), close = std::min(pattern.find('}', open), pattern.size());
        text += Markup(pattern.substr(from, open - from));
        const std::string_view name = std::string_view(pattern).substr(open).substr(0, close - open);
        const auto parameter =
            std::ranges::find_if(parameters, [&](const MarkupParameter& each) { return !name.empty() && each.name == name.substr(1); });
        // Values go in after the pattern is cut, so braces inside a player's name are not
        // searched. An unknown name keeps its braces: "{x}" stays "{x}".
        if (parameter != parameters.end()) text += Markup::span(parameter->value, parameter->style);
        else text += Markup(pattern.substr(open, close + 1 - open));
        from = close + 1;
    }
    return Markup::span(std::move(text), whole);
}

Markup VeskDWrapReplaceTag(engine::BoxSpec box) {
    if (box.name.empty()) box.name = "img1";
    const bool isPicture = box.kind == engine::BoxSpec::Picture && !box.images.empty();
    // Must come before the 20s, which fill a side that is still 0. A box 40 wide without a height
    // skips this step and becomes 40 by 20.
    if (box.size == engine::Size{} && isPicture) box.size = engine::frameSize(box.images[0]);
    if (box.size.w == 0) box.size.w = 20;
    if (box.size.h == 0) box.size.h = 20;
    return Markup::box(box);
}

Markup VeskDFormatHtml(std::string_view html, std::string_view openTag, std::string_view closeTag) {
    if (html.empty() || openTag.empty() || closeTag.empty()) return {};
    return Markup::fromTags(std::string(openTag).append(html).append(closeTag));
}

Markup VeskDExStrFirstCharToColorStr(std::string_view text, engine::Colour first, engine::Colour others) {
    if (!engine::isUtf8(text)) return text;
    const std::u32string letters = engine::toUtf32(text);
    const size_t end = letters.empty() ? 0 : engine::letterEnd(letters, 0);
    return Markup::span(engine::toUtf8(letters.substr(0, end)), {.colour = first}) +
           Markup::span(engine::toUtf8(letters.substr(end)), {.colour = others});
}

std::string VeskDRGB2HtmlColor(engine::Colour colour) { return fmt::format("#{:02x}{:02x}{:02x}", colour.r, colour.g, colour.b); }

engine::Colour VeskDHtmlColor2RGB(std::string_view text) {
    constexpr size_t length = 6;
    std::optional<engine::Colour> last;
    // Tries six hex digits at each place: "#ffc864" fails at the mark and succeeds one character
    // on. Of several colours the last counts.
    for (size_t at = 0; at + length <= text.size();) {
        uint32_t rgb = 0;
        const char* digits = text.data() + at;
        const bool isColour = std::from_chars(digits, digits + length, rgb, 16).ptr == digits + length;
        if (isColour) last = engine::Colour::hex(rgb);
        at += isColour ? length : 1;
    }
    if (!last && !text.empty()) engine::logOnce(engine::LogLevel::Warning, "text", "no colour: " + std::string(text));
    return last.value_or(engine::Colour{});
}
