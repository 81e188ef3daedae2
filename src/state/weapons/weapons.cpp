#include "state/weapons/weapons.h"

#include <numeric>

#include "base/constants/buffDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/lists.h"
#include "base/prices.h"
#include "base/records/heroes.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/player/lord.h"
#include "state/queues/queues.h"

using miraculousWeaponltCtrl::getWeaponInfo;
using miraculousWeaponltCtrl::WeaponInfo;

namespace {
void noteHighestPower(Realm& realm, Uid lord) {
    Weapons& weapons = realm.of<Weapons>(lord);
    weapons.highestPower = std::max(weapons.highestPower, weaponsPower(realm, lord));
}

void openNextChip(Realm& realm, Uid lord, int64_t weaponID) {
    ++realm.of<Weapons>(lord).begun[weaponID].chips;
    realm.postTo(lord, MESSAGE_SERVER_GODEQUIP_UNLOCK_UPDATE{weaponID});
}

/// The queue's `eid` is the weapon.
void chipTimeOver(Realm& realm, const Queue& queue, int64_t) { openNextChip(realm, realm.uid(), queue.data.eid); }
const QueueOwner chipUnlocking({gQueueTypeDef::miraculous_weapon_unlock}, {chipTimeOver});

/// Each attribute moves by at most a tenth of its maximum. A normal awakening lowers the more often, the higher the attribute stands.
WeaponValues rollCandidate(Realm& realm, const WeaponInfo& info, WeaponValues values, bool isSenior) {
    for (size_t i = 0; i < values.size(); ++i) {
        const int64_t most = info.attributes.at(i).second, step = std::max<int64_t>(1, most / 10);
        const int64_t lowest = isSenior ? 1 : -(step / 2 + step * values[i] / most);
        values[i] = std::clamp<int64_t>(values[i] + realm.roll(lowest, step), 0, most);
    }
    return values;
}

const EffectSource weaponEffects([](const Realm& realm, Uid lord, EffectSum& sum) {
    const Weapons& weapons = realm.read<Weapons>(lord);
    if (!weapons.highestPower) return;
    for (const auto& [weaponID, weapon] : weapons.begun)
        if (const WeaponInfo* info = getWeaponInfo(weaponID))
            for (size_t i = 0; i < weapon.values.size(); ++i)
                sum.add(gBuffSource::MIRACULOUS_WEAPON, info->attributes.at(i).first, weapon.values[i]);
    for (const auto& bonus : miraculousWeaponltCtrl::getGadPowerBuffList(weapons.highestPower))
        if (bonus.isReach) sum.add(gBuffSource::MIRACULOUS_WEAPON, bonus.effect, bonus.value);
});

const Cheat weaponsCheat("weapons", "COUNT [CHIPS]", "merges the first so many miraculous weapons, and unlocks so many chips of the next",
                         [](Realm& realm, int count, std::optional<int> chips) {
                             const auto all = miraculousWeaponltCtrl::getAllWeapon();
                             if (count < 0 || count > int(all.size()) || chips.value_or(0) < 0 || chips > gWeaponChipNum)
                                 return Cheat::misused;
                             if (!gQueueTypeDef::miraculous_weapon_unlock.exists()) return Cheat::done;  // this edition has none
                             if (realm.player<Queues>().find(gQueueTypeDef::miraculous_weapon_unlock))
                                 finishQueue(realm, gQueueTypeDef::miraculous_weapon_unlock);
                             const PowerChange power(realm);
                             for (const WeaponInfo* info : all) {
                                 if (info->type > count + 1) continue;
                                 OwnWeapon& weapon = realm.player<Weapons>().begun[info->weaponID];
                                 weapon.isMerged |= info->type <= count;
                                 weapon.chips = weapon.isMerged ? gWeaponChipNum : chips.value_or(weapon.chips);
                             }
                             noteHighestPower(realm, realm.uid());
                             return Cheat::done;
                         });
}  // namespace

const OwnWeapon& Weapons::operator[](int64_t weaponID) const { return valueIn(begun, weaponID); }

int64_t weaponPowerWith(int64_t weaponID, const WeaponValues& values) {
    const WeaponInfo* info = getWeaponInfo(weaponID);
    return info ? info->extrePower + info->attributePower * std::accumulate(values.begin(), values.end(), int64_t{0}) : 0;
}

int64_t weaponsPower(const Realm& realm, Uid lord) {
    int64_t power = 0;
    for (const auto& [weaponID, weapon] : realm.read<Weapons>(lord).begun)
        if (weapon.isMerged) power += weaponPowerWith(weaponID, weapon.values);
    return power;
}

int weaponChipStatus(const Realm& realm, Uid lord, int64_t weaponID, int chipIndex) {
    using namespace gWeaponChipStatus;
    const WeaponInfo* info = getWeaponInfo(weaponID);
    if (!info || chipIndex < 1 || chipIndex > gWeaponChipNum || !gQueueTypeDef::miraculous_weapon_unlock.exists()) return LOCKED;
    const Weapons& weapons = realm.read<Weapons>(lord);
    if (chipIndex <= weapons[weaponID].chips) return UNLOCKED;
    if (chipIndex > weapons[weaponID].chips + 1) return LOCKED;
    if (const Queue* queue = realm.read<Queues>(lord).find(gQueueTypeDef::miraculous_weapon_unlock))
        return queue->data.eid == weaponID ? UNLOCKING : LOCKED;
    if (info->unlockCondition && !weapons[info->unlockCondition].isMerged) return LOCKED;
    return castleLevelOf(realm, lord) >= miraculousWeaponltCtrl::getChipsInfo(weaponID, chipIndex).cityLevel ? BEUNLOCK : LOCKED;
}

WeaponValues valuesAfter(int64_t weaponID, const OwnWeapon& weapon, const std::set<int>& keys) {
    WeaponValues values = weapon.values;
    const WeaponInfo* info = getWeaponInfo(weaponID);
    for (size_t i = 0; info && i < values.size(); ++i) {
        for (const auto& [key, candidate] : weapon.candidates)
            if (keys.contains(key)) values[i] += candidate.at(i) - weapon.values[i];
        values[i] = std::clamp<int64_t>(values[i], 0, info->attributes.at(i).second);
    }
    return values;
}

WakeTerms wakeTermsOf(const Realm& realm, Uid lord, int64_t weaponID, int kind) {
    const auto& done = realm.read<Weapons>(lord)[weaponID].today.at(realm.now());
    if (kind == gAwakeOpType::SENIOR) return {0, miraculousWeaponltCtrl::getWeaponWakeCost(done.senior + 1, kind)};
    const WeaponInfo* info = getWeaponInfo(weaponID);
    const int free = info ? info->wakeNum : 0;
    return {std::max(0, free - done.normal), miraculousWeaponltCtrl::getWeaponWakeCost(done.normal - free + 1)};
}

ErrCode unlockWeaponChip(Realm& realm, Uid lord, int64_t weaponID, int chipIndex, int kind) {
    if (kind != gUnlockOpType::NORMAL && kind != gUnlockOpType::GOLD) return gErrDef::Err_ILLEGAL_PARAMS;
    if (weaponChipStatus(realm, lord, weaponID, chipIndex) != gWeaponChipStatus::BEUNLOCK) return gErrDef::Err_PRECOND_NOT_REACH;
    const int64_t seconds = miraculousWeaponltCtrl::getChipsInfo(weaponID, chipIndex).costTime;
    if (kind == gUnlockOpType::NORMAL) {
        realm.of<Queues>(lord).start(gQueueTypeDef::miraculous_weapon_unlock, seconds, {.eid = weaponID});
        realm.postTo(lord, MESSAGE_SERVER_GODEQUIP_UNLOCK_UPDATE{weaponID});
        return gErrDef::Err_None;
    }
    const int64_t price = serviceFunctions::timeConvertToGold(double(seconds));
    if (countOf(realm, lord, gIDDef::GOLD) < price) return gErrDef::Err_GOLD_NOT_REACH;
    spend(realm, lord, {{gIDDef::GOLD, price}});
    openNextChip(realm, lord, weaponID);
    return gErrDef::Err_None;
}

ErrCode mergeWeapon(Realm& realm, Uid lord, int64_t weaponID) {
    const OwnWeapon& weapon = realm.read<Weapons>(lord)[weaponID];
    if (weapon.isMerged || weapon.chips < gWeaponChipNum) return gErrDef::Err_PRECOND_NOT_REACH;
    const PowerChange power(realm);
    realm.of<Weapons>(lord).begun[weaponID].isMerged = true;
    noteHighestPower(realm, lord);
    realm.postTo(lord, MESSAGE_SERVER_GODEQUIP_MERGE_BACK{weaponID});
    return gErrDef::Err_None;
}

bool isPerfectWeapon(const Realm& realm, Uid lord, int64_t weaponID) {
    const WeaponInfo* info = getWeaponInfo(weaponID);
    return info &&
           std::ranges::equal(realm.read<Weapons>(lord)[weaponID].values, info->attributes, {}, {}, &std::pair<int64_t, int64_t>::second);
}

ErrCode awakenWeapon(Realm& realm, Uid lord, int64_t weaponID, int count, int kind) {
    const bool isSenior = kind == gAwakeOpType::SENIOR;
    if (count < 1 || count > MULTI_AWAKE_MAX || (!isSenior && kind != gAwakeOpType::NORMAL)) return gErrDef::Err_ILLEGAL_PARAMS;
    const WeaponInfo* info = getWeaponInfo(weaponID);
    if (!info || !realm.read<Weapons>(lord)[weaponID].isMerged) return gErrDef::Err_PRECOND_NOT_REACH;
    if (isPerfectWeapon(realm, lord, weaponID)) return weaponErrors::perfect;
    const auto [freeLeft, each] = wakeTermsOf(realm, lord, weaponID, kind);
    if (freeLeft && count > freeLeft) return gErrDef::Err_ILLEGAL_PARAMS;  // a batch is free or paid as a whole
    if (!freeLeft && countOf(realm, lord, each.id) < each.value * count) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;

    if (!freeLeft) spend(realm, lord, {{each.id, each.value}}, count);
    OwnWeapon& weapon = realm.of<Weapons>(lord).begun[weaponID];
    auto& done = weapon.today.change(realm.now());
    (isSenior ? done.senior : done.normal) += count;
    weapon.isSenior = isSenior;
    weapon.candidates.clear();
    for (int i = 0; i < count; ++i) weapon.candidates[++weapon.lastKey] = rollCandidate(realm, *info, weapon.values, isSenior);
    realm.postTo(lord, MESSAGE_SERVER_GODEQUIP_WAKE_BACK{weaponID});
    return gErrDef::Err_None;
}

ErrCode saveAwakening(Realm& realm, Uid lord, int64_t weaponID, std::set<int> keys) {
    const auto& pending = realm.read<Weapons>(lord)[weaponID].candidates;
    if (keys.empty() && pending.size() == 1) keys = {pending.begin()->first};
    if (keys.empty() || !std::ranges::all_of(keys, [&](int key) { return pending.contains(key); })) return gErrDef::Err_ILLEGAL_PARAMS;
    const PowerChange power(realm);
    OwnWeapon& weapon = realm.of<Weapons>(lord).begun[weaponID];
    weapon.values = valuesAfter(weaponID, weapon, keys);
    weapon.candidates.clear();
    noteHighestPower(realm, lord);
    realm.postTo(lord, MESSAGE_SERVER_GODEQUIP_SAVE_BACK{weaponID});
    return gErrDef::Err_None;
}

ErrCode cancelAwakening(Realm& realm, Uid lord, int64_t weaponID) {
    if (realm.read<Weapons>(lord)[weaponID].candidates.empty()) return gErrDef::Err_ILLEGAL_PARAMS;
    realm.of<Weapons>(lord).begun[weaponID].candidates.clear();
    realm.postTo(lord, MESSAGE_SERVER_GODEQUIP_CANCEL_BACK{weaponID});
    return gErrDef::Err_None;
}
