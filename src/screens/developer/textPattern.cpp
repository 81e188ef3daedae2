/*
 * Turns a typed pattern into a row of Letters, each a set of characters with an optional repeat
 * mark, and looks for it in texts. The constructor lets read() take the pattern apart, with
 * readSet() for square brackets; if either refuses, the typed characters become the row as they
 * stand. isIn() then goes through a text once and changes nothing in the object, so one pattern
 * serves for many texts.
 */
#include "screens/developer/textPattern.h"

#include <cctype>

#include "engine/text/unicode.h"

namespace {
// Folds A to Z alone; capitals of other alphabets stay as they are and match only themselves.
char32_t folded(char32_t letter) { return letter >= 'A' && letter <= 'Z' ? letter + ('a' - 'A') : letter; }
bool isPlain(char32_t letter) { return letter < 128; }
bool isOneOf(char32_t letter, std::u32string_view letters) { return letters.find(letter) != letters.npos; }

bool isOfKind(char32_t letter, char32_t kind) {
    // Letters beyond ASCII become 0, which belongs to none of these kinds and is a value the ctype
    // functions accept. So %a doesn't match "é", but %A does.
    const int plain = isPlain(letter) ? int(letter) : 0;
    const auto is = [&] {
        switch (folded(kind)) {
            case 'a':
                return std::isalpha(plain) != 0;
            case 'd':
                return std::isdigit(plain) != 0;
            case 'l':
                return std::islower(plain) != 0;
            case 'p':
                return std::ispunct(plain) != 0;
            case 's':
                return std::isspace(plain) != 0;
            case 'u':
                return std::isupper(plain) != 0;
            case 'w':
                return std::isalnum(plain) != 0;
            // This is 'x': both callers let no kinds through but those in "adlpsuwx".
            default:
                return std::isxdigit(plain) != 0;
        }
    };
    // A small kind wants the test to hold, a capital one wants it to fail: %D matches what is no
    // digit.
    return is() == (folded(kind) == kind);
}

// The caller must make sure that something is left.
char32_t take(std::u32string_view& rest) {
    const char32_t first = rest.front();
    rest.remove_prefix(1);
    return first;
}
}  // namespace

TextPattern::TextPattern(std::string_view typed) {
    const std::u32string pattern = engine::isUtf8(typed) ? engine::toUtf32(typed) : U"";
    if (read(pattern)) return;
    // read() may have stored some letters and ends before it refused, so all of that has to go
    // first.
    letters_.clear();
    fromStart_ = toEnd_ = false;
    for (const char32_t letter : pattern) letters_.push_back({.ranges = {letter, letter}});
}

/// False: it is no pattern.
bool TextPattern::read(std::u32string_view rest) {
    int open = 0;  // brackets only group, so they change nothing
    if (rest.starts_with(U'^')) fromStart_ = true, take(rest);
    while (!rest.empty()) {
        const char32_t first = take(rest);
        if (first == '(' || first == ')') {
            open += first == '(' ? 1 : -1;
            // Refuses ")(" although its counts are equal; "(ab" fails at the end, where open is
            // still 1.
            if (open < 0) return false;
            continue;
        }
        // Anywhere but at the very end "$" is an ordinary letter.
        if (first == '$' && rest.empty()) {
            toEnd_ = true;
            break;
        }
        Letter letter;
        // An empty set turned round, which matches everything.
        if (first == '.') letter.isOther = true;
        else if (first == '[') {
            if (!readSet(rest, letter)) return false;
        } else if (first == '%') {
            if (rest.empty()) return false;
            const char32_t meant = take(rest);
            // "%d" is a kind and "%." a plain dot, but "%q" makes the whole pattern invalid.
            if (isOneOf(folded(meant), U"adlpsuwx")) letter.kinds = {meant};
            else if (isPlain(meant) && std::isalnum(int(meant))) return false;
            else letter.ranges = {meant, meant};
        } else letter.ranges = {first, first};
        // Taken together with the letter before it, so a mark at the very start of the pattern
        // stands for itself.
        if (!rest.empty() && isOneOf(rest.front(), U"?*+-")) letter.times = take(rest);
        letters_.push_back(std::move(letter));
    }
    return open == 0;
}

/// From behind its "[" to its "]", which as the first letter is one of the set.
bool TextPattern::readSet(std::u32string_view& rest, Letter& letter) const {
    if (rest.starts_with(U'^')) letter.isOther = true, take(rest);
    for (bool isFirst = true; !rest.empty(); isFirst = false) {
        char32_t from = take(rest);
        if (from == ']' && !isFirst) return true;
        if (from == '%') {
            if (rest.empty()) return false;
            from = take(rest);
            if (isOneOf(folded(from), U"adlpsuwx")) {
                letter.kinds += from;
                continue;
            }
        }
        char32_t to = from;
        // Needs a letter other than "]" behind the hyphen: "[a-f]" is a range, while "[a-]" holds
        // "a" and "-".
        if (rest.size() > 1 && rest[0] == '-' && rest[1] != ']') take(rest), to = take(rest);
        letter.ranges += {from, to};
    }
    return false;
}

bool TextPattern::Letter::matches(char32_t letter) const {
    bool isIn = std::ranges::any_of(kinds, [&](char32_t kind) { return isOfKind(letter, kind); });
    // Compares as typed and also folded, so [a-z] finds "Q". The first is needed for ranges such
    // as [A-_], whose folded ends are the wrong way round.
    for (size_t i = 0; !isIn && i < ranges.size(); i += 2)
        isIn = (ranges[i] <= letter && letter <= ranges[i + 1]) ||
               (folded(ranges[i]) <= folded(letter) && folded(letter) <= folded(ranges[i + 1]));
    return isIn != isOther;
}

/// Follows all ways through the pattern at once, so that no pattern takes long.
bool TextPattern::isIn(std::u32string_view text) const {
    const size_t end = letters_.size();
    // now[at] says that the letters before at have been matched by the text so far; now[end] means
    // the whole pattern has.
    std::vector<char> now(end + 1), next(end + 1);
    // Also marks the places behind letters that may be missing: in "ab*c", reaching "b*" reaches
    // "c" as well.
    const auto reach = [&](std::vector<char>& reached, size_t at) {
        reached[at] = true;
        while (at < end && letters_[at].mayMiss()) reached[++at] = true;
    };
    for (size_t i = 0;; ++i) {
        // Without "^" the pattern may begin anew at each letter of the text.
        if (!fromStart_ || i == 0) reach(now, 0);
        if (now[end] && (!toEnd_ || i == text.size())) return true;
        if (i == text.size()) return false;
        std::ranges::fill(next, false);
        for (size_t at = 0; at < end; ++at) {
            if (!now[at] || !letters_[at].matches(text[i])) continue;
            // Staying and going on are both followed, so "-" and "*" come to the same here: only
            // whether there is a match counts, not its length.
            if (letters_[at].mayRepeat()) reach(next, at);
            reach(next, at + 1);
        }
        std::swap(now, next);
    }
}
