/*
 * Helpers for files, for short texts and for records held in engine::Value. The file functions
 * report failure by their result and throw no filesystem errors, as they pass an error_code.
 * Records are addressed by paths such as "a.[2].b", which getByPath() and setByPath() take apart
 * one step at a time. merge(), diff() and removeEmpty() walk nested tables by recursion. monitor
 * keeps a record, writes to it with setByPath() and tells its callbacks about changed values.
 */
#include "base/text/util_plus.h"

#include <filesystem>

#include "base/text/format.h"
#include "engine/dev/log.h"

using engine::Value;
namespace fs = std::filesystem;

namespace util {
bool copyfile(const std::string& src, const std::string& dest, bool overwrite) {
    using engine::log, engine::LogLevel;
    std::error_code failed;
    if (!fs::is_regular_file(src, failed)) {
        log(LogLevel::Error, "fw.util", "copyFile() src file " + src + " is not exist.");
        return false;
    }
    // A failure to make the folders isn't handled here: copy_file() sets `failed` anew and fails
    // itself if the folder is missing.
    if (fs::exists(dest, failed)) log(LogLevel::Warning, "fw.util", "copyFile() dest file " + dest + " is exist.");
    else fs::create_directories(fs::path(dest).parent_path(), failed);
    // An existing file that may not be overwritten is skipped, and copy_file() then returns false
    // without an error.
    return fs::copy_file(src, dest, overwrite ? fs::copy_options::overwrite_existing : fs::copy_options::skip_existing, failed) && !failed;
}

bool mkdir(const std::string& path) {
    std::error_code failed;
    const fs::path named = path;
    // A last part with a dot counts as a file: "a/b.txt" makes only "a". The result is false when
    // the folder was there already.
    return fs::create_directories(named.has_extension() ? named.parent_path() : named, failed);
}

bool rmdir(const std::string& path) {
    fs::path named = path;
    if (!named.has_filename()) named = named.parent_path();  // "a/": a link of that name would be followed
    std::error_code failed;
    // symlink_status() looks at the link itself, so a link to a folder is refused. The root has no
    // file name and is refused as well.
    const bool isFolder = named.has_filename() && fs::is_directory(fs::symlink_status(named, failed));
    // On an error remove_all() returns the largest possible count, which is above 0, so `failed`
    // has to be asked too.
    return isFolder && fs::remove_all(named, failed) > 0 && !failed;
}

std::vector<std::string> dir(const std::string& rootpath, const DirOptions& options) {
    std::vector<std::string> paths;
    std::error_code none;
    // A root that can't be opened gives an iterator at its end and thus an empty list. An error on
    // the way ends the walk with the paths found so far.
    for (fs::recursive_directory_iterator entry(rootpath, none), end; entry != end && paths.size() < options.count; entry.increment(none)) {
        const bool hidden = entry->path().filename().native().starts_with('.'), isFolder = entry->is_directory(none);
        // Has to happen before the next increment(), which would otherwise enter the folder.
        if (hidden || !options.recursion) entry.disable_recursion_pending();
        // With recursion, folders are entered but not listed; without it they are listed like
        // files.
        if (hidden || (isFolder && options.recursion)) continue;
        if (!options.match || options.match(entry->path())) paths.push_back(entry->path());
    }
    return paths;
}

static char small(char c) { return 'A' <= c && c <= 'Z' ? char(c + 'a' - 'A') : c; }
static bool same(std::string_view a, std::string_view b, bool ignorCase) {
    return ignorCase ? std::ranges::equal(a, b, {}, small, small) : a == b;
}
bool startwith(std::string_view text, std::string_view prefix, bool ignorCase) {
    // A text shorter than the prefix yields a shorter piece, which can't be equal.
    return same(text.substr(0, prefix.size()), prefix, ignorCase);
}
bool endwith(std::string_view text, std::string_view suffix, bool ignorCase) {
    // The size is compared first, as the subtraction would wrap around for a shorter text.
    return text.size() >= suffix.size() && same(text.substr(text.size() - suffix.size()), suffix, ignorCase);
}
std::string lcfirst(std::string text) {
    if (!text.empty()) text[0] = small(text[0]);
    return text;
}
bool isalnum(std::string_view text) {
    // An empty text passes, as all_of() finds nothing against it.
    return std::ranges::all_of(text, [](char c) { return ('a' <= small(c) && small(c) <= 'z') || ('0' <= c && c <= '9'); });
}
std::optional<std::pair<std::string_view, std::string_view>> splitlast(std::string_view text, std::string_view separator) {
    if (text.size() < separator.size() + 2) return {};
    // The search starts where at least one character is left behind the separator: "a.b." is cut
    // into "a" and "b.", not "a.b" and "".
    const size_t at = text.rfind(separator, text.size() - separator.size() - 1);
    if (at == text.npos || at == 0) return {};
    return std::pair(text.substr(0, at), text.substr(at + separator.size()));
}
}  // namespace util

/// A list or a map, be it empty.
static bool isTable(const Value& value) { return !value.isNothing() && !value.text() && !value.truth() && !value.number(); }

static void dumpInto(std::vector<std::string>& lines, const Value& value, const std::string& label, const std::string& indent) {
    // An empty indent marks the outermost value, the one that gets no comma.
    const std::string begin = indent + (label.empty() ? "" : label + " = "), end = indent.empty() ? "" : ",";
    const auto text = [&] {
        if (value.isNothing()) return std::string("nil");
        if (const std::string* written = value.text()) return '"' + *written + '"';
        if (const auto truth = value.truth()) return std::string(*truth ? "true" : "false");
        // isTable() has ruled out all other kinds by now, so there is a number to read.
        return numberText(*value.number());
    };
    if (isTable(value)) {
        lines.push_back(begin + "{");
        for (const Value& item : value.items()) dumpInto(lines, item, "", indent + "    ");
        for (const auto& [name, field] : value.fields()) dumpInto(lines, field, name, indent + "    ");
        lines.push_back(indent + "}" + end);
    } else {
        lines.push_back(begin + text() + end);
    }
}
std::vector<std::string> vardump(const Value& value, std::string_view label) {
    std::vector<std::string> lines;
    dumpInto(lines, value, std::string(label), "");
    return lines;
}

// --- Records

/// The first step of a path, and what is left of it.
static std::pair<std::string_view, std::string_view> firstOf(std::string_view path) {
    // "a.b.c" gives "a" and "b.c"; a path without a dot leaves an empty rest, which ends the
    // recursion of the callers.
    const size_t dot = path.find('.');
    return {path.substr(0, dot), dot == std::string_view::npos ? std::string_view() : path.substr(dot + 1)};
}

/// The place in a list that "[3]" names, from 0.
static std::optional<size_t> placeOf(std::string_view step) {
    if (step.size() < 3 || step.front() != '[' || step.back() != ']') return {};
    // Paths count from 1, so "[3]" is place 2. atoi() gives 0 for "[x]", which like "[0]" is then
    // no place but the name of a field.
    const int place = std::atoi(std::string(step.substr(1, step.size() - 2)).c_str());
    return place > 0 ? std::optional(size_t(place) - 1) : std::nullopt;
}

Value getByPath(const Value& record, std::string_view path) {
    if (path.empty()) return record;
    const auto [step, rest] = firstOf(path);
    const auto place = placeOf(step);
    // A place beyond the list falls through and is looked up as a field.
    if (place && *place < record.items().size()) return getByPath(record.items()[*place], rest);
    return getByPath(record[step], rest);
}

void setByPath(Value& record, std::string_view path, Value value) {
    if (path.empty()) return void(record = std::move(value));
    const auto [step, rest] = firstOf(path);
    // Takes out the value at the first step, changes it by the rest of the path and puts it back
    // below. The record itself changes only once the inner steps are done.
    Value inner = getByPath(record, step);
    setByPath(inner, rest, std::move(value));
    std::vector<Value> items = record.items();
    // A place may be one past the end, which appends: "[3]" extends a list of two. Further out it
    // becomes a field, so no gaps arise. A record with fields stays clear of Value::list(), which
    // would replace them.
    if (const auto place = placeOf(step); place && *place <= items.size() && record.fields().empty()) {
        items.resize(std::max(items.size(), *place + 1));
        items[*place] = std::move(inner);
        record = Value::list(std::move(items));
    } else {
        record.set(step, std::move(inner));
    }
}

static void mergeEntry(Value& into, const Value& from) {
    // Only two tables are merged; in every other pairing the new value replaces the old one whole.
    if (isTable(into) && isTable(from)) merge(into, from);
    else into = from;
}
void merge(Value& into, const Value& from) {
    if (const auto& added = from.items(); !added.empty()) {
        std::vector<Value> items = into.items();
        // Lists are merged place by place, and the longer one sets the length: [1, 2, 3] with [9]
        // becomes [9, 2, 3].
        items.resize(std::max(items.size(), added.size()));
        for (size_t i = 0; i < added.size(); ++i) mergeEntry(items[i], added[i]);
        // Replaces the whole of `into`, so it must come before the fields are set.
        into = Value::list(std::move(items));
    }
    for (const auto& [name, value] : from.fields()) {
        Value merged = into[name];
        mergeEntry(merged, value);
        into.set(name, std::move(merged));
    }
}

Value pickupkv(const Value& list, std::string_view keyname, std::string_view valuename) {
    // Starts as an empty map, so that the result is one even when no record has both values.
    Value picked{std::initializer_list<std::pair<std::string_view, Value>>{}};
    for (const Value& record : list.items()) {
        const Value &key = record[keyname], &value = record[valuename];
        // A key that is no text is written as JSON to serve as a name. Of two records with the
        // same key the later one counts.
        if (!key.isNothing() && !value.isNothing()) picked.set(key.text() ? *key.text() : key.json(), value);
    }
    return picked;
}

void replaceSameKey(Value& src, const Value& dest) {
    for (const auto& [name, value] : dest.fields())
        if (!src[name].isNothing()) src.set(name, value);
}

Value removeEmpty(const Value& record) {
    const auto holdsNothing = [](const Value& value) { return isTable(value) && value.items().empty() && value.fields().empty(); };
    std::vector<Value> items;
    // The inside is cleaned first, so a table that held only empty tables goes as well: {a: {b:
    // {}}} ends as {}. Later items move up.
    for (const Value& item : record.items())
        if (Value left = removeEmpty(item); !holdsNothing(left)) items.push_back(std::move(left));
    if (!record.items().empty()) return Value::list(std::move(items));
    // Single values and tables that were empty from the start come back as they are; dropping them
    // is up to the caller one level above.
    if (record.fields().empty()) return record;
    Value kept{std::initializer_list<std::pair<std::string_view, Value>>{}};
    for (const auto& [name, value] : record.fields())
        if (Value left = removeEmpty(value); !holdsNothing(left)) kept.set(name, std::move(left));
    return kept;
}

// Compares by field: from {a: 1, b: 2} to {b: 3, c: 4}, `add` is {c: 4}, `modify` {b: 3} and
// `removed` {a: 1}.
RecordChanges diff(const Value& before, const Value& now) {
    RecordChanges changes;
    for (const auto& [name, value] : now.fields()) {
        const Value& old = before[name];
        if (old == value) continue;
        if (old.isNothing()) {
            changes.add.set(name, value);
        } else if (old.fields().empty() || value.fields().empty()) {
            changes.modify.set(name, value);
        } else {
            // Both sides have fields here, so only their differences are noted, under the same
            // name. A list has none and goes into `modify` whole.
            const RecordChanges inner = diff(old, value);
            // Parts without a change are left out, so no empty branches appear in the result.
            if (!inner.add.isNothing()) changes.add.set(name, inner.add);
            if (!inner.modify.isNothing()) changes.modify.set(name, inner.modify);
            if (!inner.removed.isNothing()) changes.removed.set(name, inner.removed);
        }
    }
    for (const auto& [name, value] : before.fields())
        if (now[name].isNothing()) changes.removed.set(name, value);
    return changes;
}

monitor::monitor(Value record, Changed changed) : record_(std::move(record)) {
    if (changed) addCallback(std::move(changed));
}

int monitor::addCallback(Changed changed) {
    // Numbers start at 1 and aren't used twice, as added_ only grows here.
    changed_[++added_] = std::move(changed);
    return added_;
}

void monitor::set(std::string_view path, Value value) {
    const Value before = get(path);
    if (before == value) return;
    // Hands over a copy, since the callbacks still need `value`. The record is changed before they
    // run, so they find the new state in it.
    setByPath(record_, path, value);
    // A list or map is stored without telling anyone.
    if (isTable(value)) return;
    // Goes through a copy of the callbacks, so one that adds another while running doesn't disturb
    // the loop.
    for (const auto& [number, changed] : std::map(changed_)) changed(std::string(path), value, before);
}
