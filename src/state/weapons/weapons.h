#pragma once
#include <map>
#include <set>

#include "state/kingdom/periods.h"
#include "state/weapons/miraculousWeaponltCtrl.h"

inline constexpr size_t weaponAttributes = 4;
using WeaponValues = std::vector<int64_t>;  // per mille, in the order of the weapon's attributes

/// How far a player is with one miraculous weapon.
struct OwnWeapon {
    struct Awakenings {
        int normal = 0, senior = 0;
        KEPT(normal, senior)
    };
    int chips = 0;  // unlocked, from the first on
    bool isMerged = false;
    WeaponValues values = WeaponValues(weaponAttributes);
    Renewed<Awakenings, Period::Day> today;
    std::map<int, WeaponValues> candidates;  // of the pending awakening, by keys that never come again
    int lastKey = 0;
    bool isSenior = false;  // the pending one
    KEPT(chips, isMerged, values, today, candidates, lastKey, isSenior)
};

struct Weapons {
    static constexpr std::string_view name = "weapons";
    const OwnWeapon& operator[](int64_t weaponID) const;  // also of one that he hasn't begun

    std::map<int64_t, OwnWeapon> begun;
    int64_t highestPower = 0;  // of all together: a bonus that was reached stays
    KEPT(begun, highestPower)
};

int64_t weaponPowerWith(int64_t weaponID, const WeaponValues& values);
int64_t weaponsPower(const Realm& realm, Uid lord);
/// A gWeaponChipStatus. Chips open in order, and only one of all weapons at a time.
int weaponChipStatus(const Realm& realm, Uid lord, int64_t weaponID, int chipIndex);
/// The values after the changes of all these candidates, each held between nothing and its maximum.
WeaponValues valuesAfter(int64_t weaponID, const OwnWeapon& weapon, const std::set<int>& keys);

/// What the next awakenings of a gAwakeOpType cost. A whole batch goes by the price of its first.
struct WakeTerms {
    int freeLeft = 0;
    miraculousWeaponltCtrl::WakeCost each;  // when none is free
};
WakeTerms wakeTermsOf(const Realm& realm, Uid lord, int64_t weaponID, int kind);

bool isPerfectWeapon(const Realm& realm, Uid lord, int64_t weaponID);
namespace weaponErrors {
inline constexpr ErrCode perfect = 92601;  // nothing is left to raise
}

// The requests, on the realm's side.
ErrCode unlockWeaponChip(Realm& realm, Uid lord, int64_t weaponID, int chipIndex, int kind);  // gUnlockOpType
ErrCode mergeWeapon(Realm& realm, Uid lord, int64_t weaponID);
/// Takes the place of a pending result.
ErrCode awakenWeapon(Realm& realm, Uid lord, int64_t weaponID, int count, int kind);
/// Without keys the only candidate.
ErrCode saveAwakening(Realm& realm, Uid lord, int64_t weaponID, std::set<int> keys);
ErrCode cancelAwakening(Realm& realm, Uid lord, int64_t weaponID);
