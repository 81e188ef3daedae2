#include "state/wars/titleCtrls.h"

#include "app/records/city.h"
#include "state/kingdom/cheats.h"

namespace {
struct Titles {
    static constexpr std::string_view name = "titles";
    std::map<std::string, int64_t> held;  // by the court that gave them
    KEPT(held)

    int64_t from(const std::string& court) const {
        const auto title = held.find(court);
        return title == held.end() ? 0 : title->second;
    }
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
