#include "state/wars/endlessTrialsCtrl.h"

#include "state/developer/cheats.h"

static const Cheat portal("portal", "MOUNTAIN X Y", "a portal to that mountain of trials stands at the place",
                          [](Realm& realm, int64_t mountain, int x, int y) -> ErrCode {
                              if (mountain < 1 || x < 0 || y < 0) return Cheat::misused;
                              realm.kingdom<TrialPortals>().portals.push_back({mountain, x, y});
                              return Cheat::done;
                          });
