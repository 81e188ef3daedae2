#include "state/realm/database.h"

#include <sqlite3.h>

#include "engine/store/files.h"

int64_t Database::Row::number(int column) const { return sqlite3_column_int64(statement, column); }

std::string_view Database::Row::text(int column) const {
    const auto* letters = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    return {letters, size_t(sqlite3_column_bytes(statement, column))};
}

bool Database::open(const std::string& path, Access access) {
    close();
    const std::string address = "file:" + engine::urlEncode(path) + (access == Access::ReadFileAlone ? "?immutable=1" : "") +
                                (access == Access::ReadWithLog ? "?vfs=unix-none" : "");
    const int mode = access == Access::Write ? SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE : SQLITE_OPEN_READONLY;
    const bool isOpen = sqlite3_open_v2(address.c_str(), &connection_, mode | SQLITE_OPEN_URI | SQLITE_OPEN_NOMUTEX, nullptr) == SQLITE_OK;
    const bool isProtected = isOpen && access == Access::Write && sqlite3_db_readonly(connection_, "main");
    if (isOpen && !isProtected) return true;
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
    sqlite3_backup* copying = sqlite3_backup_init(copy, "main", connection_, "main");
    sqlite3_backup_step(copying, -1);
    sqlite3_backup_finish(copying);
    prepared_.clear();
    connection_ = copy;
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

bool Database::failed() {
    const int error = errno, code = sqlite3_errcode(connection_);
    isDamaged_ = code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR;
    reason_ = code == SQLITE_FULL ? ENOSPC : code == SQLITE_READONLY ? EROFS : error;
    fault_ = sqlite3_errmsg(connection_);
    return false;
}
