#include "state/descriptions/shieldedWordsltCtrl.h"

#include "base/text/folding.h"
#include "engine/store/table.h"
#include "engine/text/unicode.h"

namespace {
enum class Script { None, Latin, Arabic };
Script scriptOf(char32_t folded) {
    if ((U'a' <= folded && folded <= U'z') || (U'ß' <= folded && folded <= U'ɏ' && folded != U'÷')) return Script::Latin;
    return (U'ء' <= folded && folded <= U'ي') || (U'ٱ' <= folded && folded <= U'ۓ') ? Script::Arabic : Script::None;
}

/// Letters of one script in a row: blanks, signs, digits and pictures part them.
struct Word {
    size_t begin, end;  // in the text
    std::u32string folded;
};
std::vector<Word> wordsOf(std::u32string_view text) {
    std::vector<Word> words;
    Script last = Script::None;
    for (size_t at = 0; at < text.size(); ++at) {
        const char32_t letter = foldedLetter(text[at]);
        if (!letter) continue;
        const Script script = scriptOf(letter);
        if (script != std::exchange(last, script) && script != Script::None) words.push_back({at, at, {}});
        if (script == Script::None) continue;
        words.back().end = at + 1;
        words.back().folded += letter;
    }
    return words;
}

struct ShieldedWord {
    std::vector<std::u32string> words;     // one or several in a row
    std::vector<std::u32string> innocent;  // only look like forms of it
    void read(const engine::Cells& cells) {
        read(cells, "word", words);
        read(cells, "innocent", innocent);
    }

private:
    static void read(const engine::Cells& cells, std::string_view column, std::vector<std::u32string>& folded) {
        std::string written;
        cells(column, written);
        for (Word& word : wordsOf(engine::toUtf32(written))) folded.push_back(std::move(word.folded));
    }
};
const engine::Table<ShieldedWord> shieldedWords("shieldedWords");

/// The word itself, or as it stands in a sentence.
bool isFormOf(std::u32string_view word, const std::u32string& shielded) {
    static constexpr std::u32string_view particles[] = {U"",   U"ا", U"ال",  U"و",   U"ف",   U"ب",   U"ل",
                                                        U"لل", U"ك", U"وال", U"فال", U"بال", U"كال", U"ولل"};
    static constexpr std::u32string_view endings[] = {U"", U"s", U"es", U"ه", U"ا", U"ي", U"ين", U"ون", U"ان", U"ات", U"وا", U"م"};
    const size_t at = word.find(shielded);
    return at != word.npos && std::ranges::count(particles, word.substr(0, at)) &&
           std::ranges::count(endings, word.substr(at + shielded.size()));
}

std::vector<Word> shieldedIn(std::u32string_view text) {
    const std::vector<Word> words = wordsOf(text);
    std::vector<Word> found;
    for (const ShieldedWord& row : shieldedWords.rows()) {
        const size_t count = row.words.size();
        for (size_t at = 0; at + count <= words.size(); ++at) {
            const auto here = std::span(words).subspan(at, count);
            const bool isInnocent = std::ranges::find_first_of(here, row.innocent, {}, &Word::folded) != here.end();
            if (!isInnocent && std::ranges::equal(here, row.words, isFormOf, &Word::folded))
                found.insert(found.end(), here.begin(), here.end());
        }
    }
    return found;
}
}  // namespace

bool shieldedWordsltCtrl::hasShieldedWord(std::string_view text) {
    return engine::isUtf8(text) && !shieldedIn(engine::toUtf32(text)).empty();
}

std::string shieldedWordsltCtrl::replaceShieldedWords(std::string text) {
    if (!engine::isUtf8(text)) return text;
    std::u32string letters = engine::toUtf32(text);
    for (const Word& word : shieldedIn(letters))
        std::fill(letters.begin() + ptrdiff_t(word.begin), letters.begin() + ptrdiff_t(word.end), U'*');
    return engine::toUtf8(letters);
}
