#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/fn.h"
#include "engine/object/value.h"

// The lowest layer: files, texts, and records whose shape nobody knows beforehand.

namespace util {
// --- Files and folders of this machine, for tools. What the client itself stores goes through engine/store/files.h.

/// False when there is no source, or the other file exists and is to stay.
bool copyfile(const std::string& src, const std::string& dest, bool overwrite = true);
/// The folder and all above it; of a path that ends in a file's name, the folder of that file. True when it is new.
bool mkdir(const std::string& path);
/// The folder with everything in it. True when it was there and is gone.
bool rmdir(const std::string& path);
struct DirOptions {
    bool recursion = false;                              // what stands in folders, in place of their names
    std::function<bool(const std::string& path)> match;  // only these
    size_t count = SIZE_MAX;                             // at most
};
/// Paths that begin with the folder's. Names that begin with a point are left out.
std::vector<std::string> dir(const std::string& rootpath, const DirOptions& options = {});

// --- Texts. Small and capital letters may count as the same for Latin ones.

bool startwith(std::string_view text, std::string_view prefix, bool ignorCase = false);
bool endwith(std::string_view text, std::string_view suffix, bool ignorCase = false);
std::string lcfirst(std::string text);
/// Latin letters and digits only; also true of no text at all.
bool isalnum(std::string_view text);
/// What stands before and after the last separator that has something on both sides. Nothing when there is none.
std::optional<std::pair<std::string_view, std::string_view>> splitlast(std::string_view text, std::string_view separator);
}  // namespace util

/// The lines of a record as a developer reads it.
std::vector<std::string> vardump(const engine::Value& value, std::string_view label = "<var>");

// --- Records. A path names fields and places of lists, as "units.[3].hp"; an empty one is the whole record.

/// Nothing when a step is missing.
engine::Value getByPath(const engine::Value& record, std::string_view path);
/// Makes the steps that are missing.
void setByPath(engine::Value& record, std::string_view path, engine::Value value);

/// Fields of `from` into `into`, maps field by field and lists place by place.
void merge(engine::Value& into, const engine::Value& from);

/// The values of one field of a list of records, by those of another. Records that lack either are left out.
engine::Value pickupkv(const engine::Value& list, std::string_view keyname, std::string_view valuename);
/// Fields that both have take the value that `dest` has.
void replaceSameKey(engine::Value& src, const engine::Value& dest);
/// Without maps and lists that hold nothing, or only such.
engine::Value removeEmpty(const engine::Value& record);

/// What differs, each with the fields that lead to it.
struct RecordChanges {
    engine::Value add, modify, removed;
};
RecordChanges diff(const engine::Value& before, const engine::Value& now);

/// A record that tells of each change in it: the path, the new value and the old one. An equal value changes nothing, and a whole map
/// or list is stored silently.
class monitor {
public:
    using Changed = engine::Fn<const std::string&, const engine::Value&, const engine::Value&>;
    explicit monitor(engine::Value record = {}, Changed changed = {});
    const engine::Value& value() const { return record_; }
    engine::Value get(std::string_view path) const { return getByPath(record_, path); }
    void set(std::string_view path, engine::Value value);
    /// Gives a number for removeCallback().
    int addCallback(Changed changed);
    void removeCallback(int number) { changed_.erase(number); }

private:
    engine::Value record_;
    std::map<int, Changed> changed_;
    int added_ = 0;
};
