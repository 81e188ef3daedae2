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
#include "state/realm/writeAheadLog.h"

namespace fs = std::filesystem;

namespace {
constexpr int64_t newestVersion = 1;    // raised whenever earlier clients could no longer understand what is saved
constexpr uintmax_t longLog = 4 << 20;  // bytes; then the file takes it in

// The folder's lock keeps others out, so the write-ahead log needs no shared memory. Only taking it in waits for the disk.
constexpr const char* writeAhead = R"(
    PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA wal_autocheckpoint = 0;
    PRAGMA secure_delete = ON)";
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

uintmax_t sizeOf(const std::string& path) {
    std::error_code absent;
    const uintmax_t size = fs::file_size(path, absent);
    return absent ? 0 : size;
}

/// Empty without a file; nothing when it can't be read.
std::optional<std::string> bytesOf(const std::string& path, size_t most = SIZE_MAX) {
    if (!mayExist(path)) return "";
    std::error_code absent;
    if (fs::is_directory(path, absent)) return errno = EISDIR, std::nullopt;
    std::ifstream in(path, std::ios::binary);
    std::string bytes(std::min<size_t>(sizeOf(path), most), '\0');
    if (!in.read(bytes.data(), std::ssize(bytes))) return {};
    return bytes;
}

/// Of all its bytes.
std::string sumOf(const std::string& path) {
    std::ifstream in(path, std::ios::binary);
    std::vector<char> part(1 << 20);
    uLong sum = 0;
    uintmax_t size = 0;
    while (in.read(part.data(), std::ssize(part)) || in.gcount() > 0) {
        sum = crc32_z(sum, reinterpret_cast<const Bytef*>(part.data()), size_t(in.gcount()));
        size += uintmax_t(in.gcount());
    }
    return fmt::format("{} {}", size, sum);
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
    const bool isWhole = canWrite_ && !isBroken_ && !isReplaced() && takeLogIn() && number_ && database_.isSound();
    database_.close(isBroken_);
    if (isWhole) std::ofstream(soundPath()) << sumOf(path());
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
    const auto firstPage = bytesOf(path(), pageSize);
    if (!firstPage) return failed(errno), State::Unreadable;
    auto logged = bytesOf(logPath());
    if (!logged) return failed(errno), State::Unreadable;
    const FirstPage file(*firstPage);
    const WriteAheadLog log(std::move(*logged));
    if (std::max(file.version, log.version()) > newestVersion) {
        fault_ = "a later version has saved it";
        return State::Newer;
    }

    bool isLogOfAnother = file.isSave && !log.belongsTo(file);
    if (!file.isSave) fault_ = "it is no save";
    else if (isLogOfAnother) fault_ = "the log beside it is not its own";
    else if (log.isBroken()) fault_ = "its log is damaged";
    else {
        const auto sound = log.isEmpty() ? bytesOf(soundPath()) : std::nullopt;
        const bool isAsItWasLeft = sound && !sound->empty() && *sound == sumOf(path());
        if (connectToRead() && readHead(head) && (isAsItWasLeft || database_.isSound() || failed())) {
            if (!connectToWrite()) connectToRead();
            return State::Open;
        }
        if (!database_.isDamaged()) return State::Unreadable;
        // A log that has no fault itself and makes nonsense of a sound file is of another one.
        isLogOfAnother = !log.isEmpty() && database_.open(path(), Database::Access::ReadFileAlone) && database_.isSound();
        database_.close();
    }
    return mend(log, isLogOfAnother) && (isNew_ || (connectToWrite() && readHead(head))) ? State::Open : State::Unreadable;
}

/// A log that was left behind holds the newest changes; a new one can't be begun here.
bool Save::connectToRead() {
    const auto access = sizeOf(logPath()) ? Database::Access::ReadWithLog : Database::Access::ReadFileAlone;
    return (database_.open(path(), access) && database_.script("PRAGMA locking_mode = EXCLUSIVE")) || failed();
}

bool Save::connectToWrite() {
    canWrite_ = lockFolder() && (openToWrite(path()) || failed());
    if (canWrite_) number_ = numberOfFile();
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

/// Keeps file and log as they were found, and puts a file in their place that holds all that can still be read of them.
bool Save::mend(const WriteAheadLog& log, bool isLogOfAnother) {
    using Part = WriteAheadLog::Part;
    const auto file = bytesOf(path());
    if (!file) return failed(errno);
    if (!setAside()) return false;
    std::array newestFirst = {Part::Whole, Part::Readable, Part::Nothing};
    if (isLogOfAnother) std::ranges::reverse(newestFirst);
    Remains remains;
    for (const Part part : newestFirst)
        if (!remains.isWhole()) remains.add(log.laidOver(*file, part));
    lostRows_ = remains.lost;
    isNew_ = remains.isEmpty();
    trouble_ = isNew_ ? Trouble::SaveLost : isLogOfAnother ? Trouble::LogSetAside : Trouble::SaveMended;
    if (isNew_) {
        std::remove(path().c_str());
        std::remove(logPath().c_str());
    } else if (!found(remains.changes())) {
        dropCopies();
        return false;
    }
    rememberMending();
    return true;
}

void Save::rememberMending() const { std::ofstream(untoldPath()) << int(*trouble_) << ' ' << setAsideAs_; }

void Save::recallMending() {
    int kind = 0;
    std::string file;
    if (!std::getline(std::ifstream(untoldPath()) >> kind >> std::ws, file)) return;
    trouble_ = Trouble(std::clamp(kind, int(Trouble::SaveMended), int(Trouble::LogSetAside)));
    setAsideAs_ = file;
}

void Save::forgetMending() { std::remove(untoldPath().c_str()); }

/// On the disk, before anything happens to the originals.
bool Save::setAside() {
    for (int number = 1; setAsideAs_.empty() || mayExist(setAsideAs_) || mayExist(setAsideAs_ + "-wal"); ++number)
        setAsideAs_ = fmt::format("{}/damaged-{}.db", folder_, number);
    for (const std::string ending : {"", "-wal"}) {
        const std::string original = path() + ending, copy = setAsideAs_ + ending;
        std::error_code error;
        if (!mayExist(original) || (fs::copy_file(original, copy, error) && forceToDisk(copy))) continue;
        failed(error ? error.value() : errno);
        dropCopies();
        return false;
    }
    forceToDisk(folder_);
    engine::log(engine::LogLevel::Error, "realm", path() + ": " + fault_ + "; as it was found it is kept as " + setAsideAs_);
    return true;
}

void Save::dropCopies() {
    std::remove(setAsideAs_.c_str());
    std::remove((setAsideAs_ + "-wal").c_str());
    setAsideAs_.clear();
}

/// The file gets its name when the disk has all of it, and takes the place of what stood there.
bool Save::found(const Changes& changes) {
    const std::string place = fs::path(path()).parent_path(), fresh = place + "/founded.db";
    const auto clear = [&] { std::remove(fresh.c_str()), std::remove((fresh + "-wal").c_str()); };
    if (!lockFolder()) return false;
    clear();  // one that was begun before a crash
    bool isDone =
        (openToWrite(fresh) && database_.run("BEGIN") && writeRows(changes) && database_.run("COMMIT") && takeLogIn()) || failed();
    database_.close();
    isDone = isDone && (std::rename(fresh.c_str(), path().c_str()) == 0 || failed(errno));
    if (!isDone) {
        clear();
        return false;
    }
    std::remove(logPath().c_str());
    forceToDisk(place);
    isNew_ = false;
    return true;
}

/// First the file gets another number: from then on no older copy of it passes for the one that a log belongs to.
bool Save::takeLogIn() {
    const std::string number = fmt::format("PRAGMA application_id = {}", int32_t(std::random_device()()));
    const bool isTaken = database_.script(number.c_str()) && database_.script("PRAGMA wal_checkpoint(TRUNCATE)");
    if (number_) number_ = numberOfFile();
    return isTaken;
}

std::optional<int64_t> Save::numberOfFile() const {
    const auto firstPage = bytesOf(path(), pageSize);
    return firstPage ? FirstPage(*firstPage).number : number_;
}

/// A copy that was put back while this client plays would be spoiled by what it writes. So the log stays beside it, as after a crash.
bool Save::isReplaced() {
    if (!number_ || !mayExist(path()) || numberOfFile() == number_) return false;
    isBroken_ = true;
    trouble_ = Trouble::SaveReplaced;
    fault_ = "another file has taken its place";
    engine::log(engine::LogLevel::Error, "realm", path() + ": " + fault_);
    return true;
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
    if (!isOpen_ || isBroken_ || isReplaced()) return false;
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
    if (isWritten && sizeOf(logPath()) > longLog && takeLogIn()) database_.script(beginLog.c_str());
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
