#pragma once
#include <map>
#include <vector>

#include "engine/store/columns.h"
#include "engine/store/table.h"
#include "state/kingdom/effects.h"

// The strongholds of the home kingdom. Each is protected for three days and fought over for one; its last victor holds it. Every day it is
// another level's turn. They stand on the map as objects of their own, whose `classId` is their id.

/// A line of res/tables/strongholds.csv.
struct StrongholdSetting {
    int id = 0, level = 0, x = 0, y = 0;               // near that tile
    std::vector<std::pair<int64_t, int64_t>> effects;  // for every member of the alliance that holds it
    COLUMNS(id, level, x, y, effects)
};
const std::vector<StrongholdSetting>& strongholdSettings();
const StrongholdSetting* findStronghold(int64_t id);
std::string strongholdName(int64_t id);
std::string strongholdPicture(int64_t id);

/// By their ids.
struct StrongholdHolds {
    static constexpr std::string_view name = "strongholds";
    struct Hold {
        int64_t aid = 0, object = 0;
        bool isActive = true;  // one that was taken today gives nothing before its protection begins
        KEPT(aid, object, isActive)
    };
    std::map<int64_t, Hold> holds;
    KEPT(holds)
};

struct StrongholdState {
    int status = 0;  // gKingdomWarStatusType
    int64_t ends = 0;
};
StrongholdState stateOfStronghold(int level, int64_t now);
/// What those of that alliance give each member.
void addStrongholdEffects(const Realm& realm, int64_t aid, EffectSum& sum);

namespace strongholdErrors {
inline constexpr ErrCode isProtected = 91151;
}
