#pragma once
#include <optional>
#include <vector>

#include "base/records/city.h"
#include "state/kingdom/effects.h"

/// What helps or hinders a city for a while.
struct Buffs {
    static constexpr std::string_view name = "buffs";

    struct Running : Buff {
        int64_t buffid = 0;        // of the table
        int source = 0;            // gBuffSource
        int64_t bid = 0, iid = 0;  // the one building that it helps, 0: all
        KEPT(effectType, effect, time, endTime, buffid, source, bid, iid)
        bool isLike(const Running& other) const;  // they take turns
    };
    /// The one of that source, where one is given.
    const Running* find(int64_t effect, std::optional<int> source = {}, int64_t bid = 0, int64_t iid = 0) const;

    std::vector<Running> running;
    std::vector<Running> waiting;  // for a stronger one of their kind to end, each with the `time` that it has left
    KEPT(running, waiting)
};

/// One of the table, `times` as long.
Buffs::Running buffFrom(int64_t buffId, int source, int64_t times = 1);
/// Starts a buff, or makes an equal one last longer. Of unequal ones the stronger runs first, and the rest of the weaker after it.
/// MESSAGE_MAINCITYVIEW_CITYBUFF_ADD.
void startBuff(Realm& realm, Buffs::Running buff);
/// MESSAGE_MAINCITYVIEW_CITYBUFF_DISAPPEAR.
void endBuffs(Realm& realm, int64_t effect);

namespace buffErrors {
inline constexpr ErrCode attacks = 92506,  // no shield while his troops are on their way to attack
    allIsBuilt = 92510, allIsResearched = 92511, nobodyEats = 92512, fieldIsMissing = 92513;
}
