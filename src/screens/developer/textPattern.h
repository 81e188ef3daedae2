#pragma once
#include <string>
#include <vector>

/// Finds what a developer types, whatever its capitals: "." is any letter, [a-z] one of several, ? * + - repeat the one before, ^ and $ are
/// the text's ends. "%a %d %l %p %s %u %w %x" are kinds of letters, their capitals all others; % before anything else takes away its
/// meaning. What is no such pattern is searched as it stands.
class TextPattern {
public:
    explicit TextPattern(std::string_view typed);
    bool isIn(std::u32string_view text) const;

private:
    struct Letter {
        std::u32string ranges;  // pairs: first and last
        std::u32string kinds;
        bool isOther = false;  // matches all but these
        char32_t times = 0;    // ? * + -, 0: once
        bool matches(char32_t letter) const;
        bool mayMiss() const { return times && times != '+'; }
        bool mayRepeat() const { return times && times != '?'; }
    };
    bool read(std::u32string_view pattern);
    bool readSet(std::u32string_view& rest, Letter& letter) const;

    std::vector<Letter> letters_;
    bool fromStart_ = false, toEnd_ = false;
};
