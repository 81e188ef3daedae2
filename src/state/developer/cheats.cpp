/*
 * Keeps the register of cheats and cuts typed lines into arguments. Each Cheat enrols itself when
 * it is constructed and is found by name afterwards. CheatWords holds what is left of a line:
 * every take() removes what it reads, so the order of calls is the order of the arguments.
 */
#include "state/developer/cheats.h"

#include <fmt/format.h>

#include <charconv>
#include <map>

#include "base/lists.h"
#include "engine/dev/log.h"

namespace {
constexpr std::string_view separators = " \t,";

// The map is made at the first call. Cheats are static objects of several source files, whose
// order of construction isn't fixed, so a plain global map might not exist yet when the first one
// enrols.
std::map<std::string_view, const Cheat*>& cheats() {
    static std::map<std::string_view, const Cheat*> cheats;
    return cheats;
}

// Where there is nothing but separators the search gives npos; the minimum turns it into the
// text's end, as substr() would throw beyond it.
std::string_view withoutSeparators(std::string_view text) { return text.substr(std::min(text.find_first_not_of(separators), text.size())); }

template <class Number>
bool readNumber(std::string_view word, Number& number) {
    // The number has to fill the word: "12" fits, while "12x", "+12" and an empty word don't.
    const auto [end, fault] = std::from_chars(word.data(), word.data() + word.size(), number);
    return fault == std::errc() && end == word.data() + word.size();
}
}  // namespace

bool CheatWords::atEnd() const { return withoutSeparators(left_).empty(); }

std::string_view CheatWords::next() {
    left_ = withoutSeparators(left_);
    const std::string_view word = left_.substr(0, left_.find_first_of(separators));
    left_.remove_prefix(word.size());
    return word;
}

bool CheatWords::take(int64_t& number) { return readNumber(next(), number) && -Cheat::greatest <= number && number <= Cheat::greatest; }
bool CheatWords::take(int& number) {
    constexpr int greatest = 1'000'000'000;  // leaves room to add to it, as to a tile
    return readNumber(next(), number) && -greatest <= number && number <= greatest;
}

bool CheatWords::take(std::string& word) {
    word = next();
    return !word.empty();
}

bool CheatWords::take(Rest& rest) {
    // Leaves the line empty, so that atEnd() holds after it.
    rest.text = withoutSeparators(std::exchange(left_, {}));
    return !rest.text.empty();
}

void Cheat::enrol() const {
    // The first of two cheats with one name stays; the second is logged and can't be found.
    if (!cheats().emplace(name_, this).second) engine::log(engine::LogLevel::Error, "cheats", fmt::format("two are called {}", name_));
}

const Cheat* Cheat::named(std::string_view name) { return valueIn(cheats(), name); }

std::vector<const Cheat*> Cheat::all() {
    std::vector<const Cheat*> all;
    for (const auto& [name, cheat] : cheats()) all.push_back(cheat);
    return all;
}

std::string Cheat::helpLine() const { return fmt::format("{}{}{}: {}", name_, arguments_.empty() ? "" : " ", arguments_, help_); }
