/*
 * Fights battles in a test game and reads back the war history an alliance gets from them. Records
 * come newest first in pages, each page handing over the key of the next until there is none. The
 * battles run inside realm.perform and the history is read afterwards, so the tests see what was
 * stored and not only what a battle returned.
 */
#include "state/alliance/rules/warChronicle.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/enemies/enemies.h"
#include "state/alliance/rules/diplomacy.h"
#include "state/battle/fights.h"
#include "state/kingdom/lords.h"

TEST(WarChronicle, BeginsWithOldBattlesAndKeepsEachNewOne) {
    TestClient client;
    ASSERT_TRUE(play::leadTo("member").ok);
    Realm& realm = Realm::running();
    const int64_t aid = allianceIdOf(realm, realm.uid());
    std::vector<WarRecord> all;
    std::vector<size_t> pages;
    // nextindex leads to the following page and is empty after the last one, which ends the loop.
    // The 45 records therefore arrive as 20, 20 and 5.
    for (std::optional<int64_t> page = 1; page;) {
        const WarHistoryPage shown = warHistoryOf(realm, aid, *page);
        pages.push_back(shown.msglist.size());
        all.insert(all.end(), shown.msglist.begin(), shown.msglist.end());
        page = shown.nextindex;
    }
    EXPECT_EQ(pages, (std::vector<size_t>{20, 20, 5}));
    EXPECT_TRUE(std::ranges::is_sorted(all, std::greater(), &WarRecord::time));
    const auto hasBuilding = [](const WarRecord& battle) { return battle.def.objId.has_value(); };
    const auto isForeign = [](const WarRecord& battle) { return battle.atk.sourcekid != battle.def.sourcekid; };
    const auto isListed = [&](const WarRecord& battle) {
        const auto& listed = realm.read<AllianceLists>(aid).listed;
        return listed.contains(battle.atk.aid) || listed.contains(battle.def.aid);
    };
    for (const auto& kind : {std::function<bool(const WarRecord&)>(hasBuilding), {isForeign}, {isListed}})
        EXPECT_TRUE(std::ranges::any_of(all, kind));

    const Uid foe = lordsOf(realm).back();
    const auto fightOnce = [&](bool isArena) {
        realm.perform("test", [&](Realm& realm) {
            const battle::Troops army = troopsOf(realm, realm.uid());
            fight(
                realm, {"city", foe},
                {.attackers = {musterForce(realm, realm.uid(), army)}, .defenders = {musterDefence(realm, foe)}, .withoutLosses = isArena});
            return 0;
        });
        return warHistoryOf(realm, aid, 1).msglist.front();
    };
    // A battle without losses leaves no record, so the front is still the newest of the first
    // reading.
    EXPECT_EQ(fightOnce(true).time, all.front().time);
    const std::optional<int64_t> second = warHistoryOf(realm, aid, 1).nextindex;
    EXPECT_EQ(fightOnce(false).def.uid, foe);
    // The key was taken before the last battle came in at the front. It must still lead to the
    // record that was all[20]; a plain offset would now begin at all[19] and show that one twice.
    EXPECT_EQ(warHistoryOf(realm, aid, *second).msglist.front().time, all[20].time);
}

TEST(WarChronicle, TellsTheLossesOfTheLordWhoIsNamed) {
    TestClient client;
    ASSERT_TRUE(play::leadTo("member").ok);
    Realm& realm = Realm::running();
    const int64_t aid = allianceIdOf(realm, realm.uid());
    Losses own;
    realm.perform("test", [&](Realm& realm) {
        const auto isAlly = [&](Uid lord) { return lord != realm.uid(); };
        const std::vector<Uid> members = membersOf(realm, aid);
        const Uid ally = *std::ranges::find_if(members, isAlly), foe = lordsOf(realm).back();
        const battle::Troops army = troopsOf(realm, realm.uid());
        battle::Troops more = army;
        for (auto& [id, count] : more) count *= 3;
        const battle::Result result = fight(realm, {"city", realm.uid()},
                                            {.attackers = {musterForce(realm, foe, more)},
                                             .defenders = {musterDefence(realm, realm.uid()), musterForce(realm, ally, army)}});
        // The player's defence was mustered first and the ally's force second, so front() holds
        // his losses without the ally's.
        own = battle::lossesOf(result.defenders.front());
        return 0;
    });
    const Losses told = lossesIn(realm, aid, warHistoryOf(realm, aid, 1).msglist.front());
    // Without this the comparison below could pass on zeros alone.
    EXPECT_GT(own.wounded, 0);
    EXPECT_EQ(std::pair(told.wounded, told.dead), std::pair(own.wounded, own.dead));
}

TEST(WarChronicle, OfAnAllianceFoundedSinceIsEmpty) {
    TestClient client;
    for (const char* step : {"cheat city 6", "cheat alliance none"}) client.command(step);
    VeskDGetCtrl<allianceMgr>().reqCreateAlliance("New Moon", "NM7", "We begin.");
    // Founding goes through the controller as a request, so frames must run before the new id is
    // read.
    client.frames(3);
    const Realm& realm = Realm::running();
    const int64_t aid = allianceIdOf(realm, realm.uid());
    ASSERT_TRUE(aid);
    EXPECT_TRUE(warHistoryOf(realm, aid, 1).msglist.empty());
    EXPECT_TRUE(realm.read<AllianceEnemies>(aid).enemies.empty());
}
