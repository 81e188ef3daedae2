#include <fmt/format.h>

#include "base/constants/atlantisWarDef.h"
#include "base/constants/buffDef.h"
#include "base/constants/gameIDDef.h"
#include "state/activities/activityShowCtrl.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/ruleBook.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "state/seasonalWar/warTeam.h"

namespace {
atlantisActivityCtrl& season() { return VeskDGetCtrl<atlantisActivityCtrl>(); }
atlantisWarCtrl& war() { return VeskDGetCtrl<atlantisWarCtrl>(); }
/// Of his kingdom, in that class.
Uid warrior(int memberClass) {
    const Realm& realm = Realm::running();
    for (const Uid lord : warriorsOf(realm, homeKingdom))
        if (lord != realm.uid() && memberClassOf(realm, lord) == memberClass) return lord;
    return 0;
}
}  // namespace

TEST_F(RuleBook, OfWarSkills) {
    prepare("city 120; season prepare; warDraws 247");
    client->realm().give(ATLANTIS_WAR_SKILL_CAR, 10);
    const auto draw = [](int slot) { return [=] { season().reqSkillLottery(slot); }; };
    const auto accept = [] { season().reqSkillReplace(1); };
    const auto use = [this](int64_t pause) {
        return [=, this] {
            season().reqSkillUse(1);
            client->frames(2);
            client->command(fmt::format("clock {}", pause));
        };
    };
    client->realm().give(gIDDef::STAMINA, 1000);
    const auto drawTwice = [=, this] {
        for (int time = 0; time < 2; ++time) draw(1)(), client->frames(2);
        accept();
    };
    const auto buyGift = [] { season().reqBuySkillGift(atlantisActivityRead::getSeasonGift().rechargeID); };
    check({
        {"drawing skills",
         "",
         draw(1),
         {"-1 Skill Card; after 3: No draws are left in this season.", "0 Skill Card: You don't have enough of it.",
          "city 60: Your castle's level is too low for this war.", "season finish: The season doesn't allow that now.",
          "season closed: The season doesn't allow that now."},
         "city 60; season finish; season closed"},
        {"drawing in the season's last battle",
         "season battle",
         draw(1),
         {"-1 Skill Card; after 3: No draws are left in this season.", "0 Skill Card: You don't have enough of it.",
          "clock 6540: -1 Skill Card", "clock 6600: The season doesn't allow that now."},
         "clock 6540; clock 6600"},
        {"drawing for the last free slot",
         "",
         draw(3),
         {"-1 Skill Card; after 3: No draws are left in this season.", "0 Skill Card: You don't have enough of it."}},
        {"drawing for a locked slot", "", draw(4), {"This slot is locked."}},
        {"drawing for a slot that there isn't", "", draw(6), {"That can't be done now."}},
        {"taking a skill in another's place",
         "",
         drawTwice,
         {"-2 Skill Card; after 1: No draws are left in this season.", "1 Skill Card: No new skill waits for this slot."}},
        {"taking one that wasn't drawn", "", accept, {"No new skill waits for this slot."}},
        {"the season's gift",
         "",
         buyGift,
         {"+500 Gold, +500 Purple Agate, +30 100,000 Food, +5 Courier's Boots, +20 Speed-up: 1 hour, +20 Skill Card; after 1: You have "
          "this season's gift already.",
          "testSeason yes: The season doesn't allow that now.", "season finish: The season doesn't allow that now."},
         "testSeason yes; season finish"},
        {"using a skill",
         "mapMode atlantis; warSkill 1 101",
         use(0),
         {"free; after 1: The skill is still recovering.", "mapMode home: That works on the battlefield only."},
         "mapMode home"},
        {"using it when it has nearly recovered",
         "mapMode atlantis; warSkill 1 101",
         use(2699),
         {"free; after 1: The skill is still recovering."}},
        {"using it when it has recovered",
         "mapMode atlantis; warSkill 1 101",
         use(2700),
         {"free; after 12: This skill is used up for the season."}},
    });
    const auto strength = [] { return int64_t(effectOf(Realm::running(), Realm::running().uid(), gBuffEffect::TROOP_ATTACK_BOOST)); };
    checkFigures({{"strength by a skill",
                   strength,
                   {{"atlantisSkill 101", 60},
                    {"mapMode atlantis", 60},
                    {"mapMode atlantis; atlantisSkill 101", 160},
                    {"mapMode atlantis; atlantisSkill 101; clock 1799", 160},
                    {"mapMode atlantis; atlantisSkill 101; clock 1800", 60},
                    {"mapMode atlantis; atlantisSkill 101; atlantisMap 1 150", 210}}}});
}

TEST_F(RuleBook, OfTheWarTeam) {
    prepare("city 120; season setteam; warClass admin");
    change([](Realm& realm) {
        WarTeam& team = realm.of<WarTeam>(homeKingdom);
        for (Uid lord = 1; lord <= 47; ++lord) team.heldBack[lord] = realm.now();
        team.managers.clear();
    });
    const auto name = [] {
        const auto& managers = Realm::running().read<WarTeam>(homeKingdom).managers;
        season().reqModifyManager(int(managers.size()) + 1, warrior(gAtlantisRankType::R2));
    };
    const auto nameAt = [](int place, Uid lord) { return [=] { season().reqModifyManager(place, lord); }; };
    const std::vector<Uid> lords = lordsOf(Realm::running(), homeKingdom);
    const Uid beginner = *std::ranges::find_if(lords, [](Uid lord) { return !isWarrior(Realm::running(), lord); });
    const Uid foreigner = warriorsOf(Realm::running(), 2).front();
    const auto raiseTo = [](int toClass, int fromClass, Uid lord) { return [=] { war().reqSetMemberClass(lord, toClass, fromClass); }; };
    const auto holdTwice = [lord = warrior(gAtlantisRankType::R2)] {
        for (int time = 0; time < 2; ++time) season().reqAddLv0User(lord);
    };
    const auto flag = [](int64_t flag) { return [=] { season().reqModifyFlag(flag); }; };
    const auto lowest = [](int from, int to) { return [=] { war().reqSetArmyMinLv(from, to); }; };
    const auto raise = [](int from, int by) {
        return [=, lord = warrior(from)] {
            const int now = memberClassOf(Realm::running(), lord);
            war().reqSetMemberClass(lord, now + by, now);
        };
    };
    check({
        {"naming managers",
         "",
         name,
         {"free; after 6: That can't be done now.", "warClass manager: Only the team's leaders may do that.",
          "season battle: The season doesn't allow that now."},
         "warClass manager; season battle"},
        {"the last flag",
         "",
         flag(15),
         {"free", "warClass manager: Only the team's leaders may do that.", "season battle: The season doesn't allow that now."},
         "warClass manager; season battle"},
        {"the first", "", flag(1), {"free"}},
        {"one after the last", "", flag(16), {"That can't be done now."}},
        {"one before the first", "", flag(0), {"That can't be done now."}},
        {"a manager at no place", "", nameAt(0, warrior(gAtlantisRankType::R2)), {"That can't be done now."}},
        {"a manager from another kingdom", "", nameAt(1, foreigner), {"This lord isn't in your team."}},
        {"a manager with a low castle", "", nameAt(1, beginner), {"Your castle's level is too low for this war."}},
        {"holding back who is held back", "", holdTwice, {"Lords of rank R0 may not fight."}},
        {"holding lords back",
         "",
         [] { season().reqAddLv0User(warrior(gAtlantisRankType::R2)); },
         {"free; after 3: The list is full.", "warClass 3: Only the team's leaders may do that.",
          "season battle: The season doesn't allow that now."},
         "warClass 3; season battle"},
        {"holding back who leads",
         "warClass manager",
         [] { season().reqAddLv0User(adminOf(Realm::running(), homeKingdom)); },
         {"This lord already leads the team."}},
        {"letting one fight again",
         "",
         [] { season().reqRemoveLv0User(1); },
         {"free; after 1: This lord isn't in your team.", "warClass 3: Only the team's leaders may do that."},
         "warClass 3"},
        {"raising a lord's class",
         "",
         raise(1, 1),
         {"free; after 2: That can't be done now.", "warClass 3: Only the team's leaders may do that.",
          "season closed: Only the team's leaders may do that."},
         "warClass 3; season closed"},
        {"raising it by two", "", raise(1, 2), {"That can't be done now."}},
        {"that of a lord who has no class", "", raiseTo(1, 0, beginner), {"That can't be done now."}},
        {"that of a lord whom another has raised", "", raiseTo(2, 1, warrior(gAtlantisRankType::R2)), {"This lord's rank has changed."}},
        {"that of a lord from another kingdom", "", raiseTo(2, 1, foreigner), {"This lord isn't in your team."}},
        {"the lowest troops for places",
         "",
         lowest(1, 12),
         {"free; after 1: Another manager has just changed that.", "warClass 3: Only the team's leaders may do that."},
         "warClass 3"},
        {"troops that there aren't", "", lowest(1, 13), {"That can't be done now."}},
        {"troops of any level", "", lowest(1, 1), {"free"}},
        {"no troops", "", lowest(1, 0), {"That can't be done now."}},
    });
    checkFigures({{"whether he may fight",
                   [] { return int64_t(isWarrior(Realm::running(), Realm::running().uid())); },
                   {{"city 110", 1}, {"city 109", 0}}},
                  {"whether he hears of the war",
                   [] { return int64_t(VeskDGetCtrl<activityShowCtrl>().isActivityOpen(gActivityTimeActivityID::ATLANTIS_WAR_ACTIVITY)); },
                   {{"city 15", 1}, {"city 14", 0}}}});
}
