#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/text/format.h"
#include "base/text/textRules.h"
#include "engine/text/text.h"

// Texts with marks. What a player wrote enters them as plain text, so nothing in it counts as a mark.

/// A value for the braces of a text, with a look of its own.
struct MarkupParameter {
    std::string_view name;
    engine::Markup value;
    engine::SpanStyle style;
    MarkupParameter(std::string_view name, engine::Markup value, engine::SpanStyle style = {})
        : name(name), value(std::move(value)), style(std::move(style)) {}
    MarkupParameter(std::string_view name, std::integral auto amount, engine::SpanStyle style = {})
        : MarkupParameter(name, formatnumberthousands(amount), std::move(style)) {}
};
/// The text of that key: i18n_html("common_text_1460", {{"name", itemName}, {"count", 5, {.colour = green}}}, {.underline = true}).
/// `whole` is the look of all of it.
engine::Markup i18n_html(std::string_view key, const std::vector<MarkupParameter>& parameters = {}, const engine::SpanStyle& whole = {});

/// Gives a text a look.
inline engine::Markup VeskDWrapHtmlTagByStyle(engine::Markup value, const engine::SpanStyle& style) {
    return engine::Markup::span(std::move(value), style);
}
/// A picture, badge or animation in the line. One without a size takes that of its picture; one with only a width or height 20 for the
/// other.
engine::Markup VeskDWrapReplaceTag(engine::BoxSpec box);
/// A name from outside, as plain text; "???" when it isn't sound.
inline engine::Markup VeskDCheckHtmlUtf8Str(std::string nickName) { return VeskCheckUtf8String(std::move(nickName)); }
/// A text of our own between two tags; nothing without both.
engine::Markup VeskDFormatHtml(std::string_view html, std::string_view openTag, std::string_view closeTag);
/// The first character stands out.
engine::Markup VeskDExStrFirstCharToColorStr(std::string_view text, engine::Colour first, engine::Colour others);

// --- Colours as texts: #ffc864

std::string VeskDRGB2HtmlColor(engine::Colour colour);  // the text of a colour
inline std::string VeskDgetHexColorStrFromInt(uint32_t rgb) {
    return VeskDRGB2HtmlColor(engine::Colour::hex(rgb));
}  // the same for 0xffc864
/// White, with a line in the log, for what can't be read.
engine::Colour VeskDHtmlColor2RGB(std::string_view text);
