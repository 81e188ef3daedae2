/*
 * Cuts texts into pieces and tests what is in them. The tests of letters work on code points:
 * letters() decodes a text once, and small checks such as isArAlphabet() are handed to
 * isMatchPerfectly() or used one by one. Functions that return views copy nothing, so the caller's
 * text must outlive the result. Broken UTF-8 is replaced or refused before it reaches the decoder.
 */
#include "base/text/textRules.h"

#include <algorithm>
#include <charconv>

#include "base/text/folding.h"
#include "engine/text/language.h"
#include "engine/text/unicode.h"

std::vector<std::string_view> VeskDStringSplit(std::string_view text, std::string_view separator) {
    std::vector<std::string_view> pieces;
    // An empty separator is found at place 0 without shortening the text, so the loop below would
    // not end.
    if (separator.empty()) return {text};
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + separator.size()))
        pieces.push_back(text.substr(0, end));
    // What follows the last separator is a piece even when empty: "a,,b," gives "a", "", "b" and
    // "", and an empty text gives one empty piece.
    pieces.push_back(text);
    return pieces;
}

std::optional<std::vector<std::string_view>> VeskDStringsSplit(std::string_view text, std::string_view delim) {
    return delim.empty() ? std::nullopt : std::optional(VeskDStringSplit(text, delim));
}

std::string unbroken(std::string text) {
    // A no-break space keeps a line from ending there. Its UTF-8 bytes hold no plain space, so the
    // search can go on from the same place.
    for (size_t gap = 0; (gap = text.find(' ', gap)) != std::string::npos;) text.replace(gap, 1, "\u00a0");
    return text;
}

std::optional<int64_t> wholeNumber(std::string_view text) {
    int64_t number = 0;
    const char* end = text.data() + text.size();
    const auto read = std::from_chars(text.data(), end, number);
    // An empty text, a leading space or plus sign, and a number beyond 64 bits fail in the first
    // test; "12a" stops before the end and fails in the second.
    if (read.ec != std::errc{} || read.ptr != end) return {};
    return number;
}

std::string hex2bin(std::string_view text) {
    const auto digit = [&](size_t at) {
        return at < text.size() ? std::string_view("0123456789ABCDEF").find(text[at]) : std::string_view::npos;
    };
    std::string bytes;
    for (size_t at = 0; at < text.size(); ++at) {
        // The space is part of the pattern, so the last pair needs one too: "41 42" becomes "A42".
        // Small letters are no digits here, and "4a " stays.
        const bool isByte = digit(at) != text.npos && digit(at + 1) != text.npos && at + 2 < text.size() &&
                            std::isspace(static_cast<unsigned char>(text[at + 2]));
        bytes += isByte ? static_cast<char>(digit(at) * 16 + digit(at + 1)) : text[at];
        if (isByte) at += 2;
    }
    return bytes;
}

bool VeskDIsUtf8String(std::string_view text) { return engine::isUtf8(text); }
std::string VeskCheckUtf8String(std::string text) { return engine::isUtf8(text) ? text : "???"; }

// Broken text becomes one replacement character, which is neither letter nor digit, so a name made
// of it fails isMatchEnNumAndArPerfectly().
static std::u32string letters(std::string_view text) { return engine::isUtf8(text) ? engine::toUtf32(text) : U"\ufffd"; }
static bool isDigit(char32_t letter) { return U'0' <= letter && letter <= U'9'; }

namespace serviceFunctions {

std::vector<std::string> convertStringToArray(std::string_view text) {
    std::vector<std::string> all;
    for (char32_t letter : letters(text)) all.push_back(engine::toUtf8({&letter, 1}));
    return all;
}

std::vector<std::string_view> formatStr2Table(std::string_view text) {
    // Works on bytes. Those of a letter beyond ASCII are all above 0x7f and end a run: "ab-12é3"
    // gives "ab", "12" and "3".
    const auto belongs = [](unsigned char c) { return isEnAlphabet(c) || isDigit(c); };
    std::vector<std::string_view> runs;
    for (auto from = text.begin(); (from = std::find_if(from, text.end(), belongs)) != text.end();) {
        const auto end = std::find_if_not(from, text.end(), belongs);
        runs.emplace_back(from, end);
        from = end;
    }
    return runs;
}

bool isEmojiCodePoint(char32_t letter) {
    // Both ends of a block belong to it. The last one takes in everything beyond 16 bits, rare Han
    // characters included.
    static constexpr char32_t blocks[][2] = {
        {0x2000, 0x200f}, {0x2028, 0x202f}, {0x203c, 0x203c}, {0x2049, 0x2049},    {0x205f, 0x205f}, {0x2065, 0x206f},
        {0x2100, 0x214f}, {0x2300, 0x23ff}, {0x2600, 0x27bf}, {0x2900, 0x297f},    {0x2b00, 0x2bff}, {0x303d, 0x303d},
        {0x3200, 0x32ff}, {0xd800, 0xf8ff}, {0xfe00, 0xfe0f}, {0x10000, 0x10ffff},
    };
    return std::ranges::any_of(blocks, [&](auto& block) { return block[0] <= letter && letter <= block[1]; });
}

// The block also holds Arabic digits and punctuation, which therefore pass as letters.
bool isArAlphabet(char32_t letter) { return 0x600 <= letter && letter <= 0x6ff; }
bool isEnAlphabet(char32_t letter) { return (U'a' <= letter && letter <= U'z') || (U'A' <= letter && letter <= U'Z'); }

std::optional<char32_t> utf8_decode(std::string_view text) {
    const std::u32string all = engine::isUtf8(text) ? engine::toUtf32(text) : U"";
    return all.size() == 1 ? std::optional(all[0]) : std::nullopt;
}
bool isEmojiChar(std::string_view character) {
    const auto letter = utf8_decode(character);
    return letter && isEmojiCodePoint(*letter);
}

bool isMatchPerfectly(std::string_view text, bool (*test)(char32_t letter)) {
    // all_of() is true for no letters at all, so the empty text is ruled out first.
    return !text.empty() && std::ranges::all_of(letters(text), test);
}
bool isMatchEnNumAndArPerfectly(std::string_view text) {
    return isMatchPerfectly(text, [](char32_t letter) { return isArAlphabet(letter) || isEnAlphabet(letter) || isDigit(letter); });
}

bool isExistSpecialSymbol(std::string_view text) { return text.find_first_of("\"\\") != text.npos; }

NameMatch vagueCompare(std::string_view search, std::string_view name) {
    // Equal needs the same bytes. A name that matches only after folding is Begins, even at the
    // same length, and so is any other name for an empty search.
    if (search == name) return NameMatch::Equal;
    return foldedText(name).starts_with(foldedText(search)) ? NameMatch::Begins : NameMatch::None;
}

std::string getKingdomFormatName(std::string_view name, int64_t kingdomId) {
    const std::vector<std::string> letters = convertStringToArray(name);
    // One Arabic letter is enough. A letter that can't be decoded counts as 0, which lies outside
    // the block.
    const bool isArabic =
        std::ranges::any_of(letters, [](const std::string& letter) { return isArAlphabet(utf8_decode(letter).value_or(0)); });
    const char* mark = isArabic && !engine::readsRightToLeft() ? "\u200e" : "";  // else the number would stand before the name
    return std::string(name.empty() ? "Kingdom" : name) + mark + "#" + std::to_string(kingdomId);
}

}  // namespace serviceFunctions
