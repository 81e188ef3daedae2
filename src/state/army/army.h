#pragma once
#include <map>

#include "base/records/army.h"
#include "base/records/itemStack.h"
#include "state/realm/realm.h"

/// The soldiers and traps of a player.
struct Army {
    static constexpr std::string_view name = "army";

    using Counts = std::map<ItemId, int64_t>;
    Counts healthy, wounded;
    std::map<int64_t, TroopCount> trained;  // by building: they wait to be collected
    std::map<int, Preset> presets;
    std::map<int, std::string> presetNames;
    std::map<int, DefencePreset> defences;
    int activeDefence = 0;
    int64_t boostedTrainings = 0;  // left; each adds to what is trained or promoted at once
    KEPT(healthy, wounded, trained, presets, presetNames, defences, activeDefence, boostedTrainings)
};

/// In the city and on the march.
Army::Counts healthyTroopsOf(const Realm& realm, Uid lord);
/// Soldiers who are being promoted count as what they were.
int64_t armyPower(const Realm& realm, Uid lord);
/// All that he has, wherever they are: the wounded too, those under treatment, and those who are being promoted, as what they were.
Army::Counts wholeArmyOf(const Realm& realm, Uid lord);
/// Food that such troops of his eat in an hour; all his healthy ones, wherever they are. Without any they go on.
double upkeepOf(const Realm& realm, Uid lord, const Army::Counts& troops);
double upkeepOf(const Realm& realm, Uid lord);

/// That line-up of his defends the wall from now on; 0: nobody does.
void useDefence(Realm& realm, int slot);

/// The player pays in an OPERATE_MODE: goods, gold for those that are missing, and at once for the time too. Gold buys neither elite points
/// nor meteor crystal.
ErrCode payForTroops(Realm& realm, int mode, const std::vector<ItemStack>& needs, double seconds);
