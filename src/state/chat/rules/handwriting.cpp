#include "state/chat/rules/handwriting.h"

#include "engine/text/unicode.h"
#include "state/kingdom/lords.h"

namespace {
struct WritingHabit {
    std::string language;
    int lords = 100;                 // of a hundred; who has a rare habit has the common ones, too
    std::vector<std::string> names;  // only who is called so
    int often = 100;                 // of a hundred places where it would fit
    /// What he writes instead. A blank at an end of `from` stands for the end of a word.
    std::u32string from, to;
    bool beginsWord = false, endsWord = false;

    void read(const engine::Cells& cells) {
        std::string text, instead;
        cells(NAMED(language, lords, names, often)), cells("from", text), cells("to", instead);
        beginsWord = text.starts_with(' '), endsWord = text.ends_with(' ');
        from = engine::toUtf32(text.substr(beginsWord, text.size() - beginsWord - endsWord));
        to = engine::toUtf32(instead);
    }
};
const engine::Table<WritingHabit> habits("handwriting");

bool isLetter(char32_t letter) {
    constexpr char32_t firstArabic = 0x620, lastArabic = 0x65f;
    return letter < 0x80 ? std::isalnum(int(letter)) || letter == U'\'' : firstArabic <= letter && letter <= lastArabic;
}

void write(std::u32string& text, const WritingHabit& habit, Dice& dice) {
    for (size_t at = text.find(habit.from); at != text.npos; at = text.find(habit.from, at)) {
        const size_t end = at + habit.from.size();
        const bool isPart =
            (habit.beginsWord && at > 0 && isLetter(text[at - 1])) || (habit.endsWord && end < text.size() && isLetter(text[end]));
        const bool leavesGap = habit.to.empty() && habit.endsWord && text.substr(end, 1) == U" ";
        const bool stays = isPart || dice.roll(1, 100) > habit.often;
        if (!stays) text.replace(at, habit.from.size() + leavesGap, habit.to);
        at += stays ? 1 : habit.to.size();
    }
}

/// Who begins small goes on so after each full stop; the phones of others begin large. "I" is a habit of its own; tags, signs and
/// coordinates stay.
void writeSmall(std::u32string& text) {
    const auto isOneOf = [](char32_t letter, std::u32string_view letters) { return letters.find(letter) != letters.npos; };
    bool begins = true;
    for (size_t at = 0; at + 1 < text.size(); ++at) {
        const char32_t next = text[at + 1];
        const bool isWord = (U'a' <= next && next <= U'z') || (text[at] != U'I' && isOneOf(next, U" '"));
        if (begins && isWord && U'A' <= text[at] && text[at] <= U'Z') text[at] += U'a' - U'A';
        if (text[at] != U' ') begins = isOneOf(text[at], U".?!");
    }
}
}  // namespace

/// Without the number, too, that the realm gives a newcomer.
std::string firstNameOf(const std::string& name) {
    constexpr size_t shortest = 3;
    constexpr std::string_view noNames[] = {"Old", "Little", "Golden", "Caravan", "Dawn", "Dune", "Silk", "Tower", "الأمير", "تاج"};
    std::string first = name.substr(0, name.find(' '));
    first.erase(first.find_last_not_of("0123456789") + 1);
    return engine::toUtf32(first).size() < shortest || std::ranges::count(noNames, first) ? name : first;
}

/// The player before he chose a name: "Lord1000".
static bool isGivenName(const std::string& name) {
    constexpr std::string_view given = "Lord";
    return name.starts_with(given) && name.size() > given.size() && name.find_first_not_of("0123456789", given.size()) == name.npos;
}
/// "Nice one {name}!", said to somebody whose name says nothing.
static std::string withoutName(std::string pattern) {
    for (const std::string_view call : {" يا {name}", "يا {name} ", "{name}, ", "{name}، ", "، {name}", ", {name}", " {name}", "{name} "})
        if (const size_t at = pattern.find(call); at != pattern.npos) return pattern.erase(at, call.size());
    return pattern;
}

std::string writtenBy(const Realm& realm, Uid lord, KnownWords words) {
    constexpr int64_t withoutCapitals = 50;  // of a hundred
    if (words.row->isGrave()) return words.in(words.language);
    const std::string own = cardOf(realm, lord).nickName;
    const int64_t care = Dice(realm.seed(), "handwriting", lord).roll(0, 99);
    SmallTalk unnamed = *words.row;
    if (const auto name = words.values.find("name"); name != words.values.end()) {
        if (!isGivenName(name->second)) name->second = firstNameOf(name->second);
        else if (unnamed.where != "welcome") {
            for (std::string* pattern : {&unnamed.ar, &unnamed.en, &unnamed.own}) *pattern = withoutName(*pattern);
            words.row = &unnamed;
        }
    }
    const std::string to = std::exchange(words.to, {});
    std::u32string text = engine::toUtf32(words.in(words.language));
    const bool beginsSmall = !text.empty() && U'a' <= text[0] && text[0] <= U'z';
    if (care < withoutCapitals) writeSmall(text);
    else if (beginsSmall && words.language == "en") text[0] -= U'a' - U'A';
    Dice dice(realm.seed(), words.in(words.language), lord);  // he writes the same thing the same way
    const auto isHis = [&](const std::string& part) { return own.find(part) != own.npos; };
    for (const WritingHabit& habit : habits.rows())
        if ((habit.language.empty() || habit.language == words.language) && care < habit.lords &&
            (habit.names.empty() || std::ranges::any_of(habit.names, isHis)))
            write(text, habit, dice);
    return to + engine::toUtf8(text);
}
