/*
 * Finds written map places by trying a few forms from one position of a text after the other. A
 * form is a function that moves a fresh Reader along and fills a TextCoordinate, and gives false
 * at the first thing that doesn't fit. Forms with letters come before the bare "2:3", and a later
 * form gets its turn only when the earlier ones found nothing in the whole text. After a miss
 * next() decides where to try again.
 */
#include "base/text/coordinates.h"

#include <algorithm>
#include <cctype>
#include <charconv>

#include "base/text/i18n.h"

std::string coordinatesText(Tile tile) { return i18n("common_text_2155", {{"x", std::to_string(tile.x)}, {"y", std::to_string(tile.y)}}); }

namespace {
bool isSpace(char c) { return std::string_view(" \t\r\n\f\v").find(c) != std::string_view::npos; }
bool isNumeral(char c) { return '0' <= c && c <= '9'; }
// The bit 0x20 makes an ASCII letter small, so 'X' and 'x' count as one.
bool isLetter(char c, char letter) { return (c | 0x20) == (letter | 0x20); }

/// Reads a text from some place on. What doesn't stand there leaves it in a state that nobody reads on from.
class Reader {
public:
    /// `takesFar`: a number that no map has leads to its edge.
    Reader(std::string_view text, size_t at, bool takesFar = false) : text_(text), at_(at), isFar_(takesFar) {}
    size_t at() const { return at_; }
    void spaces() {
        while (at_ < text_.size() && isSpace(text_[at_])) ++at_;
    }
    bool skip(char c) { return at_ < text_.size() && text_[at_] == c && ++at_; }
    bool letter(char c) { return at_ < text_.size() && isLetter(text_[at_], c) && ++at_; }
    bool digit() const { return at_ < text_.size() && isNumeral(text_[at_]); }
    /// As the minutes of "20:05".
    bool isPadded() const { return digit() && text_[at_] == '0' && at_ + 1 < text_.size() && isNumeral(text_[at_ + 1]); }
    /// Refuses what no map has.
    bool number(int& value) {
        const char* begin = text_.data() + at_;
        while (digit()) ++at_;
        const char* end = text_.data() + at_;
        // Nine digits fit into an int, ten may not. "1234567890" becomes 999,999,999 here, which
        // the chat's limit then cuts down; without isFar_ it is refused below.
        if (isFar_ && end - begin > 9) {
            value = 999'999'999;
            return true;
        }
        return begin < end && end - begin <= 9 && std::from_chars(begin, end, value).ec == std::errc();
    }
    /// "X: 12". Where it ends another word, as in "max 12", it names nothing without the colon.
    bool named(char name, int& value) {
        // In "max 12" the reader may stand at the x, and the a before it makes the colon
        // necessary. The cast is needed because isalpha() is undefined for negative values, which
        // bytes of UTF-8 can be where char is signed.
        const bool endsWord = at_ > 0 && std::isalpha(uint8_t(text_[at_ - 1]));
        if (!letter(name)) return false;
        spaces();
        if (!skip(':') && endsWord) return false;
        spaces();
        return number(value);
    }
    void upTo(char name) {
        while (at_ < text_.size() && !isLetter(text_[at_], name)) ++at_;
    }
    void signs() {
        while (at_ < text_.size() && (isSpace(text_[at_]) || text_[at_] == ',' || text_[at_] == ';')) ++at_;
    }

private:
    std::string_view text_;
    size_t at_;
    bool isFar_;
};
using Form = bool (*)(Reader&, TextCoordinate&);

// Only spaces, commas and semicolons may stand between the kingdom and X. "K:1 at X:2 Y:3" fails
// here and is found by xThenY instead, without its kingdom.
bool withKingdom(Reader& reader, TextCoordinate& found) {
    int kingdom = 0;
    if (!reader.named('k', kingdom)) return false;
    found.k = kingdom;
    reader.signs();
    if (!reader.named('x', found.x)) return false;
    reader.upTo('y');
    return reader.named('y', found.y);
}
/// In a chat anything may stand between the kingdom and X.
bool withKingdomInChat(Reader& reader, TextCoordinate& found) {
    int kingdom = 0;
    if (!reader.named('k', kingdom)) return false;
    found.k = kingdom;
    reader.upTo('x');
    if (!reader.named('x', found.x)) return false;
    reader.upTo('y');
    return reader.named('y', found.y);
}
bool twoNumbers(Reader& reader, TextCoordinate& found) {
    if (!reader.number(found.x)) return false;
    reader.spaces();
    if (!reader.skip(':')) return false;
    reader.spaces();
    // "20:05" is refused for the zero in front of the 5; "20:0" still names a place.
    if (reader.isPadded() || !reader.number(found.y)) return false;
    // Passing the colons lets the caller see with digit() whether a third number follows: in
    // "12:30:45" the reader now stands at the 4. Colons at the end thus belong to the match, as in
    // "2:3: come".
    while (reader.skip(':')) {
    }
    return true;
}
bool withColon(Reader& reader, TextCoordinate& found) { return twoNumbers(reader, found) && !reader.digit(); }
bool xThenY(Reader& reader, TextCoordinate& found) {
    if (!reader.named('x', found.x)) return false;
    reader.upTo('y');
    return reader.named('y', found.y);
}
bool yThenX(Reader& reader, TextCoordinate& found) {
    if (!reader.named('y', found.y)) return false;
    reader.upTo('x');
    return reader.named('x', found.x);
}

/// A run of digits is read as a whole or not at all, and so is a time.
size_t next(std::string_view text, size_t at) {
    // Stepping into a run would find 2:30 or 30:45 in "12:30:45". `at` has to lie within the text.
    if (!isNumeral(text[at])) return at + 1;
    while (at < text.size() && (isNumeral(text[at]) || text[at] == ':')) ++at;
    return at;
}
}  // namespace

std::vector<TextCoordinate> VeskDGetCoordinateFromText(std::string_view text, std::optional<int> limitX, std::optional<int> limitY) {
    std::vector<TextCoordinate> places;
    for (const Form form : {withKingdom, xThenY, yThenX, withColon}) {
        for (size_t at = 0; at < text.size();) {
            Reader reader(text, at);
            // New for each attempt, since a form that fails late may have set k or x already.
            TextCoordinate found;
            const bool matches = form(reader, found);
            if (matches) places.push_back(found);
            // Going on behind a match keeps its own parts from being found again.
            at = matches ? reader.at() : next(text, at);
        }
        if (!places.empty()) break;
    }
    for (TextCoordinate& place : places) {
        // Only the upper end needs a limit: the reader takes no minus sign, so no number is below
        // 0.
        if (limitX) place.x = std::min(place.x, *limitX);
        if (limitY) place.y = std::min(place.y, *limitY);
    }
    return places;
}

std::optional<WrittenCoordinate> findCoordinateInChat(std::string_view text, int limit) {
    for (const Form form : {withKingdomInChat, xThenY, yThenX, twoNumbers}) {
        for (size_t at = 0; at < text.size(); at = next(text, at)) {
            Reader reader(text, at, true);
            TextCoordinate found;
            if (!form(reader, found)) continue;
            // twoNumbers is the last form, so leaving this loop ends the search with nothing.
            // "20:05" is another case: the form itself refuses it, and the search goes on behind
            // it.
            if (form == Form(twoNumbers) && reader.digit()) break;  // a time
            found.x = std::min(found.x, limit), found.y = std::min(found.y, limit);
            return WrittenCoordinate{at, reader.at(), found};
        }
    }
    return {};
}
