#include "state/chat/keywordsOfFastivalltCtrl.h"

#include "base/text/folding.h"
#include "engine/store/table.h"

namespace {
struct FestiveWord {
    std::string word;
    int effect = 0;
    void read(const engine::Cells& cells) {
        cells("word", word), cells("effect", effect);
        word = foldedText(word);
    }
};
const engine::Table<FestiveWord> festiveWords("festiveWords");
}  // namespace

std::optional<int> keywordsOfFastivalltCtrl::marchKewwords(std::string_view text) {
    const std::string folded = foldedText(text);
    std::optional<int> effect;
    size_t first = std::string::npos;
    for (const FestiveWord& each : festiveWords.rows())
        if (const size_t at = folded.find(each.word); at < first) first = at, effect = each.effect;
    return effect;
}
