#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <random>

#include <fmt/format.h>

#include "state/realm/disk.h"
#include "state/realm/save.h"

// All that can befall a save on a phone, some of it twice in a row. `CRASHES=10000 ./test Crashes` tries that many cases.

namespace {
namespace fs = std::filesystem;

std::string bytesOf(int file) {
    struct stat found;
    std::string bytes(fstat(file, &found) == 0 ? size_t(found.st_size) : 0, 0);
    bytes.resize(size_t(std::max<ssize_t>(0, pread(file, bytes.data(), bytes.size(), 0))));
    return bytes;
}

std::string pathOf(int file) {
    std::error_code absent;
    return fs::read_symlink("/proc/self/fd/" + std::to_string(file), absent);
}

/// The disk under one folder. Each call of this process that changes a file there is counted, also those of SQLite and zlib.
struct FailingDisk {
    struct File {
        int file;  // stays open, so that no other one gets its number
        std::string synced;
    };
    std::string folder;  // none while all goes well
    int endAt = 0, failsFrom = 0, failsTo = 0, reason = 0, calls = 0;
    bool losesPower = false;
    off_t logSeems = 1;  // times as long as it is
    std::mt19937 dice;
    std::map<ino_t, File> files;
    std::map<std::string, ino_t> syncedNames;

    void begin(const std::string& path) {
        folder = path;
        if (!losesPower) return;
        syncedNames = names();
        for (auto& [number, file] : files) file.synced = bytesOf(file.file);
    }
    std::map<std::string, ino_t> names() {
        std::map<std::string, ino_t> names;
        struct stat found;
        std::error_code absent;
        for (const auto& file : fs::directory_iterator(folder, absent))
            if (lstat(file.path().c_str(), &found) == 0) {
                names[file.path()] = found.st_ino;
                if (!files.contains(found.st_ino)) files[found.st_ino] = {open(file.path().c_str(), O_RDONLY | O_CLOEXEC), ""};
            }
        return names;
    }
    bool fails(const std::string& path) {
        if (folder.empty() || !path.starts_with(folder)) return false;
        if (++calls == endAt) end();
        errno = reason;
        return calls >= failsFrom && calls < failsTo;
    }
    bool fails(int file) { return !folder.empty() && fails(pathOf(file)); }
    void sync(int file) {
        struct stat found;
        if (!losesPower || fstat(file, &found) != 0) return;
        if (S_ISDIR(found.st_mode)) syncedNames = names();
        else files.try_emplace(found.st_ino, File{dup(file), ""}).first->second.synced = bytesOf(file);
    }
    /// Of what wasn't synced the power leaves nothing, all, its begin, or blocks here and there.
    std::string remainsOf(const File& file) {
        std::string now = bytesOf(file.file);
        const size_t kind = dice() % 4, block = 512, most = dice() % (now.size() / block + 1);
        for (size_t each = 0; each * block < now.size(); ++each)
            if (kind == 0 || (kind == 1 && each > most) || (kind == 2 && dice() % 2))
                for (size_t place = each * block; place < std::min(now.size(), (each + 1) * block); ++place)
                    now[place] = place < file.synced.size() ? file.synced[place] : '\0';
        return kind == 0 ? file.synced : now;
    }
    [[noreturn]] void end() {
        if (losesPower) {
            const auto present = names();
            auto either = present;
            either.insert(syncedNames.begin(), syncedNames.end());
            folder.clear();
            for (const auto& [name, number] : either) fs::remove(name);
            for (const auto& [name, number] : either) {
                const auto& chosen = dice() % 2 ? present : syncedNames;
                const auto kept = chosen.find(name);
                if (kept == chosen.end()) continue;
                const File& file = files.at(kept->second);
                const std::string bytes = remainsOf(file);
                struct stat found;
                fstat(file.file, &found);
                const int out = open(name.c_str(), O_WRONLY | O_CREAT, 0644);
                std::ignore = write(out, bytes.data(), bytes.size());
                const timespec times[] = {found.st_mtim, found.st_mtim};
                futimens(out, times);
            }
        }
        std::raise(SIGKILL);
        std::abort();
    }
} disk;
}  // namespace

extern "C" {
ssize_t write(int file, const void* bytes, size_t size) { return disk.fails(file) ? -1 : syscall(SYS_write, file, bytes, size); }
ssize_t pwrite64(int file, const void* bytes, size_t size, off64_t place) {
    return disk.fails(file) ? -1 : syscall(SYS_pwrite64, file, bytes, size, place);
}
int ftruncate64(int file, off64_t size) noexcept { return disk.fails(file) ? -1 : int(syscall(SYS_ftruncate, file, size)); }
int fsync(int file) {
    if (disk.folder.empty()) filesForcedToDisk.push_back(fs::path(pathOf(file)).filename());
    if (disk.folder.empty()) return int(syscall(SYS_fsync, file));
    if (disk.fails(file)) return -1;
    disk.sync(file);
    return 0;
}
int fdatasync(int file) { return fsync(file); }
int unlink(const char* path) noexcept { return disk.fails(path) ? -1 : int(syscall(SYS_unlinkat, AT_FDCWD, path, 0)); }
int remove(const char* path) noexcept {
    const int result = unlink(path);
    return result != 0 && errno == EISDIR ? rmdir(path) : result;
}
int rename(const char* from, const char* to) noexcept {
    return disk.fails(from) ? -1 : int(syscall(SYS_renameat2, AT_FDCWD, from, AT_FDCWD, to, 0));
}
int stat(const char* path, struct stat* found) noexcept {
    const int result = fstatat(AT_FDCWD, path, found, 0);
    if (result == 0 && disk.logSeems > 1 && std::string_view(path).ends_with("-wal")) found->st_size *= disk.logSeems;
    return result;
}
}

namespace {
using Rows = std::map<std::pair<std::string, int64_t>, std::string>;

/// All rows after a turn: two change with each, others come and go.
Rows rowsAfter(int turn) {
    Rows rows;
    if (turn) rows[{"wallet", 1}] = std::to_string(turn), rows[{"bag", 1}] = std::string(turn % 4 ? 300 : 9000, char('a' + turn % 26));
    for (int line = std::max(1, turn - 9); line <= turn; ++line) rows[{"chat", line}] = std::string(1000, char('a' + line % 26));
    return rows;
}

/// What processes tell each other, also one that was killed.
struct Told {
    int calls;       // that changed a file
    int least;       // turn that the next session has to find
    bool isDamaged;  // so that the player may hear of it
    bool isLogTorn;  // in play, by a bit: SQLite reads no further at the next start, whatever is written behind it
    char wrong[200];
};

struct Crashes : testing::Test {
    /// Some turns in a process of its own.
    void play(const FailingDisk& faults = {}, const std::function<void()>& meanwhile = {}) {
        const pid_t player = fork();
        if (player == 0) {
            std::ignore = std::freopen("/dev/null", "w", stdout);
            disk = faults;
            disk.begin(folder);
            playOn(meanwhile);
            told.calls = disk.calls;
            if (disk.losesPower) disk.end();
            _exit(0);
        }
        int status = 0;
        waitpid(player, &status, 0);
        if (status && !(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL)) std::strcpy(told.wrong, "the client crashes");
    }
    void playOn(const std::function<void()>& meanwhile) {
        const bool isFailing = disk.failsTo;
        const auto expect = [&](bool isRight, const std::string& wrong) {
            if (!isRight && !isFailing) wrong.copy(told.wrong, sizeof told.wrong - 1);
        };
        Save save;
        Save::Head head;
        const Save::State state = save.open(folder, head);
        expect(state == Save::State::Open, "it doesn't open: " + save.fault());
        if (state != Save::State::Open) return;
        Rows rows;
        save.forEachPart([&](auto part, int64_t owner, auto fields) { rows[{std::string(part), owner}] = fields; });
        const auto wallet = rows.find({"wallet", 1});
        int turn = wallet == rows.end() ? 0 : std::atoi(wallet->second.c_str());
        expect(rows == rowsAfter(turn), fmt::format("the rows of turn {} are mixed with others", turn));
        expect(turn >= told.least, fmt::format("turn {} is found, {} was there", turn, told.least));
        expect(!save.trouble() || told.isDamaged, "damage is told: " + save.fault());
        save.forgetMending();
        if (!isFailing) told.least = turn;
        told.isLogTorn = false;
        for (int left = 3, tries = 4; left && tries; --tries) {
            if (left == 2 && tries == 4 && meanwhile) meanwhile();
            const Rows before = rowsAfter(turn), after = rowsAfter(turn + 1);
            Save::Changes changes{.time = 1000 + turn, .forceToDisk = turn % 3 == 0};
            for (const auto& [row, fields] : after) changes.parts.push_back({row.first, row.second, fields});
            for (const auto& [row, fields] : before)
                if (!after.contains(row)) changes.parts.push_back({row.first, row.second, std::nullopt});
            if (!save.write(changes)) continue;
            ++turn, --left, ++tries;
            if (!told.isLogTorn && (!disk.losesPower || changes.forceToDisk)) told.least = std::max(told.least, turn);
        }
        save.close();
        expect(!save.trouble() || told.isDamaged, "damage is told: " + save.fault());
    }
    /// Something that no call of the client has done.
    void befall(unsigned which) {
        const std::string watched = std::exchange(disk.folder, "");
        const std::string log = file + "-wal", copy = file + "-copy.gz", files[] = {file, log, copy};
        const std::string& one = files[which / 9 % 3];
        std::error_code absent;
        switch (which % 9) {
            case 0:
                fs::remove_all(folder);
                break;
            case 1:
                fs::remove(one);
                break;
            case 2:  // an older one is put back
                fs::remove(one);
                if (fs::copy_file(older + one.substr(folder.size()), one, absent)) told.isDamaged = true;
                break;
            case 3:  // a program that takes any log in, also one that an end of the client left beside a newer file
                told.isDamaged |= sizeOf(log) && numberIn(file, 68) != numberIn(log, 32 + 24 + 68);
                if (const pid_t other = fork(); other == 0) {
                    savedTurn(Database::Access::Write);
                    _exit(0);
                } else waitpid(other, nullptr, 0);
                break;
            default:  // a bit changes
                const auto time = fs::last_write_time(one, absent);
                std::fstream bytes(one, std::ios::in | std::ios::out | std::ios::binary);
                const auto place = std::streamoff(which / 27 % std::max<uintmax_t>(1, sizeOf(one)));
                const char changed = char(bytes.seekg(place).get() ^ 1 << which % 8);
                bytes.seekp(place).put(changed);
                bytes.close();
                fs::last_write_time(one, time, absent);
        }
        // Else the others hold all of it.
        const bool isFileAnother = which % 9 == 2 && one == file;
        if (which % 9 == 0 || (one == log && which % 9 != 3) || isFileAnother)
            told.least = std::min(told.least, savedTurn(isFileAnother ? Database::Access::ReadAlone : Database::Access::Read));
        told.isDamaged |= one == log || which % 9 > 3;
        told.isLogTorn = one == log && which % 9 > 3;
        disk.folder = watched;
    }
    /// What SQLite finds there.
    int savedTurn(Database::Access how) const {
        int turn = 0;
        Database database;
        database.open(file, how);
        database.run("SELECT fields FROM parts WHERE part = 'wallet'", {},
                     [&](auto& row) { turn = std::atoi(std::string(row.text(0)).c_str()); });
        return turn;
    }
    /// The save's own, which its file has on the first page, and its log too, since it begins with that page.
    static std::string numberIn(const std::string& path, size_t place) {
        const std::string bytes = contentOf(path);
        return bytes.substr(std::min(place, bytes.size()), 4);
    }
    static void copyAll(const std::string& from, const std::string& to) {
        fs::remove_all(to);
        fs::copy(from, to);
        for (const auto& each : fs::directory_iterator(from)) fs::last_write_time(to / each.path().filename(), each.last_write_time());
    }

    const std::string folder = testing::TempDir() + "realm", older = testing::TempDir() + "older", file = folder + "/kingdom.db";
    Told& told = *static_cast<Told*>(mmap(nullptr, sizeof(Told), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
};

TEST_F(Crashes, CostNothingThatWasAccepted) {
    const char* const wanted = std::getenv("CRASHES");
    const int cases = wanted ? std::atoi(wanted) : 100, seed = testing::UnitTest::GetInstance()->random_seed();
    for (int each = 0; each < 4; ++each) play();
    copyAll(folder, older);
    for (int each = 0; each < 4; ++each) play();
    const std::string base = testing::TempDir() + "base";
    copyAll(folder, base);
    const Told before = told;
    for (int each = 0; each < cases; ++each) {
        std::seed_seq numbers{seed, each};
        std::mt19937 dice(numbers);
        told = before;
        copyAll(base, folder);
        const bool isNew = each % 10 == 0;
        if (isNew) fs::remove_all(folder), told.least = 0;
        std::string story;
        const int mishapIn = int(dice() % 6);
        for (int session = 0, last = int(dice() % 3); session <= last; ++session) {
            FailingDisk faults{.logSeems = dice() % 2 ? 1 : 10000, .dice = std::mt19937(dice())};
            const int at = 1 + int(dice() % unsigned(before.calls * 5 / 4)), kind = int(dice() % 4);
            if (kind < 2) faults.endAt = at;
            if (kind > 1) faults.failsFrom = at, faults.failsTo = at + (1 << dice() % 9), faults.reason = dice() % 2 ? ENOSPC : EIO;
            if (kind == 3) faults.endAt = 1 + int(dice() % unsigned(before.calls));
            faults.losesPower = kind == 0 && session != mishapIn;
            story += fmt::format("; kind {} at {} of {}", kind, at, before.calls);
            const unsigned drawn = dice(), mishap = isNew && drawn % 9 == 2 ? drawn + 1 : drawn;  // of a new realm there is no older one
            const bool isInPlay = dice() % 2;
            play(faults, session == mishapIn && isInPlay ? [&] { befall(mishap); } : std::function<void()>());
            if (session == mishapIn && !isInPlay) befall(mishap);
            if (session == mishapIn) story += fmt::format("; mishap {}{}", mishap % 9, isInPlay ? " in play" : "");
        }
        play();
        play();
        EXPECT_STREQ(told.wrong, "") << "case " << each << " of --seed=" << seed << story;
    }
}
}  // namespace
