#include "state/wars/legendTeamCtrl.h"

#include "state/developer/cheats.h"

static const Cheat legendTeam("legendTeam", "ID [ABBR]", "the player's team in the war for the Throne of Legends; 0: none",
                              [](Realm& realm, int64_t id, std::optional<std::string> abbr) -> ErrCode {
                                  if (id < 0) return Cheat::misused;
                                  realm.player<LegendTeam>() = {id, abbr.value_or("")};
                                  return Cheat::done;
                              });
