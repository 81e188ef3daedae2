#pragma once
#include <string>

/// Something of the save was damaged. It is kept aside, and play goes on without it.
struct MESSAGE_REALM_TROUBLE {
    enum class Kind { SaveSetAside, RowsSetAside };
    Kind kind = Kind::RowsSetAside;
    std::string what;  // the file's new name, or the names of the parts
};
