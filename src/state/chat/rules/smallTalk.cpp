#include "state/chat/rules/smallTalk.h"

#include "engine/text/language.h"
#include "engine/text/unicode.h"
#include "state/descriptions/lordLocalData.h"
#include "state/kingdom/names.h"
#include "state/kingdom/population.h"
#include "state/player/lord.h"

static const engine::Table<SmallTalk> talk("smallTalk");

const std::vector<SmallTalk>& allSmallTalk() { return talk.rows(); }

std::vector<const SmallTalk*> smallTalk(std::string_view where) {
    std::vector<const SmallTalk*> fitting;
    for (const SmallTalk& each : talk.rows())
        if (each.where == where) fitting.push_back(&each);
    return fitting;
}
const SmallTalk& pickTalk(Realm& realm, std::string_view where) { return *realm.dice().pick(smallTalk(where)); }

/// Not every edition has Korean among its languages, but each has Koreans.
std::string_view tongueOf(const Realm& realm, Uid lord) {
    constexpr char32_t firstHangul = 0xac00, lastHangul = 0xd7a3;
    const SeededLord* seeded = populationOf(realm).lord(lord);
    if (!seeded) return "en";
    const char32_t letter = engine::toUtf32(seeded->name).front();
    if (firstHangul <= letter && letter <= lastHangul) return "ko";
    for (const std::string_view code : {"ar", "tr", "fr", "de"})
        if (seeded->language == languageOfCode(code)) return code;
    return "en";
}

std::string_view languageOf(const Realm& realm, Uid lord) { return tongueOf(realm, lord) == "ar" ? "ar" : "en"; }

std::string_view languageOfPlayer() { return engine::language() == "ar" ? "ar" : "en"; }

/// An Arabic of their own, for those who are called so.
struct Dialect {
    std::string tongue;
    std::vector<std::string> names, common;  // common: words that are no others in it
    COLUMNS(tongue, names, common)

    bool isOf(std::string_view lord) const {
        return std::ranges::any_of(names, [&](const std::string& name) { return lord.find(name) != lord.npos; });
    }
    /// Holds no other words than the common ones.
    bool has(const std::string& text) const {
        constexpr char32_t firstLetter = 0x621, lastLetter = 0x64a;
        std::u32string word;
        for (const char32_t sign : engine::toUtf32(text + " ")) {
            if (firstLetter <= sign && sign <= lastLetter) word += sign;
            else if (!word.empty() && !std::ranges::count(common, engine::toUtf8(std::exchange(word, {})))) return false;
        }
        return true;
    }
};
static const engine::Table<Dialect> dialects("dialects");

bool isInHisDialect(const Realm& realm, Uid lord, const SmallTalk& row) {
    const SeededLord* seeded = populationOf(realm).lord(lord);
    const auto own = std::ranges::find_if(dialects.rows(), [&](const Dialect& dialect) { return seeded && dialect.isOf(seeded->name); });
    if (own == dialects.rows().end()) return !dialects.find(row.tongue);
    return row.tongue.empty() ? own->has(row.ar) : row.tongue == own->tongue;
}

std::optional<std::string_view> languageFor(const Realm& realm, Uid lord, const SmallTalk& row) {
    if (row.tongue.empty()) return languageOf(realm, lord);
    if (dialects.find(row.tongue)) return isInHisDialect(realm, lord, row) ? std::optional<std::string_view>("ar") : std::nullopt;
    return tongueOf(realm, lord) == row.tongue ? std::optional<std::string_view>(row.tongue) : std::nullopt;
}

std::vector<Uid> whoSpeak(const Realm& realm, const std::vector<Uid>& lords, std::string_view language) {
    std::vector<Uid> speakers = lords;
    std::erase_if(speakers, [&](Uid lord) { return languageOf(realm, lord) != language; });
    return speakers.empty() ? lords : speakers;
}

/// Up to the next brace, which it steps over. `name`: what stood in it.
static std::string_view takeText(std::string_view& pattern, std::string_view& name) {
    const size_t open = std::min(pattern.find('{'), pattern.size()), close = std::min(pattern.find('}', open), pattern.size());
    const std::string_view text = pattern.substr(0, open);
    name = open < close ? pattern.substr(open + 1, close - open - 1) : std::string_view();
    pattern.remove_prefix(std::min(close + 1, pattern.size()));
    return text;
}

/// What stands in a brace for a man, and for a woman.
struct Forms {
    std::string_view who, man, woman;  // who: the value that is there only for a woman
};
static constexpr std::string_view herself = "*", herWhomHeMeans = "you";
static std::optional<Forms> formsIn(std::string_view name) {
    if (name.empty() || ('a' <= name.front() && name.front() <= 'z')) return {};
    const bool isOwn = name.starts_with(herself);
    if (isOwn) name.remove_prefix(herself.size());
    const size_t bar = name.find('|');
    const auto man = bar == name.npos ? std::string_view() : name.substr(0, bar);
    return Forms{isOwn ? herself : herWhomHeMeans, man, name.substr(bar + 1)};
}

/// As his picture shows.
static bool isWoman(const Realm& realm, Uid lord) {
    const SeededLord* seeded = populationOf(realm).lord(lord);
    return lordLocalData::isWoman(seeded ? seeded->head : realm.read<Lord>(lord).imageId);
}
KnownWords::Values formsBetween(const Realm& realm, Uid speaker, Uid meant) {
    KnownWords::Values values;
    for (const auto& [who, lord] : {std::pair(herself, speaker), std::pair(herWhomHeMeans, meant)})
        if (isWoman(realm, lord)) values.emplace(who, "");
    return values;
}

std::string withValues(std::string_view pattern, const KnownWords::Values& values) {
    std::string text;
    for (std::string_view name; !pattern.empty();) {
        text += takeText(pattern, name);
        if (const auto forms = formsIn(name)) text += values.contains(forms->who) ? forms->woman : forms->man;
        else if (const auto value = values.find(name); value != values.end()) text += value->second;
    }
    return text;
}

/// What stands in a pattern's braces, if those are its words.
static std::optional<KnownWords::Values> valuesIn(std::string_view pattern, std::string_view words) {
    if (pattern.empty()) return {};
    KnownWords::Values values;
    std::string_view name;
    for (std::string_view text = takeText(pattern, name); words.starts_with(text); text = takeText(pattern, name)) {
        words.remove_prefix(text.size());
        if (name.empty()) return words.empty() ? std::optional(values) : std::nullopt;
        const std::string_view next = pattern.substr(0, pattern.find('{'));
        const size_t end = next.empty() ? words.size() : words.find(next);
        if (end == words.npos) return {};
        const std::string_view value = words.substr(0, end);
        if (const auto forms = formsIn(name); !forms) values.emplace(name, value);
        else if (value == forms->woman) values.emplace(forms->who, "");
        else if (value != forms->man) return {};
        words.remove_prefix(end);
    }
    return {};
}

bool SmallTalk::reads(std::string_view words) const { return valuesIn(ar, words) || valuesIn(en, words) || valuesIn(own, words); }

std::string KnownWords::in(std::string_view language) const { return to + withValues(row->in(language), values); }

namespace {
struct Wording {
    const SmallTalk* row;
    std::string_view language;
};
/// All that lords say, by its letters where it has no braces.
struct Wordings {
    std::unordered_map<std::string_view, Wording> plain;
    std::vector<Wording> withBraces;
};
const Wordings& wordings() {
    static Wordings all;
    static int read = -1;
    if (const int now = engine::tableGeneration(); std::exchange(read, now) == now) return all;
    all = {};
    for (const SmallTalk& row : talk.rows())
        for (const std::string_view language : {std::string_view("ar"), std::string_view("en"), std::string_view(row.tongue)}) {
            const std::string_view pattern = row.in(language);
            if (pattern.find('{') != pattern.npos) all.withBraces.push_back({&row, language});
            else if (!pattern.empty()) all.plain.try_emplace(pattern, Wording{&row, language});
        }
    return all;
}
}  // namespace

/// Where several rows would fit, the one that leaves the least to its braces.
std::optional<KnownWords> knownWords(std::string_view words) {
    if (words.starts_with('@')) {
        const size_t end = std::min(words.find(' '), words.size() - 1) + 1;
        auto known = knownWords(words.substr(end));
        if (known) known->to = words.substr(0, end);
        return known;
    }
    const auto& [plain, withBraces] = wordings();
    if (const auto same = plain.find(words); same != plain.end())
        return KnownWords{same->second.row, std::string(same->second.language), {}};
    std::optional<KnownWords> best;
    size_t leastLeft = words.size();
    for (const auto& [row, language] : withBraces)
        if (auto values = valuesIn(row->in(language), words)) {
            size_t left = 0;
            for (const auto& [name, value] : *values) left += value.size();
            if (left >= leastLeft) continue;
            leastLeft = left;
            best = KnownWords{row, std::string(language), std::move(*values)};
        }
    return best;
}
