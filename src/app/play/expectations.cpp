// What a script expects to see. Each waits for it as a tap waits for its target.
#include <fmt/format.h>

#include "app/play/command.h"
#include "app/play/sight.h"
#include "app/play/steps.h"
#include "app/play/targets.h"
#include "base/text/i18n.h"
#include "engine/text/text.h"

namespace play {
namespace {
/// Whether a word or number goes on across that place: "1" is not found in "12", nor in "1,000".
bool goesOnAt(std::string_view text, size_t place) {
    const auto is = [&](size_t at, int (*kind)(int)) { return at < text.size() && kind(uint8_t(text[at])); };
    const auto partsDigits = [&](size_t at) { return is(at - 1, isdigit) && is(at + 1, isdigit) && (text[at] == ',' || text[at] == '.'); };
    return (is(place - 1, isdigit) && is(place, isdigit)) || (is(place - 1, isalpha) && is(place, isalpha)) || partsDigits(place) ||
           partsDigits(place - 1);
}

bool holdsWords(std::string_view text, std::string_view words) {
    for (size_t at = text.find(words); at != text.npos; at = text.find(words, at + 1))
        if (!goesOnAt(text, at) && !goesOnAt(text, at + words.size())) return true;
    return false;
}

bool shows(engine::Node& node, std::string_view wanted) {
    constexpr std::string_view byKey = "key:";
    if (!wanted.starts_with(byKey)) return holdsWords(textOf(node), wanted);
    const std::string_view key = wanted.substr(byKey.size());
    bool found = hasText(key) && holdsWords(textOf(node), i18n(key));
    forEachVisible(node, [&](engine::Node& each) { found |= dynamic_cast<engine::Text*>(&each) && readsAs(textOf(each), key); });
    return found;
}

bool isThere(std::string_view path) {
    const engine::Node* node = find(path);
    return node && node->visibleInScene();
}

const Command panel("expect panel", "NAME", [](Words& words) {
    const std::string name = words.word();
    if (waitUntil([&] { return topScreenName() == name; })) return Answer();
    return error(fmt::format("{} is on top, not {}", topScreenName(), name));
});

const Command text("expect text", "TARGET TEXT", [](Words& words) {
    const std::string path = words.word(), wanted = words.rest();
    if (wanted.empty()) return misused();
    if (awaitTarget(path, [&](const Target& target) { return shows(*target.node, wanted); })) return Answer();
    if (!isThere(path)) return error(whyOutOfReach(path));
    return error(fmt::format("{} reads \"{}\", not \"{}\"", path, textOf(*find(path)), wanted));
});

const Command seen("expect see", "TARGET", [](Words& words) {
    const std::string path = words.rest();
    const auto isSeen = [](const Target& target) {
        return isInView(*target.node, target.point()) && !coverOf(*target.node, target.point());
    };
    return awaitTarget(path, isSeen) ? Answer() : error(whyOutOfReach(path));
});

const Command gone("expect no", "TARGET", [](Words& words) {
    const std::string path = words.rest();
    return waitUntil([&] { return !isThere(path); }) ? Answer() : error(path + " is there");
});

const Command insisting("until", "TARGET COMMAND", [](Words& words) {
    constexpr int mostRounds = 200;
    const std::string path = words.word(), line = words.rest();
    if (line.empty()) return misused();
    bool hasFailed = false;  // he tries once more: another lord may have killed the monster meanwhile
    for (int round = 1; !isThere(path); ++round) {
        if (round > mostRounds) return error(fmt::format("{} isn't there after {} rounds", path, mostRounds));
        const Answer answer = command(line);
        if (!answer.ok && hasFailed && !isThere(path)) return error(fmt::format("{} (in round {})", answer.text, round));
        hasFailed = !answer.ok;
    }
    return Answer();
});

/// Back from every screen, also from those that open by themselves as soon as he is home.
const Command goingHome("home", "", [](Words&) {
    constexpr int mostRounds = 50, quietSeconds = 3;
    for (int round = 0, quiet = 0; round < mostRounds; ++round) {
        const std::string screen = topScreenName();
        const bool isHome = isThere("Button_chapter") && (screen == "mainCityView" || screen == "worldMapView");
        if (!isHome) quiet = 0, command("back");
        else if (++quiet > quietSeconds) return Answer();
        wait(1);
    }
    return error("screens open without end");
});
}  // namespace
}  // namespace play
