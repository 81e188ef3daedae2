/*
 * Checks rules and figures around wars: who may name a king or enter the valley, and how long
 * boosts, tricks, exploration and tower levels last or grow. The first test runs actions against
 * expected outcomes, while the second reads numbers after commands that change the state or move
 * the clock. Its readers are lambdas that look things up when they are called, so they see what a
 * row's commands have done.
 */
#include "state/descriptions/cityEffectInfoRead.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/ruleBook.h"
#include "state/wars/conquestWarCtrl.h"
#include "state/wars/devilValleyCtrl.h"
#include "state/wars/epicWarCtrl.h"
#include "state/wars/intetiorCtrl.h"
#include "state/wars/KWKingdomCtrl.h"
#include "state/wars/nebulaActivityCtrl.h"
#include "state/wars/nebulaMileStoneCtrl.h"

TEST_F(RuleBook, OfTheKingAndTheValley) {
    prepare("city 30; alliance SQR 5; proxyKing 1");
    const Realm& realm = Realm::running();
    const std::vector<Uid> members = membersOf(realm, allianceIdOf(realm, realm.uid()));
    // The lord himself may stand at either end of the member list, so the ally is taken from the
    // other end. This needs an alliance of at least two, or ally would be the lord himself.
    const Uid ally = members.front() == realm.uid() ? members.back() : members.front(), stranger = lordsOf(realm, 2).front();
    // Copies the lord into the returned action, which runs later from within check.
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

TEST_F(RuleBook, OfWhatWarsLeaveBehind) {
    const auto boost = [](int64_t effect) { return [=] { return effectOf(Realm::seen(), Realm::seen().uid(), effect); }; };
    const auto& trick = intetiorRead::getTrickSkillTable().front();
    // Works on its own skill object built from the table's entry. The lookup with at() needs the
    // trick to have been played, so both figures about it come after a "trick 1" command.
    const auto trickLasts = [&] {
        intetiorTrickSkill shown(trick);
        shown.setSkillPolicyData(VeskDGetCtrl<intetiorCtrl>().getTrickData().at(trick.type));
        return shown.getSkillEffectTime();
    };
    // Two points short of the maximum, counted from now. Both are back after 360 seconds, so 260
    // remain at 100 seconds and 0 at 360.
    change([](Realm& realm) { realm.player<Exploration>() = {Exploration::most - 2, realm.now()}; });
    // Rows pair commands with the number expected after them. An effect ends on the very second
    // its time is up: a boost of 100 seconds still gives 100 at second 99 and 0 at second 100, and
    // a trick of 14400 seconds ends the same way. The tower gains a level over a week of 604800
    // seconds, from 9 to 10, but stays at 10.
    checkFigures({
        {"seconds left of a victory's boosts",
         [] { return VeskDGetCtrl<conquestWarCtrl>().getConquestWarWinBuffLefttime(); },
         {{"conquestWon", 172800}, {"conquestWon 100; clock 40", 60}}},
        {"one of them",
         boost(cityEffectInfoRead::getKingBattleInfoInfo().front().effect),
         {{"conquestWon 100; clock 99", 100}, {"conquestWon 100; clock 100", 0}}},
        {"seconds left of a trick", trickLasts, {{"trick 1; clock 400", 14000}}},
        {"what it does", boost(trick.effect), {{"trick 1; clock 14399", -100}, {"trick 1; clock 14400", 0}}},
        {"seconds until two points of exploration are back",
         [] { return VeskDGetCtrl<epicWarCtrl>().getAllExploreRecoverTime(); },
         {{"", 360}, {"clock 100", 260}, {"clock 360", 0}}},
        {"the nebula tower's level next week",
         [] { return int64_t(VeskDGetCtrl<nebulaActivityCtrl>().getTowerLv()); },
         {{"nebulaTower 9; clock 604800", 10}, {"nebulaTower 10; clock 604800", 10}}},
        {"a limit that a milestone raises",
         [] { return int64_t(VeskDGetCtrl<nebulaMileStoneCtrl>().getPlusByUnlockType(101, 5)); },
         {{"", 5}, {"milestone 101 2", 7}}},
    });
}
