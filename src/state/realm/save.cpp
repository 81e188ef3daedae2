#include "state/realm/save.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>

#include "engine/dev/log.h"

namespace fs = std::filesystem;

namespace {
// The folder's lock keeps others out, so the write-ahead log needs no shared memory. Only checkpoints wait for the disk.
constexpr const char* writeAhead = "PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL";
constexpr const char* tables = R"(
    BEGIN IMMEDIATE;
    CREATE TABLE IF NOT EXISTS realm (id INTEGER PRIMARY KEY, seed INTEGER, founded INTEGER, time INTEGER) STRICT;
    CREATE TABLE IF NOT EXISTS accounts (name TEXT PRIMARY KEY, uid INTEGER NOT NULL CHECK (uid > 0)) STRICT, WITHOUT ROWID;
    CREATE TABLE IF NOT EXISTS parts (part TEXT NOT NULL, owner INTEGER NOT NULL, fields TEXT NOT NULL, UNIQUE (part, owner)) STRICT;
    CREATE TABLE IF NOT EXISTS agenda (event TEXT, lord INTEGER, subject INTEGER, time INTEGER NOT NULL, turn INTEGER NOT NULL,
                                       PRIMARY KEY (event, lord, subject)) STRICT, WITHOUT ROWID;
    CREATE TABLE IF NOT EXISTS damaged (part TEXT, owner INTEGER, fields TEXT, fault TEXT, time INTEGER) STRICT;
    COMMIT)";

/// Also what can't be looked at may be there.
bool mayExist(const std::string& path) { return access(path.c_str(), F_OK) == 0 || (errno != ENOENT && errno != ENOTDIR); }

bool hasContent(const std::string& path) {
    std::error_code error;
    return mayExist(path) && fs::file_size(path, error) != 0;
}
}  // namespace

Save::State Save::open(const std::string& folder, Head& head) {
    close();
    folder_ = folder;
    if (!lockFolder() && errno == EWOULDBLOCK) return State::InUse;
    isNew_ = !hasContent(path());
    const auto load = [&] {
        head = {};
        if (connectToWrite()) return readHead(head);
        return isNew_ || (!database_.isDamaged() && connectToRead() && readHead(head));
    };
    isOpen_ = load() || (database_.isDamaged() && setAside() && load());
    if (isOpen_) return State::Open;
    head = {};
    close();
    return State::Unreadable;
}

void Save::close() {
    database_.close();
    if (lock_ >= 0) ::close(std::exchange(lock_, -1));
    isOpen_ = canWrite_ = false;
}

/// The system lets go of it however the process ends.
bool Save::lockFolder() {
    if (lock_ >= 0) return true;
    std::error_code error;
    fs::create_directories(folder_, error);
    const int folder = ::open(folder_.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder >= 0 && flock(folder, LOCK_EX | LOCK_NB) == 0) {
        lock_ = folder;
        return true;
    }
    const int reason = errno;
    fault_ = reason == EWOULDBLOCK ? "another client has it" : error ? error.message() : std::strerror(reason);
    if (folder >= 0) ::close(folder);
    errno = reason;
    return false;
}

bool Save::connectToWrite() {
    if (!lockFolder()) return false;
    // A new file has nothing to lose, and is founded without waiting for the disk.
    isFoundedLoosely_ |= isNew_;
    canWrite_ = database_.open(path(), Database::Access::Write) && (!isNew_ || database_.script("PRAGMA synchronous = OFF")) &&
                database_.script(writeAhead) && database_.script(tables);
    if (canWrite_) return true;
    failed();
    database_.close();
    return false;
}

/// A log that was left behind holds the newest changes; a new one can't be begun here.
bool Save::connectToRead() {
    const auto access = hasContent(path() + "-wal") ? Database::Access::ReadWithLog : Database::Access::ReadFileAlone;
    return (database_.open(path(), access) && database_.script("PRAGMA locking_mode = EXCLUSIVE")) || failed();
}

bool Save::readHead(Head& head) {
    using Row = Database::Row;
    const auto realm = [&](const Row& row) { head.seed = row.number(0), head.founded = row.number(1), head.time = row.number(2); };
    const auto account = [&](const Row& row) { head.accounts.emplace(row.text(0), row.number(1)); };
    const auto appointment = [&](const Row& row) {
        head.agenda.emplace_hint(head.agenda.end(), Appointment{std::string(row.text(0)), row.number(1), row.number(2)},
                                 Due{row.number(3), row.number(4)});
    };
    return (database_.run("SELECT seed, founded, time FROM realm", {}, realm) &&
            database_.run("SELECT name, uid FROM accounts", {}, account) &&
            database_.run("SELECT event, lord, subject, time, turn FROM agenda", {}, appointment)) ||
           failed();
}

/// A rename needs no room on the disk, and never replaces an earlier one.
bool Save::setAside() {
    database_.close();
    for (int number = 1;; ++number) {
        const std::string aside = folder_ + "/damaged-" + std::to_string(number) + ".db";
        if (renameat2(AT_FDCWD, path().c_str(), AT_FDCWD, aside.c_str(), RENAME_NOREPLACE) != 0) {
            if (errno == EEXIST) continue;
            return false;
        }
        std::rename((path() + "-wal").c_str(), (aside + "-wal").c_str());
        engine::log(engine::LogLevel::Error, "realm", path() + ": " + fault_ + "; it is set aside as " + aside);
        setAsideAs_ = aside;
        isNew_ = true;
        return true;
    }
}

std::vector<int64_t> Save::owners(std::string_view part) {
    std::vector<int64_t> owners;
    const auto add = [&](const Database::Row& row) { owners.push_back(row.number(0)); };
    if (!database_.run("SELECT owner FROM parts WHERE part = ? ORDER BY owner", {part}, add)) failedToRead();
    return owners;
}

std::optional<std::string> Save::fields(std::string_view part, int64_t owner) {
    std::optional<std::string> fields;
    const auto take = [&](const Database::Row& row) { fields = row.text(0); };
    if (!database_.run("SELECT fields FROM parts WHERE part = ? AND owner = ?", {part, owner}, take)) failedToRead();
    return fields;
}

void Save::forEachPart(const Visit& visit) {
    const auto show = [&](const Database::Row& row) { visit(row.text(0), row.number(1), row.text(2)); };
    if (!database_.run("SELECT part, owner, fields FROM parts", {}, show)) failedToRead();
}

bool Save::write(const Changes& changes) {
    if (!isOpen_ || isUnreadable_) return false;
    if (!canWrite_ && !connectToWrite()) {
        if (!isNew_) connectToRead();
        return false;
    }
    const bool isWritten =
        ((!changes.forceToDisk || waitForDisk()) && database_.run("BEGIN") && writeRows(changes) && database_.run("COMMIT")) || failed();
    if (!isWritten && database_.isDamaged()) failedToRead();
    if (!isWritten) database_.run("ROLLBACK");
    if (changes.forceToDisk) database_.script("PRAGMA synchronous = NORMAL");
    isNew_ &= !isWritten;
    return isWritten;
}

/// From now on each commit does. The log is worth nothing without its file, which a checkpoint brings to the disk.
bool Save::waitForDisk() {
    if (!database_.script("PRAGMA synchronous = FULL") || (isFoundedLoosely_ && !database_.script("PRAGMA wal_checkpoint"))) return false;
    isFoundedLoosely_ = false;
    return true;
}

bool Save::writeRows(const Changes& changes) {
    const auto damaged = [&](const Changes::Damaged& row) {
        return database_.run("INSERT INTO damaged VALUES (?, ?, ?, ?, ?)", {row.name, row.owner, row.fields, row.fault, changes.time}) &&
               database_.run("DELETE FROM parts WHERE part = ? AND owner = ?", {row.name, row.owner});
    };
    const auto part = [&](const Changes::Part& row) {
        if (!row.fields) return database_.run("DELETE FROM parts WHERE part = ? AND owner = ?", {row.name, row.owner});
        return database_.run("INSERT INTO parts VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET fields = excluded.fields",
                             {row.name, row.owner, *row.fields});
    };
    const auto appointment = [&](const auto& row) {
        const auto& [what, due] = row;
        if (!due)
            return database_.run("DELETE FROM agenda WHERE event = ? AND lord = ? AND subject = ?", {what.event, what.lord, what.subject});
        return database_.run("REPLACE INTO agenda VALUES (?, ?, ?, ?, ?)", {what.event, what.lord, what.subject, due->time, due->turn});
    };
    const auto account = [&](const auto& row) { return database_.run("INSERT INTO accounts VALUES (?, ?)", {row.first, row.second}); };
    return std::ranges::all_of(changes.damaged, damaged) && std::ranges::all_of(changes.parts, part) &&
           std::ranges::all_of(changes.agenda, appointment) && std::ranges::all_of(changes.accounts, account) &&
           database_.run("REPLACE INTO realm VALUES (1, ?, ?, ?)", {changes.seed, changes.founded, changes.time});
}

bool Save::failed() {
    fault_ = database_.fault();
    return false;
}

void Save::failedToRead() {
    if (!isOpen_ || isNew_ || isUnreadable_) return;
    failed();
    isUnreadable_ = true;
    engine::log(engine::LogLevel::Error, "realm", path() + " can't be read any further: " + fault_);
    if (database_.isDamaged()) setAside();  // or every start would end here
    else setAsideAs_.clear();
}
