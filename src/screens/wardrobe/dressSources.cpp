/*
 * Turns a look's list of source numbers into words and into a way to reach them; both depend on
 * how many sources there are.
 */
#include "screens/wardrobe/dressSources.h"

#include "base/text/i18n.h"
#include "state/descriptions/jumpDesRead.h"
#include "ui/dialogs/commonSourceGuideView.h"
#include "ui/navigation.h"

std::string dressSources::wordsOf(const std::vector<int64_t>& sources) {
    constexpr int64_t events = 14;
    if (sources.empty()) return "";
    // Only the first source decides the words: {14} gives the first text, {14, 3} the second.
    if (sources.front() == events) return i18n(sources.size() == 1 ? "common_text_4506" : "dress_text_200");
    const auto* source = jumpDesRead::getGuide(sources.front());
    return source ? i18n(source->des) : "";
}

void dressSources::lead(const std::vector<int64_t>& sources) {
    // An empty list also goes to the guide below.
    if (sources.size() == 1) {
        VeskDJumpBySourceId(sources.front());
        return;
    }
    const auto guide = engine::create<commonSourceGuideView>();
    guide->init(sources);
    guide->basePanel::show();
}
