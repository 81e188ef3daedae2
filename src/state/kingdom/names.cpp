#include "state/kingdom/names.h"

#include "base/constants/wholeDefine.h"
#include "engine/store/table.h"

namespace {
/// One way to make a name: a first word and a second.
struct Pattern {
    std::string of, language;
    int weight = 1;
    std::vector<int64_t> heads;
    std::vector<std::string> firsts, seconds;
    bool spaced = false;

    COLUMNS(of, language, weight, heads, firsts, spaced, seconds)
};
const engine::Table<Pattern> patterns("names");

const Pattern& drawPattern(Dice& dice, std::string_view of, std::string_view language) {
    const Pattern* drawn = &patterns.rows().front();
    int weights = 0;
    for (const Pattern& pattern : patterns.rows()) {
        if (pattern.of != of || (!language.empty() && pattern.language != language)) continue;
        weights += pattern.weight;
        if (dice.roll(1, weights) <= pattern.weight) drawn = &pattern;
    }
    return *drawn;
}
}  // namespace

int languageOfCode(std::string_view code) {
    if (code == "ar") return gLanguage::ARAB;
    if (code == "tr") return gLanguage::TR;
    if (code == "fr") return gLanguage::FR;
    if (code == "de") return gLanguage::DE;
    if (code == "ko" && edition() == Edition::Wib) return int(gLanguage::KO.get());
    return gLanguage::EN;
}

/// Only Latin capitals count as their small letters: a stricter comparison would give lords of running realms other names.
bool NameGiver::take(std::string_view name) {
    std::string small(name);
    for (char& letter : small)
        if ('A' <= letter && letter <= 'Z') letter += 'a' - 'A';
    return taken_.insert(std::move(small)).second;
}

NameGiver::Name NameGiver::make(std::string_view of, std::string_view language) {
    constexpr int triesWithoutNumber = 4;
    const Pattern& pattern = drawPattern(dice_, of, language);
    for (int tries = 1;; ++tries) {
        std::string text = dice_.pick(pattern.firsts);
        if (pattern.spaced) text += ' ';
        text += dice_.pick(pattern.seconds);
        if (tries > triesWithoutNumber) text += std::to_string(dice_.roll(2, 10 * tries));
        if (take(text)) return {std::move(text), pattern.language, pattern.heads.empty() ? 1 : dice_.pick(pattern.heads)};
    }
}

std::string NameGiver::abbreviation() {
    constexpr std::string_view firsts = "BDJKLMQRTVZ", vowels = "AEOU", lasts = "LNRVZ";
    for (;;)
        if (const std::string text{dice_.pick(firsts), dice_.pick(vowels), dice_.pick(lasts)}; take(text)) return text;
}
