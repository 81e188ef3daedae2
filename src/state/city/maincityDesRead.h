#pragma once
#include <string>
#include <vector>

/// What the castle's levels open in the city.
namespace maincityDesRead {
struct Entry {
    int level = 0;  // of the castle
    std::string title, icon, describe;
};
/// What the next level opens that opens anything: buildings, land, soldiers, heroes and what they take along. With `exact` this very
/// level.
std::vector<Entry> getUnlockInfoByLv(int castleLv, bool exact = false);
std::vector<Entry> getUnlockBlockInfo();  // areas of the fields
std::string getOpensAt(int castleLv);     // "Opens at castle level 12", "… castle war level 6 (90%)"
}  // namespace maincityDesRead
