#pragma once
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "base/constants/wholeDefineEvent.h"
#include "base/records/ids.h"

inline constexpr ItemId seniorStoneID = 230001, awakeStoneID = 230002;

/// What the tables say of the miraculous weapons. Attributes are per mille; pages and chips count from 1.
namespace miraculousWeaponltCtrl {
struct WeaponInfo {
    int64_t weaponID = 0;
    int type = 0;                                         // its page
    std::string name, icon;                               // a text's key; a frame
    int wakeNum = 0;                                      // free awakenings a day
    int64_t extrePower = 0;                               // of the merged weapon, before any awakening
    int64_t attributePower = 0;                           // of each per mille
    int64_t unlockCondition = 0;                          // the weapon that has to be merged first
    int cityLevel = 0;                                    // that its first chip needs; each further one a level more
    int64_t chipTime = 0, chipTimeStep = 0;               // s
    std::vector<std::pair<int64_t, int64_t>> attributes;  // effect, and its maximum
};
std::vector<const WeaponInfo*> getAllWeapon();
const WeaponInfo* getWeaponInfo(int64_t weaponID);  // null for an unknown one
int64_t getWeaponIDByIndex(int index);
int64_t getWeaponMaxBuffValue(int64_t weaponID, int64_t buffType);

struct ChipInfo {
    std::string icon;
    int64_t costTime = 0;  // s
    int cityLevel = 0;
};
ChipInfo getChipsInfo(int64_t weaponID, int chipIndex);

struct WakeCost {
    ItemId id = 0;
    int64_t value = 1;
};
/// What the day's so-manieth paid awakening of a gAwakeOpType costs.
WakeCost getWeaponWakeCost(int ordinal, int kind = gAwakeOpType::NORMAL);

struct PowerBonus {
    int index = 0;
    int64_t power = 0, effect = 0, value = 0;
    bool isReach = false;
};
std::vector<PowerBonus> getGadPowerBuffList(int64_t power);
}  // namespace miraculousWeaponltCtrl
