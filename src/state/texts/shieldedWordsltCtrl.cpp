#include "state/texts/shieldedWordsltCtrl.h"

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
