/*
 * Writes and reads the plain kinds of values and the frame of records, lists and maps for the
 * templates in keeping.h. Writers append to one growing string, each item followed by a comma that
 * close() turns into the bracket. Readers check a Value before they assign, and give false with a
 * reason in the Fault; on the way out, each level puts its own step in front of the path.
 */
#include "engine/store/keeping.h"

#include <charconv>

namespace engine::keeping {
namespace {
template <class Number>
void writeNumber(Number number, std::string& json) {
    // Enough for both kinds: a 64-bit number takes up to 20 characters, the shortest exact form of
    // a double up to 24.
    char digits[32];
    json.append(digits, std::to_chars(digits, std::end(digits), number).ptr);
}

// Gives false, so that a reader can return it directly.
bool fail(Fault& fault, std::string_view reason) {
    fault.reason = reason;
    return false;
}

/// A fault learns its path from the inside out.
bool failedWithin(Fault& fault, const std::string& step) {
    // For ".cells[3].lv" the steps arrive as ".lv", "[3]" and ".cells", each put before the
    // others.
    fault.path.insert(0, step);
    return false;
}

/// The first of "level, points_, donated".
std::string_view takeName(std::string_view& names) {
    // Cuts the name off the front of `names`, so it must be called once for each field, in order.
    // Without a further comma the rest is the name and `names` ends up empty. Spaces go, and so do
    // underscores at the end: "points_" is saved as "points".
    const size_t comma = std::min(names.find(','), names.size());
    std::string_view name = names.substr(0, comma);
    names.remove_prefix(std::min(comma + 1, names.size()));
    while (name.starts_with(' ')) name.remove_prefix(1);
    while (name.ends_with(' ') || name.ends_with('_')) name.remove_suffix(1);
    return name;
}

void writeFields(std::string_view names, std::span<const Field> fields, std::string& json) {
    json += '{';
    for (const Field& field : fields) {
        json.append(1, '"').append(takeName(names)).append("\":");
        writeItem(field, json);
    }
    close('}', json);
}

bool readFields(std::string_view names, std::span<const Field> fields, const Value& saved, Fault& fault) {
    for (const Field& field : fields) {
        // The name is taken even if `saved` lacks it, or all later fields would get the wrong
        // names. A missing one leaves its variable alone.
        const auto found = saved.fields().find(takeName(names));
        if (found != saved.fields().end() && !field.codec->read(field.at, found->second, fault))
            return failedWithin(fault, "." + found->first);
    }
    // Asked last: in a value that is no record no field was found, so nothing has been changed by
    // then.
    return isMap(saved, fault);
}

/// Nothing for a key that is no number.
Value numberIn(std::string_view key) {
    int64_t number = 0;
    // The number must reach the end of the key: "12" is 12, but "12x" stops at the x and gives
    // nothing, which readWhole() then refuses.
    const auto [end, error] = std::from_chars(key.begin(), key.end(), number);
    return error == std::errc() && end == key.end() ? Value(number) : Value();
}
}  // namespace

void Keeper::visit(std::string_view names, std::span<const Field> fields) {
    // The same list of fields serves both ways; whether `json` is set decides which.
    if (json) writeFields(names, fields, *json);
    else isSound = readFields(names, fields, *saved, *fault);
}

void writePlain(bool truth, std::string& json) { json += truth ? "true" : "false"; }
void writePlain(int64_t number, std::string& json) { writeNumber(number, json); }
void writePlain(const Value& value, std::string& json) { json += value.json(); }

/// JSON has no word for what is not finite, and reads "-0" as a whole number.
void writePlain(double number, std::string& json) {
    constexpr double greatest = std::numeric_limits<double>::max();
    // NaN must be caught before the clamp, which compares and so can't order it. Infinity becomes
    // the greatest double, and -0 equals 0 and is written as 0.
    writeNumber(std::isnan(number) || number == 0 ? 0.0 : std::clamp(number, -greatest, greatest), json);
}

void writePlain(const std::string& text, std::string& json) {
    const auto standsForItself = [](char c) { return c >= ' ' && c <= '~' && c != '"' && c != '\\'; };
    // The common case is copied without building a Value. Quotes, backslashes, control characters
    // and all beyond ASCII need Value's own writing.
    if (std::ranges::all_of(text, standsForItself)) json.append(1, '"').append(text).append(1, '"');
    else json += Value(text).json();
}

void writeItem(Field item, std::string& json) {
    item.codec->write(item.at, json);
    json += ',';
}

void writeEntry(Field key, Field value, std::string& json) {
    const size_t start = json.size();
    key.codec->write(key.at, json);
    // JSON allows only text as a key, so a number gets quotes: 12 becomes "12". A text key already
    // starts with one. `start` marks where this key begins in the longer string.
    if (json[start] != '"') json.insert(start, 1, '"').append(1, '"');
    json += ':';
    writeItem(value, json);
}

void close(char bracket, std::string& json) {
    // "[1,2," becomes "[1,2]". After an opening bracket with nothing in it there is no comma to
    // replace, so "[" becomes "[]". The bracket must already be written, as back() needs a
    // character.
    if (json.back() == ',') json.back() = bracket;
    else json += bracket;
}

bool readPlain(bool& truth, const Value& saved, Fault& fault) {
    if (!saved.truth()) return fail(fault, "is neither true nor false");
    truth = *saved.truth();
    return true;
}

bool readPlain(double& number, const Value& saved, Fault& fault) {
    if (!saved.number()) return fail(fault, "is no number");
    number = *saved.number();
    return true;
}

bool readPlain(std::string& text, const Value& saved, Fault& fault) {
    if (!saved.text()) return fail(fault, "is no text");
    text = *saved.text();
    return true;
}

bool readPlain(Value& value, const Value& saved, Fault&) {
    value = saved;
    return true;
}

// Both bounds are allowed values. `number` is assigned only when all is well, so a refused one
// leaves it as it was.
bool readWhole(int64_t& number, int64_t least, int64_t most, const Value& saved, Fault& fault) {
    const auto whole = saved.whole();
    if (!whole) return fail(fault, "is no whole number");
    if (*whole < least || *whole > most) return fail(fault, "is out of range");
    number = *whole;
    return true;
}

bool isList(const Value& saved, Fault& fault, size_t longest) {
    // No items can mean an empty list or something else altogether, so that case is compared with
    // a real empty list.
    if (saved.items().empty() && saved != Value::list({})) return fail(fault, "is no list");
    return saved.items().size() <= longest || fail(fault, "is too long");
}

bool isMap(const Value& saved, Fault& fault) {
    // As in isList(): having no fields does not yet prove a record, only equality with an empty
    // one does.
    static const Value empty(std::initializer_list<std::pair<std::string_view, Value>>{});
    return !saved.fields().empty() || saved == empty || fail(fault, "is no record");
}

bool readItem(Field item, const Value& list, size_t index, Fault& fault) {
    // Checked before the item is touched, so a pair saved with one item fails here as "is too
    // short".
    if (index >= list.items().size()) return fail(fault, "is too short");
    return item.codec->read(item.at, list.items()[index], fault) || failedWithin(fault, "[" + std::to_string(index) + "]");
}

bool readEntry(Field key, Field value, const Value::Map::value_type& saved, bool keyIsText, Fault& fault) {
    // A map with number keys has them saved as text, so they are turned back first. After a bad
    // key the value is not read, and either failure is reported under the key, as "[12]".
    const bool isSound = key.codec->read(key.at, keyIsText ? Value(saved.first) : numberIn(saved.first), fault) &&
                         value.codec->read(value.at, saved.second, fault);
    return isSound || failedWithin(fault, "[" + saved.first + "]");
}
}  // namespace engine::keeping
