#include "state/texts/shieldedWordsltCtrl.h"

#include "app/text/util_utf8.h"
#include "engine/store/table.h"
#include "state/kingdom/names.h"

namespace {
struct ShieldedWord {
    std::string word;
    void read(const engine::Cells& cells) { cells("word", word); }
};
const engine::Table<ShieldedWord> shieldedWords("shieldedWords");
}  // namespace

bool shieldedWordsltCtrl::hasShieldedWord(std::string_view text) {
    const std::string folded = foldedName(text);
    return std::ranges::any_of(shieldedWords.rows(), [&](const ShieldedWord& row) { return folded.find(row.word) != std::string::npos; });
}

std::string shieldedWordsltCtrl::replaceShieldedWords(std::string text) {
    for (const ShieldedWord& row : shieldedWords.rows())
        for (size_t at; (at = foldedName(text).find(row.word)) != std::string::npos;)
            text.replace(at, row.word.size(), std::string(SubStringGetTotalIndex(row.word), '*'));
    return text;
}
