#pragma once
#include <optional>
#include <vector>

#include "state/items/possessions.h"
#include "state/worldMap/mapObject.h"

// Crystals and treasure maps lead to something on the map. It serves their owner alone, and goes with the copy in his bag.

/// Where one copy leads.
struct MapLead {
    int64_t id = 0;   // also the iid of its target
    ItemId item = 0;  // with its end it names the copy
    int64_t ends = 0;
    int64_t objId = 0;    // its target; 0: no place yet
    int x = 0, y = 0;     // counted from 0
    int kind = 0;         // a crystal's task, a treasure's quality
    int64_t aim = 0;      // s that the task takes there
    int64_t changed = 0;  // when the owner last had it moved
    KEPT(id, item, ends, objId, x, y, kind, aim, changed)
};
/// Where one lord's copy leads.
const MapLead* findLead(const Realm& realm, Uid lord, ItemId item, int64_t ends);  // null: that copy leads nowhere yet

const MapLead* findLeadTo(const Realm& realm, Uid lord, int64_t objId);
/// One that isn't in use.
bool hasUnusedCopy(const Realm& realm, Uid lord, ItemId item, int64_t ends);

/// Also for a copy that leads somewhere already: its target gives way. mapErrors::noRoom when there is no free tile within 15 of his city.
ErrCode layLead(Realm& realm, Uid lord, MapLead lead, const MapObject& target);
/// The same for an unused copy, which is in use from now on, until about that time; `ends` gets its new end.
ErrCode beginUse(Realm& realm, Uid lord, const MapLead& lead, const MapObject& target, int64_t until, int64_t* ends = nullptr);
/// It has no place until layLead() gives it one.
void beginLead(Realm& realm, Uid lord, MapLead lead);

/// What such items bring home from their targets, by gItemType. The copy is used up then.
struct LeadReward {
    using Draw = std::vector<ItemStack> (*)(Realm& realm, Uid lord, const MapLead& lead);
    LeadReward(int64_t itemType, Draw draw);
};
