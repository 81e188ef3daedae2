#include "state/chat/rules/handwriting.h"

#include "engine/text/unicode.h"
#include "state/kingdom/lords.h"

namespace {
struct WritingHabit {
    std::string language;
    int lords = 100;                 // of a hundred; who has a rare habit has the common ones, too
    std::vector<std::string> names;  // only who is called so
    /// What he writes instead. A blank at an end of `from` stands for the end of a word.
    std::u32string from, to;
    bool beginsWord = false, endsWord = false;

    void read(const engine::Cells& cells) {
        std::string text, instead;
        cells("language", language), cells("lords", lords), cells("names", names), cells("from", text), cells("to", instead);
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

void write(std::u32string& text, const WritingHabit& habit) {
    for (size_t at = text.find(habit.from); at != text.npos; at = text.find(habit.from, at)) {
        const size_t end = at + habit.from.size();
        const bool isPart =
            (habit.beginsWord && at > 0 && isLetter(text[at - 1])) || (habit.endsWord && end < text.size() && isLetter(text[end]));
        const bool leavesGap = habit.to.empty() && habit.endsWord && text.substr(end, 1) == U" ";
        if (!isPart) text.replace(at, habit.from.size() + leavesGap, habit.to);
        at += isPart ? 1 : habit.to.size();
    }
}

std::string firstNameOf(const std::string& name) {
    constexpr size_t shortest = 3;
    const std::string first = name.substr(0, name.find(' '));
    return engine::toUtf32(first).size() < shortest ? name : first;
}

/// "Hi" and "I'm", but no tag, sign or coordinate.
bool beginsWithCapital(const std::u32string& text) {
    return text.size() > 1 && U'A' <= text[0] && text[0] <= U'Z' &&
           (text[1] == U' ' || text[1] == U'\'' || (U'a' <= text[1] && text[1] <= U'z'));
}
}  // namespace

std::string writtenBy(const Realm& realm, Uid lord, KnownWords words) {
    constexpr int64_t withoutCapitals = 45;  // of a hundred
    const std::string own = cardOf(realm, lord).nickName;
    const int64_t care = Dice(realm.seed(), "handwriting", lord).roll(0, 99);
    if (const auto name = words.values.find("name"); name != words.values.end()) name->second = firstNameOf(name->second);
    std::u32string text = engine::toUtf32(words.in(words.language));
    if (care < withoutCapitals && beginsWithCapital(text)) text[0] += U'a' - U'A';
    const auto isHis = [&](const std::string& part) { return own.find(part) != own.npos; };
    for (const WritingHabit& habit : habits.rows())
        if (habit.language == words.language && care < habit.lords && (habit.names.empty() || std::ranges::any_of(habit.names, isHis)))
            write(text, habit);
    return engine::toUtf8(text);
}
