#pragma once
#include <array>
#include <optional>
#include <set>
#include <vector>

#include "base/records/ids.h"
#include "base/records/realm.h"
#include "state/realm/database.h"

/// One entry of the agenda, apart from its time.
struct DueEvent {
    std::string event;
    Uid lord = 0;
    int64_t subject = 0;
    auto operator<=>(const DueEvent&) const = default;
};
struct Due {
    int64_t time = 0;
    int64_t turn = 0;  // among those of one second
    auto operator<=>(const Due&) const = default;
};

/// The realm's file, kingdom.db, and the lock on its folder. While it is open, what is written goes into a log beside it; every end but a
/// crash leaves the one file, and a copy of it. What is damaged is kept as it was found.
class Save {
public:
    enum class State { Open, InUse, Newer, Unreadable };
    using Trouble = MESSAGE_REALM_TROUBLE::Kind;
    /// What is read at the start; parts are read when they are asked for.
    struct Head {
        std::optional<int64_t> seed, founded, time;
        std::map<std::string, Uid, std::less<>> accounts;
        std::map<DueEvent, Due> agenda;
    };
    /// What one transaction writes. Where the value is missing, the row goes.
    struct Changes {
        struct Part {
            std::string_view name;
            int64_t owner;
            std::optional<std::string> fields;
        };
        struct Damaged {
            std::string_view name;
            int64_t owner;
            std::string fields, fault;
        };
        std::vector<Part> parts;
        std::vector<Damaged> damaged;
        std::vector<std::pair<DueEvent, std::optional<Due>>> agenda;
        std::vector<std::pair<std::string, Uid>> accounts;
        int64_t seed = 0, founded = 0, time = 0;  // without a time none of them is known
        bool forceToDisk = false;

        size_t rows() const { return parts.size() + damaged.size() + agenda.size() + accounts.size(); }
    };

    ~Save() { close(); }
    /// A file that can be read but not written opens too: each write tries again.
    State open(const std::string& folder, Head& head);
    void close();
    /// What was wrong with it, if anything.
    std::optional<Trouble> trouble() const { return trouble_; }
    /// Until the player was told what the start has mended, the next one says it again.
    void forgetMending();
    /// Where a damaged file was put, with its log.
    const std::string& setAsideAs() const { return setAsideAs_; }
    /// Rows of which a damaged file held no more than the names, once.
    MESSAGE_REALM_TROUBLE::Rows takeLostRows() { return std::exchange(lostRows_, {}); }

    std::vector<int64_t> owners(std::string_view part);
    std::optional<std::string> fields(std::string_view part, int64_t owner);
    using Visit = std::function<void(std::string_view part, int64_t owner, std::string_view fields)>;
    void forEachPart(const Visit& visit);
    /// All or nothing.
    bool write(const Changes& changes);
    /// For a copy of the process: the file is no longer its own.
    void leaveFile() { database_.leaveFile(), stage_ = Stage::Apart; }

    /// While a start runs a file says so. False when one was there: the last start ended halfway.
    bool beginStart();
    void endStart();

    const std::string& path() const { return path_; }
    /// What went wrong last.
    const std::string& fault() const { return fault_; }
    enum class Cause { Disk, NoRoom, NoRight };
    Cause cause() const { return cause_; }

private:
    /// Their order counts: up to New there is nothing to read, and before Logging nothing can be written yet.
    enum class Stage {
        Closed,     // or broken: nothing is written any more, as it would be built on a gap
        New,        // nothing is saved yet
        Unsettled,  // what is read has to be copied before anything is written
        Settled,    // the file is as its copy, and has taken in every log but its own
        Logging,    // what is written gets into that
        Apart,      // in memory, as the file belongs to another process
    };
    std::string logPath() const { return path_ + "-wal"; }
    std::string startPath() const { return folder_ + "/starting"; }
    std::string untoldPath() const { return folder_ + "/untold"; }
    std::string copyPath() const { return path_ + "-copy.gz"; }  // of the file as it was when its log began
    std::string freshPath() const { return path_ + "-new"; }
    bool restore();
    bool lockFolder();
    State openSaved(Head& head);
    bool connect(Database::Access how);
    bool connectToWrite();
    bool readHead(Head& head);
    std::optional<int64_t> number(const char* sql);
    bool mend(bool isLogOfAnother);
    void recallMending();
    void setAside(Trouble trouble);
    bool found(const Changes& changes);
    bool replace(const std::string& file);
    bool settle();
    bool isInPlace();
    bool writeRows(const Changes& changes);
    bool failed();
    bool failed(int reason);
    void failedToRead();

    std::string folder_, path_, fault_ = "no save is open", setAsideAs_;
    Cause cause_ = Cause::Disk;
    std::optional<Trouble> trouble_, mended_;  // the latter isn't told before it is done
    MESSAGE_REALM_TROUBLE::Rows lostRows_;
    Database database_;
    Stage stage_ = Stage::Closed;
    std::array<int64_t, 3> marks_ = {};  // of file and log as they were opened
    int lock_ = -1;
    uintmax_t longLog_ = 8 << 20;  // bytes; then the file takes it in
    bool isStarting_ = false;
};
