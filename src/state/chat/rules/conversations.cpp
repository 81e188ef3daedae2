#include "state/chat/rules/conversations.h"

#include <ranges>

#include "app/core/calendar.h"
#include "app/text/coordinates.h"
#include "state/chat/rules/heardWords.h"
#include "state/chat/rules/smallTalk.h"
#include "state/chat/rules/talks.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/simulated.h"

namespace {
/// What a lord may say of himself. Empty: he has none.
struct Fact {
    std::string_view name;
    std::string (*of)(const Realm& realm, Uid lord);
};
constexpr Fact facts[] = {
    {"castle", [](const Realm& realm, Uid lord) { return std::to_string(castleLevelOf(realm, lord)); }},
    {"place", [](const Realm& realm, Uid lord) { return coordinatesText(tileOf(realm, lord)); }},
    {"alliance", [](const Realm& realm, Uid lord) { return cardOf(realm, lord).allianceAbbr; }},
    {"enemy",
     [](const Realm& realm, Uid lord) {
         const AllianceRecord* own = findAlliance(realm, allianceIdOf(realm, lord));
         const AllianceRecord* enemy = own && !own->enemies().empty() ? findAlliance(realm, own->enemies().front()) : nullptr;
         return enemy ? enemy->abbr : std::string();
     }},
};

int64_t memberFor(const Realm& realm, Uid lord) { return realm.now() - membershipOf(realm, lord).joined; }

/// When a row fits: by the clock of the player, who reads it, or by who says it.
struct Condition {
    std::string_view name;
    bool (*holds)(const Realm& realm, Uid lord, const LocalDate& date);
};
constexpr Condition conditions[] = {
    {"early", [](const Realm&, Uid, const LocalDate& date) { return 5 <= date.hour && date.hour < 7; }},
    {"morning", [](const Realm&, Uid, const LocalDate& date) { return 5 <= date.hour && date.hour < 11; }},
    {"afternoon", [](const Realm&, Uid, const LocalDate& date) { return 13 <= date.hour && date.hour < 19; }},
    {"evening", [](const Realm&, Uid, const LocalDate& date) { return 17 <= date.hour && date.hour < 23; }},
    {"night", [](const Realm&, Uid, const LocalDate& date) { return 23 <= date.hour || date.hour < 5; }},
    {"friday", [](const Realm&, Uid, const LocalDate& date) { return date.wday == 6 && 6 <= date.hour && date.hour < 20; }},
    {"small", [](const Realm& realm, Uid lord, const LocalDate&) { return castleLevelOf(realm, lord) < 15; }},
    {"great", [](const Realm& realm, Uid lord, const LocalDate&) { return castleLevelOf(realm, lord) >= 30; }},
    {"grown", [](const Realm& realm, Uid lord, const LocalDate&) { return SimulatedLord::find(realm, lord)->hasGrown(); }},
    {"alone", [](const Realm& realm, Uid lord, const LocalDate&) { return !allianceIdOf(realm, lord); }},
    {"led", [](const Realm& realm, Uid lord, const LocalDate&) { return membershipOf(realm, lord).post != gAllianceOfficial::LEADER; }},
    {"fresh", [](const Realm& realm, Uid lord, const LocalDate&) { return memberFor(realm, lord) < span::fortnight; }},
    {"settled", [](const Realm& realm, Uid lord, const LocalDate&) { return memberFor(realm, lord) > 30 * span::day; }},
};
/// All that stands there, each a condition or the level that his castle needs.
bool fitsThen(const Realm& realm, const SmallTalk& row, Uid lord, int64_t time) {
    const LocalDate date = VeskDTimeToDate(time ? time : realm.now());
    return std::ranges::all_of(std::views::split(row.when, ' '), [&](const auto& part) {
        const std::string word(part.begin(), part.end());
        if (const int castle = std::atoi(word.c_str())) return castleLevelOf(realm, lord) >= castle;
        const auto condition = std::ranges::find(conditions, word, &Condition::name);
        return condition != std::end(conditions) && condition->holds(realm, lord, date);
    });
}

/// The words with what is true just then; empty where something is missing.
std::string fill(const Realm& realm, const std::string& pattern, Uid lord, const std::string& name) {
    KnownWords::Values values{{"name", name}};
    for (const Fact& fact : facts)
        if (pattern.find("{" + std::string(fact.name) + "}") != pattern.npos) values.emplace(fact.name, fact.of(realm, lord));
    const bool isWhole = std::ranges::none_of(
        values, [&](const auto& value) { return value.second.empty() && pattern.find("{" + value.first + "}") != pattern.npos; });
    return isWhole ? withValues(pattern, values) : std::string();
}

/// What was said there by rows of the table, the newest first.
struct Heard {
    KnownWords words;
    Uid lord = 0;
};
auto heardIn(const Realm& realm, int64_t talk) {
    return realm.read<Talk>(talk).lines | std::views::reverse | std::views::transform([&realm](int64_t id) {
               const ChatLine& line = realm.read<ChatLine>(id);
               auto words = isSimulated(line.speaker.uid) ? knownWords(line.text()) : std::nullopt;
               if (words) words->language = languageOf(realm, line.speaker.uid);  // "🍿" reads the same in both
               return words ? std::optional(Heard{std::move(*words), line.speaker.uid}) : std::nullopt;
           });
}

bool isForPlayer(const SmallTalk& row) { return row.where == "reply" || row.where == "allyReply"; }

/// The rows of which one answers that row.
std::span<const SmallTalk> answersTo(const SmallTalk& row) {
    const std::span rows(allSmallTalk());
    auto first = rows.begin() + (&row - rows.data()) + 1;
    while (first != rows.end() && !first->by.empty() && first->by == row.by) ++first;
    auto last = first;
    while (last != rows.end() && !last->by.empty() && last->by == first->by) ++last;
    return {first, last};
}
}  // namespace

std::optional<Remark> nextAnswer(Realm& realm, int64_t talk, const std::vector<Uid>& lords, int64_t time) {
    std::map<std::string, Uid> voices;
    std::optional<Heard> last;
    for (std::optional<Heard> heard : heardIn(realm, talk)) {
        if (!heard || isForPlayer(*heard->words.row)) continue;
        const SmallTalk* row = heard->words.row;
        voices.try_emplace(row->by.empty() ? "a" : row->by, heard->lord);
        if (!last) last = std::move(heard);
        if (row->by.empty()) break;
    }
    const auto answers = last ? answersTo(*last->words.row) : std::span<const SmallTalk>();
    if (answers.empty()) return {};

    const std::string &voice = answers.front().by, &language = last->words.language;
    const std::string name = cardOf(realm, voice == "a" ? last->lord : voices["a"]).nickName;
    const auto textsOf = [&](Uid lord) {
        std::vector<std::string> texts;
        for (const SmallTalk& row : answers)
            if (fitsThen(realm, row, lord, time)) texts.push_back(fill(realm, row.in(language), lord, name));
        std::erase(texts, std::string());
        return texts;
    };
    std::vector<Uid> speakers = lords;
    if (const auto known = voices.find(voice); known != voices.end()) {
        speakers = {known->second};
    } else {
        const auto meant = last->words.values.find("name");
        std::erase_if(speakers, [&](Uid lord) { return std::ranges::count(voices | std::views::values, lord); });
        if (meant != last->words.values.end()) std::erase(speakers, lordNamed(realm, meant->second).value_or(0));
    }
    std::erase_if(speakers, [&](Uid lord) { return languageOf(realm, lord) != language || textsOf(lord).empty(); });
    if (speakers.empty()) return {};
    const Uid speaker = realm.dice().pick(speakers);
    return Remark{speaker, realm.dice().pick(textsOf(speaker))};
}

/// One of the rows that were heard there longest ago.
static const SmallTalk* pickFresh(Realm& realm, int64_t talk, std::vector<const SmallTalk*> rows) {
    if (rows.empty()) return nullptr;
    const size_t choice = rows.size() / 3 + 1;
    for (const int64_t id : realm.read<Talk>(talk).lines | std::views::reverse) {
        if (rows.size() <= choice) break;
        const std::string words = realm.read<ChatLine>(id).text();
        if (!words.empty()) std::erase_if(rows, [&](const SmallTalk* row) { return row->reads(words); });
    }
    return realm.dice().pick(rows);
}

/// None that he has begun with there before, if there is another, and none of the last seven days; else that of longest ago.
static const SmallTalk* pickBeginning(Realm& realm, int64_t talk, std::vector<const SmallTalk*> rows, Uid lord, int64_t time) {
    constexpr size_t mostLords = 8;
    auto& beginnings = realm.of<Beginnings>(talk).rows;
    const auto lastOf = [&](const SmallTalk* row) {
        const auto last = beginnings.find(row->en);
        return last == beginnings.end() ? Beginnings::Last() : last->second;
    };
    const auto isHis = [&](const SmallTalk* row) { return std::ranges::count(lastOf(row).lords, lord) > 0; };
    const auto lately = [&](const SmallTalk* row) {
        const int64_t heard = lastOf(row).time;
        return time - heard < span::week ? heard : 0;
    };
    if (!std::ranges::all_of(rows, isHis)) std::erase_if(rows, isHis);
    const int64_t longestAgo = std::ranges::min(rows | std::views::transform(lately));
    std::erase_if(rows, [&](const SmallTalk* row) { return lately(row) > longestAgo; });

    const SmallTalk* row = realm.dice().pick(rows);
    auto& [heard, lords] = beginnings[row->en];
    heard = time;
    lords.push_back(lord);
    if (lords.size() > mostLords) lords.erase(lords.begin());
    return row;
}

std::optional<Remark> beginTalk(Realm& realm, int64_t talk, const Beginning& beginning) {
    const auto& [where, lord, name, time] = beginning;
    const auto textOf = [&](const SmallTalk* row) { return fill(realm, row->in(languageOf(realm, lord)), lord, name); };
    std::vector<const SmallTalk*> fitting = smallTalk(where);
    std::erase_if(fitting,
                  [&](const SmallTalk* row) { return !row->by.empty() || !fitsThen(realm, *row, lord, time) || textOf(row).empty(); });
    if (fitting.empty()) return {};
    const SmallTalk* row = pickBeginning(realm, talk, std::move(fitting), lord, time ? time : realm.now());
    return Remark{lord, textOf(row)};
}

/// The last row that he said there; null for none.
static const SmallTalk* lastRowOf(const Realm& realm, int64_t talk, Uid lord) {
    for (const int64_t id : realm.read<Talk>(talk).lines | std::views::reverse) {
        const ChatLine& line = realm.read<ChatLine>(id);
        if (const auto known = line.speaker.uid == lord ? knownWords(line.text()) : std::nullopt) return known->row;
    }
    return nullptr;
}

/// His next rows, if he has only begun.
static std::vector<const SmallTalk*> ownAnswers(const SmallTalk* last) {
    std::vector<const SmallTalk*> own;
    if (last && last->by.empty())
        for (const SmallTalk& row : answersTo(*last))
            if (row.by == "a") own.push_back(&row);
    return own;
}

/// Where else his answers stand, those that suit him best first.
static std::vector<std::string_view> placesOfAnswers(const Realm& realm, Uid lord, const SmallTalk* last, bool isPrivate) {
    if (last && last->where.starts_with("foe")) return {"foeAnswer"};
    std::vector<std::string_view> places;
    if (isPrivate) places.push_back("answer");
    if (areAllies(realm, lord, realm.uid())) places.push_back("allyReply");
    places.push_back("reply");
    return places;
}

std::optional<Remark> replyTo(Realm& realm, int64_t talk, Uid lord, const std::string& words, bool isPrivate) {
    const std::string name = cardOf(realm, realm.uid()).nickName;
    const auto textOf = [&](const SmallTalk* row) { return fill(realm, row->in(languageOfWords(words)), lord, name); };
    const auto wasSaid = [&](const SmallTalk* row) {
        return std::ranges::any_of(realm.read<Talk>(talk).lines, [&](int64_t id) { return row->reads(realm.read<ChatLine>(id).text()); });
    };
    const SmallTalk* choice = nullptr;
    const auto choose = [&](std::vector<const SmallTalk*> rows, const std::string& topic) {
        if (choice) return;
        std::erase_if(rows, [&](const SmallTalk* row) {
            return row->when != topic || textOf(row).empty() || (topic.empty() && wasSaid(row));  // what always fits is said once
        });
        choice = pickFresh(realm, talk, std::move(rows));
    };

    const SmallTalk* last = lastRowOf(realm, talk, lord);
    const std::vector<const SmallTalk*> own = ownAnswers(last);
    const std::vector<std::string_view> places = placesOfAnswers(realm, lord, last, isPrivate);
    const std::vector<std::string> topics = topicsOf(words);
    if (!topics.empty()) {
        choose(own, topics.front());
        for (const std::string_view where : places) choose(smallTalk(where), topics.front());
    }
    for (const std::string& topic : topics) choose(own, topic);
    choose(own, {});
    if (topics.empty() || places.front() == "foeAnswer") choose(smallTalk(places.front()), {});
    return choice ? std::optional(Remark{lord, textOf(choice)}) : std::nullopt;
}
