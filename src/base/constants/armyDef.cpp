/*
 * Finds the row of gArmyClassRefId for a class number or a troop id, by one shared linear search.
 */
#include "base/constants/armyDef.h"

#include <algorithm>
#include <iterator>

template <class Test>
static const ArmyClass* findClass(Test test) {
    const auto found = std::ranges::find_if(gArmyClassRefId, test);
    return found == std::end(gArmyClassRefId) ? nullptr : found;
}

const ArmyClass* gArmyClassRefArmyClassId(int armyClass) {
    if (armyClass == 0) return nullptr;     // what the traps have
    return findClass([&](const ArmyClass& row) { return row.armyClassType == armyClass; });
}

const ArmyClass* armyClassOf(int64_t id) {
    // An id of 10405 leaves 405, which lies within 401 to 413: infantry.
    return findClass([&](const ArmyClass& row) { return row.startId <= id % 1000 && id % 1000 <= row.endId; });
}
