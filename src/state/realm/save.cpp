#include "state/realm/save.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zlib.h>

#include <filesystem>
#include <fstream>
#include <random>

#include "engine/dev/log.h"
#include "state/realm/remains.h"

namespace fs = std::filesystem;

namespace {
constexpr int64_t newestVersion = 1;     // raised whenever earlier clients could no longer understand what is saved
constexpr uintmax_t longLog = 16 << 20;  // bytes; then the file takes it in

// Only taking the log in waits for the disk.
constexpr const char* writeAhead =
    "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA wal_autocheckpoint = 0; PRAGMA secure_delete = ON";
// Writes the first page, which says whose log it is. It is gone after every end but a crash.
const std::string beginLog = fmt::format("PRAGMA user_version = {}", newestVersion);
// The agenda's index has all of it: where one page is damaged, the other still knows when the troops come home.
constexpr const char* tables = R"(
    BEGIN IMMEDIATE;
    CREATE TABLE IF NOT EXISTS realm (id INTEGER PRIMARY KEY, seed INTEGER, founded INTEGER, time INTEGER) STRICT;
    CREATE TABLE IF NOT EXISTS accounts (name TEXT PRIMARY KEY, uid INTEGER NOT NULL CHECK (uid > 0)) STRICT, WITHOUT ROWID;
    CREATE TABLE IF NOT EXISTS parts (part TEXT NOT NULL, owner INTEGER NOT NULL, fields TEXT NOT NULL, UNIQUE (part, owner)) STRICT;
    CREATE TABLE IF NOT EXISTS agenda (event TEXT, lord INTEGER, subject INTEGER, time INTEGER NOT NULL, turn INTEGER NOT NULL,
                                       PRIMARY KEY (event, lord, subject)) STRICT, WITHOUT ROWID;
    CREATE INDEX IF NOT EXISTS agendaOnceMore ON agenda (event, lord, subject, time, turn);
    CREATE TABLE IF NOT EXISTS damaged (part TEXT, owner INTEGER, fields TEXT, fault TEXT, time INTEGER) STRICT;
    COMMIT)";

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
    std::vector<char> some(1 << 20);
    int size = 0;
    while (out && (size = gzread(in, some.data(), unsigned(some.size()))) > 0 && gzwrite(out, some.data(), unsigned(size)) == size) {
    }
    const bool isRead = gzclose(in) == Z_OK && size == 0;
    return gzclose(out) == Z_OK && isRead;
}

/// The copy is dated a little later than its file: whoever copies both at once may give them the same time.
fs::file_time_type timeOfCopy(const std::string& file) {
    std::error_code absent;
    return fs::last_write_time(file, absent) + std::chrono::seconds(2);
}

bool pack(const std::string& file, const std::string& copy) {
    std::error_code error;
    const bool isPacked = copyFile(file, copy, packed);
    if (isPacked) fs::last_write_time(copy, timeOfCopy(file), error);
    return isPacked;
}

/// Whether nobody has written the file since it was packed.
bool isAsPacked(const std::string& file, const std::string& copy) {
    std::error_code absent;
    return fs::last_write_time(copy, absent) == timeOfCopy(file);
}

void removeWithLog(const std::string& file) {
    std::remove(file.c_str());
    std::remove((file + "-wal").c_str());
}

/// A file, or the names in a folder.
bool forceToDisk(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    const bool isThere = file >= 0 && fsync(file) == 0;
    const int reason = errno;
    if (file >= 0) ::close(file);
    errno = reason;
    return isThere;
}
}  // namespace

Save::State Save::open(const std::string& folder, Head& head) {
    close();
    folder_ = folder;
    std::error_code absent;
    const fs::path file = fs::path(folder) / "kingdom.db", linked = fs::canonical(file, absent);
    path_ = absent ? file : linked;  // beside which its log lies
    const bool isLocked = lockFolder();
    if (!isLocked && errno == EWOULDBLOCK) return State::InUse;
    if (isLocked && !mayExist(path()) && copyFile(copyPath(), freshPath(), unpacked)) nameFresh(path());  // a cleaner has taken it
    isNew_ = !mayExist(path()) && sizeOf(logPath()) == 0;
    if (isNew_ && !isLocked && cause_ == Cause::Disk) return State::Unreadable;  // the folder itself is missing
    const State state = isNew_ ? State::Open : openSaved(head);
    isOpen_ = state == State::Open;
    if (isOpen_ && !trouble_) recallMending();
    if (isOpen_) return state;
    head = {};
    close();
    return state;
}

void Save::close() {
    endStart();
    if (number_ && !isBroken_ && isInPlace()) settle();
    database_.close(isBroken_);
    if (lock_ >= 0) ::close(std::exchange(lock_, -1));
    isOpen_ = canWrite_ = false;
    number_.reset();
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
    const int reason = folder < 0 && error ? error.value() : errno;
    if (folder >= 0) ::close(folder);
    failed(reason);
    if (reason == EWOULDBLOCK) fault_ = "another client has it";
    errno = reason;
    return false;
}

/// Nothing is written before all is known to be sound, or kept aside.
Save::State Save::openSaved(Head& head) {
    connectToRead();
    if (number("PRAGMA user_version") > newestVersion) {
        fault_ = "a later version has saved it";
        return State::Newer;
    }
    // SQLite takes whatever log lies beside a file.
    const auto own = numberIn(path(), inFile);
    const bool isLogOfAnother = own && number("PRAGMA application_id").value_or(*own) != *own && !isLogOf(path());
    if (isLogOfAnother && !leaveLogOut()) return State::Unreadable;
    const bool isAsItWasLeft = !sizeOf(logPath()) && isAsPacked(path(), copyPath());
    if (readHead(head) && (isAsItWasLeft || database_.isSound() || failed())) {
        if (!connectToWrite()) connectToRead();
        return State::Open;
    }
    if (mayExist(path()) && !database_.isDamaged()) return State::Unreadable;
    return mend() && connectToWrite() && readHead(head) ? State::Open : State::Unreadable;
}

bool Save::connectToRead() { return database_.open(path(), Database::Access::Read) || failed(); }

bool Save::connectToWrite() {
    canWrite_ = lockFolder() && (openToWrite(path()) || failed());
    if (canWrite_) number_ = numberIn(path(), inFile);
    else database_.close(true);
    return canWrite_;
}

bool Save::openToWrite(const std::string& file) {
    return database_.open(file, Database::Access::Write) && database_.script(writeAhead) && database_.script(tables) &&
           database_.script(beginLog.c_str());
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
    return (database_.run("SELECT seed, founded, time FROM realm", {}, realm) &&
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

/// Whether the log was begun when the file was as it is.
bool Save::isLogOf(const std::string& file) const {
    const auto number = numberIn(file, inFile);
    return number && number == numberIn(logPath(), inLog);
}

/// An older copy was put back beside a newer log, and goes on alone.
bool Save::leaveLogOut() {
    fault_ = "the log beside it is not its own";
    if (!setAside()) return false;
    remember(Trouble::LogSetAside);
    std::remove(logPath().c_str());
    return connectToRead();
}

/// Keeps file and log as they were found, and puts a file in their place that holds all that SQL still reads of them, and of the copy.
bool Save::mend() {
    if (!setAside()) return false;
    removeWithLog(freshPath());
    copyFile(copyPath(), freshPath(), unpacked);
    // With the log that was begun after it the copy is as new as the file, and whole.
    const bool isCopyNew = isLogOf(freshPath()) && copyFile(logPath(), freshPath() + "-wal", unpacked);
    std::array newestFirst = {setAsideAs_, freshPath()};
    if (isCopyNew) std::ranges::reverse(newestFirst);
    Remains remains;
    std::ignore = std::ranges::any_of(newestFirst, [&](const std::string& file) { return remains.add(file); });
    if (!found(remains.changes())) {
        dropCopies();
        return false;
    }
    lostRows_ = remains.lost;
    remember(remains.isEmpty() ? Trouble::SaveLost : Trouble::SaveMended);
    return true;
}

void Save::remember(Trouble mended) {
    trouble_ = mended;
    std::ofstream(untoldPath()) << int(mended) << ' ' << setAsideAs_;
}

void Save::recallMending() {
    int kind = 0;
    std::string file;
    if (!std::getline(std::ifstream(untoldPath()) >> kind >> std::ws, file)) return;
    trouble_ = Trouble(std::clamp(kind, int(Trouble::SaveMended), int(Trouble::LogSetAside)));
    setAsideAs_ = file;
}

void Save::forgetMending() { std::remove(untoldPath().c_str()); }

/// On the disk, before anything happens to the originals. Of earlier ones the last is kept too.
bool Save::setAside() {
    int number = 0, last = 0;
    std::error_code error;
    for (const auto& file : fs::directory_iterator(folder_, error))
        if (std::sscanf(file.path().filename().c_str(), "damaged-%d.db", &number) == 1) last = std::max(last, number);
    const auto name = [&](int number) { return fmt::format("{}/damaged-{}.db", folder_, number); };
    setAsideAs_ = name(last + 1);
    for (const std::string ending : {"", "-wal"}) {
        const std::string original = path() + ending, copy = setAsideAs_ + ending;
        if (!mayExist(original) || (fs::copy_file(original, copy, error) && forceToDisk(copy))) continue;
        failed(error ? error.value() : errno);
        dropCopies();
        return false;
    }
    forceToDisk(folder_);
    while (--last > 0) removeWithLog(name(last));
    engine::log(engine::LogLevel::Error, "realm", path() + ": " + fault_ + "; as it was found it is kept as " + setAsideAs_);
    return true;
}

void Save::dropCopies() {
    removeWithLog(setAsideAs_);
    setAsideAs_.clear();
}

/// A new file, in the place of what stood there.
bool Save::found(const Changes& changes) {
    if (!lockFolder()) return false;
    removeWithLog(freshPath());  // one that was begun before a crash
    const bool isDone =
        (openToWrite(freshPath()) && database_.run("BEGIN") && writeRows(changes) && database_.run("COMMIT") && takeLogIn()) || failed();
    database_.close();
    if (!isDone) removeWithLog(freshPath());
    if (!isDone || !nameFresh(path())) return false;
    std::remove(logPath().c_str());
    isNew_ = false;
    return true;
}

/// When the disk has all of it, in one step.
bool Save::nameFresh(const std::string& name) {
    const bool isNamed = (forceToDisk(freshPath()) && std::rename(freshPath().c_str(), name.c_str()) == 0) || failed(errno);
    if (isNamed) forceToDisk(fs::path(name).parent_path());
    else std::remove(freshPath().c_str());
    return isNamed;
}

/// First the file gets another number: from then on no older copy of it passes for the one that a log belongs to.
bool Save::takeLogIn() {
    const std::string number = fmt::format("PRAGMA application_id = {}", int32_t(std::random_device()()));
    const bool isTaken = database_.script(number.c_str()) && database_.script("PRAGMA wal_checkpoint(TRUNCATE)");
    if (number_) number_ = numberIn(path(), inFile);
    return isTaken;
}

/// Leaves one whole file and its copy. Where that isn't sound, the last copy and the log since then still hold all.
void Save::settle() {
    if (!database_.isSound()) return failedToRead();
    if (!takeLogIn() || (pack(path(), freshPath()) && nameFresh(copyPath()))) return;
    engine::log(engine::LogLevel::Warning, "realm", copyPath() + " stays as old as it is: " + std::strerror(errno));
    std::remove(freshPath().c_str());
}

/// Whether what is written still gets into the save.
bool Save::isInPlace() {
    if (!number_) return true;
    const auto found = numberIn(path(), inFile);
    if (found == number_ && !database_.hasMoved() && mayExist(logPath())) return true;
    if (!found || found == number_) return writeAnew();
    // A copy that was put back while this client plays would be spoiled. So the log stays beside it, as after a crash.
    isBroken_ = true;
    trouble_ = Trouble::SaveReplaced;
    fault_ = "another file has taken its place";
    engine::log(engine::LogLevel::Error, "realm", path() + ": " + fault_);
    return false;
}

/// A cleaner has taken file, log or folder away, or a program that keeps folders alike: all that they held is still at hand.
bool Save::writeAnew() {
    if (lock_ >= 0) ::close(std::exchange(lock_, -1));
    if (!lockFolder()) return false;
    removeWithLog(freshPath());
    if (!(database_.copyTo(freshPath()) || failed())) return false;
    std::remove(logPath().c_str());
    if (!nameFresh(path())) return false;
    engine::log(engine::LogLevel::Warning, "realm", path() + " was taken away, and is written anew");
    database_.close(true);
    if (!connectToWrite()) return false;
    settle();  // the last copy would pass for the file to which the new log belongs
    return database_.script(beginLog.c_str()) || failed();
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
    if (!isOpen_ || isBroken_ || !isInPlace()) return false;
    if (isNew_) {
        if (!found(changes)) return false;
        if (!connectToWrite()) connectToRead();
        return true;
    }
    if (!canWrite_ && !connectToWrite()) {
        connectToRead();
        return false;
    }
    // From FULL on each commit waits for the disk.
    const bool isWritten = ((!changes.forceToDisk || database_.script("PRAGMA synchronous = FULL")) && database_.run("BEGIN") &&
                            writeRows(changes) && database_.run("COMMIT")) ||
                           failed();
    if (!isWritten && database_.isDamaged()) failedToRead();
    if (!isWritten) database_.run("ROLLBACK");
    if (changes.forceToDisk) database_.script("PRAGMA synchronous = NORMAL");
    if (isWritten && number_ && sizeOf(logPath()) > longLog) {
        settle();
        database_.script(beginLog.c_str());
    }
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
    if (!isOpen_ || isNew_ || isBroken_) return;
    failed();
    isBroken_ = true;
    trouble_ = database_.isDamaged() ? Trouble::SaveBroke : Trouble::DiskFailed;
    engine::log(engine::LogLevel::Error, "realm", path() + " can't be read any further: " + fault_);
}
