#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "base/constants/errDef.h"
#include "state/realm/realm.h"

/// What was typed after a cheat's name: words parted by spaces or commas. Each `take` reads the next; false when it doesn't fit.
class CheatWords {
public:
    /// All that is left of the line, as it was typed.
    struct Rest {
        std::string text;
    };
    explicit CheatWords(std::string_view line) : left_(line) {}
    bool atEnd() const;
    bool take(int64_t& number);
    bool take(int& number);
    bool take(std::string& word);
    bool take(Rest& rest);
    template <class T>
    bool take(std::optional<T>& given) {
        return atEnd() || take(given.emplace());
    }
    template <class T>
    bool take(std::vector<T>& all) {
        while (!atEnd())
            if (!take(all.emplace_back())) return false;
        return true;
    }

private:
    std::string_view next();
    std::string_view left_;
};

/// A developer's short cut, written beside the rules that it bends and run as a request of the player:
///
///     const Cheat vip("vip", "LEVEL [SECONDS]", "sets the VIP level, active for so long",
///                     [](Realm& realm, int level, std::optional<int64_t> seconds) -> ErrCode {
///                         if (level < 0) return Cheat::misused;
///                         ...
///                     });
///
/// The function's parameters say what it takes (those of CheatWords); anything else is refused with its line of help before it runs.
/// One that the console sends by a name of gCheatTypeDef has that name, and its fields' names in capitals as its arguments.
class Cheat {
public:
    static constexpr ErrCode done = gErrDef::Err_None, misused = gErrDef::Err_ILLEGAL_PARAMS;
    static constexpr int64_t greatest = 1'000'000'000'000;  // of the numbers that it takes, so that no sum overflows

    template <class Function>
    Cheat(std::string_view name, std::string_view arguments, std::string_view help, Function function)
        : name_(name), arguments_(arguments), help_(help), run_(readingWords(+function)) {
        enrol();
    }
    Cheat(const Cheat&) = delete;

    static const Cheat* named(std::string_view name);  // null: none
    static std::vector<const Cheat*> all();            // by name
    std::string_view arguments() const { return arguments_; }
    std::string helpLine() const;
    ErrCode run(Realm& realm, std::string_view words) const { return run_(realm, CheatWords(words)); }

private:
    using Run = std::function<ErrCode(Realm&, CheatWords)>;
    template <class... Arguments>
    static Run readingWords(ErrCode (*function)(Realm&, Arguments...)) {
        return [function](Realm& realm, CheatWords words) {
            const auto call = [&](auto&... values) {
                return (words.take(values) && ...) && words.atEnd() ? function(realm, values...) : misused;
            };
            std::tuple<std::decay_t<Arguments>...> values;
            return std::apply(call, values);
        };
    }
    void enrol() const;

    std::string_view name_, arguments_, help_;
    Run run_;
};
