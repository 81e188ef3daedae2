#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/ruleBook.h"
#include "state/wars/devilValleyCtrl.h"
#include "state/wars/KWKingdomCtrl.h"

TEST_F(RuleBook, OfTheKingAndTheValley) {
    prepare("city 30; alliance SQR 5; proxyKing 1");
    const Realm& realm = Realm::running();
    const std::vector<Uid> members = membersOf(realm, allianceIdOf(realm, realm.uid()));
    const Uid ally = members.front() == realm.uid() ? members.back() : members.front(), stranger = lordsOf(realm, 2).front();
    const auto crown = [](Uid lord) { return [=] { VeskDGetCtrl<KWKingdomCtrl>().appiontKing(lord); }; };
    const auto start = [] { VeskDGetCtrl<devilValleyCtrl>().sendReqStartChallenge(); };
    const auto join = [](std::string team) { return [=] { VeskDGetCtrl<devilValleyCtrl>().sendReqJoinTeam(team, 1); }; };
    check({
        {"naming a king",
         "",
         crown(ally),
         {"free; after 1: You don't have permission to do that.", "proxyKing 0: You don't have permission to do that."},
         "proxyKing 0"},
        {"naming a stranger", "", crown(stranger), {"That can't be done now."}},
        {"entering the valley",
         "valleyTeam 7 1",
         start,
         {"free; after 1: You don't meet the requirements yet.", "valleyTeam 7 0: You don't meet the requirements yet.",
          "valleyTeam: You don't meet the requirements yet."},
         "valleyTeam 7 0; valleyTeam"},
        {"joining no team", "", join(""), {"That can't be done now."}},
    });
}
