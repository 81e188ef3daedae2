#include "state/alliance/strongholds/strongholds.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/mapDef.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/worldMapDefine.h"

TEST(Strongholds, AreFoughtOverForOneDayInFour) {
    for (int level = 1; level <= 4; ++level) {
        int fights = 0;
        for (int day = 0; day < 8; ++day) {
            const int64_t noon = day * span::day + span::day / 2;
            const StrongholdState now = stateOfStronghold(level, noon), next = stateOfStronghold(level, now.ends);
            const bool isWar = now.status == gKingdomWarStatusType::inWar;
            fights += isWar;
            EXPECT_NE(next.status, now.status);
            EXPECT_EQ(next.ends - now.ends, (isWar ? 3 : 1) * span::day);
        }
        EXPECT_EQ(fights, 2);
    }
}

TEST(Strongholds, AProtectedOneIsRefusedAndATakenOneCountsFromTheNextDay) {
    TestClient client;
    ASSERT_TRUE(play::leadTo("member").ok);
    Realm& realm = Realm::running();
    const auto storm = [&](const StrongholdHolds::Hold& hold) {
        int64_t id = 0;
        realm.perform("draw near", [&](Realm&) {
            moveCityNear(realm, realm.uid(), homeKingdom, findObject(realm, hold.object)->getTilePoint());
            return 0;
        });
        const ErrCode err = realm.perform("storm", [&](Realm&) {
            return sendBestTroops(realm, realm.uid(), {.purpose = worldMapDefine::worldMapTipButtonType_zhanling, .goal = hold.object}, 1,
                                  &id);
        });
        if (!err) realm.perform("arrive", [&](Realm&) { return finishStage(realm, id), 0; });
        return err;
    };
    const int64_t own = allianceIdOf(realm, realm.uid());
    for (const StrongholdSetting& setting : strongholdSettings()) {
        const StrongholdHolds::Hold before = realm.kingdom<StrongholdHolds>().holds.at(setting.id);
        if (before.aid == own) continue;
        const bool isOpen = stateOfStronghold(setting.level, realm.now()).status == gKingdomWarStatusType::inWar;
        EXPECT_EQ(storm(before), isOpen ? 0 : strongholdErrors::isProtected) << setting.id;
        if (!isOpen) continue;
        const int64_t effect = setting.effects.front().first, value = setting.effects.front().second;
        const int already = effectOf(realm, realm.uid(), effect);
        EXPECT_EQ(realm.kingdom<StrongholdHolds>().holds.at(setting.id).aid, own);
        realm.moveClock(span::day);
        client.frames(2);
        EXPECT_EQ(effectOf(realm, realm.uid(), effect), already + value);
        return;
    }
    FAIL() << "no stronghold of another alliance is fought over today";
}
