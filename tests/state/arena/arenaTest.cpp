/*
 * Plays the local and the global arena in a running game: ladders, challenges, defences,
 * blessings, rewards and the hints about news. The fixture gives the player a castle and an army;
 * entering then places him on a ladder and stores his defence. Changes go through realm.perform,
 * whose code tells a refusal from a success, which is 0. What the screens get is checked through
 * arenaCtrl and its messages, after a few frames have run. The clock is moved by hand, so days of
 * rewards and fights pass at once.
 */
#include "state/arena/arenaCtrl.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/activityDef.h"
#include "base/constants/buffDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "state/activities/timetable.h"
#include "state/arena/arenaltCtrl.h"
#include "state/arena/fighters.h"
#include "state/arena/ladders.h"
#include "state/army/army.h"
#include "state/heroes/heroes.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/marches/limits.h"

namespace {
constexpr int local = gArenaBattleType::ARENA_LOCAL, global = gArenaBattleType::AREAN_GLOBAL;

struct Arena : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    Uid me = 0;

    // Castle level 16 falls into section 1 of the local arena, and the tests that look at that
    // ladder rely on it. The frames run before the uid is read.
    void SetUp() override {
        for (const char* cheat : {"cheat city 16", "cheat army", "cheat tutorials"}) client.command(cheat);
        client.frames(2);
        me = realm.uid();
    }
    // Work that has no code of its own ends in ErrCode{0} after a comma, since a code has to be
    // returned.
    ErrCode change(const std::function<ErrCode(Realm&)>& work) { return realm.perform("test", work); }

    /// As many as may go, the best first, with his best heroes.
    ArenaChallenge fullTeam() const {
        // Heroes and arms are chosen before the troops because both enter into the march capacity,
        // which limits the soldiers picked below.
        ArenaChallenge team{.heroMergeList = bestHeroesOf(realm, me), .armsInfo = bestArmsOf(realm, me)};
        for (const auto& [id, count] : bestTroopsOf(realm, me, marchCapacityOf(realm, me, team.heroMergeList, team.armsInfo)))
            team.dispatchArmyList.push_back({id, count});
        return team;
    }
    // Leaves the player on the ladder with his full team as defence. A failing ASSERT ends only
    // this helper, so the calling test goes on.
    void enter(int arena) {
        const ArenaChallenge team = fullTeam();
        ASSERT_EQ(change([&](Realm&) { return arenaRules::enter(realm, me, arena); }), 0);
        ASSERT_EQ(change([&](Realm&) {
                      return arenaRules::setDefence(realm, me, arena, team.dispatchArmyList, team.heroMergeList, team.armsInfo);
                  }),
                  0);
    }
    int rank(int arena = local) const { return arenaRules::rankOf(realm, me, arena); }
    // A challenge repeats the rank and the section its sender saw; it is refused when either no
    // longer agrees with the ladder.
    ArenaChallenge against(const ArenaPlayer& opponent, int arena = local) const {
        ArenaChallenge wish = fullTeam();
        wish.uid = opponent.uid, wish.rank = opponent.rank;
        wish.battleType = arena, wish.blockID = arenaLadder::sectionOf(realm, me);
        return wish;
    }
    MESSAGE_SERVER_ARENA_RESULTBACK fight(const ArenaChallenge& wish) {
        MESSAGE_SERVER_ARENA_RESULTBACK result;
        EXPECT_EQ(change([&](Realm&) { return arenaRules::challenge(realm, me, wish, result); }), 0);
        return result;
    }
    void pass(int64_t seconds) {
        realm.moveClock(seconds);
        client.frames(2);
    }
    void openGlobal() {
        change([&](Realm&) { return timetable::bringTo(realm, globalArenaPhases, gActivityState::OPEN), ErrCode{0}; });
    }
};
}  // namespace

TEST_F(Arena, LaddersHoldLordsOfLikeCastlesTheStrongestFirst) {
    for (const int arena : {local, global})
        for (const auto& section : arenaltCtrl::getSubSectionList()) {
            SCOPED_TRACE(section.name);
            change([&](Realm&) { return arenaLadder::prepared(realm, arena, section.grading), ErrCode{0}; });
            const auto rows = arenaLadder::of(realm, arena, section.grading).page(realm, 1, 10000);
            ASSERT_GE(rows.size(), 200u);
            int64_t above = INT64_MAX;
            std::set<int64_t> different;
            for (const Ranked& row : rows) {
                const ArenaPlayer player = arenaRules::playerOn(realm, arena, row.place, row.who);
                EXPECT_TRUE(different.insert(row.who).second);
                EXPECT_NE(arenaltCtrl::specialCreateName(player, false).find(player.nickName), std::string::npos);
                EXPECT_TRUE(std::ranges::none_of(player.armyInfo, [](const TroopCount& kind) { return kind.num < 1; }));
                // exchange hands back the power of the row before and stores this one, so powers
                // may repeat but not rise: 900, 900, 850 passes. The first row is compared with
                // INT64_MAX.
                EXPECT_LE(player.fightCapacity, std::exchange(above, player.fightCapacity));
                EXPECT_TRUE(section.level[0] <= player.castleLv && player.castleLv <= section.level[1]);
                EXPECT_TRUE(player.fightCapacity > 0 && (arena == global || player.kid <= 3));
            }
        }
}

TEST_F(Arena, EachRobotHasANameOfItsOwn) {
    std::set<std::string> names;
    // Numbers 1 to 239 must give 239 names; the set would swallow a repeated one and come out
    // smaller.
    for (int64_t number = 1; number < 240; ++number) names.insert(arenaltCtrl::robotName(number));
    EXPECT_EQ(names.size(), 239u);
    EXPECT_TRUE(std::ranges::none_of(names, [](const std::string& name) { return name.starts_with("arena_"); }));
}

TEST_F(Arena, NewcomersBeginAtTheEndWinThereAndAreBeatenAtTheTop) {
    enter(local);
    const int last = rank();
    EXPECT_EQ(last, arenaLadder::of(realm, local, 1).size(realm));
    const battle::Troops before = arenaRules::ownTroopsOf(realm, me);
    const auto opponents = arenaRules::opponentsOf(realm, me, local);
    ASSERT_EQ(opponents.size(), 5u);
    // The first opponent is the farthest up. With last = 300 a fifth is 60, so his rank is at
    // least 300 - 60 - 1 = 239 and less than 300 - 60 * 4 / 5 = 252.
    EXPECT_GE(opponents.front().rank, last - last / 5 - 1);
    EXPECT_LT(opponents.front().rank, last - last / 5 * 4 / 5) << "the farthest";

    std::map<ItemId, int64_t> held;
    // Counted for each card before the fight, because which award is drawn shows only in the
    // result; at() below throws for one that is not among the cards.
    for (const auto& card : arenaltCtrl::cards()) held[card.award.id] = countOf(realm, me, card.award.id);
    const auto won = fight(against(opponents.back()));
    EXPECT_TRUE(won.bWin && won.isRankUp);
    change([&](Realm&) { return arenaLadder::prepared(realm, local, 1), ErrCode{0}; });  // as whoever looks at the ranking does
    EXPECT_EQ(rank(), opponents.back().rank);
    // Winner and loser change places: the beaten one now has the last place, from which the
    // newcomer came.
    EXPECT_EQ(arenaLadder::of(realm, local, 1).find(realm, opponents.back().uid)->place, last);
    ASSERT_EQ(won.randFlipAward.size(), 3u);
    const auto [award, count] = won.randFlipAward.front();
    EXPECT_EQ(countOf(realm, me, award), held.at(award) + count);

    client.command("cheat arenaRank 8");
    EXPECT_LT(arenaRules::opponentsOf(realm, me, local).back().rank, 8);  // who stands below him can't help him up

    client.command("cheat arenaRank 2");
    const auto lost = fight(against(arenaRules::opponentsOf(realm, me, local).front()));
    EXPECT_FALSE(lost.bWin || lost.isRankUp);
    EXPECT_EQ(rank(), 2);
    EXPECT_EQ(arenaRules::ownTroopsOf(realm, me), before);  // nobody lost a soldier
    EXPECT_EQ(arenaRules::challengesLeft(realm, me, local), 3);
}

TEST_F(Arena, RefusesWhatTheScreensWouldNotSend) {
    using namespace gErrDef;
    enter(local);
    const auto opponents = arenaRules::opponentsOf(realm, me, local);
    const ArenaChallenge fair = against(opponents.front());
    // Each case spoils a copy of the same fair challenge in one respect, so the expected code can
    // be traced to that alone.
    const auto with = [&](auto alter) {
        ArenaChallenge wish = fair;
        alter(wish);
        return wish;
    };
    const auto leader = arenaLadder::of(realm, local, 1).at(realm, 1)->who;
    const std::pair<ArenaChallenge, ErrCode> cases[] = {
        {with([](auto& wish) { ++wish.rank; }), Err_ARENA_RANK_CHANGE},
        {with([](auto& wish) { wish.blockID = 2; }), Err_ARENA_DATA_CHANGED},
        {with([](auto& wish) { wish.uid = 5; }), Err_ARENA_NOT_FIND_PLAYER},
        {with([&](auto& wish) { wish.uid = leader, wish.rank = 1; }), Err_ARENA_DATA_CHANGED},  // nobody offered him
        {with([](auto& wish) { wish.dispatchArmyList.clear(); }), Err_ILLEGAL_PARAMS},
        {with([](auto& wish) { wish.dispatchArmyList.front().num = 1'000'000; }), Err_ILLEGAL_PARAMS},
        {with([](auto& wish) {
             // A negative count lowers the total, so the sum alone would not show that something
             // is wrong with the team.
             wish.dispatchArmyList.push_back({405, -5});
         }),
         Err_ILLEGAL_PARAMS},
        {with([](auto& wish) { wish.heroMergeList.assign(2, wish.heroMergeList.front()); }), Err_ILLEGAL_PARAMS},
        {with([&](auto& wish) {  // all that he has are more than may go
             wish.dispatchArmyList.clear();
             for (const auto& [id, count] : arenaRules::ownTroopsOf(realm, me)) wish.dispatchArmyList.push_back({id, count});
         }),
         Err_ILLEGAL_PARAMS},
        {with([](auto& wish) { wish.battleType = global; }), ERR_ACTIVITY_NOT_OPEN},
    };
    MESSAGE_SERVER_ARENA_RESULTBACK result;
    for (size_t i = 0; i < std::size(cases); ++i)
        EXPECT_EQ(change([&](Realm&) { return arenaRules::challenge(realm, me, cases[i].first, result); }), cases[i].second)
            << "case " << i;
    EXPECT_EQ(arenaRules::challengesLeft(realm, me, local), 5);

    for (int i = 0; i < 5; ++i) {
        fight(against(arenaRules::opponentsOf(realm, me, local).back()));
        // A fight can move the player, so new opponents are offered before the next one; whoever
        // was not offered can't be challenged.
        change([&](Realm&) { return arenaRules::offerOpponents(realm, me, local), ErrCode{0}; });
    }
    const ArenaChallenge sixth = against(arenaRules::opponentsOf(realm, me, local).back());
    EXPECT_EQ(change([&](Realm&) { return arenaRules::challenge(realm, me, sixth, result); }), Err_ARENA_CHALLENGE_TIMES_NOT_ENOUGH);
    change([&](Realm&) { return spend(realm, me, {{gIDDef::GOLD, countOf(realm, me, gIDDef::GOLD)}}), ErrCode{0}; });
    EXPECT_EQ(change([&](Realm&) { return arenaRules::buyChallenge(realm, me, local); }), Err_GOLD_NOT_REACH);
    // The purse was emptied and is now filled to exactly the first price, so the purchase must
    // leave 0 gold.
    client.realm().give(gIDDef::GOLD, arenaltCtrl::getBuyCon(0) - countOf(realm, me, gIDDef::GOLD));
    EXPECT_EQ(change([&](Realm&) { return arenaRules::buyChallenge(realm, me, local); }), 0);
    EXPECT_EQ(countOf(realm, me, gIDDef::GOLD), 0);
    EXPECT_EQ(change([&](Realm&) { return arenaRules::buyChallenge(realm, me, local); }), Err_ILLEGAL_PARAMS);  // one is left
    // The new day sets the challenges back to five and does not add to the one that was bought and
    // left: 5, not 6.
    pass(span::day);
    EXPECT_EQ(arenaRules::challengesLeft(realm, me, local), 5);
}

TEST_F(Arena, ADefenceCountsTheSoldiersWhoAreStillThere) {
    enter(local);
    const battle::Troops stored = arenaRules::defenceOf(realm, me, local);
    const auto [id, count] = *stored.begin();
    change([&](Realm&) { return realm.of<Army>(me).healthy[id] = count / 2, ErrCode{0}; });
    EXPECT_EQ(arenaRules::defenceOf(realm, me, local).at(id), count / 2);
    // Of a stored 100 with 50 healthy, 50 can stand there. With 100 wounded besides there would be
    // 150, but a defence doesn't grow beyond the number it was set up with, so it is 100.
    change([&](Realm&) { return realm.of<Army>(me).wounded[id] = count, ErrCode{0}; });
    EXPECT_EQ(arenaRules::defenceOf(realm, me, local).at(id), count);  // the wounded may fight there
}

TEST_F(Arena, ShowsTheBonusesWithWhichItFights) {
    enter(local);
    client.realm().give(gIDDef::GOLD, 1000);
    const int64_t gold = countOf(realm, me, gIDDef::GOLD);
    MESSAGE_SERVER_ARENA_ATTRIBUTE shown;
    // The answer comes as a message, so it is copied into shown, and ask() returns that copy once
    // two frames have run.
    VeskDAddMessage<MESSAGE_SERVER_ARENA_ATTRIBUTE>(engine::ownerKey("arenaTest"), [&](auto& data) { shown = data; });
    const auto ask = [&] {
        VeskDGetCtrl<arenaCtrl>().req4BattleInfo(local);
        client.frames(2);
        return shown;
    };
    const auto sum = [](const auto& bonuses) {
        int64_t all = 0;
        for (const auto* group : {&bonuses.akPlus, &bonuses.dfPlus, &bonuses.hpPlus})
            for (const auto& [name, value] : *group) all += value;
        return all;
    };
    const int64_t before = sum(ask());
    EXPECT_EQ(change([&](Realm&) { return arenaRules::drawBlessings(realm, me, local); }), 0);
    int64_t drawn = 0;
    for (const auto& blessing : VeskDGetCtrl<arenaCtrl>().getBattleInfo(local).personalBuff) drawn += blessing.value;
    EXPECT_GT(drawn, 0);
    EXPECT_EQ(sum(ask()), before + drawn);
    EXPECT_EQ(countOf(realm, me, gIDDef::GOLD), gold);  // the day's first draw is free
    EXPECT_EQ(change([&](Realm&) { return arenaRules::drawBlessings(realm, me, local); }), 0);
    EXPECT_EQ(countOf(realm, me, gIDDef::GOLD), gold - arenaltCtrl::getCostGoldByTypeAndTimes(local, 2).Gold);

    using namespace gBuffEffect;
    const auto blessedWith = [&](std::vector<ArenaInfo::Buff> blessings) {
        // Written straight into the fighter, past the draw, so the values are known and the sums
        // below can be exact.
        change([&](Realm&) { return realm.of<ArenaFighter>(me).local.blessings = blessings, ErrCode{0}; });
        return ask();
    };
    const auto bare = blessedWith({});
    const auto all = blessedWith({{TROOP_ATTACK_BOOST, 100},
                                  {INFANTRY_ATTACK_BOOST, 50},
                                  {TROOP_ATTACK_REDUCE, 30},
                                  {DAMAGE_BOOST, 200},
                                  {TROOP_DEFENSE_BOOST, 70},
                                  {INFANTRY_DEFENSE_BOOST, 20},
                                  {TROOP_DEFENSE_REDUCE, 10},
                                  {TROOP_HP_BOOST, 5},
                                  {INFANTRY_HP_BOOST, 3}});
    // Boosts for all troops and for infantry add up, and the reduction is taken off: 100 + 50 - 30
    // = 120.
    const int64_t attack = bare.akPlus.at("infantry") + 120;
    // A damage boost of 200 raises the whole attack by 200 in a thousand. With an attack bonus of
    // 220 that gives 220 + 200 + 44 = 464, the same as 1.22 * 1.2 = 1.464.
    EXPECT_EQ(all.akPlus.at("infantry"), attack + 200 + attack / 5) << "damage adds to all of it";
    EXPECT_EQ(all.dfPlus.at("infantry"), bare.dfPlus.at("infantry") + 80);
    EXPECT_EQ(all.hpPlus.at("infantry"), bare.hpPlus.at("infantry") + 8);
}

TEST_F(Arena, ARefusalEndsTheWaitingAndTellsNoSuccess) {
    enter(local);
    int closed = 0, succeeded = 0;
    const auto listener = engine::ownerKey("arenaTest");
    VeskDAddMessage<MESSAGE_SERVER_ARENA_CLOSELOADING>(listener, [&](auto&) { ++closed; });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_SETARMYLIST, MESSAGE_SERVER_ARENA_REFRESH_BUFF>(listener, [&](auto&) { ++succeeded; });
    auto& ctrl = VeskDGetCtrl<arenaCtrl>();
    ctrl.reqRefreshBuff(local);  // the day's first draw is free
    const ArenaChallenge team = fullTeam();
    ctrl.req2setMyArmy(local, team.dispatchArmyList, team.heroMergeList, team.armsInfo);
    client.frames(2);
    EXPECT_EQ(std::pair(closed, succeeded), std::pair(0, 2));
    // Without gold the day's second draw is refused, and so is the empty team below; both must end
    // the waiting and leave succeeded at 2.
    change([&](Realm&) { return spend(realm, me, {{gIDDef::GOLD, countOf(realm, me, gIDDef::GOLD)}}), ErrCode{0}; });
    ctrl.reqRefreshBuff(local);
    ctrl.req2setMyArmy(local, {}, {}, {});
    client.frames(2);
    EXPECT_EQ(std::pair(closed, succeeded), std::pair(2, 2));
}

TEST_F(Arena, GoesOnWhileThePlayerIsAway) {
    enter(local);
    client.command("cheat arenaRank 120");
    // A reference into the live state, so the lists show each later change without being read
    // again.
    const auto& place = realm.read<ArenaFighter>(me).local;
    pass(3 * span::day);
    EXPECT_EQ(place.rewards.size(), 3u);
    pass(27 * span::day);
    // One reward comes each day, but the list stops at 20: thirty days leave 20 and not 30. The
    // fights stop at 50 in the same way.
    EXPECT_EQ(place.rewards.size(), 20u);
    EXPECT_EQ(place.fights.size(), 50u);
    int held = 0;
    // He was the one attacked, so a fight the attacker did not win is one he held.
    for (const int64_t row : place.fights) held += !realm.read<ArenaFight>(row).report.atkWin;
    EXPECT_TRUE(0 < held && held < 50) << held;
    EXPECT_EQ(realm.owners<ArenaFight>().size(), 50u);  // the older ones are gone
    std::set<int64_t> different;                        // castles have grown into the section and out of it
    for (const Ranked& row : arenaLadder::of(realm, local, 1).page(realm, 1, 10000)) {
        EXPECT_TRUE(different.insert(row.who).second);
        EXPECT_TRUE(arenaLadder::isRobot(row.who) || arenaLadder::sectionOf(realm, row.who) == 1) << row.who;
    }

    const auto table = arenaltCtrl::getRewardByType(local, 1);
    int64_t due = 0;
    for (const auto& reward : place.rewards) {
        // The remainder is the time of day, 21:00 for each reward. Below only vouchers are summed,
        // the one item counted before and after the claim.
        EXPECT_EQ(*reward.time % span::day, 21 * span::hour);
        for (const ItemStack& item : arenaltCtrl::awardOfRank(table, reward.rank)) due += item.id == gIDDef::ARENA_VOUCHER ? item.count : 0;
    }
    const int64_t vouchers = countOf(realm, me, gIDDef::ARENA_VOUCHER);
    change([&](Realm&) { return arenaRules::claimRewards(realm, me, local), ErrCode{0}; });
    EXPECT_EQ(countOf(realm, me, gIDDef::ARENA_VOUCHER), vouchers + due);
    EXPECT_TRUE(place.rewards.empty());
}

TEST_F(Arena, TellsWhatIsNewUntilItWasSeen) {
    using namespace gArenaTipEnum;
    enter(local);
    auto& ctrl = VeskDGetCtrl<arenaCtrl>();
    // look is one of arenaCtrl's click methods. The kind returned is the hint that still shows
    // after two frames, or 0 when none does.
    const auto seen = [&](auto look) {
        (ctrl.*look)(local);
        client.frames(2);
        return ctrl.getTipState(local).kind;
    };
    EXPECT_EQ(ctrl.getTipState(local).kind, 0);
    client.command("cheat arenaRank 100");
    client.command("cheat arenaAttack lose");
    EXPECT_EQ(ctrl.getTipState(local).kind, underAttackAndWin);
    client.command("cheat arenaAttack win");
    EXPECT_EQ(ctrl.getTipState(local).kind, rankFall);
    client.command("cheat arenaReward");
    EXPECT_EQ(ctrl.getTipState(local).kind, haveReward);  // of several the greatest shows

    // From outside all are seen at once; on the arena's own screen each stays until its own list was opened.
    EXPECT_EQ(seen(&arenaCtrl::clickTip), 0);
    EXPECT_TRUE(ctrl.getAllTipState(rankFall, local) && ctrl.getAllTipState(haveReward, local));
    // Opening the records clears both hints about fights and leaves the one about rewards.
    seen(&arenaCtrl::clickRecordTip);
    EXPECT_FALSE(ctrl.getAllTipState(rankFall, local) || ctrl.getAllTipState(underAttackAndWin, local));
    EXPECT_TRUE(ctrl.getAllTipState(haveReward, local));
    seen(&arenaCtrl::clickRewardTip);
    EXPECT_FALSE(ctrl.getAllTipState(haveReward, local));

    pass(nextTurn(Period::Day, realm.now()) - realm.now() + 1);
    EXPECT_TRUE(ctrl.getAllTipState(haveAttackChange, local));  // five new challenges
    // Unlike rankFall and haveReward above, this hint is cleared by clickTip alone, without a list
    // being opened.
    seen(&arenaCtrl::clickTip);
    EXPECT_FALSE(ctrl.getAllTipState(haveAttackChange, local));
}

TEST_F(Arena, ACastleThatOutgrowsItsSectionLosesItsRank) {
    constexpr const char* news = "key:arena_text_outgrown";
    int told = 0;
    // Level 16 belongs to section 1 and 19 to section 2. Growing across that border takes the rank
    // away, and the player must enter again to get one in the new section.
    const auto grow = [&](int level) { client.command("cheat city " + std::to_string(level)), client.wait(0.5f); };
    grow(19);
    grow(16);
    EXPECT_FALSE(client.sees(news)) << "while he has no rank to lose";
    enter(local);
    VeskDAddMessage<MESSAGE_SERVER_ARENA_GROUPCHANGE>(engine::ownerKey("arenaTest"), [&](auto&) { ++told; });
    grow(19);
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(client.sees(news));
    EXPECT_EQ(rank(), 0);
    EXPECT_FALSE(arenaLadder::of(realm, local, 1).find(realm, me));
    EXPECT_EQ(VeskDGetCtrl<arenaCtrl>().getBattleInfo(local).arenaGroup, 2);
    enter(local);
    EXPECT_EQ(rank(), arenaLadder::of(realm, local, 2).size(realm));
}

TEST_F(Arena, TheGlobalOneGivesRanksOnlyWhileItIsOpen) {
    openGlobal();
    enter(global);
    client.command("cheat arenaRank 3 2");
    EXPECT_EQ(rank(global), 3);
    EXPECT_EQ(rank(local), 0);
    // While it is locked the rank reads 0, and a draw is refused with the same code as a challenge
    // in an arena that isn't open.
    client.command("cheat arenaLock yes");
    EXPECT_EQ(rank(global), 0);
    EXPECT_EQ(change([&](Realm&) { return arenaRules::drawBlessings(realm, me, global); }), gErrDef::ERR_ACTIVITY_NOT_OPEN);
    client.command("cheat arenaLock no");
    client.command("cheat arenaReward 2");
    // Counted once the reward is due but before the arena closes, so that a rise comes from the
    // closing.
    const int64_t medals = countOf(realm, me, gIDDef::ARENA_VOUCHER);
    client.command("cheat SET_ARENA_GLOBAL_TIME 10");
    // One second more than the time set above, so the open phase is over and CALCULATE has begun.
    pass(11);
    EXPECT_EQ(VeskDGetCtrl<arenaCtrl>().getBattleInfo(global).arenaStatus, gActivityState::CALCULATE);
    EXPECT_GT(countOf(realm, me, gIDDef::ARENA_VOUCHER), medals);  // what he hadn't claimed
    EXPECT_EQ(rank(global), 0);
    EXPECT_TRUE(arenaRules::opponentsOf(realm, me, global).empty());
    openGlobal();
    EXPECT_EQ(rank(global), 0);  // new ladders
    enter(global);
    EXPECT_GT(rank(global), 199);
}
