#pragma once
#include <string_view>

#include "engine/object/fn.h"
#include "engine/object/value.h"

// Records whose shape nobody knows beforehand: tables of tools, what a developer looks at. A path names fields and places of lists,
// as "units.[3].hp"; an empty one is the whole record.

/// Nothing when a step is missing.
engine::Value getByPath(const engine::Value& record, std::string_view path);
/// Makes the steps that are missing.
void setByPath(engine::Value& record, std::string_view path, engine::Value value);

/// Fields of `from` into `into`, maps field by field.
void merge(engine::Value& into, const engine::Value& from);

/// What differs, each with the fields that lead to it.
struct RecordChanges { engine::Value add, modify, removed; };
RecordChanges diff(const engine::Value& before, const engine::Value& now);

/// A record that tells of each change in it: the path, the new value and the old one. An equal value changes nothing.
class monitor {
public:
    using Changed = engine::Fn<const std::string&, const engine::Value&, const engine::Value&>;
    explicit monitor(engine::Value record = {}, Changed changed = {});
    const engine::Value& value() const { return record_; }
    engine::Value get(std::string_view path) const { return getByPath(record_, path); }
    void set(std::string_view path, engine::Value value);
    void addCallback(Changed changed) { changed_.push_back(std::move(changed)); }

private:
    engine::Value record_;
    std::vector<Changed> changed_;
};
