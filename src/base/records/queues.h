#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "base/records/serverTime.h"
#include "engine/store/kept.h"

/// What a queue works on. Each type of queue fills its own fields, the others stay 0.
struct QueueWork {
    int64_t bid = 0, iid = 0;             // building, star, mastery
    ItemId armyid = 0;                    // training, traps
    int64_t armycount = 0;
    ItemId toArmyID = 0;                  // promotion, with count
    int64_t technologyID = 0;             // research
    int currentLevel = 0;
    int64_t eid = 0;                      // equipment
    ItemId ID = 0;                        // refined material
    int64_t armorId = 0;                  // warframes, with count
    int64_t count = 0;
    std::map<ItemId, int64_t> army;       // healing
    KEPT(bid, iid, armyid, armycount, toArmyID, technologyID, currentLevel, eid, ID, armorId, count, army)
};

/// Work that takes time. At most one runs for each type.
struct Queue {
    int64_t qtype = 0;
    int64_t totaltime = 0;                // s
    std::optional<int64_t> ottime;        // s, counts instead of totaltime
    int64_t endTime = 0;
    QueueWork data;
    std::optional<int> blv;               // level of the building worked on, where the queue blocks other work
    int64_t askedHelpAt = 0;              // when the alliance was asked to help; 0: not yet
    int helps = 0;                        // that came since
    std::vector<ItemStack> due;           // its price when it began, where offers change prices

    /// Seconds left; 0 or less: done.
    int64_t remaining() const { return endTime - serverTime(); }
    KEPT(qtype, totaltime, ottime, endTime, data, blv, askedHelpAt, helps, due)
};

/// A queue was shortened with items; one that is finished so ends as if its time had run out.
struct MESSAGE_ITEM_SPEED_UP_BACK { int64_t qtype = 0; };
