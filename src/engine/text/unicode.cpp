/*
 * Answers what a layout has to know about characters: which code points form one letter, where a
 * line may end, whether a text shows anything and from which side it begins. It also converts
 * between UTF-8 and UTF-32 and turns Arabic and Persian digits into Latin ones. The functions keep
 * no state; those that judge letters work on UTF-32, where an index is a code point and not a
 * byte.
 */
#include "engine/text/unicode.h"

#include <fribidi.h>
#include <hb.h>

#include <algorithm>

namespace engine {
namespace {
hb_unicode_general_category_t category(char32_t c) { return hb_unicode_general_category(hb_unicode_funcs_get_default(), c); }

/// One that stands above, below or around a letter.
bool isMark(char32_t c) {
    // Marks that take room of their own are left out: they have ink and don't pile up.
    // continuesLetter() adds them, since they still belong to the letter before.
    const auto kind = category(c);
    return kind == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK || kind == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK;
}
bool continuesLetter(char32_t c) {
    // Besides marks these are the joiner, the skin tones and the tags that spell the flags of
    // regions.
    return isMark(c) || category(c) == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK || c == 0x200d || (c >= 0x1f3fb && c <= 0x1f3ff) ||
           (c >= 0xe0020 && c <= 0xe007f);
}
bool isFlagHalf(char32_t c) { return c >= 0x1f1e6 && c <= 0x1f1ff; }
bool isPicture(char32_t c) { return (c >= 0x1f000 && c <= 0x1faff) || (c >= 0x2190 && c <= 0x2bff); }

/// Written without blanks: a line may end at nearly every letter.
bool isIdeograph(char32_t c) {
    return (c >= 0x2e80 && c <= 0xa4cf) || (c >= 0xac00 && c <= 0xd7af) || (c >= 0xf900 && c <= 0xfaff) || (c >= 0xff01 && c <= 0xff60) ||
           (c >= 0x20000 && c <= 0x3ffff) || (c >= 0x1f000 && c <= 0x1faff);
}
constexpr std::u32string_view neverFirst =
    U"、。,.!?:;)]}%，．！？：；）］｝〉》」』】〕〗’”…ー々ゝぁぃぅぇぉっゃゅょァィゥェォッャュョ،؛؟";
constexpr std::u32string_view neverLast = U"([{（［｛〈《「『【〔〖‘“$";
}  // namespace

bool isUtf8(std::string_view text) {
    for (size_t i = 0; i < text.size();) {
        const auto first = uint8_t(text[i]);
        // 0xc0 and 0xc1 could only begin a longer spelling of a single byte, and from 0xf5 on the
        // result would lie beyond 0x10ffff.
        const size_t length = first < 0x80                    ? 1
                              : first >= 0xc2 && first < 0xe0 ? 2
                              : (first & 0xf0) == 0xe0        ? 3
                              : first >= 0xf0 && first < 0xf5 ? 4
                                                              : 0;
        if (length == 0 || i + length > text.size()) return false;
        // The mask leaves the bits that belong to the character: for 0xe2, which begins three
        // bytes, 0xff >> 4 keeps 2. With 0x82 and 0xac behind it that becomes 0x20ac.
        uint32_t c = length == 1 ? first : first & (0xffu >> (length + 1));
        for (size_t k = 1; k < length; ++k) {
            if ((uint8_t(text[i + k]) & 0xc0) != 0x80) return false;
            c = c << 6 | (uint8_t(text[i + k]) & 63u);
        }
        const bool tooLong = (length == 3 && c < 0x800) || (length == 4 && c < 0x10000);
        // A character must have its shortest spelling, and halves of UTF-16 pairs are no
        // characters.
        if (tooLong || c > 0x10ffff || (c >= 0xd800 && c < 0xe000)) return false;
        i += length;
    }
    return true;
}

// Nothing is checked here, so the input should be what isUtf8() accepts. A sequence cut off at the
// end gives a wrong character, but nothing behind the text is read.
std::u32string toUtf32(std::string_view utf8) {
    std::u32string text;
    text.reserve(utf8.size());
    for (size_t i = 0; i < utf8.size();) {
        const auto first = uint8_t(utf8[i]);
        const size_t length = first < 0x80 ? 1 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : 4;
        char32_t c = length == 1 ? first : first & (0xffu >> (length + 1));
        for (size_t k = 1; k < length && i + k < utf8.size(); ++k) c = c << 6 | (uint8_t(utf8[i + k]) & 63u);
        text += c;
        i += length;
    }
    return text;
}

std::string toUtf8(std::u32string_view text) {
    std::string utf8;
    for (const char32_t c : text) {
        // The limits are what 7, 11 and 16 bits can hold: 0xe9 needs two bytes and becomes 0xc3
        // 0xa9.
        if (c < 0x80) utf8 += char(c);
        else if (c < 0x800) utf8 += {char(0xc0 | c >> 6), char(0x80 | (c & 63))};
        else if (c < 0x10000) utf8 += {char(0xe0 | c >> 12), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
        else utf8 += {char(0xf0 | c >> 18), char(0x80 | (c >> 12 & 63)), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
    }
    return utf8;
}

size_t letterEnd(std::u32string_view text, size_t from) {
    size_t i = from + 1;
    // Flags go in pairs, so four halves in a row are two letters. Below, a picture is taken in
    // only right behind a joiner. There must be a character at `from`.
    if (isFlagHalf(text[from]) && i < text.size() && isFlagHalf(text[i])) return i + 1;
    while (i < text.size() && (continuesLetter(text[i]) || (text[i - 1] == 0x200d && isPicture(text[i])))) ++i;
    return i;
}

// The figure space 0x2007 and the no-break space are not blanks here, so no line ends at them. The
// zero width space 0x200b is one and allows a break.
bool isBlank(char32_t c) { return c == ' ' || c == '\t' || c == 0x3000 || (c >= 0x2000 && c <= 0x200b && c != 0x2007); }

bool hasInk(std::u32string_view text) {
    constexpr std::u32string_view emptyLetters = U"\u115f\u1160\u2800\u3164\uffa0";  // fillers of Korean, and a braille cell without dots
    // One visible character is enough. An empty text has none, and marks without a letter don't
    // count.
    return std::ranges::any_of(text, [&](char32_t c) {
        switch (category(c)) {
            case HB_UNICODE_GENERAL_CATEGORY_CONTROL:
            case HB_UNICODE_GENERAL_CATEGORY_FORMAT:
            case HB_UNICODE_GENERAL_CATEGORY_LINE_SEPARATOR:
            case HB_UNICODE_GENERAL_CATEGORY_PARAGRAPH_SEPARATOR:
            case HB_UNICODE_GENERAL_CATEGORY_SPACE_SEPARATOR:
                return false;
            default:
                return !isMark(c) && emptyLetters.find(c) == emptyLetters.npos;
        }
    });
}

std::u32string withFewMarks(std::u32string_view text) {
    const auto most = [](char32_t mark) { return mark >= 0x600 && mark < 0x700 ? 3 : 2; };  // Arabic ones are low
    std::u32string kept;
    int marks = 0;
    for (const char32_t c : text) {
        // Counts the marks in a row, and anything else starts again at 0. Of five accents on one
        // Latin letter the first two stay.
        marks = isMark(c) ? marks + 1 : 0;
        if (marks <= most(c)) kept += c;
    }
    return kept;
}

/// Neither in a number or date nor before a short rest: quarter-|finals, but Speed-up.
static bool mayBreakBehindHyphen(std::u32string_view rest) {
    constexpr size_t shortest = 3;
    // Digits and most ASCII punctuation lie at or below '9', which rules out "2024-05". A blank
    // among the first three rules out "Speed-up now".
    const auto isLetter = [](char32_t c) { return c > '9' && !isBlank(c) && neverFirst.find(c) == neverFirst.npos; };
    return rest.size() >= shortest && std::ranges::all_of(rest.substr(0, shortest), isLetter);
}

/// As "for 8", which "hours" stays beside.
static bool endsWithShortNumber(std::u32string_view text) {
    constexpr size_t longest = 2;
    // In "for 8" the number begins at 4, behind a blank, and has one digit. Where there are only
    // digits, npos + 1 wraps to 0 and the number begins the text. "for 100" is too long to hold
    // the next word.
    const size_t from = text.find_last_not_of(U"0123456789") + 1, digits = text.size() - from;
    return digits > 0 && digits <= longest && (from == 0 || isBlank(text[from - 1]));
}

/// "(K:1 X:304 Y:300)" is one place.
static bool joinsNamedNumbers(std::u32string_view text, size_t second) {
    const auto isNamed = [](std::u32string_view word) { return word.size() > 2 && word[0] > '9' && word[1] == ':' && latinDigit(word[2]); };
    // `second` is where the word behind the blank begins, so this ends before the blank. From
    // "(K:1" the search for the last blank or bracket leaves "K:1".
    const std::u32string_view before = text.substr(0, second - 1);
    return isNamed(text.substr(second)) && isNamed(before.substr(before.find_last_of(U" (") + 1));
}

bool mayBreakBefore(std::u32string_view text, size_t i) {
    // No break before a blank: blanks stay at the end of the line they follow.
    if (i == 0 || i >= text.size() || isBlank(text[i])) return false;
    const char32_t before = text[i - 1], after = text[i];
    if (isBlank(before)) return after != U'×' && !endsWithShortNumber(text.substr(0, i - 1)) && !joinsNamedNumbers(text, i);
    // This has to come before the ideographs, which would allow a break at nearly every letter,
    // even before a full stop.
    if (neverFirst.find(after) != neverFirst.npos || neverLast.find(before) != neverLast.npos) return false;
    // A hyphen at the start or behind a blank is no joint between two parts of a word, so it is
    // not treated as one.
    if (before == '-' && i > 1 && !isBlank(text[i - 2])) return mayBreakBehindHyphen(text.substr(i));
    return isIdeograph(before) || isIdeograph(after);
}

std::string beginningIn(std::string_view language, std::string text) {
    const std::u32string letters = toUtf32(text);
    const auto first = std::ranges::find_if(letters, [](char32_t letter) { return FRIBIDI_IS_STRONG(fribidi_get_bidi_type(letter)); });
    const bool leftwards = language == "ar" || language == "fa";
    // A text without a letter of clear direction stays as it is, as does one whose first such
    // letter agrees with the language. "Hello" in Arabic gets the invisible mark 0x61c in front,
    // so that it still begins at the right.
    if (first == letters.end() || !!FRIBIDI_IS_RTL(fribidi_get_bidi_type(*first)) == leftwards) return text;
    return (leftwards ? "\u061c" : "\u200e") + text;
}

std::optional<char32_t> latinDigit(char32_t c) {
    // The zeros of the Latin, Arabic and Persian digits, each followed by its other nine: 0x665 is
    // 5 above 0x660 and gives '5'.
    for (const char32_t zero : {U'0', char32_t(0x660), char32_t(0x6F0)})
        if (c >= zero && c <= zero + 9) return U'0' + (c - zero);
    return {};
}

std::string withLatinDigits(std::string_view utf8) {
    std::u32string text = toUtf32(utf8);
    for (char32_t& c : text) c = latinDigit(c).value_or(c);
    return toUtf8(text);
}
}  // namespace engine
