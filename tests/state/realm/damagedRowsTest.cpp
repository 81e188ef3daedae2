#include <fmt/format.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <span>
#include <thread>

#include "app/play.h"
#include "engine/sound/sound.h"
#include "state/realm/database.h"
#include "state/realm/savedRealm.h"

// A veteran's save with one thing in it that no rule would have written: the next start and the ten days after it must survive.
// `DAMAGES=all ./test DamagedRows` tries all that it can think of, which takes a quarter of an hour; else every so manieth.

namespace {
using engine::Value;

struct Row {
    std::string part;
    int64_t owner = 0;
    std::string fields;
};
/// One row is changed, or all of its part.
struct Damage {
    std::string what;
    Row row;
    bool isOfAll = false;
};

constexpr size_t examples = 3;  // of rows, and of what a list or a map holds
const Value emptyMap(std::initializer_list<std::pair<std::string_view, Value>>{});

using Make = std::function<Value()>;  // few of all changes are tried: only these are made
using Visit = std::function<void(const std::string& what, const Make& changed)>;

/// With another value in its place, of its own kind or another.
void replaceWhole(const Value& value, const std::string& path, const Visit& visit) {
    const std::vector<Value> numbers{0, -1, INT32_MAX / 3, int64_t{1} << 52, INT64_MAX, "x"}, others{0, "", Value::list({}), emptyMap};
    for (const Value& other : value.number() || value.truth() ? numbers : others)
        if (other != value) visit(path + " = " + other.json(), [&] { return other; });
}

/// With one value changed that lies in it. Entries of a list, and those of a map by numbers, share their paths.
void changeWithin(const Value& value, const std::string& path, const Visit& visit) {
    replaceWhole(value, path, visit);
    for (size_t i = 0; i < std::min(examples, value.items().size()); ++i)
        changeWithin(value.items()[i], path + "[]", [&](const std::string& what, const Make& changed) {
            visit(what, [&] {
                Value::List items = value.items();
                items[i] = changed();
                return Value::list(std::move(items));
            });
        });
    size_t numbered = 0;
    for (const auto& [key, entry] : value.fields()) {
        const bool isNumber = key.find_first_not_of("-0123456789") == key.npos;
        if (isNumber && ++numbered > examples) continue;
        const std::string place = path + (isNumber ? "{}" : "." + key);
        const auto with = [&](std::string_view where, const Value& changed) {
            Value record = value;
            record.set(where, changed);
            return record;
        };
        changeWithin(entry, place,
                     [&, &key = key](const std::string& what, const Make& changed) { visit(what, [&] { return with(key, changed()); }); });
        for (const char* other : {"-1", "0", "99", "2147483647"}) {
            if (!isNumber) break;
            visit(place + " also as " + other, [&, &entry = entry] { return with(other, entry); });
        }
    }
}

struct DamagedRows : SavedRealm {
    DamagedRows() {
        play::leadTo("veteran");
        play::command("habits all");
        realm.moveClock(3 * 86400);
        play::wait(1);
        realm.forEachSaved([&](auto part, int64_t owner, auto fields) {
            parts[std::string(part)].push_back({std::string(part), owner, std::string(fields)});
        });
        // His own rows first: they hold the most.
        for (auto& [part, rows] : parts) std::ranges::stable_partition(rows, [&](const Row& row) { return row.owner == realm.uid(); });
        realm.stop();
        engine::finishBackground();
        engine::restartSound();  // closes the device: a copy would wait for ever for a lock that its thread had
    }

    /// Each so manieth of all.
    std::vector<Damage> damages(size_t every) const {
        std::vector<Damage> chosen;
        size_t count = 0;
        for (const auto& [part, rows] : parts) {
            std::set<std::string> known;
            const auto add = [&](const std::string& what, const Row& row, const std::function<std::string()>& fields,
                                 bool isOfAll = false) {
                if (known.insert(what).second && count++ % every == 0)
                    chosen.push_back({part + what, {part, row.owner, fields()}, isOfAll});
            };
            const auto nothing = [] { return std::string(); };
            const auto broken = [] { return std::string(R"({"x":)"); };
            add(": all rows are missing", rows.front(), nothing, true);
            add(": all rows are unreadable", rows.front(), broken, true);
            add(": a row is missing", rows.front(), nothing);
            add(": a row is unreadable", rows.front(), broken);
            for (const Row& row : std::span(rows).first(std::min(examples, rows.size())))
                changeWithin(*Value::parse(row.fields), "",
                             [&](const std::string& what, const Make& changed) { add(what, row, [&] { return changed().json(); }); });
        }
        return chosen;
    }

    /// In a copy of this process, on a copy of the save.
    pid_t goOnWith(const Damage& damage) const {
        std::fflush(nullptr);
        const pid_t client = fork();
        if (client) return client;
        constexpr rlimit patience{60, 60};  // s of the processor; more is a hang
        setrlimit(RLIMIT_CPU, &patience);
        const std::string copy = "damaged-" + std::to_string(getpid()), file = folder + "/" + copy + "/kingdom.db";
        std::filesystem::create_directories(folder + "/" + copy);
        std::filesystem::copy_file(folder + "/realm/kingdom.db", file);
        const auto& [part, owner, fields] = damage.row;
        const char* const change = damage.isOfAll ? "UPDATE parts SET fields = ?1 WHERE part = ?2 AND ?3 = ?3"
                                                  : "UPDATE parts SET fields = ?1 WHERE part = ?2 AND owner = ?3";
        Database database;
        const bool isChanged = database.open(file, Database::Access::Write) && database.run(change, {fields, part, owner}) &&
                               database.run("DELETE FROM parts WHERE fields = ''");
        database.close();
        if (!isChanged || realm.start({.folder = copy, .clockByHand = true}) != Realm::Opening::Opened) _exit(1);
        std::ignore = std::freopen("/dev/null", "w", stdout);  // habits of other tests expect a sound save
        engine::awaitBackground(false);                        // its threads have stayed behind
        MyApp::login("player");
        for (int day = 0; day < 10; day += 5) {
            play::wait(1);
            realm.moveClock(5 * 86400);
        }
        play::wait(1);
        std::filesystem::remove_all(folder + "/" + copy);
        _exit(0);
    }

    std::map<std::string, std::vector<Row>> parts;
};

TEST_F(DamagedRows, EndNoStartAndNoneOfTheDaysAfterIt) {
    const char* const wanted = std::getenv("DAMAGES");
    const bool isWhole = wanted && std::string_view(wanted) == "all";
    const size_t every = isWhole ? 1 : 431, atOnce = isWhole ? std::max(2u, std::thread::hardware_concurrency()) : 2;
    const std::vector<Damage> chosen = damages(every);
    std::map<pid_t, const Damage*> running;
    const auto awaitOne = [&] {
        int status = 0;
        const auto ended = running.extract(wait(&status));
        EXPECT_EQ(status, 0) << ended.mapped()->what << ": " << (WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : "can't be tried");
    };
    for (const Damage& damage : chosen) {
        if (running.size() == atOnce) awaitOne();
        running.emplace(goOnWith(damage), &damage);
    }
    while (!running.empty()) awaitOne();
}
}  // namespace
