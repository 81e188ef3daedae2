#pragma once
#include <functional>
#include <map>
#include <span>
#include <string>
#include <variant>

struct sqlite3;
struct sqlite3_stmt;

/// In bytes; 0 without a file.
uintmax_t sizeOf(const std::string& path);

/// One connection to SQLite. Statements are literals, prepared once; values only ever enter as arguments.
class Database {
public:
    using Argument = std::variant<int64_t, std::string_view>;
    using Arguments = std::initializer_list<Argument>;
    /// One row of a result, while it is being visited.
    struct Row {
        int64_t number(int column) const;
        std::string_view text(int column) const;
        sqlite3_stmt* statement;
    };
    enum class Access { Write, Read, ReadAlone };  // without its log

    Database() = default;
    Database(const Database&) = delete;
    ~Database() { close(); }

    bool open(const std::string& path, Access access);
    /// A file that was opened to be written takes its log in, unless that is left as it is.
    void close(bool leavesLog = false);
    bool isOpen() const { return connection_; }
    /// Goes on with a copy in memory. The file stays as it is, for another process that has the same connection.
    void leaveFile();
    /// All of it, with what its log holds and without gaps, and then that change.
    bool copyTo(const std::string& path, const char* lastChange);
    /// Without its log. Whoever opened and closed the file beside SQLite would give up its locks.
    uint32_t sumOfFile() const;

    bool run(const char* sql, Arguments arguments = {}, const std::function<void(const Row&)>& visit = {});
    /// Looks through all of it. What is wrong counts as a failure.
    bool isSound();
    /// Several statements, or a pragma, which takes effect when it is prepared.
    bool script(const char* sql);

    /// What went wrong last.
    const std::string& fault() const { return fault_; }
    bool isDamaged() const { return isDamaged_; }  // or none of ours
    int reason() const { return reason_; }         // as errno has it

private:
    bool failed() { return failed(connection_); }
    bool failed(sqlite3* connection);

    sqlite3* connection_ = nullptr;
    std::map<const char*, sqlite3_stmt*> prepared_;
    std::string fault_ = "it is not open";
    bool isDamaged_ = false;
    int reason_ = 0;
};
