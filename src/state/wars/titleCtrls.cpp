#include "state/wars/titleCtrls.h"

#include "base/lists.h"
#include "base/records/city.h"
#include "base/records/seasonalWar.h"
#include "state/activities/timetable.h"
#include "state/developer/cheats.h"

namespace {
/// No season of it is fought yet: only a cheat opens it.
const timetable::Schedule warOfLegends({.id = gActivityTimeActivityID::LEGEND_LORD,
                                        .every = 4 * span::week,
                                        .phases = {{.kind = gActivityState::CLOSE, .lasts = 4 * span::week}},
                                        .changed = [](Realm& realm, const timetable::Standing& now) {
                                            if (!now.isOpen()) realm.post(MESSAGE_SERVER_LEGENDLORD_WAR_END{});
                                        }});

struct Titles {
    static constexpr std::string_view name = "titles";
    std::map<std::string, int64_t> held;  // by the court that gave them
    KEPT(held)

    int64_t from(const std::string& court) const { return valueIn(held, court); }
};
const std::string courts[] = {"legendLord", "legendKingdom", "starLord", "starKingdom", "hegemon"};

const Cheat giveTitle("warTitle", "legendLord|legendKingdom|starLord|starKingdom|hegemon TITLE",
                      "gives the player that title; 0 takes it away", [](Realm& realm, std::string court, int64_t title) -> ErrCode {
                          if (!std::ranges::count(courts, court) || title < 0) return Cheat::misused;
                          realm.player<Titles>().held[court] = title;
                          realm.post(MESSAGE_MAINCITYVIEW_CITYBUFF_ADD{});
                          return Cheat::done;
                      });
}  // namespace

int64_t legendLordCtrl::getLordTitleID() const { return player<Titles>().from("legendLord"); }
int64_t legendLordCtrl::getKingdomTitleID() const { return player<Titles>().from("legendKingdom"); }
int64_t kingStarCtrl::getLordTitleID() const { return player<Titles>().from("starLord"); }
int64_t kingStarCtrl::getKingdomTitleID() const { return player<Titles>().from("starKingdom"); }
int64_t hegemonCtrl::getLordTitleID() const { return player<Titles>().from("hegemon"); }
