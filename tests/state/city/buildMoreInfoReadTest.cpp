#include "state/city/buildMoreInfoRead.h"

#include <gtest/gtest.h>

#include "app/play.h"
#include "app/testClient.h"
#include "app/text/format.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/kingdom/lords.h"
#include "state/realm/realm.h"

/// With research, alliance, boosts and the other buildings of its kind.
TEST(BuildingGains, AreWhatTheUpgradeHasPromised) {
    TestClient client;
    ASSERT_TRUE(play::leadTo("member").ok);
    Realm& realm = Realm::running();
    const std::vector<BuildCell> cells = realm.player<City>().cells;
    int gains = 0;
    for (const auto& [index, bid, iid, lv, state, stateEx, starLv, curres] : cells) {
        if (!cityltCtrl::level(bid, lv + 1)) continue;
        const auto promised = buildMoreInfoRead::getUpgradeInfoData(bid, iid);
        realm.perform("test", [&, at = index](Realm&) { return ++realm.player<City>().at(at)->lv, 0; });
        const auto has = buildMoreInfoRead::getUpgradeInfoData(bid, iid);
        ASSERT_EQ(has.size(), promised.size());
        for (size_t i = 0; i < has.size(); ++i, ++gains) EXPECT_EQ(has[i].value, promised[i].nextValue) << bid << ": " << has[i].title;
    }
    EXPECT_GT(gains, 60);
}

TEST(BuildingGains, StarsRaiseTheAccountsPowerAsFarAsTheyPromise) {
    TestClient client;
    client.command("cheat city 100 20");
    Realm& realm = Realm::running();
    int stars = 0;
    for (const BuildCell& cell : std::vector(realm.player<City>().cells)) {
        const auto promised = buildMoreInfoRead::getUpgradeInfoData(cell.bid, cell.iid, true);
        if (promised.empty()) continue;
        const int64_t before = powerOf(realm, realm.uid());
        realm.perform("test", [&](Realm&) { return ++realm.player<City>().at(cell.index)->starLv, 0; });
        EXPECT_EQ("+" + formatnumberthousands(powerOf(realm, realm.uid()) - before), promised.front().plusValue) << cell.bid;
        ++stars;
    }
    EXPECT_GT(stars, 10);
}
