#include "state/weapons/miraculousWeaponltCtrl.h"

#include "base/lists.h"
#include "engine/store/table.h"

namespace {
struct WeaponRow : miraculousWeaponltCtrl::WeaponInfo {
    COLUMNS(weaponID, type, name, icon, wakeNum, extrePower, attributePower, unlockCondition, cityLevel, chipTime, chipTimeStep, attributes)
};
struct WakeCostRow {
    int from = 0;  // the ordinal from which it holds
    int64_t normal = 0, senior = 0;
    COLUMNS(from, normal, senior)
};
struct PowerBonusRow : miraculousWeaponltCtrl::PowerBonus {
    COLUMNS(index, power, effect, value)
};
const engine::Table<WeaponRow> weaponRows("weapons");
const engine::Table<WakeCostRow> wakeCosts("weaponWakeCosts");
const engine::Table<PowerBonusRow> powerBonuses("weaponPowerBonuses");
}  // namespace

namespace miraculousWeaponltCtrl {
std::vector<const WeaponInfo*> getAllWeapon() {
    std::vector<const WeaponInfo*> all;
    for (const WeaponRow& row : weaponRows.rows()) all.push_back(&row);
    return all;
}

const WeaponInfo* getWeaponInfo(int64_t weaponID) { return weaponRows.find(weaponID); }

int64_t getWeaponIDByIndex(int index) {
    const auto* row = findIn(weaponRows.rows(), index, &WeaponRow::type);
    return row ? row->weaponID : 0;
}

int64_t getWeaponMaxBuffValue(int64_t weaponID, int64_t buffType) {
    if (const WeaponInfo* weapon = getWeaponInfo(weaponID))
        for (const auto& [effect, most] : weapon->attributes)
            if (effect == buffType) return most;
    return 0;
}

ChipInfo getChipsInfo(int64_t weaponID, int chipIndex) {
    const WeaponInfo* weapon = getWeaponInfo(weaponID);
    if (!weapon) return {};
    const int before = chipIndex - 1;
    return {"chip" + std::to_string(chipIndex) + "_" + weapon->icon, weapon->chipTime + weapon->chipTimeStep * before,
            weapon->cityLevel + before};
}

WakeCost getWeaponWakeCost(int ordinal, int kind) {
    const bool isSenior = kind == gAwakeOpType::SENIOR;
    WakeCost cost{isSenior ? seniorStoneID : awakeStoneID};
    for (const WakeCostRow& row : wakeCosts.rows())
        if (row.from <= std::max(ordinal, 1)) cost.value = isSenior ? row.senior : row.normal;
    return cost;
}

std::vector<PowerBonus> getGadPowerBuffList(int64_t power) {
    std::vector<PowerBonus> bonuses(powerBonuses.rows().begin(), powerBonuses.rows().end());
    for (PowerBonus& bonus : bonuses) bonus.isReach = power >= bonus.power;
    return bonuses;
}
}  // namespace miraculousWeaponltCtrl
