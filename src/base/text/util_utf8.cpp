#include "base/text/util_utf8.h"

#include <bit>

#include "engine/text/unicode.h"

size_t SubStringGetByteCount(std::string_view text, size_t byte) {
    if (byte >= text.size()) return 0;
    const int ones = std::countl_one(uint8_t(text[byte]));
    return std::min<size_t>(ones < 2 ? 1 : std::min(ones, 6), text.size() - byte);
}

size_t SubStringGetTrueIndex(std::string_view text, int letter) {
    size_t byte = 0;
    for (; letter > 1 && byte < text.size(); --letter) byte += SubStringGetByteCount(text, byte);
    return byte;
}

size_t SubStringGetTotalIndex(std::string_view text) {
    size_t count = 0;
    for (size_t byte = 0; byte < text.size(); byte += SubStringGetByteCount(text, byte)) ++count;
    return count;
}

std::string_view SubStringUTF8(std::string_view text, int from, int to) {
    const int total = int(SubStringGetTotalIndex(text));
    if (from < 0) from += total + 1;
    if (to < 0) to += total + 1;
    const size_t begin = SubStringGetTrueIndex(text, from), end = SubStringGetTrueIndex(text, to + 1);
    return end > begin ? text.substr(begin, end - begin) : std::string_view();
}

std::string RemoveStringSpecial(std::string text) {
    if (std::ranges::count(text, '\n') >= 10) std::erase_if(text, [](char c) { return c == '\n' || c == '\r' || c == '|'; });
    return withoutOddSigns(std::move(text));
}

std::string withoutOddSigns(std::string text) {
    constexpr std::string_view paragraph = "\u2029";
    for (size_t at = 0; (at = text.find(paragraph, at)) != std::string::npos;) text.erase(at, paragraph.size());
    return engine::isUtf8(text) ? engine::toUtf8(engine::withFewMarks(engine::toUtf32(text))) : text;
}

std::string_view withoutLeadingBlanks(std::string_view text) {
    if (engine::isUtf8(text) && !engine::hasInk(engine::toUtf32(text))) return {};
    return text.substr(std::min(text.find_first_not_of(" \t\r\n\v\f"), text.size()));
}
