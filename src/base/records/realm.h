#pragma once
#include <cstdint>
#include <optional>
#include <set>
#include <string>

/// Something of the save was damaged. It is kept aside as it was found, and play goes on without it if it can.
struct MESSAGE_REALM_TROUBLE {
    enum class Kind {
        // At the start:
        SaveMended,   // all that could still be read goes on
        SaveLost,     // nothing could: a new kingdom has begun
        LogSetAside,  // an older copy was put back, and goes on without the newer changes that lay beside it
        RowsSetAside,
        // In the middle of play, which can't go on:
        SaveBroke,     // mended at the next start
        SaveReplaced,  // by another file, which goes on at the next start
        DiskFailed,    // it doesn't give what it has
    };
    Kind kind = Kind::RowsSetAside;
    std::string file;  // where the save was put
    /// By part and owner.
    using Rows = std::set<std::pair<std::string, int64_t>>;
    Rows rows;
};
/// The events of a long absence have come to this time; without one they are over.
struct MESSAGE_REALM_CATCHES_UP {
    std::optional<int64_t> time;
};
