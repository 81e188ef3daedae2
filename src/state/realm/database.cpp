#include "state/realm/database.h"

#include <sqlite3.h>
#include <zlib.h>

#include <array>
#include <filesystem>

#include "engine/store/files.h"

uintmax_t sizeOf(const std::string& path) {
    std::error_code absent;
    const uintmax_t size = std::filesystem::file_size(path, absent);
    return absent ? 0 : size;
}

int64_t Database::Row::number(int column) const { return sqlite3_column_int64(statement, column); }

std::string_view Database::Row::text(int column) const {
    const auto* letters = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    return {letters, size_t(sqlite3_column_bytes(statement, column))};
}

bool Database::open(const std::string& path, Access access) {
    close();
    // Who only reads makes no new log, and an empty file would cost it its old one.
    const bool hasLog = access == Access::Read && sizeOf(path) && sizeOf(path + "-wal");
    const char* const how = access == Access::Write ? "" : hasLog ? "?vfs=unix-none" : "?immutable=1";
    const std::string address = "file:" + engine::urlEncode(path) + how;
    const int mode = access == Access::Write ? SQLITE_OPEN_READWRITE : SQLITE_OPEN_READONLY;
    const bool isOpen = sqlite3_open_v2(address.c_str(), &connection_, mode | SQLITE_OPEN_URI | SQLITE_OPEN_NOMUTEX, nullptr) == SQLITE_OK;
    const bool isProtected = isOpen && access == Access::Write && sqlite3_db_readonly(connection_, "main");
    if (isOpen && !isProtected) return script("PRAGMA locking_mode = EXCLUSIVE");  // so a log needs no shared memory
    failed();
    if (isProtected) fault_ = "it is write-protected", reason_ = EROFS;
    close();
    return false;
}

void Database::close(bool leavesLog) {
    for (const auto& [sql, statement] : std::exchange(prepared_, {})) sqlite3_finalize(statement);
    if (connection_ && (leavesLog || sqlite3_db_readonly(connection_, "main")))
        sqlite3_db_config(connection_, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    sqlite3_close(std::exchange(connection_, nullptr));
}

void Database::leaveFile() {
    sqlite3* copy = nullptr;
    sqlite3_open(":memory:", &copy);
    sqlite3_backup* const copying = sqlite3_backup_init(copy, "main", connection_, "main");
    sqlite3_backup_step(copying, -1);
    sqlite3_backup_finish(copying);
    prepared_.clear();
    connection_ = copy;
}

bool Database::copyTo(const std::string& path, const char* lastChange) {
    if (!run("VACUUM INTO ?", {path})) return false;
    sqlite3* copy = nullptr;
    const bool isCopied =
        sqlite3_open(path.c_str(), &copy) == SQLITE_OK && sqlite3_exec(copy, lastChange, nullptr, nullptr, nullptr) == SQLITE_OK;
    if (!isCopied) failed(copy);
    sqlite3_close(copy);
    return isCopied;
}

uint32_t Database::sumOfFile() const {
    sqlite3_file* file = nullptr;
    sqlite3_int64 size = 0;
    sqlite3_file_control(connection_, "main", SQLITE_FCNTL_FILE_POINTER, &file);
    file->pMethods->xFileSize(file, &size);
    std::array<Bytef, 1 << 16> some = {};
    uLong sum = 0;
    for (sqlite3_int64 place = 0; place < size; place += int64_t(some.size())) {
        const int count = int(std::min(size - place, sqlite3_int64(some.size())));
        file->pMethods->xRead(file, some.data(), count, place);
        sum = crc32(sum, some.data(), uInt(count));
    }
    return uint32_t(sum);
}

bool Database::run(const char* sql, Arguments arguments, const std::function<void(const Row&)>& visit) {
    if (!connection_) return false;
    sqlite3_stmt*& statement = prepared_[sql];
    if (!statement && sqlite3_prepare_v2(connection_, sql, -1, &statement, nullptr) != SQLITE_OK) return failed();
    int place = 0;
    for (const Argument& argument : arguments) {
        const auto* text = std::get_if<std::string_view>(&argument);
        if (text) sqlite3_bind_text64(statement, ++place, text->empty() ? "" : text->data(), text->size(), SQLITE_STATIC, SQLITE_UTF8);
        else sqlite3_bind_int64(statement, ++place, std::get<int64_t>(argument));
    }
    int result;
    while ((result = sqlite3_step(statement)) == SQLITE_ROW)
        if (visit) visit({statement});
    const bool isDone = result == SQLITE_DONE || failed();
    sqlite3_reset(statement);
    return isDone;
}

bool Database::isSound() {
    std::string verdict;
    if (!run("PRAGMA integrity_check(1)", {}, [&](const Row& row) { verdict = row.text(0); })) return false;
    isDamaged_ = verdict != "ok";
    if (isDamaged_) fault_ = verdict;
    return !isDamaged_;
}

bool Database::script(const char* sql) {
    return connection_ && (sqlite3_exec(connection_, sql, nullptr, nullptr, nullptr) == SQLITE_OK || failed());
}

bool Database::failed(sqlite3* connection) {
    const int error = errno, code = sqlite3_errcode(connection);
    isDamaged_ = code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR;
    reason_ = code == SQLITE_FULL ? ENOSPC : code == SQLITE_READONLY ? EROFS : error;
    fault_ = sqlite3_errmsg(connection);
    return false;
}
