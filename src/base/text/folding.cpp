/*
 * Brings texts to a common form for comparing, letter by letter: ranges are handled by arithmetic,
 * single letters by a table, and what is in neither goes through engine::latinDigit() or stays as
 * it is. A letter that folds to 0 is dropped from the text.
 */
#include "base/text/folding.h"

#include <algorithm>
#include <utility>

#include "engine/text/unicode.h"

char32_t foldedLetter(char32_t letter) {
    static constexpr std::pair<char32_t, char32_t> alike[] = {
        {U'أ', U'ا'}, {U'إ', U'ا'}, {U'آ', U'ا'}, {U'ٱ', U'ا'}, {U'ؤ', U'و'}, {U'ئ', U'ي'}, {U'ى', U'ي'}, {U'ی', U'ي'},
        {U'ة', U'ه'}, {U'ک', U'ك'}, {U'İ', U'i'}, {U'ı', U'i'}, {U'Ğ', U'ğ'}, {U'Ş', U'ş'}, {U'Œ', U'œ'}, {U'Ÿ', U'ÿ'}};
    constexpr char32_t kashida = 0x640, firstVowelMark = 0x64b, lastVowelMark = 0x65f, smallAlef = 0x670;
    if (letter < 0x80) return U'A' <= letter && letter <= U'Z' ? letter + U'a' - U'A' : letter;
    // Capitals in this range lie 32 before their small letters; × stands among them but is no
    // letter.
    if (U'À' <= letter && letter <= U'Þ' && letter != U'×') return letter + U'à' - U'À';
    if (letter == kashida || letter == smallAlef || (firstVowelMark <= letter && letter <= lastVowelMark)) return 0;
    const auto* found = std::ranges::find(alike, letter, &std::pair<char32_t, char32_t>::first);
    return found != std::end(alike) ? found->second : engine::latinDigit(letter).value_or(letter);
}

std::string foldedText(std::string_view text) {
    // What is no valid UTF-8 comes back unchanged.
    if (!engine::isUtf8(text)) return std::string(text);
    std::u32string folded = engine::toUtf32(text);
    for (char32_t& letter : folded) letter = foldedLetter(letter);
    std::erase(folded, U'\0');
    return engine::toUtf8(folded);
}
