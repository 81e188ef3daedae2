#include <gtest/gtest.h>

#include <algorithm>

#include "app/testClient.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/remains/anchorCtrl.h"
#include "state/remains/anchorDef.h"
#include "state/remains/remainsErrors.h"
#include "state/remains/remainsWarCtrl.h"
#include "state/remains/watchedBattle.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
struct RemainsWar : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    remainsWarCtrl& war = VeskDGetCtrl<remainsWarCtrl>();
    const Uid player = realm.uid();

    ErrCode perform(const std::function<ErrCode()>& rule) {
        return realm.perform("test", [&](Realm&) { return rule(); });
    }
    ErrCode watch(int64_t mapId) {
        return perform([&] { return watchRemains(realm, player, mapId); });
    }
    RemainsRoom roomWith(int status) const {
        const auto rooms = remainsRooms(realm);
        return *std::ranges::find(rooms, status, &RemainsRoom::status);
    }
};
}  // namespace

TEST_F(RemainsWar, HasRoomsOfAllKindsInWhichNobodyFightsTwice) {
    std::map<int, int> byStatus, bySegment;
    std::set<Uid> lords;
    int xianXia = 0;
    const auto rooms = remainsRooms(realm);
    for (const RemainsRoom& room : rooms) {
        const int64_t fought = realm.now() - room.starts;
        namespace status = gKingdomWarStatusType;
        EXPECT_EQ(room.status, fought < 0 ? status::close : fought < RemainsRoom::lasts ? status::inWar : status::rule);
        ++byStatus[room.status], ++bySegment[room.segment], xianXia += room.isXianXia;
        for (const auto& team : room.teams) {
            EXPECT_EQ(team.size(), 8);
            for (const Uid lord : team) EXPECT_TRUE(lords.insert(lord).second) << lord;
        }
    }
    EXPECT_EQ(byStatus.size(), 3);
    EXPECT_EQ(bySegment.size(), 3);
    EXPECT_EQ(xianXia, 1);
    EXPECT_FALSE(findRemainsRoom(realm, rooms.back().mapId + 1));

    const RemainsRoom room = roomWith(gKingdomWarStatusType::inWar);
    realm.moveClock(1);
    EXPECT_EQ(findRemainsRoom(realm, room.mapId)->teams, room.teams);
    const std::string name = cardOf(realm, room.teams[1][3]).nickName;
    const auto found = searchRemainsRooms(realm, {.nickname = name});
    ASSERT_FALSE(found.empty());
    EXPECT_EQ(found.front().mapId, room.mapId) << "the exact name comes first";
    EXPECT_TRUE(std::ranges::count(searchRemainsRooms(realm, {.nickname = name.substr(0, 3)}), room.mapId, &RemainsRoom::mapId));
    for (const RemainsRoom& each : searchRemainsRooms(realm, {.segment = 8})) EXPECT_EQ(each.segment, 8);
}

TEST_F(RemainsWar, IsWatchedBySpectatorsWhileItIsFought) {
    const int64_t running = roomWith(gKingdomWarStatusType::inWar).mapId;
    EXPECT_EQ(watch(running), remainsErrors::noSpectator);
    client.command("cheat spectator 1");
    EXPECT_EQ(watch(roomWith(gKingdomWarStatusType::close).mapId), remainsErrors::notFought);
    EXPECT_EQ(watch(running), 0);
    const auto cities = [&] { return lordsIn(realm, running, {0, 0}, {69, 69}); };
    size_t present = 0;
    const RemainsRoom room = *findRemainsRoom(realm, running);
    for (const auto& team : room.teams)
        for (const Uid lord : team) {
            const RemainsPlayer player = describePlayer(realm, room, lord);
            present += player.isIn;
            EXPECT_TRUE(TileArea({0, 0}, {69, 69}).contains(Tile{player.x, player.y})) << "also of who stayed away";
        }
    EXPECT_EQ(cities().size(), present);
    EXPECT_GT(present, 8);
    for (const Tile cell : {Tile{5, 5}, Tile{34, 34}, Tile{64, 64}}) EXPECT_EQ(war.getBuildingStatus(cell), gQueueTargetStatusType::free);

    // One of them kills a boss, which returns.
    const Uid lord = cities().front();
    const auto boss = objectAt(realm, running, remainsMap::north);
    ASSERT_TRUE(boss);
    const auto attack = [&] {
        return perform(
            [&] { return sendBestTroops(realm, lord, {.purpose = worldMapDefine::worldMapTipButtonType_gongji, .goal = boss->id}); });
    };
    ASSERT_EQ(attack(), 0);
    EXPECT_EQ(war.getBuildingStatus({5, 5}), gQueueTargetStatusType::attacking);
    perform([&] {
        MapObject dying = *objectAt(realm, running, remainsMap::north);
        dying.amount = 1'000'000'000'000;
        updateObject(realm, dying);
        return 0;
    });
    client.command("cheat finishMarches");
    client.frames(1);
    EXPECT_EQ(war.getBossKiller_My()->uid, lord);
    EXPECT_TRUE(0 < war.getBossRefreshTime_My() && war.getBossRefreshTime_My() < RemainsRoom::lasts);
    EXPECT_FALSE(war.getBossKiller_Zjssg());
    client.command("clock " + std::to_string(war.getBossRefreshTime_My()));
    EXPECT_TRUE(objectAt(realm, running, remainsMap::north));

    client.command("clock 3600");
    EXPECT_TRUE(cities().empty()) << "all are home after the battle";
    EXPECT_EQ(VeskDGetCtrl<anchorCtrl>().getWatchedMap(), 0);
}

TEST_F(RemainsWar, IsFoughtForBossesAndTempleBeforeTheSpectatorsEyes) {
    client.command("cheat spectator 1");
    ASSERT_EQ(watch(roomWith(gKingdomWarStatusType::inWar).mapId), 0);
    client.command("habits fightInRemains");
    std::set<int> ofTargets, ofCities;
    bool isSlain = false, isHeld = false, rests = false;
    for (int step = 0; step < 250 && VeskDGetCtrl<anchorCtrl>().getWatchedMap(); ++step) {
        client.command("clock 10");
        client.frames(1);
        const auto room = findRemainsRoom(realm, VeskDGetCtrl<anchorCtrl>().getWatchedMap());
        if (!room) break;
        for (const Tile cell : {Tile{5, 5}, Tile{34, 34}, Tile{64, 64}}) ofTargets.insert(war.getBuildingStatus(cell));
        for (const auto& team : room->teams)
            for (const Uid lord : team) {
                const RemainsPlayer player = describePlayer(realm, *room, lord);
                ofCities.insert(player.beAttackStatus);
                rests |= player.moveCityCDEndTime > realm.now();
            }
        isSlain |= war.getBossKiller_My() || war.getBossKiller_Zjssg();
        isHeld |= objectAt(realm, room->mapId, remainsMap::building)->holder != 0;
    }
    EXPECT_TRUE(isSlain);
    EXPECT_TRUE(isHeld);
    EXPECT_TRUE(rests);
    namespace status = gQueueTargetStatusType;
    EXPECT_TRUE(ofTargets.contains(status::free) && ofTargets.contains(status::attacking) && ofTargets.contains(status::massing));
    EXPECT_EQ(ofCities, (std::set<int>{status::free, status::attacking, status::massing, status::helping}));
}
