#pragma once
#include <optional>
#include <vector>

#include "app/records/ids.h"
#include "state/realm/database.h"

/// One entry of the agenda, apart from its time.
struct Appointment {
    std::string event;
    Uid lord = 0;
    int64_t subject = 0;
    auto operator<=>(const Appointment&) const = default;
};
struct Due {
    int64_t time = 0;
    int64_t turn = 0;  // among those of one second
    auto operator<=>(const Due&) const = default;
};

/// The realm's file, kingdom.db, and the lock on its folder.
class Save {
public:
    enum class State { Open, InUse, Unreadable };
    /// What is read at the start; parts are read when they are asked for.
    struct Head {
        std::optional<int64_t> seed, founded, time;
        std::map<std::string, Uid, std::less<>> accounts;
        std::map<Appointment, Due> agenda;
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
        std::vector<std::pair<Appointment, std::optional<Due>>> agenda;
        std::vector<std::pair<std::string, Uid>> accounts;
        int64_t seed = 0, founded = 0, time = 0;
        bool forceToDisk = false;

        size_t rows() const { return parts.size() + damaged.size() + agenda.size() + accounts.size(); }
    };

    ~Save() { close(); }
    /// A file that can be read but not written opens too: each write tries again. A damaged one is set aside.
    State open(const std::string& folder, Head& head);
    void close();
    /// Where a damaged file was put; else empty.
    const std::string& setAsideAs() const { return setAsideAs_; }

    std::vector<int64_t> owners(std::string_view part);
    std::optional<std::string> fields(std::string_view part, int64_t owner);
    using Visit = std::function<void(std::string_view part, int64_t owner, std::string_view fields)>;
    void forEachPart(const Visit& visit);
    /// All or nothing.
    bool write(const Changes& changes);
    /// The disk failed to give what it has. Nothing is written any more: it would be built on a gap. A damaged file has been set aside.
    bool isUnreadable() const { return isUnreadable_; }

    std::string path() const { return folder_ + "/kingdom.db"; }
    const std::string& fault() const { return fault_; }

private:
    bool lockFolder();
    bool connectToWrite();
    bool connectToRead();
    bool readHead(Head& head);
    bool setAside();
    bool writeRows(const Changes& changes);
    bool waitForDisk();
    bool failed();
    void failedToRead();

    std::string folder_, fault_ = "no save is open", setAsideAs_;
    Database database_;
    int lock_ = -1;
    bool isOpen_ = false, isNew_ = false, canWrite_ = false, isUnreadable_ = false;
    bool isFoundedLoosely_ = false;  // the file itself may not be on the disk yet
};
