/*
 * Reads, changes, merges and compares nested records, one level per call. Paths are taken apart
 * step by step, and a step in brackets is tried as a list place before it counts as a field name.
 * The monitor builds on the path functions: it reads the old value, writes the new one and then
 * tells its listeners.
 */
#include "app/common/util_plus.h"

using engine::Value;

/// The first step of a path, and what is left of it.
static std::pair<std::string_view, std::string_view> firstOf(std::string_view path) {
    const size_t dot = path.find('.');
    return {path.substr(0, dot), dot == std::string_view::npos ? std::string_view() : path.substr(dot + 1)};
}

/// The place in a list that "[3]" names, from 0.
static std::optional<size_t> placeOf(std::string_view step) {
    if (step.size() < 3 || step.front() != '[' || step.back() != ']') return {};
    // What is no number reads as 0 and is refused like "[0]"; "[3]" gives 2.
    const int place = std::atoi(std::string(step.substr(1, step.size() - 2)).c_str());
    return place > 0 ? std::optional(size_t(place) - 1) : std::nullopt;
}

Value getByPath(const Value& record, std::string_view path) {
    if (path.empty()) return record;
    const auto [step, rest] = firstOf(path);
    const auto place = placeOf(step);
    // A place beyond the list falls through to a field of that very name, which is where setByPath
    // puts such a value.
    if (place && *place < record.items().size()) return getByPath(record.items()[*place], rest);
    return getByPath(record[step], rest);
}

void setByPath(Value& record, std::string_view path, Value value) {
    if (path.empty()) return void(record = std::move(value));
    const auto [step, rest] = firstOf(path);
    // Works on a copy of the inner value, which is put back into its parent once the rest of the
    // path is written.
    Value inner = getByPath(record, step);
    setByPath(inner, rest, std::move(value));
    std::vector<Value> items = record.items();
    // A list may grow by one place at a time: "[3]" appends to two items, but with a single item
    // it becomes a field named "[3]". A record that has fields stays a map.
    if (const auto place = placeOf(step); place && *place <= items.size() && record.fields().empty()) {
        items.resize(std::max(items.size(), *place + 1));
        items[*place] = std::move(inner);
        record = Value::list(std::move(items));
    } else {
        record.set(step, std::move(inner));
    }
}

void merge(Value& into, const Value& from) {
    for (const auto& [name, value] : from.fields()) {
        // A value without fields, such as a number or a list, replaces the old one whole. For a
        // map the loop goes on from what `into` already holds, so its other fields stay.
        Value merged = value.fields().empty() ? value : into[name];
        merge(merged, value);
        into.set(name, std::move(merged));
    }
}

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
            const RecordChanges inner = diff(old, value);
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
    if (changed) changed_.push_back(std::move(changed));
}

void monitor::set(std::string_view path, Value value) {
    const Value before = get(path);
    if (before == value) return;
    setByPath(record_, path, value);
    // Goes through a copy of the list, so a listener may add another one meanwhile; that one hears
    // of later changes. The record already holds the new value here.
    for (const Changed& changed : std::vector(changed_)) changed(std::string(path), value, before);
}
