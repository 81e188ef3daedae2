#pragma once
#include <string>
#include <vector>

/// Something of the save was damaged. It is kept aside, and play goes on without it if it can.
struct MESSAGE_REALM_TROUBLE {
    enum class Kind {
        SaveSetAside,  // at the start: a new kingdom has begun
        RowsSetAside,
        SaveBroke,  // in the middle of play, which can't go on
    };
    Kind kind = Kind::RowsSetAside;
    std::string file;                // the save's new name; empty when it stays where it is
    std::vector<std::string> parts;  // of the rows
};
