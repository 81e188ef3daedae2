#include "app/play/naming.h"

#include <fmt/format.h>

#include "app/play/areas.h"
#include "app/play/sight.h"
#include "app/play/taps.h"
#include "base/text/i18n.h"
#include "engine/loop/loop.h"
#include "engine/time/clock.h"
#include "ui/basePanel.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonPopBox.h"

using engine::Button, engine::Node, engine::Text;

namespace play {
namespace {
/// Captions that say what he does there, while the title says with what, or where; and those that say where a hero is.
constexpr const char* commandCaptions[] = {
    "ring_op_OpEndlessTreasure",
    "ring_op_OpResuscitate",
    "ring_op_OpTrade",
    "map_btn_attack",
    "map_btn_build",
    "map_btn_dig",
    "map_btn_explore",
    "map_btn_gather",
    "map_btn_guard",
    "map_btn_occupy",
    "common_text_buy",
    "common_text_059",   // details
    "common_text_1343",  // view
    "common_text_082",   // view alliance
    "lord_text_mail",    // message
    "fortress_text_20",  // marching
    "fortress_text_23",  // on the wall
};

/// Without what follows it, as in "Castle, level 12".
std::string_view nameIn(std::string_view text) { return text.substr(0, std::min(text.find(','), text.find("،"))); }

/// Without what a plural or an article adds.
std::set<std::string> wordsOf(std::string_view text) {
    std::set<std::string> words;
    std::string word;
    const auto take = [&] {
        if (word.starts_with("ال")) word.erase(0, std::string_view("ال").size());
        if (word.ends_with("ies")) word.replace(word.size() - 3, 3, "y");
        else if (word.size() > 3 && word.ends_with('s')) word.pop_back();
        if (!word.empty()) words.insert(std::exchange(word, {}));
    };
    for (const unsigned char letter : nameIn(text)) {
        if (letter >= 128 || std::isalpha(letter)) word += char(letter < 128 ? std::tolower(letter) : letter);
        else take();
    }
    take();
    return words;
}

/// An amount, a countdown or a sentence about a level is none.
bool isName(std::string_view text) {
    const bool isCommand = std::ranges::any_of(commandCaptions, [&](const char* key) { return text == i18n(key); });
    const bool hasDigits = std::ranges::any_of(nameIn(text), [](unsigned char letter) { return std::isdigit(letter); });
    return !text.empty() && !isCommand && !hasDigits;
}

std::vector<const Text*> textsInSight() {
    std::vector<const Text*> found;
    forEachVisible(engine::scene(), [&](Node& each) {
        if (const auto* text = dynamic_cast<const Text*>(&each); text && !wordsOf(text->text()).empty()) found.push_back(text);
    });
    return found;
}

std::string titleOf(Node& panel) {
    std::string title;
    forEachVisible(panel, [&](Node& node) {
        if (!title.empty() || (!node.attached<commonFramTitle>() && !node.attached<commonPopBox>())) return;
        forEachVisible(node, [&](Node& each) {
            if (const auto* text = dynamic_cast<const Text*>(&each); text && text->name == "Text_title") title = text->text();
        });
    });
    return title;
}
}  // namespace

bool isSameName(std::string_view one, std::string_view other) {
    const auto words = wordsOf(one), others = wordsOf(other);
    return !words.empty() && !others.empty() && (std::ranges::includes(words, others) || std::ranges::includes(others, words));
}

void Naming::tapped(engine::Vec2 at) {
    name_.clear();
    const auto* button = dynamic_cast<const Button*>(hearerAt(at));
    if (!button || looksLikeButton(button->frame())) return;
    std::vector<std::string> names;
    seen_.clear();
    for (const Text* text : textsInSight()) {
        seen_.push_back(text->text());
        if (text->name.ends_with("name")) continue;  // a lord's or a legion's
        if (isWithin(*text, *button) || controlOf(*text, boxOf(*text)) == button) names.push_back(text->text());
    }
    if (names.size() == 1) name_ = names.front();  // a row with several has none
    button_ = whereIs(*button);
    tappedAt_ = engine::stepCount();
}

void Naming::cameOnTop(const basePanel& panel) {
    constexpr float patience = 2;  // s; what comes later came by itself
    const bool isNew = known_.insert(panel.node().id()).second;
    if (isNew && !name_.empty() && float(engine::stepCount() - tappedAt_) * engine::stepSeconds < patience) opened_ = &panel.node();
}

std::vector<Flaw> Naming::flaws() {
    Node* panel = std::exchange(opened_, {}).get();
    const std::string name = std::exchange(name_, {}), title = panel && panel->visible() ? titleOf(*panel) : "";
    const bool isQuestion = title == i18n("common_text_attention");
    if (!isName(name) || !isName(title) || isQuestion || isSameName(title, name)) return {};
    if (std::ranges::any_of(seen_, [&](const std::string& text) { return isSameName(title, text); })) return {};
    return {{"name", button_, fmt::format("\"{}\" opens \"{}\"", name, title)}};
}
}  // namespace play
