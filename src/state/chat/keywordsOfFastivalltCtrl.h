#pragma once
#include <optional>
#include <string_view>

/// Festive words, at which pictures rain over the chat: res/tables/festiveWords.csv.
namespace keywordsOfFastivalltCtrl {
/// The gChatKeyWordEffectType of the first that the text holds. Capitals don't matter.
std::optional<int> marchKewwords(std::string_view text);
}  // namespace keywordsOfFastivalltCtrl
