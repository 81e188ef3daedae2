/*
 * Walks through UTF-8 text from first byte to first byte, to count letters, cut between them and
 * tidy typed text; both counting and cutting rely on lengthAt for their steps.
 */
#include "app/common/util_utf8.h"

#include <bit>

static size_t lengthAt(std::string_view text, size_t at) {
    // The leading one bits of the first byte give the length: none for ASCII, three for a letter
    // of three bytes. A stray following byte has one and counts as a letter, so each step moves on
    // by at least a byte and stays within the text.
    const int ones = std::countl_one(uint8_t(text[at]));
    return std::min<size_t>(ones < 2 ? 1 : std::min(ones, 6), text.size() - at);
}

/// The byte with which a letter begins; the end for one beyond the last.
static size_t beginOf(std::string_view text, int letter) {
    size_t at = 0;
    for (; letter > 1 && at < text.size(); --letter) at += lengthAt(text, at);
    return at;
}

size_t SubStringGetTotalIndex(std::string_view text) {
    size_t count = 0;
    for (size_t at = 0; at < text.size(); at += lengthAt(text, at)) ++count;
    return count;
}

std::string_view SubStringUTF8(std::string_view text, int from, int to) {
    const int total = int(SubStringGetTotalIndex(text));
    // In a text of five letters -1 becomes 5 and -5 becomes 1.
    if (from < 0) from += total + 1;
    if (to < 0) to += total + 1;
    const size_t begin = beginOf(text, from), end = beginOf(text, to + 1);
    return end > begin ? text.substr(begin, end - begin) : std::string_view();
}

std::string RemoveStringSpecial(std::string text) {
    constexpr std::string_view paragraph = "\u2029";
    if (std::ranges::count(text, '\n') >= 10) std::erase_if(text, [](char c) { return c == '\n' || c == '\r' || c == '|'; });
    // The search goes on from the same place, since another separator may have moved up to it.
    for (size_t at = 0; (at = text.find(paragraph, at)) != std::string::npos;) text.erase(at, paragraph.size());
    return text;
}
