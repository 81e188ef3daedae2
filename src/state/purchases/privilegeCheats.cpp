/*
 * Raises the player's spending to the first amount, in steps of 100 dollars, whose privilege list
 * contains the wanted kind.
 */
#include "state/developer/cheats.h"
#include "state/purchases/exaltedPrivilegeCtrl.h"

static const Cheat grantPrivilege("privilege", "KIND",
                                  "as if he had spent enough for that gExaltedPrivilegeType (4: research waits in line)",
                                  [](Realm& realm, int kind) {
                                      constexpr int64_t step = 100, most = 100'000;  // dollars
                                      // A tier that begins at 250 dollars is met at 300, which
                                      // makes 30000 cents.
                                      for (int64_t dollars = 0; dollars <= most; dollars += step) {
                                          if (!std::ranges::count(exclusiveVipRead::getPrivilegeList(dollars), kind)) continue;
                                          int64_t& cents = realm.player<Spending>().cents;
                                          // Spending that is already higher stays as it is.
                                          cents = std::max(cents, dollars * 100);
                                          return Cheat::done;
                                      }
                                      // No amount up to the limit grants that kind, so nothing was
                                      // changed.
                                      return Cheat::misused;
                                  });
