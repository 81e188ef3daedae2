#include "state/chat/rules/conversations.h"

#include <fmt/format.h>

#include <ranges>

#include "base/text/coordinates.h"
#include "engine/dev/log.h"
#include "engine/text/unicode.h"
#include "state/chat/rules/handwriting.h"
#include "state/chat/rules/heardWords.h"
#include "state/chat/rules/lordsTalk.h"
#include "state/chat/rules/rooms.h"
#include "state/chat/rules/smallTalk.h"
#include "state/chat/rules/talks.h"
#include "state/city/buildFacts.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/simulated.h"

namespace {
int64_t memberFor(const Realm& realm, Uid lord) { return realm.now() - membershipOf(realm, lord).joined; }

/// With whom his alliance is at war; nobody speaks ill of the alliance that a player has only just joined.
const AllianceRecord* enemyOf(const Realm& realm, Uid lord) {
    constexpr int64_t peaceful = 3 * span::day;
    const AllianceRecord* own = findAlliance(realm, allianceIdOf(realm, lord));
    const int64_t enemy = own && !own->enemies().empty() ? own->enemies().front() : 0;
    const bool isPlayersOwn = enemy && enemy == allianceIdOf(realm, realm.uid());
    return isPlayersOwn && memberFor(realm, realm.uid()) < peaceful ? nullptr : findAlliance(realm, enemy);
}

/// What a lord may say of himself. Empty: he has none.
struct Fact {
    std::string_view name;
    std::string (*of)(const Realm& realm, Uid lord);
};
constexpr Fact facts[] = {
    {"castle",
     [](const Realm& realm, Uid lord) {  // a war level is called otherwise
         const ShownLevel castle = VeskDGetBuildWarLv(castleLevelOf(realm, lord));
         return castle.isShowWarLv ? std::string() : std::to_string(castle.textLv);
     }},
    {"place", [](const Realm& realm, Uid lord) { return coordinatesText(tileOf(realm, lord)); }},
    {"alliance", [](const Realm& realm, Uid lord) { return cardOf(realm, lord).allianceAbbr; }},
    {"enemy",
     [](const Realm& realm, Uid lord) {
         const AllianceRecord* enemy = enemyOf(realm, lord);
         return enemy ? enemy->abbr : std::string();
     }},
};

/// Who has exams today tells of no children tomorrow.
enum class Life { School, Work, Children };
Life lifeOf(const Realm& realm, Uid lord) { return Life(Dice(realm.seed(), "life", lord).roll(0, 2)); }

/// Most talk plainly; of a hundred these don't, whatever it is about.
using Manner = std::pair<std::string_view, int>;
constexpr Manner manners[] = {{"dry", 14}, {"warm", 20}, {"rude", 18}};
std::string_view mannerOf(const Realm& realm, Uid lord) {
    int64_t chance = Dice(realm.seed(), "manner", lord).roll(0, 99);
    for (const auto& [manner, lords] : manners)
        if ((chance -= lords) < 0) return manner;
    return {};
}
std::string_view mannerOf(const SmallTalk& row) {
    for (const auto& [manner, lords] : manners)
        if (row.when.starts_with(manner)) return manner;
    return {};
}
bool suits(const Realm& realm, const SmallTalk& row, Uid lord) { return mannerOf(row).empty() || mannerOf(row) == mannerOf(realm, lord); }

/// When a row fits: by his own clock, or by who says it.
struct Condition {
    std::string_view name;
    bool (*holds)(const Realm& realm, Uid lord, const LocalDate& date);
};
constexpr Condition conditions[] = {
    {"morning", [](const Realm&, Uid, const LocalDate& date) { return 5 <= date.hour && date.hour < 11; }},
    {"noon", [](const Realm&, Uid, const LocalDate& date) { return 11 <= date.hour && date.hour < 15; }},
    {"afternoon", [](const Realm&, Uid, const LocalDate& date) { return 13 <= date.hour && date.hour < 19; }},
    {"evening", [](const Realm&, Uid, const LocalDate& date) { return 17 <= date.hour && date.hour < 23; }},
    {"night", [](const Realm&, Uid, const LocalDate& date) { return 23 <= date.hour || date.hour < 5; }},
    {"sleepy", [](const Realm&, Uid lord, const LocalDate& date) { return isAsleep(lord, date.hour + 1); }},
    {"friday", [](const Realm&, Uid, const LocalDate& date) { return date.wday == 6 && 6 <= date.hour && date.hour < 16; }},
    {"workday", [](const Realm&, Uid, const LocalDate& date) { return 2 <= date.wday && date.wday <= 5; }},
    {"pupil", [](const Realm& realm, Uid lord, const LocalDate&) { return lifeOf(realm, lord) == Life::School; }},
    {"works", [](const Realm& realm, Uid lord, const LocalDate&) { return lifeOf(realm, lord) != Life::School; }},
    {"parent", [](const Realm& realm, Uid lord, const LocalDate&) { return lifeOf(realm, lord) == Life::Children; }},
    {"grown", [](const Realm& realm, Uid lord, const LocalDate&) { return SimulatedLord::find(realm, lord)->hasGrown(); }},
    {"alone", [](const Realm& realm, Uid lord, const LocalDate&) { return !allianceIdOf(realm, lord); }},
    {"member", [](const Realm& realm, Uid lord, const LocalDate&) { return allianceIdOf(realm, lord) != 0; }},
    {"led", [](const Realm& realm, Uid lord, const LocalDate&) { return membershipOf(realm, lord).post != gAllianceOfficial::LEADER; }},
    {"officer", [](const Realm& realm, Uid lord, const LocalDate&) { return membershipOf(realm, lord).rank >= gAllianceRank::R4; }},
    {"fresh", [](const Realm& realm, Uid lord, const LocalDate&) { return memberFor(realm, lord) < span::fortnight; }},
    {"settled", [](const Realm& realm, Uid lord, const LocalDate&) { return memberFor(realm, lord) > 30 * span::day; }},
};

/// Somebody has said something since then where that row is said. `by`: only he counts.
bool wasTalkedSince(const Realm& realm, const SmallTalk& row, Uid lord, int64_t since, Uid by = 0) {
    const bool isAmongAllies = row.where == "alliance";
    const int64_t talk =
        isAmongAllies ? talkIn(gChatChannel::ALLIANCE, allianceIdOf(realm, lord)) : talkIn(gChatChannel::KINGDOM, homeKingdom);
    const auto recent = newestIn(realm, talk) | std::views::take_while([&](const ChatLine& line) { return line.date >= since; });
    return std::ranges::any_of(recent, [&](const ChatLine& line) { return !by || line.speaker.uid == by; });
}

/// All that stands there, each a condition or the level that his castle needs; with a minus, the one that it is still below.
bool fitsThen(const Realm& realm, const SmallTalk& row, Uid lord, int64_t time, Uid beginner = 0) {
    constexpr int64_t quiet = span::hour, away = 5 * span::hour;
    if (!time) time = realm.now();
    const LocalDate date = ownDate(realm, lord, time);
    return std::ranges::all_of(std::views::split(row.when, ' '), [&](const auto& part) {
        const std::string word(part.begin(), part.end());
        if (const int castle = std::atoi(word.c_str()))
            return castle < 0 ? castleLevelOf(realm, lord) < -castle : castleLevelOf(realm, lord) >= castle;
        if (word == "quiet") return !wasTalkedSince(realm, row, lord, time - quiet);
        if (word == "arrives") return !wasTalkedSince(realm, row, lord, time - away, lord);
        if (word == "ally") return areAllies(realm, lord, beginner);
        if (word == SmallTalk::daily || word == "foe" || std::ranges::count(manners, word, &Manner::first)) return true;  // others ask
        const auto condition = std::ranges::find(conditions, word, &Condition::name);
        return condition != std::end(conditions) && condition->holds(realm, lord, date);
    });
}

/// Who writes Arabic names only those in Arabic letters, others only those in Latin ones. The player's name everybody finds a way to write.
bool canWrite(const Realm& realm, Uid lord, const std::string& name) {
    constexpr char32_t lastLatin = 0x24f, firstArabic = 0x600, lastArabic = 0x6ff;
    if (name.empty() || name == cardOf(realm, realm.uid()).nickName) return true;
    const char32_t letter = engine::toUtf32(name).front();
    return languageOf(realm, lord) == "ar" ? firstArabic <= letter && letter <= lastArabic : letter <= lastLatin;
}

/// Whom he means, and what.
struct Meant {
    std::string name;
    Uid lord = 0;
};
/// The words with what is true just then; empty where something is missing or he can't write the name.
std::string fill(const Realm& realm, const std::string& pattern, Uid lord, const Meant& meant) {
    if (pattern.find('{') == pattern.npos) return pattern;
    KnownWords::Values values = formsBetween(realm, lord, meant.lord);
    values.emplace("name", canWrite(realm, lord, meant.name) ? meant.name : std::string());
    for (const Fact& fact : facts)
        if (pattern.find("{" + std::string(fact.name) + "}") != pattern.npos) values.emplace(fact.name, fact.of(realm, lord));
    const bool isWhole = std::ranges::none_of(
        values, [&](const auto& value) { return value.second.empty() && pattern.find("{" + value.first + "}") != pattern.npos; });
    return isWhole ? withValues(pattern, values) : std::string();
}

/// The rows of which one answers that row. What lords tell a player of the same topic shares them.
std::span<const SmallTalk> answersTo(const SmallTalk& row) {
    const std::span rows(allSmallTalk());
    const auto isBeside = [&](const SmallTalk& each) {
        return each.by == row.by && (!row.by.empty() || (row.isForPlayer() && each.when == row.when));
    };
    const auto first = std::ranges::find_if_not(rows.begin() + (&row - rows.data()) + 1, rows.end(), isBeside);
    auto last = first;
    while (last != rows.end() && !last->by.empty() && last->by == first->by) ++last;
    return {first, last};
}

const SmallTalk* beginningOf(const SmallTalk* row) {
    while (!row->by.empty()) --row;
    return row;
}

/// Only a small castle begins so.
bool isForBeginners(const SmallTalk& row) { return row.when.find('-') != row.when.npos; }

/// Only who began has spoken so far.
bool isOpening(const SmallTalk& row) {
    return row.by.empty() ||
           std::ranges::all_of(std::span(beginningOf(&row) + 1, &row + 1), [](const auto& each) { return each.by == "a"; });
}

/// So it begins when somebody speaks of the enemy.
bool isQuarrel(const SmallTalk& row) { return beginningOf(&row)->en.find("{enemy}") != std::string::npos; }

Uid namedIn(const Realm& realm, const KnownWords& words) {
    const auto name = words.values.find("name");
    return name == words.values.end() ? 0 : lordNamed(realm, name->second).value_or(0);
}

/// A conversation up to its last line, whatever else was said meanwhile.
struct Conversation {
    std::map<std::string, Uid> voices;  // by their letters
    Uid named = 0;                      // whom it is about
    const SmallTalk* row = nullptr;     // the last; null: nobody has talked there
    Uid lord = 0, meant = 0;            // who said that, and whom he named
    int64_t line = 0;

    bool has(Uid each) const { return std::ranges::count(voices | std::views::values, each) > 0; }
    Uid beginner() const { return voices.contains("a") ? voices.at("a") : lord; }
};
/// That one which ends with this line; 0: with the newest.
Conversation conversationUpTo(const Realm& realm, int64_t talk, int64_t last) {
    Conversation past;
    for (const int64_t id : realm.read<Talk>(talk).lines | std::views::reverse) {
        if (!past.row && last && id != last) continue;
        const ChatLine& line = realm.read<ChatLine>(id);
        const auto words = isSimulated(line.speaker.uid) ? knownWords(line.words()) : std::nullopt;
        if (!words || words->row->isForPlayer() || (past.row && beginningOf(words->row) != beginningOf(past.row))) continue;
        const Uid named = namedIn(realm, *words);
        if (!past.row) past.row = words->row, past.lord = line.speaker.uid, past.meant = named, past.line = id;
        past.voices.try_emplace(words->row->by.empty() ? "a" : words->row->by, line.speaker.uid);
        if (!words->row->by.empty()) continue;
        past.named = named;
        break;
    }
    return past;
}

/// Who may say what comes next: whom the letter stands for already; whom the last words meant; else anybody else, mostly of the same
/// language, but no countryman, who'd use their own; and beginners are told by those who have come further.
std::vector<Uid> speakersOf(Realm& realm, const Conversation& past, const std::string& voice, std::vector<Uid> lords) {
    constexpr double acrossLanguages = 0.12, inAnger = 0.5;
    if (const auto known = past.voices.find(voice); known != past.voices.end()) return {known->second};
    if (voice == "named") return {past.meant};
    const std::string_view language = languageOf(realm, past.beginner());
    const bool isForeign = past.row->tongue.empty() && tongueOf(realm, past.beginner()) != language;
    const bool isOpenToAll = realm.dice().chance(isQuarrel(*past.row) ? inAnger : acrossLanguages);
    const int castle = isForBeginners(*beginningOf(past.row)) ? castleLevelOf(realm, past.beginner()) : 0;
    std::erase_if(lords, [&](Uid lord) {
        return lord == past.meant || past.has(lord) || castleLevelOf(realm, lord) < castle ||
               (isForeign && tongueOf(realm, lord) == tongueOf(realm, past.beginner())) ||
               (!isOpenToAll && languageOf(realm, lord) != language);
    });
    return lords;
}

/// One of the rows that were heard there longest ago.
const SmallTalk* pickFresh(Realm& realm, int64_t talk, std::vector<const SmallTalk*> rows) {
    if (rows.empty()) return nullptr;
    const size_t choice = rows.size() / 3 + 1;
    for (const ChatLine& line : newestIn(realm, talk))
        if (rows.size() > choice) std::erase_if(rows, [words = line.words()](const SmallTalk* row) { return row->reads(words); });
    return realm.dice().pick(rows);
}

bool isQuestion(const SmallTalk& row) { return row.en.find('?') != row.en.npos || row.ar.find("؟") != row.ar.npos; }

/// Nobody is asked what he has no answer to.
bool isAnswerable(const Realm& realm, const Conversation& past, const SmallTalk& row) {
    const auto answers = answersTo(row);
    const auto asked = answers.empty() ? past.voices.end() : past.voices.find(answers.front().by);
    return !isQuestion(row) || asked == past.voices.end() ||
           std::ranges::any_of(answers, [&](const SmallTalk& answer) { return suits(realm, answer, asked->second); });
}

/// Nobody has talked of something else since.
bool isNewest(const Realm& realm, int64_t talk, const Conversation& past) {
    const int64_t newest = realm.read<Talk>(talk).lines.back();
    return newest == past.line || realm.read<ChatLine>(newest).words().empty();
}

/// One of these rows, by whom it suits: first what only some can say. A joke that doesn't occur to him nobody makes in his place. Where it
/// isn't clear whom he answers, he begins with "@Kerem", or if he can't write that, lets it be.
std::optional<Remark> answerWith(Realm& realm, int64_t talk, const Conversation& past, std::span<const SmallTalk> answers,
                                 const std::vector<Uid>& lords, int64_t time) {
    const std::string& voice = answers.front().by;
    const Uid heard = voice == "a" ? past.lord : past.named && voice != "named" ? past.named : past.beginner();
    const Meant meant{cardOf(realm, heard).nickName, heard};
    const AllianceRecord* enemy = isQuarrel(answers.front()) ? enemyOf(realm, past.beginner()) : nullptr;
    const std::string name = isNewest(realm, talk, past) ? std::string() : firstNameOf(cardOf(realm, past.lord).nickName);
    const auto textOf = [&](const SmallTalk& row, Uid lord) {
        const auto language = languageFor(realm, lord, row);
        const bool isFoe = enemy && !past.has(lord) && findAlliance(realm, allianceIdOf(realm, lord)) == enemy;
        const std::string to = lord == past.lord ? std::string() : name;
        const bool fits = language && isFoe == (row.when.find("foe") != row.when.npos) && to.find(' ') == to.npos &&
                          canWrite(realm, lord, to) && isInHisDialect(realm, lord, row) &&
                          fitsThen(realm, row, lord, time, past.beginner());
        const std::string words = fits ? fill(realm, row.in(*language), lord, meant) : std::string();
        return to.empty() || words.empty() ? words : "@" + to + " " + words;
    };
    std::vector<Uid> speakers = speakersOf(realm, past, voice, lords);
    std::erase_if(speakers, [&](Uid lord) {
        return !isSimulated(lord) || std::ranges::all_of(answers, [&](const SmallTalk& row) { return textOf(row, lord).empty(); });
    });
    if (speakers.empty()) return {};
    const Uid speaker = whoSpeaksUp(realm, speakers);
    std::vector<const SmallTalk*> own, plain;
    for (const SmallTalk& row : answers)
        if (suits(realm, row, speaker) && isAnswerable(realm, past, row) && !textOf(row, speaker).empty())
            (row.when.empty() ? plain : own).push_back(&row);
    if (own.empty() && plain.empty()) return {};
    const SmallTalk& row = *realm.dice().pick(own.empty() ? plain : own);
    return Remark{speaker, textOf(row, speaker)};
}

/// "ok ty" from who had asked, or somebody's "true", "lol" to a joke and "wow" to a quarrel: few talks end with a good word. As it
/// seems to answer whatever stands above it, nobody says it late.
std::optional<Remark> lastWord(Realm& realm, int64_t talk, const Conversation& past, std::vector<Uid> lords) {
    if (!isNewest(realm, talk, past)) return {};
    const Uid beginner = past.beginner();
    const std::span said(beginningOf(past.row), past.row);
    const std::string_view mood = isQuarrel(*past.row) ? "rude" : mannerOf(*past.row);
    const bool hasAsked =
        mood != "dry" && std::ranges::any_of(said, [](const SmallTalk& row) { return isOpening(row) && isQuestion(row); });
    std::erase_if(lords, [&](Uid lord) { return past.has(lord) || languageOf(realm, lord) != languageOf(realm, beginner); });
    if (hasAsked ? past.lord == beginner : lords.empty()) return {};
    const Uid speaker = hasAsked ? beginner : whoSpeaksUp(realm, lords);
    std::vector<const SmallTalk*> words = smallTalk(hasAsked ? "wasAnswered" : "lastWord");
    const bool wasHelped = mood != "rude" && isForBeginners(said.front());
    std::erase_if(words, [&](const SmallTalk* row) { return hasAsked ? !wasHelped && isForBeginners(*row) : mannerOf(*row) != mood; });
    const SmallTalk* row = pickFresh(realm, talk, std::move(words));
    return row ? std::optional(Remark{speaker, row->in(languageOf(realm, speaker))}) : std::nullopt;
}
}  // namespace

std::optional<Remark> nextAnswer(Realm& realm, int64_t talk, const std::vector<Uid>& lords, int64_t time, int64_t line) {
    constexpr double endsPlainly = 0.15, isFunny = 0.45;
    const Conversation past = conversationUpTo(realm, talk, line);
    if (!past.row) return {};
    const SmallTalk& row = *past.row;
    const bool isOpen = (row.where == "kingdom" || row.where == "alliance") && !beginningOf(&row)->isDaily();
    if (isOpen && row.tongue.empty() && !isOpening(row) && !isQuestion(row) && !isQuarrel(row) &&
        realm.dice().chance(mannerOf(row) == "dry" ? isFunny : endsPlainly))
        return lastWord(realm, talk, past, lords);
    for (auto answers = answersTo(row); !answers.empty(); answers = answersTo(answers.back())) {
        const auto answer = answerWith(realm, talk, past, answers, lords, time);
        if (answer || answers.front().by != "named") return answer;
    }
    return {};
}

bool isUnanswered(const ChatLine& line) {
    const auto known = knownWords(line.words());
    return known && isOpening(*known->row) && !answersTo(*known->row).empty();
}

std::optional<int64_t> pauseAfter(Realm& realm, const Remark& remark) {
    constexpr double unheard = 0.27, driftsOff = 0.15, withoutLastWord = 0.5, later = 0.55, interrupted = 0.2;
    const auto known = knownWords(remark.text);
    const auto answers = known ? answersTo(*known->row) : std::span<const SmallTalk>();
    if (answers.empty()) return realm.roll(7, 50);
    const SmallTalk& row = *known->row;
    if (row.by.empty() && answers.front().by == "a") return realm.roll(3, 15);  // he hasn't finished

    const bool isFirst = isOpening(row);
    const bool isLast = answersTo(answers.back()).empty();
    if (isFirst && row.where == "kingdom" && !isQuarrel(row) && realm.dice().chance(unheard)) return {};
    if (!isFirst && !isQuestion(row) && realm.dice().chance(isLast ? withoutLastWord : driftsOff)) return {};
    if (realm.dice().chance(isFirst ? later : interrupted)) return realm.roll(span::minute, (isFirst ? 15 : 5) * span::minute);
    return realm.roll(7, 70);
}

/// Most talks come once in weeks. Some are such as everybody begins every day, or quarrels; and who speaks another language than most uses
/// it at times. On Fridays Arabs often speak of the day.
static void chooseKind(Realm& realm, std::vector<const SmallTalk*>& rows, bool isArab, bool hasDialect) {
    constexpr double ofTheDay = 0.3;
    const auto isOfFriday = [](const SmallTalk* row) { return row->when.find("friday") != row->when.npos; };
    if (isArab && std::ranges::any_of(rows, isOfFriday) && realm.dice().chance(ofTheDay))
        return void(std::erase_if(rows, std::not_fn(isOfFriday)));
    enum Kind { Rare, Daily, Own, Hostile };
    const auto kindOf = [](const SmallTalk* row) {
        return row->isDaily() ? Daily : !row->tongue.empty() ? Own : isQuarrel(*row) ? Hostile : Rare;
    };
    const double chance = realm.dice().fraction();
    const Kind chosen = chance < 0.15 ? Daily : chance < 0.4 || hasDialect ? Own : chance < 0.56 ? Hostile : Rare;
    const Kind kind = std::ranges::count(rows, chosen, kindOf) ? chosen : Rare;
    if (std::ranges::count(rows, kind, kindOf)) std::erase_if(rows, [&](const SmallTalk* row) { return kindOf(row) != kind; });
}

/// None that he has begun with before, if there is another; and one that nobody has, or else not for long.
static const SmallTalk* pickBeginning(Realm& realm, std::vector<const SmallTalk*> rows, Uid lord, int64_t time) {
    constexpr size_t mostLords = 8;
    auto& beginnings = realm.kingdom<Beginnings>().rows;
    const auto isHis = [&](const SmallTalk* row) { return std::ranges::count(beginnings[row->en].lords, lord) > 0; };
    const auto timeOf = [&](const SmallTalk* row) { return beginnings[row->en].time; };
    if (!std::ranges::all_of(rows, isHis)) std::erase_if(rows, isHis);
    const size_t unheard = size_t(std::ranges::count(rows, int64_t{0}, timeOf));
    std::ranges::stable_sort(rows, {}, timeOf);
    rows.resize(unheard ? unheard : rows.size() / 3 + 1);

    const SmallTalk* row = realm.dice().pick(rows);
    auto& [heard, lords] = beginnings[row->en];
    heard = time;
    lords.push_back(lord);
    if (lords.size() > mostLords) lords.erase(lords.begin());
    return row;
}

std::optional<Remark> beginTalk(Realm& realm, const Beginning& beginning) {
    const auto& [where, lord, name, given, rest] = beginning;
    const int64_t time = given ? given : realm.now();
    const Meant meant{name, name.empty() ? 0 : lordNamed(realm, name).value_or(0)};
    const auto textOf = [&](const SmallTalk* row) {
        const auto language = languageFor(realm, lord, *row);
        return language ? fill(realm, row->in(*language), lord, meant) : std::string();
    };
    const auto& beginnings = std::as_const(realm).kingdom<Beginnings>().rows;
    const auto wasHeard = [&](const SmallTalk* row) {
        const auto last = beginnings.find(row->en);
        const int64_t pause = row->isDaily() ? std::min(rest, 8 * span::day) : rest;
        return last != beginnings.end() && std::abs(time - last->second.time) < pause;
    };
    std::vector<const SmallTalk*> fitting = smallTalk(where);
    const auto isHis = [&](const SmallTalk* row) { return isInHisDialect(realm, lord, *row); };
    const bool hasDialect =
        std::ranges::any_of(fitting, [&](const SmallTalk* row) { return !row->tongue.empty() && row->own.empty() && isHis(row); });
    std::erase_if(fitting, [&](const SmallTalk* row) {
        return !row->by.empty() || wasHeard(row) || !fitsThen(realm, *row, lord, time) || !suits(realm, *row, lord) ||
               textOf(row).empty() || (hasDialect && !isHis(row));
    });
    chooseKind(realm, fitting, languageOf(realm, lord) == "ar", hasDialect);
    if (fitting.empty()) return {};
    return Remark{lord, textOf(pickBeginning(realm, std::move(fitting), lord, time))};
}

/// With what the player's words go on: what somebody has just told him there, unless it fits anything.
static const SmallTalk* lastTold(const Realm& realm, int64_t talk, bool isPrivate) {
    constexpr int64_t soon = 5 * span::minute;
    for (const ChatLine& line : newestIn(realm, talk)) {
        const int64_t age = realm.now() - line.date;
        if (!isPrivate && age > soon) break;
        const auto known = isSimulated(line.speaker.uid) ? knownWords(line.words()) : std::nullopt;
        const SmallTalk* row = known ? beginningOf(known->row) : nullptr;
        if (row && row->isGrave() && age > span::hour) break;
        if (row && (row->isForPlayer() ? !row->when.empty() : isPrivate)) return known->row;
    }
    return nullptr;
}

/// What the player has just written to all of his allies, unless he asks them something or speaks of himself, or to them as to friends.
static bool isAnnouncement(const Realm& realm, int64_t talk, std::string_view words) {
    static constexpr std::string_view amongFriends[] = {"sorrow",  "sick",   "sickFamily",      "birthday",
                                                        "holiday", "thanks", "congratulations", "farewell"};
    const auto lines = newestIn(realm, talk);
    const auto last = std::ranges::find_if(lines, [&](const ChatLine& line) { return line.speaker.uid == realm.uid(); });
    if (last == lines.end() || (*last).content["isSendToAll"].isNothing()) return false;
    const std::vector<std::string> topics = topicsOf(words);
    return words.find('?') == words.npos && words.find("؟") == words.npos &&
           (topics.empty() || !std::ranges::count(amongFriends, topics.front()));
}

/// The places of his answers, those that suit him best first: what goes on with the last, and the table's. Nobody jokes with who despairs.
static std::vector<std::vector<const SmallTalk*>> answersOf(const Realm& realm, int64_t talk, Uid lord, const std::string& words,
                                                            bool isPrivate) {
    const bool isForAll = isAnnouncement(realm, talk, words);
    const SmallTalk* last = isForAll ? nullptr : lastTold(realm, talk, isPrivate);
    std::vector<std::vector<const SmallTalk*>> places(1);
    const bool isGrave = isDespair(words) || (last && last->isGrave());
    const bool isFoe = last && last->where.starts_with("foe"), isFriend = !isFoe && !isGrave && !isForAll;
    if (last && (isGrave || !hasOwnSubject(words, isQuestion(*last))))
        for (const SmallTalk& row : answersTo(*beginningOf(last)))
            if (row.by == "a") places.front().push_back(&row);
    for (const auto& [where, isHis] : {std::pair(SmallTalk::grave, isGrave),
                                       {"foeAnswer", isFoe && !isGrave},
                                       {"answerToAll", isForAll && !isGrave},
                                       {"answer", isPrivate && isFriend},
                                       {"allyReply", isFriend && areAllies(realm, lord, realm.uid())},
                                       {"reply", isFriend}})
        if (isHis) std::erase_if(places.emplace_back(smallTalk(where)), [](const SmallTalk* row) { return !row->by.empty(); });
    return places;
}

std::optional<Remark> replyTo(Realm& realm, int64_t talk, Uid lord, const std::string& words, bool isPrivate) {
    constexpr int latest = 12;  // lines
    const Meant player{cardOf(realm, realm.uid()).nickName, realm.uid()};
    const auto textOf = [&](const SmallTalk* row) { return fill(realm, row->in(languageOfWords(words)), lord, player); };
    const auto wasSaid = [&](const SmallTalk* row) {  // not long ago
        return std::ranges::any_of(newestIn(realm, talk) | std::views::take(latest),
                                   [&](const ChatLine& line) { return row->reads(line.words()); });
    };
    const auto isHis = [&](const SmallTalk* row) { return isInHisDialect(realm, lord, *row); };
    const auto isEcho = [&](const SmallTalk* row) {  // the last letter of another says the same
        return isPrivate && std::ranges::any_of(partnersOf(realm, realm.uid()), [&](Uid partner) {
                   const auto newest = newestIn(realm, talkBetween(partner, realm.uid())) | std::views::take(1);
                   return std::ranges::any_of(newest, [&](const ChatLine& line) { return row->reads(line.words()); });
               });
    };
    const auto places = answersOf(realm, talk, lord, words, isPrivate);
    std::vector<std::string> topics = topicsOf(words);
    topics.emplace_back();  // none
    for (const std::string& topic : topics)
        for (std::vector<const SmallTalk*> rows : places) {
            std::erase_if(rows, [&](const SmallTalk* row) {
                const bool staysRight = !topic.empty() && row->by.empty();  // when somebody asks again
                return !row->isOn(topic) || textOf(row).empty() || (!staysRight && wasSaid(row));
            });
            if (std::ranges::any_of(rows, isHis)) std::erase_if(rows, std::not_fn(isHis));
            if (!std::ranges::all_of(rows, isEcho)) std::erase_if(rows, isEcho);
            const SmallTalk* row = pickFresh(realm, talk, std::move(rows));
            if (!row) continue;
            engine::log(engine::LogLevel::Info, "chat",
                        fmt::format("\"{}\" is \"{}\" in heardWords.csv, answered in smallTalk.csv by {},{},{}: \"{}\"", words, topic,
                                    row->where, row->by, row->when, row->en));
            return Remark{lord, textOf(row)};
        }
    return {};
}
