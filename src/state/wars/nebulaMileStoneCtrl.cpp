#include "state/wars/nebulaMileStoneCtrl.h"

#include "base/lists.h"
#include "base/records/city.h"
#include "state/developer/cheats.h"

namespace {
struct NebulaMileStones {
    static constexpr std::string_view name = "nebulaMileStones";
    std::map<int, int> raised;  // by gNebulaMileStoneUnlockType
    KEPT(raised)
};

const Cheat reachMileStone("milestone", "KIND PLUS", "raises the limit of that gNebulaMileStoneUnlockType (101: the brave statue's stars)",
                           [](Realm& realm, int kind, int plus) -> ErrCode {
                               if (plus < 0) return Cheat::misused;
                               realm.kingdom<NebulaMileStones>().raised[kind] = plus;
                               realm.post(MESSAGE_SERVER_UPDATE_BUILD_CAN_UPGRADE{});
                               return Cheat::done;
                           });
}  // namespace

int nebulaMileStoneCtrl::getPlusByUnlockType(int kind, int base) const {
    const auto& raised = kingdom<NebulaMileStones>().raised;
    return base + valueIn(raised, kind);
}
