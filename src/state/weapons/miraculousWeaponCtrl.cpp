#include "state/weapons/miraculousWeaponCtrl.h"

Weapon miraculousWeaponCtrl::getWeaponInfo(int64_t weaponID) const {
    const OwnWeapon& weapon = own(weaponID);
    const auto& done = weapon.today.at(realm().now());
    return {done.normal, done.senior, weapon.isMerged ? weaponPowerWith(weaponID, weapon.values) : 0};
}

miraculousWeaponCtrl::Chip miraculousWeaponCtrl::getWeaponChipsInfo(int64_t weaponID, int chipIndex) const {
    return {weaponID, chipIndex, weaponChipStatus(realm(), realm().uid(), weaponID, chipIndex),
            miraculousWeaponltCtrl::getChipsInfo(weaponID, chipIndex).cityLevel};
}

std::optional<miraculousWeaponCtrl::Chip> miraculousWeaponCtrl::hasAnyChipsBeUnlock() const {
    for (const auto* info : miraculousWeaponltCtrl::getAllWeapon())
        if (const Chip next = getWeaponChipsInfo(info->weaponID, own(info->weaponID).chips + 1); next.status == gWeaponChipStatus::BEUNLOCK)
            return next;
    return {};
}

std::vector<miraculousWeaponCtrl::Attribute> miraculousWeaponCtrl::getWeaponShowBuffList(int64_t weaponID) const {
    std::vector<Attribute> shown;
    const OwnWeapon& weapon = own(weaponID);
    if (const auto* info = miraculousWeaponltCtrl::getWeaponInfo(weaponID))
        for (const auto& [effect, most] : info->attributes)
            shown.push_back({effect, weapon.isMerged ? weapon.values.at(shown.size()) : most});
    return shown;
}

std::vector<Candidate> miraculousWeaponCtrl::getSortRemakeBuff(int64_t weaponID) const {
    const std::vector<Attribute> now = getWeaponShowBuffList(weaponID);
    std::vector<Candidate> sorted;
    for (const auto& [key, values] : own(weaponID).candidates) {
        Candidate& candidate = sorted.emplace_back(Candidate{.weaponID = weaponID,
                                                             .key = key,
                                                             .isSelected = ticked_.contains({weaponID, key}),
                                                             .prePower = weaponPowerWith(weaponID, values),
                                                             .oriPower = getWeaponInfo(weaponID).total_power});
        for (size_t i = 0; i < weaponAttributes; ++i)
            candidate.attributes[i] = {now.at(i).buffType, double(values.at(i)), double(now[i].value)};
    }
    std::ranges::stable_sort(sorted, std::greater{}, &Candidate::prePower);
    if (!sorted.empty()) sorted.front().isCmd = true;
    return sorted;
}

std::set<int> miraculousWeaponCtrl::getSelectedKeyTab(int64_t weaponID) const {
    std::set<int> keys;
    for (const auto& [key, values] : own(weaponID).candidates)
        if (ticked_.contains({weaponID, key})) keys.insert(key);
    return keys;
}

void miraculousWeaponCtrl::changeSelectedStatus(int64_t weaponID, int key, bool isSelected) {
    if (isSelected) ticked_.insert({weaponID, key});
    else ticked_.erase({weaponID, key});
}

WeaponValues miraculousWeaponCtrl::getRemakeValuePreShow(int64_t weaponID) const {
    const OwnWeapon& weapon = own(weaponID);
    return weapon.candidates.size() == 1 ? weapon.candidates.begin()->second : valuesAfter(weaponID, weapon, getSelectedKeyTab(weaponID));
}

bool miraculousWeaponCtrl::isPerfect(int64_t weaponID) const { return isPerfectWeapon(realm(), realm().uid(), weaponID); }

void miraculousWeaponCtrl::reqUnlock(int64_t weaponID, int chipIndex, int kind) {
    request("reqUnlock", {weaponID, chipIndex, kind},
            [=](Realm& realm) { return unlockWeaponChip(realm, realm.uid(), weaponID, chipIndex, kind); });
}
void miraculousWeaponCtrl::reqMerge(int64_t weaponID) {
    request("reqMerge", {weaponID}, [=](Realm& realm) { return mergeWeapon(realm, realm.uid(), weaponID); });
}
void miraculousWeaponCtrl::reqAwake(int64_t weaponID, int count, int kind) {
    request("reqAwake", {weaponID, count, kind}, [=](Realm& realm) { return awakenWeapon(realm, realm.uid(), weaponID, count, kind); });
}
void miraculousWeaponCtrl::reqSave(int64_t weaponID, const std::set<int>& keys) {
    request("reqSave", {weaponID}, [=](Realm& realm) { return saveAwakening(realm, realm.uid(), weaponID, keys); });
}
void miraculousWeaponCtrl::reqCancel(int64_t weaponID) {
    request("reqCancel", {weaponID}, [=](Realm& realm) { return cancelAwakening(realm, realm.uid(), weaponID); });
}
