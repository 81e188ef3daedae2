#include "state/chat/rules/handwriting.h"

#include "engine/text/unicode.h"
#include "state/kingdom/lords.h"

namespace {
struct WritingHabit {
    std::string language;
    int lords = 100;                 // of a hundred; who has a rare habit has the common ones, too
    std::vector<std::string> names;  // only who is called so
    int often = 100;                 // of a hundred places where it would fit
    /// What he writes instead. A blank at an end of `from` stands for the end of a word; an empty one, for the end of what he says.
    std::u32string from, to;
    bool beginsWord = false, endsWord = false;

    void read(const engine::Cells& cells) {
        std::string text, instead;
        cells("language", language), cells("lords", lords), cells("names", names), cells("often", often), cells("from", text),
            cells("to", instead);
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
    const auto forgets = [&] { return dice.roll(1, 100) > habit.often; };
    if (habit.from.empty()) {
        constexpr size_t shortest = 15;
        if (text.size() > shortest && isLetter(text.back()) && !forgets()) text += habit.to;
        return;
    }
    for (size_t at = text.find(habit.from); at != text.npos; at = text.find(habit.from, at)) {
        const size_t end = at + habit.from.size();
        const bool isPart =
            (habit.beginsWord && at > 0 && isLetter(text[at - 1])) || (habit.endsWord && end < text.size() && isLetter(text[end]));
        const bool leavesGap = habit.to.empty() && habit.endsWord && text.substr(end, 1) == U" ";
        const bool stays = isPart || forgets();
        if (!stays) text.replace(at, habit.from.size() + leavesGap, habit.to);
        at += stays ? 1 : habit.to.size();
    }
}

/// A thumb that was too fast: two letters within a word change places.
void slip(std::u32string& text, Dice& dice) {
    const size_t at = size_t(dice.roll(1, std::ssize(text)));
    const auto isSmall = [](char32_t letter) { return isLetter(letter) && letter > U'Z'; };
    if (at + 2 < text.size() && std::ranges::all_of(text.substr(at - 1, 4), isSmall)) std::swap(text[at], text[at + 1]);
}

/// Without the number, too, that the realm gives a newcomer. "Old Yusuf" stays as he is.
std::string firstNameOf(const std::string& name) {
    constexpr size_t shortest = 3;
    constexpr std::string_view noNames[] = {"Old", "Little", "Golden", "Caravan", "Dawn", "Dune", "Silk", "Tower", "الأمير", "تاج"};
    std::string first = name.substr(0, name.find(' '));
    first.erase(first.find_last_not_of("0123456789") + 1);
    return engine::toUtf32(first).size() < shortest || std::ranges::count(noNames, first) ? name : first;
}

/// "Hi" and "I'm", but no tag, sign or coordinate.
bool beginsWithCapital(const std::u32string& text) {
    return text.size() > 1 && U'A' <= text[0] && text[0] <= U'Z' &&
           (text[1] == U' ' || text[1] == U'\'' || (U'a' <= text[1] && text[1] <= U'z'));
}
}  // namespace

std::string writtenBy(const Realm& realm, Uid lord, KnownWords words) {
    constexpr int64_t withoutCapitals = 45, slips = 4;  // of a hundred
    const std::string own = cardOf(realm, lord).nickName;
    const int64_t care = Dice(realm.seed(), "handwriting", lord).roll(0, 99);
    if (const auto name = words.values.find("name"); name != words.values.end()) name->second = firstNameOf(name->second);
    std::u32string text = engine::toUtf32(words.in(words.language));
    if (care < withoutCapitals && beginsWithCapital(text)) text[0] += U'a' - U'A';
    Dice dice(realm.seed(), words.in(words.language), lord);  // he writes the same thing the same way
    const auto isHis = [&](const std::string& part) { return own.find(part) != own.npos; };
    for (const WritingHabit& habit : habits.rows())
        if ((habit.language.empty() || habit.language == words.language) && care < habit.lords &&
            (habit.names.empty() || std::ranges::any_of(habit.names, isHis)))
            write(text, habit, dice);
    if (dice.roll(1, 100) <= slips) slip(text, dice);
    return engine::toUtf8(text);
}
