#include "state/army/army.h"
#include "state/army/armyltCtrl.h"
#include "state/developer/cheats.h"
#include "state/kingdom/stature.h"
#include "state/player/lord.h"

namespace {
void setTroops(Realm& realm, ItemId id, int64_t count) {
    changeTroops(realm, realm.uid(), {{id, count - troopsOf(realm, realm.uid())[id]}});
}

const Cheat oneKindOfTroops("troops", "ID COUNT", "sets how many of these soldiers or traps are in the city",
                            [](Realm& realm, ItemId id, int64_t count) {
                                if (!armyltCtrl::troop(id) || count < 0) return Cheat::misused;
                                const PowerChange power(realm);
                                setTroops(realm, id, count);
                                return Cheat::done;
                            });

const Cheat wholeArmy("army", "[TIMES]", "puts the army that suits the castle's level, so many times, in place of all troops in the city",
                      [](Realm& realm, std::optional<int> times) {
                          if (times.value_or(1) < 0 || times > 1000) return Cheat::misused;
                          const PowerChange power(realm);
                          for (const auto& [id, count] : troopsOf(realm, realm.uid())) setTroops(realm, id, 0);
                          for (const auto& soldiers : statureOf(castleLevelOf(realm, realm.uid())).army)
                              setTroops(realm, soldiers.id, soldiers.count * times.value_or(1));
                          return Cheat::done;
                      });
}  // namespace
