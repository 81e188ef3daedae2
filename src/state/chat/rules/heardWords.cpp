#include "state/chat/rules/heardWords.h"

#include <ranges>
#include <set>

#include "base/text/folding.h"
#include "base/text/textRules.h"
#include "engine/store/table.h"
#include "engine/text/unicode.h"
#include "state/chat/rules/smallTalk.h"
#include "state/items/backpackltCtrl.h"

namespace {
std::string simplified(std::string_view words);

struct ItemName {
    std::string ar, en;
    COLUMNS(ar, en)
};
const engine::Table<ItemName> itemNames("../texts/item_name");

/// One or several "Wax Letters", and a "Peace Shield" however long it lasts. A single word may mean something else.
void addGoods(std::vector<std::string>& words) {
    for (const ItemId id : backpackltCtrl::allItems())
        if (const ItemName* row = itemNames.find("item_name_" + std::to_string(id)))
            for (const std::string& each : {row->ar, row->en}) {
                const std::string name = each.substr(0, std::min(each.find_first_of(":+0123456789"), each.find(" ×")));
                if (name.find(' ') < name.find_last_not_of(' ')) words.insert(words.end(), {name, name + "s", "ب" + name});
            }
}

/// Something that somebody may mean.
struct HeardWords {
    std::string topic;
    std::vector<std::string> words;
    /// Empty: one of the words is enough. "first": then nothing else counts. "alone": nothing else stands in their line, but for what is
    /// "aside".
    /// "weak", then "question", then "last": it counts when nothing else does, as courtesies do. "never": other rows name it, each as
    /// the topic of which a word must be there, too; or its words are only no slips of others. Of several rows with one topic, they name
    /// the first.
    std::string with;
    void read(const engine::Cells& cells) {
        cells(NAMED(topic, words, with));
        if (topic == "item") addGoods(words);
        std::ranges::transform(words, words.begin(), simplified);
    }
    /// Of the longest that was said: its words, and how early it stands.
    std::pair<size_t, size_t> placeIn(std::string_view said) const {
        std::pair<size_t, size_t> longest;
        for (const std::string& each : words)
            if (const size_t at = said.find(each); at != said.npos)
                longest = std::max(longest, {size_t(std::ranges::count(each, ' ')), said.size() - at});
        return longest;
    }
};
const engine::Table<HeardWords> heardWords("heardWords");

/// What gives way to a subject, and to whatever follows here.
constexpr std::string_view withoutSubject[] = {"last", "alone", "question", "weak"};

/// What players write for a word: "u", and each dialect's own "what".
struct ShortForm {
    std::string full;
    COLUMNS(full)
};
const engine::Table<ShortForm> shortForms("shortForms");

/// Without "and", the article, and the letter with which many begin "he does"; and written out.
std::string plainWord(std::string_view word) {
    constexpr size_t shortest = 6, longer = 10, longest = 12;  // three letters, five and six
    if (word.starts_with("و") && !word.starts_with("وال") && word.size() >= longest) word.remove_prefix(2);
    if (word.size() >= longer && (word.starts_with("بي") || word.starts_with("بت") || word.starts_with("بن"))) word.remove_prefix(2);
    for (const std::string_view article : {"وال", "بال", "هال", "عال", "ال", "لل"})
        if (word.starts_with(article) && word.size() >= article.size() + shortest) word.remove_prefix(article.size());
    if (word.find_first_not_of("0123456789") == word.npos) return "0";  // any number
    const ShortForm* form = shortForms.find(word);
    return form ? form->full : std::string(word);
}

/// As people write the same in haste, each word between spaces: "Heyyy, how are U?" is " hey how are you ? ".
std::string simplified(std::string_view words) {
    constexpr size_t drawnOut = 3;                          // times that a letter stands
    constexpr char32_t firstLetter = 0xC0, signs = 0x2000;  // beyond those of ASCII
    const std::u32string letters = engine::toUtf32(foldedText(words));
    std::u32string plain;
    for (size_t i = 0, next = 0; i < letters.size(); i = next) {
        const char32_t letter = letters[i];
        next = std::min(letters.find_first_not_of(letter, i), letters.size());
        if (letter == U'\'' || letter == U'’') continue;
        if (letter == U'?' || letter == U'؟') plain += U" ? ";
        else if (letter == U'*' && next - i >= drawnOut) plain += U" * ";  // a shielded word
        else if (letter >= signs) plain += {U' ', letter, U' '};
        else if (letter == U'،' || letter == U'؛' || (letter < firstLetter && !std::isalnum(int(letter)))) plain += U' ';
        else plain.append(next - i < drawnOut ? next - i : 1, letter);
    }
    const std::string spaced = engine::toUtf8(plain);
    std::string simple = " ";
    for (const std::string_view word : serviceFunctions::split(spaced, " "))
        if (!word.empty()) simple += plainWord(word) + " ";
    return simple;
}

/// Behind its beginning he has typed two letters in each other's place, or before its last one too many, too few or another.
bool isSlipFor(std::string_view said, std::string_view word) {
    constexpr size_t longEnough = 5;  // so that it hardly means something else
    const std::u32string typed = engine::toUtf32(said), meant = engine::toUtf32(word);
    const auto same = [](auto one, auto other) { return size_t(std::ranges::mismatch(one, other).in1 - one.begin()); };
    const auto [shorter, longer] = std::minmax({typed.size(), meant.size()});
    const size_t front = same(typed, meant), back = same(typed | std::views::reverse, meant | std::views::reverse);
    const size_t wrong = longer - std::min(front + back, shorter);
    return meant.size() >= longEnough && ((wrong == 1 && back > 0) || (wrong == 2 && std::ranges::is_permutation(typed, meant)));
}

/// All that lords say themselves: no slips.
const std::set<std::string, std::less<>>& vocabulary() {
    static std::set<std::string, std::less<>> words;
    static int read = -1;
    if (const int now = engine::tableGeneration(); std::exchange(read, now) == now) return words;
    words.clear();
    for (const SmallTalk& row : allSmallTalk())
        for (const std::string& said : {simplified(row.ar), simplified(row.en)})
            for (const std::string_view word : serviceFunctions::split(said, " ")) words.emplace(word);
    return words;
}

/// A word that stands in no row, and that nobody says, gives way to one that it resembles.
std::string withoutSlip(std::string_view word) {
    const std::string beginning = " " + std::string(word.substr(0, 2));
    std::string_view meant = word;
    for (const HeardWords& row : heardWords.rows())
        for (const std::string_view words : row.words)
            for (size_t at = words.find(beginning); at != words.npos; at = words.find(beginning, at + 1)) {
                const std::string_view each = words.substr(at + 1, words.find(' ', at + 1) - at - 1);
                if (each == word) return std::string(word);
                if (isSlipFor(word, each)) meant = each;
            }
    return std::string(meant == word || vocabulary().contains(word) ? word : meant);
}

/// Each as it was meant.
std::string withoutSlips(std::string_view typed) {
    std::string said = " ";
    for (const std::string_view word : serviceFunctions::split(typed, " "))
        if (!word.empty()) said += withoutSlip(word) + " ";
    return said;
}

std::string withoutAsides(std::string said) {
    for (const std::string& aside : heardWords.at("aside").words)
        for (size_t place = said.find(aside); place != said.npos; place = said.find(aside)) said.replace(place, aside.size(), " ");
    return said;
}
}  // namespace

/// By how many of his words speak of them, and how early.
using HeardTopics = std::multimap<std::pair<size_t, size_t>, std::string, std::greater<>>;
static HeardTopics heardIn(std::string_view words) {
    const std::string said = withoutSlips(simplified(words));
    std::vector<std::string> lines;  // each also without asides
    for (const std::string_view line : serviceFunctions::split(words, "\n")) {
        lines.push_back(withoutSlips(simplified(line)));
        lines.push_back(withoutAsides(lines.back()));
    }
    HeardTopics topics;
    for (const HeardWords& row : heardWords.rows()) {
        if (row.with == "never") continue;
        const auto [length, early] = row.placeIn(said);
        const bool needsMore = heardWords.find(row.with);
        const size_t place = size_t(std::ranges::find(withoutSubject, row.with) - std::begin(withoutSubject));
        const std::pair weight(place < std::size(withoutSubject) ? place : std::size(withoutSubject) + 2 * length + needsMore, early);
        const bool isLine = !needsMore && std::ranges::find_first_of(lines, row.words) != lines.end();
        if ((isLine && lines.size() == 2) || (length && row.with == "first")) return {{weight, row.topic}};
        if (isLine || (length && row.with != "alone" && (!needsMore || heardWords.at(row.with).placeIn(said).first)))
            topics.emplace(weight, row.topic);
    }
    return topics;
}

std::vector<std::string> topicsOf(std::string_view words) {
    const auto topics = heardIn(words);
    const auto likeliest = topics | std::views::values;
    return {likeliest.begin(), likeliest.end()};
}

std::string subjectOf(std::string_view words) {
    const auto topics = heardIn(words);
    return topics.empty() || topics.begin()->first.first < std::size(withoutSubject) ? std::string() : topics.begin()->second;
}

bool isDespair(std::string_view words) { return heardWords.at("despair").placeIn(withoutSlips(simplified(words))).first > 0; }

bool hasOwnSubject(std::string_view words, bool wasAsked) {
    const std::string said = withoutSlips(simplified(words));
    const auto isCommon = [](std::string_view word) {  // in rows that are about nothing: questions, courtesies
        return word.empty() || std::ranges::any_of(heardWords.rows(), [&](const HeardWords& row) {
                   const bool isAboutNothing = !row.with.empty() && !heardWords.find(row.with);
                   return isAboutNothing && std::ranges::count(row.words, " " + std::string(word) + " ");
               });
    };
    const auto has = [&](std::string_view topic) { return heardWords.at(topic).placeIn(said).first > 0; };
    return (has("asks") || (!wasAsked && !has("refers"))) && !std::ranges::all_of(serviceFunctions::split(said, " "), isCommon);
}

bool isCalled(std::string_view words, const std::string& name) {
    const std::string called = simplified(name);
    const auto isIn = [&](const std::string& said) { return said.find(called) != said.npos; };
    return isIn(simplified(words)) &&
           std::ranges::none_of(heardWords.rows(), [&](const HeardWords& row) { return std::ranges::any_of(row.words, isIn); });
}

bool callsSomebody(std::string_view words) {
    for (size_t at = words.find('@'); at != words.npos; at = words.find('@', at + 1)) {
        const std::string_view name = words.substr(at + 1, words.find_first_of(" \n", at) - at - 1);
        if (!std::ranges::count(heardWords.at("aside").words, simplified(name))) return true;
    }
    return false;
}

std::string_view languageOfWords(std::string_view words) {
    const std::u32string letters = engine::toUtf32(words);
    const auto arabic = std::ranges::count_if(letters, serviceFunctions::isArAlphabet);
    const auto latin = std::ranges::count_if(letters, serviceFunctions::isEnAlphabet);
    if (arabic == latin) return languageOfPlayer();
    return arabic > latin ? "ar" : "en";
}
