#include <fmt/format.h>

#include "base/constants/gameIDDef.h"
#include "base/constants/pyramidWarDef.h"
#include "state/alliance/rules/standing.h"
#include "state/chat/rules/talks.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/league/allianceWarCtrl.h"
#include "state/league/battlefield.h"
#include "state/league/earlier.h"
#include "state/league/honours.h"
#include "state/league/league.h"
#include "state/league/leagueShop.h"
#include "state/league/pinnacle.h"
#include "state/league/playoffs.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/league/pyramidwarShopCtrl.h"
#include "state/ruleBook.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
Realm& realm() { return Realm::running(); }
Uid me() { return realm().uid(); }
pyramidWarCtrl& league() { return VeskDGetCtrl<pyramidWarCtrl>(); }
int64_t own() { return legionOf(realm(), me()); }
/// Members who may fight, in his legion or in none.
std::vector<Uid> fighters(bool belong) {
    std::vector<Uid> members = membersOf(realm(), allianceIdOf(realm(), me()));
    std::erase_if(members, [=](Uid lord) {
        return lord == me() || !mayFightInLeague(realm(), lord) || legionOf(realm(), lord) != (belong ? own() : 0);
    });
    return members;
}
Uid fighter(bool belongs) { return fighters(belongs).at(0); }
/// Between the end of its waiting and the battle.
int64_t gatheringOf() {
    const LegionRecord& legion = realm().read<LegionRecord>(own());
    const Legion::Span waits = legion.queue.at(legion.state());
    return matchHour(realm(), legion.number).begins - waits.starttime - waits.totaltime;
}
}  // namespace

TEST_F(RuleBook, OfLegions) {
    prepare("city 30; alliance SQR 5; legionRank 2; allianceScience 15 2 0; legions 1");
    change([](Realm& realm) {
        auto& members = realm.of<LegionRecord>(own()).members = {me()};
        const std::vector<Uid> free = fighters(false);
        members.insert(free.begin(), free.begin() + 27);
    });
    const auto found = [] { league().reqCreateLegion(fmt::format("Dune {}", legionsOf(realm(), allianceIdOf(realm(), me())).size())); };
    const auto named = [](std::string name) { return [=] { league().newSetLegionNameReq(own(), name, true); }; };
    const std::string foreign = realm().read<LegionRecord>(allLegions(realm()).back()).title;
    const std::vector<Uid> others = lordsOf(realm(), 2);
    const Uid stranger =
        *std::ranges::find_if(others, [](Uid lord) { return mayFightInLeague(realm(), lord) && !legionOf(realm(), lord); });
    check({
        {"founding legions",
         "",
         found,
         {"free; after 2: That can't be done now.", "rank 4: You don't have permission to do that.",
          "alliance none: You are not in an alliance."},
         "rank 4; alliance none"},
        {"as many as there can be", "allianceScience 15 3 0; legions 0", found, {"free; after 4: That can't be done now."}},
        {"a new name",
         "",
         named("Riders of Dunes"),
         {"free; after 1: That name is taken.", "legionRank 1: free", "legionRank 0: You don't have permission to do that."},
         "legionRank 1; legionRank 0"},
        {"a name that is too long", "", named("Riders of a Dune"), {"That can't be done now."}},
        {"the alliance's name",
         "",
         named(findAlliance(realm(), allianceIdOf(realm(), me()))->fullName),
         {"free; after 1: That name is taken."}},
        {"another legion's name", "", named(foreign), {"That name is taken."}},
        {"a name with a sign that names may not have", "", named("Riders!"), {"That can't be done now."}},
        {"a name for a legion that there isn't",
         "",
         [] { league().newSetLegionNameReq(own() + 1, "Riders", true); },
         {"That can't be done now."}},
        {"taking members in",
         "",
         [] { league().newAppointReq(own(), fighter(false)); },
         {"free; after 2: The legion is full.", "legionRank 0: You don't have permission to do that."},
         "legionRank 0"},
        {"taking a stranger in", "", [=] { league().newAppointReq(own(), stranger); }, {"That can't be done now."}},
        {"taking in who belongs to one", "", [] { league().newAppointReq(own(), fighter(true)); }, {"That can't be done now."}},
        {"letting members go",
         "",
         [] { league().newCancelAppointReq(own(), fighter(true)); },
         {"free", "legionRank 0: You don't have permission to do that."},
         "legionRank 0"},
        {"taking in who has just joined the alliance",
         "",
         [] {
             const Uid member = fighter(false);
             change([=](Realm& realm) { changeAlliance(realm, allianceIdOf(realm, member)).members[member].joined = realm.now(); });
             league().newAppointReq(own(), member);
         },
         {"Needs castle level 15 and two days in the alliance."}},
        {"letting who doesn't belong go", "", [] { league().newCancelAppointReq(own(), fighter(false)); }, {"That can't be done now."}},
        {"naming a captain",
         "",
         [] { league().newSetLegionCaptainReq(own(), fighter(true)); },
         {"free", "legionRank 1: You don't have permission to do that."},
         "legionRank 1"},
        {"naming a captain who isn't a member",
         "",
         [] { league().newSetLegionCaptainReq(own(), fighter(false)); },
         {"That can't be done now."}},
        {"taking members in by the earlier screens",
         "",
         [] { league().pyramidwarAppointReq(fighter(false)); },
         {"free; after 2: The legion is full.", "rank 3: You don't have permission to do that.", "rank 4: free",
          "legions 0: That can't be done now."},
         "rank 3; rank 4; legions 0"},
        {"letting them go there",
         "",
         [] { league().pyramidwarCancelAppointReq(fighter(true)); },
         {"free", "rank 3: You don't have permission to do that.", "rank 4: free"},
         "rank 3; rank 4"},
    });
    checkFigures({{"whether he may fight",
                   [] { return int64_t(mayFightInLeague(realm(), me())); },
                   {{"city 15; joined 172800", 1}, {"city 14; joined 172800", 0}, {"city 15; joined 172799", 0}}},
                  {"whether the captain is who was named",
                   [this] {
                       const Uid named = fighter(true);
                       league().newSetLegionCaptainReq(own(), named);
                       client->frames(2);
                       return int64_t(realm().read<LegionRecord>(own()).captain == named);
                   },
                   {{"", 1}}},
                  {"whether a second legion can be founded",
                   [] { return int64_t(league().checkLeftLegionNum()); },
                   {{"allianceScience 15 0 0", 0}, {"allianceScience 15 1 0", 1}}}});
}

TEST_F(RuleBook, OfSigningUp) {
    prepare("city 30; alliance SQR 5; legionRank 2; legionSignUp 0");
    const auto signUp = [](int number) { return [=] { league().newRegularSeasonApplyReq(own(), number); }; };
    const auto playoffTimes = [](std::vector<int> numbers) { return [=] { league().postSeasonApplyReq(numbers); }; };
    constexpr int open = 2, full = 4;
    const auto signUpAtAge = [=](int64_t seconds) {
        return [=] {
            change([=](Realm& realm) { changeAlliance(realm, allianceIdOf(realm, me())).founded = realm.now() - seconds; });
            league().regularSeasonApplyReq(open);
        };
    };
    change([=](Realm& realm) {
        std::map<int, int> counts = signUpCounts(realm);
        for (const int64_t id : allLegions(realm)) {
            if (allianceOfLegion(id) == allianceIdOf(realm, me())) continue;
            const int number = realm.read<LegionRecord>(id).number;
            if (number == open) withdrawLegion(realm, id);
            else if (number != full && counts[full] < mostLegionsAtATime()) enlistLegion(realm, id, full, realm.now()), ++counts[full];
        }
    });
    check({
        {"a time for the weekly round",
         "",
         signUp(open),
         {"free; after 1: This legion has signed up already.", "legionRank 1: free", "legionRank 0: You don't have permission to do that.",
          "league 3: Sign-up is closed now.", "league 4: Sign-up is closed now."},
         "legionRank 1; legionRank 0; league 3; league 4"},
        {"a full time", "", signUp(full), {"This time is full. Choose another."}},
        {"a time of the pinnacle season, while it runs", "league 13; league 2", signUp(6), {"This time is kept for the Pinnacle League."}},
        {"a legion without members",
         "allianceScience 15 1 0; legions 1",
         [=] {
             league().reqCreateLegion("Riders");
             league().newRegularSeasonApplyReq(own() + 1, open);
         },
         {"This legion has no members."}},
        {"a time that there isn't", "", signUp(7), {"That can't be done now."}},
        {"a time for the alliance",
         "",
         [] { league().regularSeasonApplyReq(open); },
         {"free; after 1: This legion has signed up already.", "rank 4: free", "rank 3: You don't have permission to do that.",
          "league 3: Sign-up is closed now."},
         "rank 4; rank 3; league 3"},
        {"one for a young alliance", "", signUpAtAge(ALLIANCE_CREATETIME_MIN - 1), {"The alliance must be 14 days old."}},
        {"one for an alliance in which nobody may fight yet",
         "legions 0",
         [] {
             change([](Realm& realm) {
                 for (auto& [lord, member] : changeAlliance(realm, allianceIdOf(realm, me())).members) member.joined = realm.now();
             });
             league().regularSeasonApplyReq(open);
         },
         {"This legion has no members."}},
        {"one when it is old enough", "", signUpAtAge(ALLIANCE_CREATETIME_MIN), {"free; after 1: This legion has signed up already."}},
        {"the pinnacle season",
         "league 13",
         [] { league().newApplyPinnacleSeasonReq(own()); },
         {"free; after 1: This legion has signed up already.", "legionRank 1: free", "legionRank 0: You don't have permission to do that.",
          "league 23: Sign-up is closed now."},
         "legionRank 1; legionRank 0; league 23"},

        {"times for the playoffs",
         "playoffs; playoffs",
         playoffTimes({1, 3, 2}),
         {"free; after 1: This legion has signed up already.", "rank 4: free", "rank 3: You don't have permission to do that.",
          "playoffs: Sign-up is closed now."},
         "rank 4; rank 3; playoffs"},
        {"the same time twice", "playoffs; playoffs", playoffTimes({1, 3, 3}), {"That can't be done now."}},
        {"two times", "playoffs; playoffs", playoffTimes({1, 3}), {"That can't be done now."}},
        {"three, of which one is named twice", "playoffs; playoffs", playoffTimes({1, 3, 2, 2}), {"That can't be done now."}},
        {"a time that there isn't", "playoffs; playoffs", playoffTimes({1, 3, 7}), {"That can't be done now."}},
    });
    const auto isOldEnough = [](int64_t seconds) {
        return [=] {
            change([=](Realm& realm) { changeAlliance(realm, allianceIdOf(realm, me())).founded = realm.now() - seconds; });
            return int64_t(league().isAllianceOldEnough());
        };
    };
    checkFigures({{"whether it reads that its alliance is too young", isOldEnough(ALLIANCE_CREATETIME_MIN - 1), {{"", 0}}},
                  {"or old enough", isOldEnough(ALLIANCE_CREATETIME_MIN), {{"", 1}}}});
}

TEST_F(RuleBook, OfDrawing) {
    prepare("city 30; alliance SQR 5; legionRank 2; league 13; legionQualifies");
    league().newApplyPinnacleSeasonReq(own());
    client->frames(2);
    check({
        {"drawing an area",
         "league 14",
         [] { league().newDrawGroupPinnacleReq(own()); },
         {"free; after 1: This isn't the time to draw.", "legionRank 1: free", "legionRank 0: You don't have permission to do that.",
          "league 17: This isn't the time to draw."},
         "legionRank 1; legionRank 0; league 17"},
        {"drawing a place in the bracket",
         "league 14",
         [] { league().newDrawFinallistsCompetitionReq(own()); },
         {"This isn't the time to draw."}},
    });
    const auto alone = [] {
        const auto& entrants = realm().read<PinnacleSeason>(league().peakSeasonNo()).entrants;
        return std::ranges::count_if(entrants, [](int64_t id) { return !realm().read<LegionRecord>(id).foe; });
    };
    checkFigures({{"seconds of gathering before its battle", gatheringOf, {{"league 15", 180}}},
                  {"legions that have no opponent then", alone, {{"league 15", 0}}}});
}

TEST_F(RuleBook, OfTheLeaguesBattles) {
    prepare("city 30; army; alliance SQR 5; legionRank 2; legionSignUp 2");
    const auto enter = [] { league().pyramidwarEnterReq(); };
    const auto leave = [] { VeskDGetCtrl<allianceWarCtrl>().reqExitAllianceWar(); };
    const auto enterAndThen = [=, this](auto act) {
        return [=, this] {
            const bool enters = !league().whyNotEnter();
            enter();
            client->frames(2);
            if (enters) act();
        };
    };
    check({
        {"entering a battle that hasn't begun", "leagueBattle prepare", enter, {"Your legion has no battle now."}},
        {"entering",
         "leagueBattle run",
         enter,
         {"free; after 1: You can't enter the battle now.", "wound 1: Only lords without wounded soldiers may enter.",
          "city 14: Needs castle level 15 and two days in the alliance.", "city 15: free",
          "mapMode remains: You can't enter the battle now.", "leagueBattle end: Your legion has no battle now.",
          "alliance none: Your legion has no battle now.", "clock 3540: free", "clock 3600: Your legion has no battle now.",
          "marchTo me rally scorpionKing: Not while you are in a rally"},
         "wound 1; city 14; city 15; mapMode remains; leagueBattle end; alliance none; clock 3540; clock 3600; marchTo me rally "
         "scorpionKing"},
        {"entering and leaving", "leagueBattle run", enterAndThen(leave), {"free; after 1: You can come back 15 minutes after leaving."}},
        {"the same in its last quarter of an hour",
         "leagueBattle run; clock 2700",
         enterAndThen(leave),
         {"free; after 1: This battle ends before you could come back to it."}},
        {"letting who fights go",
         "leagueBattle run",
         enterAndThen([] { league().newCancelAppointReq(own(), me()); }),
         {"This member is in the battle now."}},
    });
    const auto changeOf = [this](auto figure, const char* verdict) {
        return [=, this] {
            const int64_t before = figure();
            prepare(fmt::format("leagueBattle run; {}; leagueBattle end", verdict));
            return figure() - before;
        };
    };
    const auto honour = [] { return realm().read<LegionRecord>(own()).honor; };
    const auto scored = [this] {
        const int64_t now = legionScoreOf(realm(), own());
        client->command(fmt::format("clock {}", endOfLeagueBattle(realm(), realm().read<LegionRecord>(own()).mapId) - realm().now() - 1));
        return (100 * now + 50) / legionScoreOf(realm(), own());
    };
    const auto unexplained = [] {
        const LegionRecord& legion = realm().read<LegionRecord>(own());
        int64_t score = legionScoreOf(realm(), own());
        const int64_t red = legion.camp == gAllianceWarCampType::red ? own() : legion.foe;
        for (const FieldPoints& each : fieldPointsOf(realm(), red, legion.camp)) score -= each.points;
        return score;
    };
    const auto leftOnField = [] {
        worldMapDefine::currentMapKindomID = realm().read<LegionRecord>(own()).mapId;
        return VeskDGetCtrl<allianceWarCtrl>().getPyramidWarStatusTime();
    };
    const auto mayReturnAfter = [=, this](int seconds) {
        return [=, this] {
            enterAndThen(leave)();
            client->frames(2);
            client->command(fmt::format("clock {}", seconds));
            return int64_t(!league().whyNotEnter());
        };
    };
    const auto joinRate = [=, this] {
        change([](Realm& realm) { realm.of<LegionRecord>(own()).battles = 4; });
        enter();
        client->frames(2);
        return int64_t(100 * leagueJoinRate(realm(), me()));
    };
    checkFigures({
        {"honour of a victory", changeOf(honour, "legionWins yes"), {{"", 30}}},
        {"honour of a defeat", changeOf(honour, "legionWins no"), {{"", 10}}},
        {"seconds until its end",
         [] { return endOfLeagueBattle(realm(), realm().read<LegionRecord>(own()).mapId) - realm().now(); },
         {{"leagueBattle run", 3600}}},
        {"those that the field shows", leftOnField, {{"leagueBattle run; clock 600", 3000}}},
        {"whether it is fought in his kingdom",
         [] { return int64_t(VeskDGetCtrl<allianceWarCtrl>().getWarData().warStatus.has_value()); },
         {{"leagueBattle run", 0}}},
        {"those that the earlier screens show",
         [] { return league().getAllianceLeftTime().value_or(-1); },
         {{"leagueBattle run; clock 600", 3000}}},
        {"seconds of gathering before it", gatheringOf, {{"", 180}}},
        {"its score by then, per cent", scored, {{"leagueBattle run", 0}, {"leagueBattle run; clock 1800", 50}}},
        {"whether he may return 899 seconds after leaving", mayReturnAfter(899), {{"leagueBattle run", 0}}},
        {"900 seconds after it", mayReturnAfter(900), {{"leagueBattle run", 1}}},
        {"what its fighters' points lack of it", unexplained, {{"leagueBattle run; clock 1800", 0}}},
        {"his first of four battles, per cent", joinRate, {{"leagueBattle run", 25}}},
        {"seconds since the hour that was shown", [] { return realm().now() - matchHour(realm(), 2).begins; }, {{"leagueBattle run", 0}}},
    });
}

TEST_F(RuleBook, OfTheLeaguesCalendar) {
    const auto hoursUntil = [](LeagueTrack track, int state, int number) {
        return [=] {
            for (const LeagueStep& step : leagueCalendar())
                if (step.track == track && step.state == state && step.number == number) return step.at / span::hour;
            return int64_t(-1);
        };
    };
    const auto hoursLeftOf = [](int state) { return [=] { return league().getLeftTime(state).value_or(0) / span::hour; }; };
    using enum LeagueTrack;
    checkFigures({
        {"hours until the first sign-up ends", hoursUntil(Regular, gRegularSeasonState::WAIT_APPLY_NEXT, 1), {{"", 60}}},
        {"until the last sign-up", hoursUntil(Regular, gRegularSeasonState::APPLY_ING, 23), {{"", 3864}}},
        {"until the regular season ends", hoursUntil(Regular, gRegularSeasonState::FINISH, 0), {{"", 2520}}},
        {"until the pinnacle season", hoursUntil(Season, gSeasonType::PINNACLE_SEASON, 0), {{"", 2616}}},
        {"until the league closes", hoursUntil(Open, gPyramidWarOpenState::NOT_OPEN, 0), {{"", 4032}}},
        {"until it opens again", hoursUntil(Open, gPyramidWarOpenState::OPEN, 0), {{"", 4104}}},
        {"until the rounds end",
         [] { return (league().regularEndTime() - realm().now()) / span::hour; },
         {{"league 13", 1416}, {"league 11", 2688}}},
        {"until the next pinnacle season is announced", hoursLeftOf(gPinnacleSeasonState::NOT_OPEN), {{"league 11", 2544}}},
        {"until rounds begin again", hoursLeftOf(gRegularSeasonState::NOT_OPEN), {{"league 11", 168}}},
        {"left of their first sign-up", hoursLeftOf(gRegularSeasonState::APPLY_ING), {{"league 11; clock 604800", 60}}},
        {"from the pinnacle season's announcement to its beginning",
         [] { return (league().seasonStartTime() - realm().now()) / span::hour; },
         {{"league 12", 240}}},
        {"legions that it admits", [] { return int64_t(league().applyLegionNum()); }, {{"", 64}}},
        {"legions that a time of the round takes", [] { return int64_t(league().getRegularSeasonApplyMaxAllianceNum()); }, {{"", 30}}},
        {"hours until the playoffs' first sign-up",
         [] { return *league().getLeftTime(league().playoffsState()) / span::hour; },
         {{"playoffs", 164}, {"clock 86400; playoffs", 140}, {"clock 259200; playoffs", 92}}},
    });
}

TEST_F(RuleBook, OfThePlayoffsMatches) {
    prepare("city 30; alliance SQR 5; legionRank 2; legionSignUp 0; playoffs; playoffs; playoffs");
    const int64_t aid = allianceIdOf(realm(), me()), begins = league().getBattleTime(aid);
    const auto at = [=, this](int64_t seconds, auto tell) {
        return [=, this] {
            client->command(fmt::format("clock {}", begins + seconds - realm().now()));
            return int64_t(tell());
        };
    };
    const auto state = [] { return league().postSeasonAllianceState(); };
    const auto battles = [before = realm().read<LegionRecord>(own()).battles] {
        return realm().read<LegionRecord>(own()).battles - before;
    };
    const auto watched = [=] {
        return std::ranges::count_if(playoffBattles(realm()), [=](const WatchedAlliance& battle) {
            return battle.starttime == begins && battle.status == gPostSeasonWatchState::OPEN;
        });
    };
    const auto announced = [=] {
        for (const ChatLine& line : newestIn(realm(), talkIn(gChatChannel::ALLIANCE, aid)))
            if (const auto& told = line.content["values"]; !told["endTime"].isNothing())
                return told.value("endTime", int64_t{0}) - told.value("beginTime", int64_t{0});
        return int64_t{0};
    };
    const auto fromLastEnd = [] {
        int64_t last = 0;
        for (const auto& [one, battle] : realm().read<Playoffs>(playoffsNo(realm())).battles)
            last = std::max(last, battle.starttime + battle.totaltime);
        return playoffsStateEnds(realm()) - last;
    };
    checkFigures({
        {"seconds from the finals' end to the prizes",
         fromLastEnd,
         {{"playoffs; playoffs; playoffs; playoffs; playoffs; playoffs; playoffs; playoffs", 0}}},
        {"seconds that its alliance reads that it lasts", announced, {{"", 3600}}},
        {"its state before the gathering", at(-181, state), {{"", 32}}},
        {"while they gather", at(-180, state), {{"", 35}}},
        {"from its beginning", at(0, state), {{"", 36}}},
        {"until its end", at(3599, state), {{"", 36}}},
        {"after it", at(3600, state), {{"", 37}}},
        {"battles that it counts", at(3600, battles), {{"", 1}}},
        {"matches to watch before it begins", at(-1, watched), {{"", 0}}},
        {"from its beginning", at(0, watched), {{"", 3}}},
        {"until its end", at(3599, watched), {{"", 3}}},
        {"after it", at(3600, watched), {{"", 0}}},
    });
}

TEST_F(RuleBook, OfThePlayoffsPrizes) {
    prepare("city 30; alliance SQR 5; legionRank 2; legionSignUp 0; playoffs; playoffs");
    constexpr ItemId bestSpeedUp = 300605;
    const auto prizeAfter = [=, this](int victories) {
        return [=, this] {
            const int64_t before = client->realm().count(bestSpeedUp);
            for (int round = 1; round <= Playoffs::rounds; ++round)
                prepare(fmt::format("playoffs; legionWins {}; playoffs", round <= victories ? "yes" : "no"));
            return client->realm().count(bestSpeedUp) - before;
        };
    };
    checkFigures({
        {"the champion's", prizeAfter(5), {{"", 20}}},
        {"that of who loses the final", prizeAfter(4), {{"", 15}}},
        {"of who loses a semi-final", prizeAfter(3), {{"", 10}}},
        {"of who loses in the third round", prizeAfter(2), {{"", 6}}},
        {"in the second", prizeAfter(1), {{"", 3}}},
        {"in the first", prizeAfter(0), {{"", 3}}},
    });
}

/// For a victory and for a defeat, by the group in which it is fought.
TEST_F(RuleBook, OfThePinnacleSeasonsPoints) {
    prepare("city 30; alliance SQR 5; legionRank 2; league 13; legionQualifies; league 15");
    const auto points = [](int season, int group, bool wins) {
        return [=] {
            change([=](Realm& realm) {
                const int64_t legion = own(), foe = allLegions(realm).back();
                LegionRecord& record = realm.of<LegionRecord>(legion);
                record.season = season, record.breakoutGroup = group, record.pinnaclePoints = 0;
                notePinnacleResult(realm, wins ? legion : foe, wins ? foe : legion);
            });
            return league().pblPoint();
        };
    };
    constexpr int pinnacle = gSeasonType::PINNACLE_SEASON;
    checkFigures({
        {"a victory in group A", points(pinnacle, gPinnacleGroupDef::GROUP_A, true), {{"", 4}}},
        {"a defeat in group A", points(pinnacle, gPinnacleGroupDef::GROUP_A, false), {{"", 2}}},
        {"a victory in group B", points(pinnacle, gPinnacleGroupDef::GROUP_B, true), {{"", 2}}},
        {"a defeat in group C", points(pinnacle, gPinnacleGroupDef::GROUP_C, false), {{"", 1}}},
        {"a victory outside the season", points(gSeasonType::REGULAR_SEASON, 0, true), {{"", 1}}},
        {"a defeat outside it", points(gSeasonType::REGULAR_SEASON, 0, false), {{"", 0}, {"league 22", 0}}},
    });
}

TEST_F(RuleBook, OfLeaguePoints) {
    const auto limit = [](int season) { return [=] { return leaguePointsLimit(realm(), me(), season); }; };
    const auto toldAfterBuying = [this](int count) {
        return [=, this] {
            auto& shop = VeskDGetCtrl<pyramidwarShopCtrl>();
            shop.reqSetNotice(101, true);
            if (count) shop.reqShopBuy(101, count);
            client->frames(2);
            return int64_t(shop.getReceiveStatusAndNum(0).total);
        };
    };
    const auto earned = [](int64_t first, int64_t more) {
        return [=] {
            int64_t got = 0;
            change([&](Realm& realm) {
                earnLeaguePoints(realm, me(), gSeasonType::REGULAR_SEASON, first);
                got = earnLeaguePoints(realm, me(), gSeasonType::REGULAR_SEASON, more);
            });
            return got;
        };
    };
    checkFigures({
        {"most points of a month",
         limit(gSeasonType::REGULAR_SEASON),
         {{"city 14", 0}, {"city 15", 600}, {"city 24", 600}, {"city 25", 900}, {"city 130", 2000}}},
        {"most points of the pinnacle season",
         limit(gSeasonType::PINNACLE_SEASON),
         {{"city 14", 0}, {"city 15", 900}, {"city 24", 900}, {"city 25", 1300}, {"city 130", 3000}}},
        {"points within the limit", earned(100, 500), {{"city 15", 500}}},
        {"points beyond it", earned(100, 501), {{"city 15", 500}}},
        {"points after it", earned(600, 1), {{"city 15", 0}}},
        {"a minute in the great pyramid", [] { return pointsOfMinute(gMapBattlefieldSiteTypeDef::subMapObjTypeBigPyramid); }, {{"", 20}}},
        {"a minute in a small pyramid", [] { return pointsOfMinute(gMapBattlefieldSiteTypeDef::subMapObjTypeSmallPyramid); }, {{"", 10}}},
        {"a minute elsewhere", [] { return pointsOfMinute(0); }, {{"", 5}}},
        {"offers of which he is told", toldAfterBuying(0), {{"city 30; leaguePoints 39 0", 0}, {"city 30; leaguePoints 40 0", 1}}},
        {"with one left", toldAfterBuying(19), {{"city 30; leaguePoints 1000 0", 1}}},
        {"once it is sold out", toldAfterBuying(20), {{"city 30; leaguePoints 1000 0", 0}}},
        {"hours until offers begin anew",
         [] { return VeskDGetCtrl<pyramidwarShopCtrl>().getRemainTime() / span::hour; },
         {{"", 368}, {"clock 7200", 366}}},
    });
    prepare("city 30; leaguePoints 2000 4000");
    const auto buy = [](int64_t offer, int count) { return [=] { VeskDGetCtrl<pyramidwarShopCtrl>().reqShopBuy(offer, count); }; };
    check({
        {"speed-ups for points",
         "",
         buy(101, 1),
         {"-40 Regular Season Points, +1 Speed-up: 1 hour; after 20: You have bought as many as you can.",
          "39 Regular Season Points: You don't have enough points."}},
        {"several",
         "",
         buy(101, 6),
         {"-240 Regular Season Points, +6 Speed-up: 1 hour; after 3: You have bought as many as you can.",
          "239 Regular Season Points: You don't have enough points."}},
        {"goods for points of the pinnacle season",
         "",
         buy(202, 1),
         {"-800 Pinnacle Season Points, +1 Speed-up: 3 days; after 5: You have bought as many as you can.",
          "799 Pinnacle Season Points: You don't have enough points."}},
        {"none at all", "", buy(101, 0), {"That can't be done now."}},
    });
}

TEST_F(RuleBook, OfTheHallOfHonour) {
    prepare("city 30; alliance SQR 5; legionRank 2; legionChampion");
    const int season = seasonsInHall(realm());
    const auto stars = starsOf(realm(), season);
    const auto star = [&](bool isPlayer) {
        return std::ranges::find(stars, isPlayer, [](const auto& star) { return star.uid == me(); })->uid;
    };
    const auto praise = [=](Uid uid) { return [=] { league().pinnaclePraisePraisedReq(uid, season); }; };
    const auto declare = [=](std::string text) { return [=] { league().setLegionContentReq(season, text, own()); }; };
    checkFigures({{"seasons in the hall", [] { return int64_t(seasonsInHall(realm())); }, {{"", 2}, {"league 13", 2}, {"league 11", 3}}}});
    const Uid other = star(false), plain = lordsOf(realm(), 2).back();
    check({
        {"praising a star", "", praise(other), {"free; after 1: You can praise each star once a day."}},
        {"praising oneself", "", praise(me()), {"That can't be done now."}},
        {"praising who is none", "", praise(plain), {"That can't be done now."}},
        {"the champion's words",
         "",
         declare("We came far."),
         {"free; after 1: This declaration has been written already.", "legionRank 0: You don't have permission to do that.",
          "alliance none: That can't be done now."},
         "legionRank 0; alliance none"},
        {"no words", "", declare(""), {"That can't be done now."}},
        {"a star's words",
         "",
         [=] { league().setPlayerContentReq(season, "Thank you all.", own()); },
         {"free; after 1: This declaration has been written already."}},
    });
}

TEST_F(RuleBook, OfGiftsAfterThePlayoffs) {
    prepare("city 30; alliance SQR 5");
    const std::vector<Uid> members = membersOf(realm(), allianceIdOf(realm(), me()));
    const auto winAt = [](int place) {
        change([=](Realm& realm) {
            Playoffs& last = realm.of<Playoffs>(playoffsNo(realm));
            last.places.assign(size_t(place), 0);
            last.places.back() = allianceIdOf(realm, me()), last.finished = realm.now();
        });
    };
    const auto give = [=] {
        const std::set<Uid> gifted = league().postSeasonGiftSendRecord();
        league().sendPostSeasonGiftReq({*std::ranges::find_if(members, [&](Uid lord) { return !gifted.contains(lord) && lord != me(); })});
    };
    const auto giveTo = [](std::vector<Uid> lords) { return [=] { league().sendPostSeasonGiftReq(lords); }; };
    for (const int place : {3, 4}) {
        winAt(place);
        const int64_t aid = allianceIdOf(realm(), me()), medal = place == 3 ? 3 : 0;
        checkFigures({{"its medal", [=] { return int64_t(describeAlliance(realm(), aid)->playoffPlace); }, {{"", medal}}},
                      {"its place on the board", [=] { return int64_t(league().getPostSeasonTop3Rank(aid)); }, {{"", medal}}}});
        if (place == 3)
            check({{"gifts of the third",
                    "",
                    give,
                    {"free; after 10: No gifts are left.", "rank 4: You don't have permission to do that.", "clock 86399: free",
                     "clock 86400: The time for sending gifts is over."},
                    "rank 4; clock 86399; clock 86400"},
                   {"a gift to oneself",
                    "",
                    giveTo({me()}),
                    {"+1 1,000 Gold, +2 1,000 VIP Points, +2 Speed-up: 8 hours; after 1: That can't be done now."}},
                   {"two for one lord", "", giveTo({me(), me()}), {"That can't be done now."}},
                   {"one for a stranger", "", giveTo({lordsOf(realm(), 2).front()}), {"That can't be done now."}}});
        else check({{"gifts of the fourth", "", give, {"No gifts are left."}}});
    }
}
