/*
 * Takes ids and typed values apart by their decimal digits and sorts troops by class and type.
 * What the digits can't tell is looked up through armyltCtrl or armyClassOf. Ids that fit nothing
 * give an empty result, zero or the id itself, so callers can pass whatever they hold.
 */
#include "state/army/troopIds.h"

#include "base/constants/armyDef.h"
#include "engine/dev/log.h"
#include "state/army/armyltCtrl.h"

namespace serviceFunctions {

std::optional<int> getIDType(ItemId id) {
    // Kind 0 stands for unknown. It is logged once, so an id that is asked for again and again
    // doesn't fill the log.
    if (const int kind = idTypeOf(id)) return kind;
    engine::logOnce(engine::LogLevel::Info, "invalid id:", std::to_string(id));
    return {};
}

bool isResourceID(ItemId id) {
    using namespace gIDDef;
    // Relies on the ids from FOOD to STEEL being one unbroken range; the three crystals lie
    // outside it.
    return (FOOD <= id && id <= STEEL) || id == CRYSTAL || id == METEOR_CRYSTAL || id == LEGEND_CRYSTAL;
}

std::optional<ArmyLevelAndClass> getArmyLvNType(ItemId id) {
    // An id ending in 310 is class 3, level 10. Below 100 there is no digit for a class, hence no
    // troop.
    const int base = static_cast<int>(id % 1000);
    if (base < 100) return {};
    return ArmyLevelAndClass{base % 100, base / 100};
}

std::optional<int> getArmyViewLev(ItemId id) {
    const auto troop = getArmyLvNType(id);
    if (!troop) return {};
    // An id ending in 105 shows 50, or 55 from 100000000 on.
    return troop->level * 10 + (id >= 100000000 ? 5 : 0);
}

std::string_view getArmyClassByArmyId(ItemId id) {
    const ArmyClass* found = armyClassOf(id);
    return found ? found->tag : "";
}
std::optional<int> getArmyTypeByArmyId(ItemId id) {
    const ArmyClass* found = armyClassOf(id);
    // A trap has a class entry whose type is 0, which counts as none here.
    if (!found || !found->armyClassType) return {};
    return found->armyClassType;
}

ItemId transformArmyID(ItemId id, int step) {
    // The last three digits stay, so class and level do too: 10000105 at step 2 becomes 10001105.
    const ItemId shifted = 10000000 + (step - 1) * 1000 + id % 1000;
    return step >= 1 && armyltCtrl::isArmyID(shifted) ? shifted : id;
}

std::map<int, int> getArmyPercentData(std::span<const ItemStack> army) {
    std::map<int, int64_t> counts;
    int64_t total = 0;
    for (const auto& [id, num] : army) {
        const int type = int(armyltCtrl::armyAttr(id, ARMY_ATTR::ARMY_TYPE));
        const bool isSoldier = (gArmyType::infantryDf <= type && type <= gArmyType::siegeVehicles) || type == gArmyType::elite;
        // Stacks without soldiers are skipped, so total is above zero whenever there is a type to
        // divide for.
        if (num > 0 && isSoldier) counts[type] += num, total += num;
    }
    std::map<int, int> shares;
    // Rounding down can leave the sum below 100: three equal types get 33 each.
    for (const auto& [type, count] : counts) shares[type] = int(count * 100 / total);
    return shares;
}

static int valueOfType(int type, int typedValue, std::string_view asked) {
    // 10250 asked for as type 1 gives 250; asked for as type 2 it gives 0 and a warning.
    if (typedValue / 10000 == type) return typedValue % 10000;
    engine::log(engine::LogLevel::Warning, "tables", std::string(asked) + " valueType is error v=" + std::to_string(typedValue));
    return 0;
}
int getPermillageValue(int typedValue) { return valueOfType(1, typedValue, "getPermillageValue"); }
int getValue(int typedValue) { return valueOfType(2, typedValue, "getValue"); }

}  // namespace serviceFunctions
