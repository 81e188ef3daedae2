#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Texts cut into pieces, and what players may write.

/// The pieces between separators, empty ones too; a text without one is a single piece. They last as long as the text.
std::vector<std::string_view> VeskDStringSplit(std::string_view text, std::string_view separator);
/// The same; nothing without a separator.
std::optional<std::vector<std::string_view>> VeskDStringsSplit(std::string_view text, std::string_view delim);
/// Goes to the next line as a whole.
std::string unbroken(std::string text);
/// The number that a text is; nothing when there is anything else in it.
std::optional<int64_t> wholeNumber(std::string_view text);
/// "41 42 " is "AB": two digits and a space for each byte. All else stays.
std::string hex2bin(std::string_view text);

/// Whether a text from outside is sound UTF-8.
bool VeskDIsUtf8String(std::string_view text);
std::string VeskCheckUtf8String(std::string text);  // the text, or "???" when it isn't

namespace serviceFunctions {
/// As VeskDStringSplit().
inline std::vector<std::string_view> split(std::string_view text, std::string_view separator) { return VeskDStringSplit(text, separator); }
/// The letters of a text.
std::vector<std::string> convertStringToArray(std::string_view text);
/// The runs of Latin letters and digits in it.
std::vector<std::string_view> formatStr2Table(std::string_view text);

/// The letter that a text is; nothing when it is none, or not written as it should be.
std::optional<char32_t> utf8_decode(std::string_view text);
bool isEmojiCodePoint(char32_t letter);        // one of the pictures among letters
bool isEmojiChar(std::string_view character);  // the same for a character as text
bool isArAlphabet(char32_t letter);            // anything of the Arabic block
bool isEnAlphabet(char32_t letter);            // Latin, without accents
/// Whether it has letters, and all of them pass.
bool isMatchPerfectly(std::string_view text, bool (*test)(char32_t letter));
/// A name of Arabic letters, Latin letters and digits only.
bool isMatchEnNumAndArPerfectly(std::string_view text);
/// A quotation mark or backslash.
bool isExistSpecialSymbol(std::string_view text);

enum class NameMatch { None, Equal, Begins };
/// Whether a name is the one looked for, or begins like it, small and capital letters alike.
NameMatch vagueCompare(std::string_view search, std::string_view name);

/// Name#17.
std::string getKingdomFormatName(std::string_view name, int64_t kingdomId);
}  // namespace serviceFunctions
