#include "state/realm/save.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zlib.h>

#include <ctime>
#include <filesystem>
#include <fstream>

#include "engine/dev/log.h"
#include "state/realm/salvage.h"

namespace fs = std::filesystem;

namespace {
constexpr int64_t newestVersion = 1;  // raised whenever earlier clients could no longer understand what is saved

// Only taking the log in waits for the disk. The agenda's index has all of it: where one page is damaged, the other still knows when the
// troops come home. The version is written each time, so that the log begins with the first page, which says whose it is.
const std::string prepared = fmt::format(R"(
    PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA wal_autocheckpoint = 0; PRAGMA secure_delete = ON;
    BEGIN IMMEDIATE;
    CREATE TABLE IF NOT EXISTS realm (id INTEGER PRIMARY KEY, seed INTEGER, founded INTEGER, time INTEGER) STRICT;
    CREATE TABLE IF NOT EXISTS accounts (name TEXT PRIMARY KEY, uid INTEGER NOT NULL CHECK (uid > 0)) STRICT, WITHOUT ROWID;
    CREATE TABLE IF NOT EXISTS parts (part TEXT NOT NULL, owner INTEGER NOT NULL, fields TEXT NOT NULL, UNIQUE (part, owner)) STRICT;
    CREATE TABLE IF NOT EXISTS agenda (event TEXT, lord INTEGER, subject INTEGER, time INTEGER NOT NULL, turn INTEGER NOT NULL,
                                       PRIMARY KEY (event, lord, subject)) STRICT, WITHOUT ROWID;
    CREATE INDEX IF NOT EXISTS agendaOnceMore ON agenda (event, lord, subject, time, turn);
    CREATE TABLE IF NOT EXISTS damaged (part TEXT, owner INTEGER, fields TEXT, fault TEXT, time INTEGER) STRICT;
    PRAGMA user_version = {};
    COMMIT)",
                                         newestVersion);

// Does nothing, and fails where a table has other columns: each would take its rows as they are read.
constexpr const char* ownColumns = R"(
    EXPLAIN INSERT INTO realm SELECT id, seed, founded, time FROM realm;
    EXPLAIN INSERT INTO accounts SELECT name, uid FROM accounts;
    EXPLAIN INSERT INTO parts SELECT part, owner, fields FROM parts;
    EXPLAIN INSERT INTO agenda SELECT event, lord, subject, time, turn FROM agenda;
    EXPLAIN INSERT INTO damaged SELECT part, owner, fields, fault, time FROM damaged)";

/// Also what can't be looked at may be there, and so may what a link leads to on a disk that is missing.
bool mayExist(const std::string& path) {
    struct stat found;
    return lstat(path.c_str(), &found) == 0 || (errno != ENOENT && errno != ENOTDIR);
}

// Where the first page of a file has its PRAGMA application_id, and where its log does, which begins with that page.
constexpr std::streamoff inFile = 68, inLog = 32 + 24 + inFile;

std::optional<int32_t> numberIn(const std::string& path, std::streamoff place) {
    uint32_t number = 0;
    std::ifstream in(path, std::ios::binary);
    if (!in.seekg(place).read(reinterpret_cast<char*>(&number), sizeof number)) return {};
    return int32_t(be32toh(number));
}

constexpr const char *packed = "wb1", *unpacked = "wbT";

/// Reads both.
bool copyFile(const std::string& from, const std::string& to, const char* how) {
    const gzFile in = gzopen(from.c_str(), "rb"), out = in ? gzopen(to.c_str(), how) : nullptr;
    std::vector<char> some(1 << 16);
    int size = 0;
    while (out && (size = gzread(in, some.data(), unsigned(some.size()))) > 0 && gzwrite(out, some.data(), unsigned(size)) == size) {
    }
    const bool isRead = gzclose(in) == Z_OK && size == 0;
    return gzclose(out) == Z_OK && isRead;
}

/// Whatever is packed ends with the sum of what it was.
std::optional<uint32_t> sumInCopy(const std::string& copy) {
    uint32_t sum = 0;
    std::ifstream in(copy, std::ios::binary);
    if (!in.seekg(-8, std::ios::end).read(reinterpret_cast<char*>(&sum), sizeof sum)) return {};
    return le32toh(sum);
}

/// As long as the copy has this time nobody has written the file. Whoever copies both at once may give them the same one.
fs::file_time_type timeOfCopy(const std::string& file) {
    std::error_code absent;
    return fs::last_write_time(file, absent) + std::chrono::seconds(2);
}

void removeWithLog(const std::string& file) {
    std::remove(file.c_str());
    std::remove((file + "-wal").c_str());
}

/// A file, or the names in a folder.
bool forceToDisk(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    const bool isThere = file >= 0 && fsync(file) == 0;
    if (file >= 0) ::close(file);
    return isThere;
}

/// They change when somebody writes the file, or puts another one in its place or in that of its log.
std::array<int64_t, 3> marksOf(const std::string& file) {
    struct stat found = {}, log = {};
    stat(file.c_str(), &found), stat((file + "-wal").c_str(), &log);
    return {int64_t(found.st_ino), found.st_mtim.tv_sec * 1'000'000'000 + found.st_mtim.tv_nsec, int64_t(log.st_ino)};
}
}  // namespace

Save::State Save::open(const std::string& folder, Head& head) {
    close();
    folder_ = folder;
    std::error_code absent;
    const fs::path file = fs::path(folder) / "kingdom.db", linked = fs::canonical(file, absent);
    path_ = absent ? file : linked;  // beside which its log lies
    const bool isLocked = lockFolder();
    if (!isLocked && errno == EWOULDBLOCK) {
        fault_ = "another client has it";
        return State::InUse;
    }
    const bool isNew = !mayExist(path()) && !mayExist(copyPath()) && sizeOf(logPath()) == 0;
    if (isNew && !isLocked && cause_ == Cause::Disk) return State::Unreadable;  // the folder itself is missing
    const State state = isNew ? State::Open : openSaved(head);
    if (isNew) stage_ = Stage::New;
    if (state == State::Open && !trouble_) recallMending();
    if (state == State::Open) return state;
    head = {};
    stage_ = Stage::Closed;
    close();
    return state;
}

void Save::close() {
    endStart();
    if ((stage_ == Stage::Unsettled || stage_ == Stage::Logging) && isInPlace()) settle();
    database_.close(true);
    if (lock_ >= 0) ::close(std::exchange(lock_, -1));
    stage_ = Stage::Closed;
}

/// The copy takes the place of a file that is gone, or that has changed though nobody has written it. False when the disk prevents that.
bool Save::restore() {
    std::error_code absent;
    const bool isWritten = mayExist(path()) && fs::last_write_time(copyPath(), absent) != timeOfCopy(path());
    stage_ = connect(Database::Access::ReadAlone) && database_.sumOfFile() == sumInCopy(copyPath()) ? Stage::Settled : Stage::Unsettled;
    if (stage_ == Stage::Settled) fs::last_write_time(copyPath(), timeOfCopy(path()), absent);
    if (stage_ == Stage::Settled || isWritten || lock_ < 0 || !copyFile(copyPath(), "/dev/null", unpacked)) return true;
    const bool isRestored = (copyFile(copyPath(), freshPath(), unpacked) || failed(errno)) && replace(path());
    removeWithLog(freshPath());
    if (isRestored) stage_ = Stage::Settled;
    return isRestored;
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
    failed(folder < 0 && error ? error.value() : errno);
    if (folder >= 0) ::close(folder);
    return false;
}

/// Nothing is written before all is known to be sound.
Save::State Save::openSaved(Head& head) {
    if (!restore()) return State::Unreadable;
    connect(Database::Access::Read);
    if (number("PRAGMA user_version") > newestVersion) {
        fault_ = "a later version has saved it";
        return State::Newer;
    }
    // SQLite takes whatever log lies beside a file. What an older one holds is in the file already.
    const int64_t own = numberIn(path(), inFile).value_or(0), last = number("PRAGMA application_id").value_or(own);
    if (last != own) {
        fault_ = "the log beside it is not its own";
        if (last > own) mended_ = Trouble::LogSetAside;
        stage_ = Stage::Unsettled;
        connect(Database::Access::ReadAlone);
    }
    const bool isAsItWasLeft = stage_ == Stage::Settled && !sizeOf(logPath());
    const bool isWhole = readHead(head) && (isAsItWasLeft || database_.isSound() || failed());
    if (!isWhole && mayExist(path()) && !database_.isDamaged()) return State::Unreadable;
    if (isWhole) connectToWrite();
    return isWhole || (mend(last != own) && readHead(head)) ? State::Open : State::Unreadable;
}

bool Save::connect(Database::Access how) {
    database_.close(true);
    const bool isOpen = (database_.open(path(), how) && (how != Database::Access::Write || database_.script(prepared.c_str()))) || failed();
    marks_ = marksOf(path());
    return isOpen;
}

/// Else it goes on reading.
bool Save::connectToWrite() {
    if (!lockFolder() || !(stage_ == Stage::Settled || settle())) return false;
    if (connect(Database::Access::Write)) stage_ = Stage::Logging;
    else connect(Database::Access::Read);
    return stage_ == Stage::Logging;
}

bool Save::readHead(Head& head) {
    using Row = Database::Row;
    head = {};
    const auto realm = [&](const Row& row) { head.seed = row.number(0), head.founded = row.number(1), head.time = row.number(2); };
    const auto account = [&](const Row& row) { head.accounts.emplace(row.text(0), row.number(1)); };
    const auto dueEvent = [&](const Row& row) {
        head.agenda.emplace_hint(head.agenda.end(), DueEvent{std::string(row.text(0)), row.number(1), row.number(2)},
                                 Due{row.number(3), row.number(4)});
    };
    return (database_.script(ownColumns) && database_.run("SELECT seed, founded, time FROM realm", {}, realm) &&
            database_.run("SELECT name, uid FROM accounts", {}, account) &&
            database_.run("SELECT event, lord, subject, time, turn FROM agenda", {}, dueEvent)) ||
           failed();
}

/// Nothing when it can't be read.
std::optional<int64_t> Save::number(const char* sql) {
    std::optional<int64_t> number;
    database_.run(sql, {}, [&](const Database::Row& row) { number = row.number(0); });
    return number;
}

/// A new save with all that SQL still reads of file, log and copy.
bool Save::mend(bool isLogOfAnother) {
    removeWithLog(freshPath());
    copyFile(copyPath(), freshPath(), unpacked);
    // With the log that was begun after it the copy is as new as the file, and whole.
    const auto number = numberIn(freshPath(), inFile);
    const bool isCopyNew = number && number == numberIn(logPath(), inLog) && copyFile(logPath(), freshPath() + "-wal", unpacked);
    Salvage salvage;
    if (!isCopyNew || !salvage.add(freshPath())) salvage.add(path(), isLogOfAnother ? Database::Access::ReadAlone : Database::Access::Read);
    if (isCopyNew) salvage.forgetMisnamed(freshPath());
    else salvage.add(freshPath());
    removeWithLog(freshPath());
    mended_ = salvage.isEmpty() ? Trouble::SaveLost : Trouble::SaveMended;
    lostRows_ = salvage.lost;
    return found(salvage.changes());
}

void Save::recallMending() {
    int kind = 0;
    std::string file;
    if (!std::getline(std::ifstream(untoldPath()) >> kind >> std::ws, file)) return;
    trouble_ = Trouble(std::clamp(kind, int(Trouble::SaveMended), int(Trouble::LogSetAside)));
    setAsideAs_ = file;
}

void Save::forgetMending() { std::remove(untoldPath().c_str()); }

/// File and log, as they were found. Of earlier ones the last is kept too.
void Save::setAside(Trouble trouble) {
    int number = 0, last = 0;
    std::error_code error;
    for (const auto& file : fs::directory_iterator(folder_, error))
        if (std::sscanf(file.path().filename().c_str(), "damaged-%d.db", &number) == 1) last = std::max(last, number);
    const auto name = [&](int number) { return fmt::format("{}/damaged-{}.db", folder_, number); };
    trouble_ = trouble;
    setAsideAs_ = name(last + 1);
    std::ofstream(untoldPath()) << int(trouble) << ' ' << setAsideAs_;
    std::rename(path().c_str(), setAsideAs_.c_str());
    std::rename(logPath().c_str(), (setAsideAs_ + "-wal").c_str());
    while (--last > 0) removeWithLog(name(last));
    engine::log(engine::LogLevel::Error, "realm", path() + ": " + fault_ + "; as it was found it is kept as " + setAsideAs_);
}

/// A save of these rows, in the place of what stood there.
bool Save::found(const Changes& changes) {
    stage_ = Stage::Unsettled;
    const bool isMade =
        (database_.open(":memory:", Database::Access::Write) && database_.script(prepared.c_str()) && writeRows(changes)) || failed();
    if (isMade && connectToWrite()) return true;
    database_.close();
    stage_ = Stage::New;
    return false;
}

/// By the new one, in one step, when the disk has all of it. The copy's time then says that nobody has written the file.
bool Save::replace(const std::string& file) {
    const std::string fresh = file + "-new";
    const bool isReplaced = (forceToDisk(fresh) && std::rename(fresh.c_str(), file.c_str()) == 0) || failed(errno);
    std::error_code absent;
    if (isReplaced) fs::last_write_time(copyPath(), timeOfCopy(path()), absent);
    if (isReplaced) forceToDisk(fs::path(file).parent_path());
    std::remove(fresh.c_str());
    return isReplaced;
}

/// Makes a new copy and a new file of all that is saved. Until the copy has its name, the last one and the log hold the same.
bool Save::settle() {
    // A file that has changed though nobody has written it is no source: the next start goes on from copy and log.
    if (stage_ == Stage::Logging && database_.sumOfFile() != sumInCopy(copyPath())) return false;
    if (!database_.isSound()) return failedToRead(), false;
    // Numbers rise. They follow the time, so that no save of another past has the same.
    const int64_t next = std::max<int64_t>(std::time(nullptr) / 60, number("PRAGMA application_id").value_or(0) + 1);
    removeWithLog(freshPath());
    const bool isCopied =
        (database_.copyTo(freshPath(), fmt::format("PRAGMA application_id = {}; PRAGMA journal_mode = WAL", next).c_str()) || failed()) &&
        (copyFile(freshPath(), copyPath() + "-new", packed) || failed(errno));
    if (!isCopied || !replace(copyPath())) {
        engine::log(engine::LogLevel::Warning, "realm", copyPath() + " stays as old as it is: " + fault_);
        for (const std::string& fresh : {freshPath(), copyPath() + "-new"}) std::remove(fresh.c_str());
        return false;
    }
    if (mended_) setAside(*std::exchange(mended_, {}));
    const bool isSettled = replace(path()) && (std::remove(logPath().c_str()) == 0 || errno == ENOENT);
    stage_ = isSettled ? Stage::Settled : Stage::Unsettled;
    marks_ = marksOf(path());
    return isSettled;
}

/// Whether what is written still gets into the save.
bool Save::isInPlace() {
    const auto marks = marksOf(path());
    if (stage_ == Stage::Apart || marks_ == marks) return true;
    const auto found = numberIn(path(), inFile);
    if (found && found != number("PRAGMA application_id")) {
        // A copy that was put back while this client plays would be spoiled. So the log stays beside it, as after a crash.
        stage_ = Stage::Closed;
        trouble_ = Trouble::SaveReplaced;
        fault_ = "another file has taken its place";
        engine::log(engine::LogLevel::Error, "realm", path() + ": " + fault_);
        return false;
    }
    // A cleaner has taken file, log or folder away, or a program that keeps folders alike: all that they held is still at hand.
    engine::log(engine::LogLevel::Warning, "realm", path() + " isn't as it was left, and is written anew");
    if (lock_ >= 0) ::close(std::exchange(lock_, -1));
    marks_ = marks;
    stage_ = Stage::Unsettled;
    return lockFolder();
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
    if (stage_ == Stage::Closed) return false;
    if (stage_ == Stage::New) return found(changes);
    if (!isInPlace() || (stage_ < Stage::Logging && !connectToWrite())) return false;
    // From FULL on each commit waits for the disk.
    const bool isWritten = ((!changes.forceToDisk || database_.script("PRAGMA synchronous = FULL")) && database_.run("BEGIN") &&
                            writeRows(changes) && database_.run("COMMIT")) ||
                           failed();
    if (!isWritten && database_.isDamaged()) failedToRead();
    if (!isWritten) database_.run("ROLLBACK");
    if (changes.forceToDisk) database_.script("PRAGMA synchronous = NORMAL");
    if (isWritten && stage_ == Stage::Logging && sizeOf(logPath()) > longLog_ && !(settle() && connectToWrite())) longLog_ *= 2;
    return isWritten;
}

bool Save::beginStart() {
    const bool isFirst = !mayExist(startPath());
    isStarting_ = std::ofstream(startPath()).is_open();
    return isFirst;
}

void Save::endStart() {
    if (std::exchange(isStarting_, false)) std::remove(startPath().c_str());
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
    const auto dueEvent = [&](const auto& row) {
        const auto& [what, due] = row;
        if (!due)
            return database_.run("DELETE FROM agenda WHERE event = ? AND lord = ? AND subject = ?", {what.event, what.lord, what.subject});
        return database_.run("REPLACE INTO agenda VALUES (?, ?, ?, ?, ?)", {what.event, what.lord, what.subject, due->time, due->turn});
    };
    const auto account = [&](const auto& row) { return database_.run("INSERT INTO accounts VALUES (?, ?)", {row.first, row.second}); };
    return std::ranges::all_of(changes.damaged, damaged) && std::ranges::all_of(changes.parts, part) &&
           std::ranges::all_of(changes.agenda, dueEvent) && std::ranges::all_of(changes.accounts, account) &&
           (!changes.time || database_.run("REPLACE INTO realm VALUES (1, ?, ?, ?)", {changes.seed, changes.founded, changes.time}));
}

bool Save::failed() {
    failed(database_.reason());
    fault_ = database_.fault();
    return false;
}

bool Save::failed(int reason) {
    const bool isFull = reason == ENOSPC || reason == EDQUOT || reason == EFBIG;
    const bool isProtected = reason == EACCES || reason == EPERM || reason == EROFS;
    cause_ = isFull ? Cause::NoRoom : isProtected ? Cause::NoRight : Cause::Disk;
    fault_ = std::strerror(reason);
    return false;
}

void Save::failedToRead() {
    if (stage_ <= Stage::New) return;
    failed();
    stage_ = Stage::Closed;
    trouble_ = database_.isDamaged() ? Trouble::SaveBroke : Trouble::DiskFailed;
    engine::log(engine::LogLevel::Error, "realm", path() + " can't be read any further: " + fault_);
}
