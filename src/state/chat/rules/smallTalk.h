#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/store/columns.h"
#include "engine/store/table.h"
#include "state/realm/realm.h"

/// What simulated lords say, in both languages: res/tables/smallTalk.csv. Rows that answer each other stand below each other.
struct SmallTalk {
    /// The talk, letter or occasion for which it is: `grep -r '"WHERE"' src/state` finds who asks for it.
    std::string where;
    /// Who answers the row above: "a" who began, "b" the first who answered him, and so on. "named": whom that row means by {name}, unless
    /// it is the player. Of several rows with the same letter one is said. Empty: it begins a conversation.
    std::string by;
    /// Only then it fits: conditions of conversations.cpp and the castle that he needs ("morning 16") or hasn't reached yet ("-30"), or in
    /// an answer to a player his topic, one of these by heardWords.csv. What begins with "often" is said every few days, all else is new
    /// for weeks. "dry", "warm" and "rude" are said only by who always talks so.
    std::string when;
    /// {name} is whom he means: whom the beginning was about, else who began, or whom that one answers. The other braces are facts of
    /// conversations.cpp. In Arabic "شوف{ي}" and "{اخوي|اختي}" have a second form for a woman whom he means, and with a star, "تعبان{*ة}",
    /// for one who speaks herself.
    std::string ar, en;
    /// Only who speaks this language ("tr") says it, in these words; the others translate them. A dialect (dialects.csv) stands in `ar`.
    std::string tongue, own;
    COLUMNS(where, by, when, ar, en, tongue, own)
    /// Who reads another language than these reads English, as on all screens.
    const std::string& in(std::string_view language) const { return language == "ar" ? ar : language == tongue ? own : en; }
    static constexpr std::string_view daily = "often";
    bool isDaily() const { return when.starts_with(daily); }
    /// To a player who despairs: said plainly, and without a joke before or after it.
    static constexpr std::string_view grave = "care";
    bool isGrave() const { return where == grave; }
    /// Said to a player, in answer to his words.
    bool isForPlayer() const {
        return where == "answer" || where == "answerToAll" || where == "allyReply" || where == "reply" || isGrave();
    }
    /// It answers a player who speaks of that; without a topic, one who says whatever else.
    bool isOn(std::string_view topic) const { return (" " + when + " ").find(" " + std::string(topic) + " ") != when.npos; }
    /// These are its words, in any language.
    bool reads(std::string_view words) const;
};
/// All rows, and those for that place; in the order of the table.
const std::vector<SmallTalk>& allSmallTalk();
std::vector<const SmallTalk*> smallTalk(std::string_view where);
const SmallTalk& pickTalk(Realm& realm, std::string_view where);
/// What he speaks at home: "tr".
std::string_view tongueOf(const Realm& realm, Uid lord);
/// "ar" or "en", as that lord writes.
std::string_view languageOf(const Realm& realm, Uid lord);
/// In which of these the player reads them.
std::string_view languageOfPlayer();
/// In which language he says it; none when he can't.
std::optional<std::string_view> languageFor(const Realm& realm, Uid lord, const SmallTalk& row);
/// Who has an Arabic dialect says its rows, and of the others those that any Arab would put so; where it has none, he speaks as most do.
bool isInHisDialect(const Realm& realm, Uid lord, const SmallTalk& row);
/// Those of the lords, or where nobody does, all.
std::vector<Uid> whoSpeak(const Realm& realm, const std::vector<Uid>& lords, std::string_view language);

/// Words that a simulated lord said.
struct KnownWords {
    using Values = std::map<std::string, std::string, std::less<>>;
    const SmallTalk* row = nullptr;
    std::string language;
    Values values;   // for its braces
    std::string to;  // "@Kerem ": whom he answers when others have spoken since
    std::string in(std::string_view language) const;
};
std::string withValues(std::string_view pattern, const KnownWords::Values& values);
/// For the braces that differ between men and women. Nobody is meant: 0.
KnownWords::Values formsBetween(const Realm& realm, Uid speaker, Uid meant);
std::optional<KnownWords> knownWords(std::string_view words);
