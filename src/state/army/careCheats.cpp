// Wounds and kills, for developers and scripts.
#include "base/records/mainCity.h"
#include "state/army/armyltCtrl.h"
#include "state/army/fallen.h"
#include "state/army/hospitals.h"
#include "state/army/troopIds.h"
#include "state/developer/cheats.h"
#include "state/kingdom/lords.h"
#include "state/player/lord.h"

namespace {
/// A kind by its id, every kind that there is, or those in his city.
std::vector<ItemId> kindsCalled(const Realm& realm, const std::string& word) {
    std::vector<ItemId> kinds;
    if (word == "all") {
        for (const auto& troop : armyltCtrl::troops()) kinds.push_back(troop.armyID);
    } else if (word.empty()) {
        for (const auto& [id, count] : troopsOf(realm, realm.uid())) kinds.push_back(id);
    } else {
        // A word that is no number becomes 0 here and is left to the filter below.
        kinds.push_back(std::atoll(word.c_str()));
    }
    // All three ways of naming kinds pass this filter. A kind needs a table row under its exact
    // id, and traps are dropped because they are no soldiers.
    std::erase_if(kinds, [](ItemId id) { return !armyltCtrl::troop(id) || serviceFunctions::isTrapID(id); });
    return kinds;
}

const Cheat wound("wound", "COUNT [ID|all]",
                  "so many of each kind of soldier in the city, of that kind or of all that exist come to the hospital",
                  [](Realm& realm, int64_t count, std::optional<std::string> kind) -> ErrCode {
                      const std::vector<ItemId> kinds = kindsCalled(realm, kind.value_or(""));
                      if (count < 1 || kinds.empty()) return Cheat::misused;
                      Army::Counts wounded;
                      // COUNT holds for each kind: 10 with three kinds makes 30 wounded. They come
                      // on top, as nothing here takes them from the troops in the city.
                      for (const ItemId id : kinds) wounded[id] = count;
                      addWounded(realm, realm.uid(), hospitalOf(realm, realm.uid()), wounded);
                      realm.post(MESSAGE_ARMY_INFO_UPDATE{});
                      realm.post(MESSAGE_MAINCITYVIEW_UPDATE_HOSPTIAL_VIEW{});
                      return Cheat::done;
                  });

const Cheat kill("kill", "COUNT [ID]", "so many of each kind of soldier in the city, or of that kind, die",
                 [](Realm& realm, int64_t count, std::optional<std::string> kind) -> ErrCode {
                     const TroopCounts here = troopsOf(realm, realm.uid());
                     Army::Counts dead, gone;
                     // No more can die than are there: with 50 asked for and 30 in the city, 30
                     // do. Kinds that are not in the city are passed over.
                     for (const ItemId id : kindsCalled(realm, kind.value_or("")))
                         if (const auto found = here.find(id); found != here.end()) dead[id] = std::min(count, found->second);
                     // This stands after the loop because it also needs to know whether anyone was
                     // found. A count below 1 may have filled the map by then, but nothing has
                     // been changed yet.
                     if (count < 1 || dead.empty()) return Cheat::misused;
                     // changeTroops takes differences, so the dead are negated for it, while
                     // mournFallen gets the plain numbers.
                     for (const auto& [id, number] : dead) gone[id] = -number;
                     // It is made before the troops change and lasts until the handler returns, as
                     // in wear and wearAll of the warframes.
                     const PowerChange power(realm);
                     changeTroops(realm, realm.uid(), gone);
                     mournFallen(realm, realm.uid(), dead);
                     return Cheat::done;
                 });
}  // namespace
