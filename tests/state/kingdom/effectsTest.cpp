#include "state/kingdom/effectsInForce.h"

#include <gmock/gmock.h>

#include "app/constdef/buffDef.h"
#include "app/constdef/buildDef.h"
#include "app/constdef/errDef.h"
#include "app/constdef/gameIDDef.h"
#include "app/testClient.h"
#include "state/army/army.h"
#include "state/city/buffs.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/periods.h"

// Whatever changes what he has in bonuses, and its end, reaches those that go on by them: at its own time, also in an absence.

namespace {
std::vector<int64_t> timesOfChange;
const AfterChange<EffectsInForce> noteTheTime([](Realm& realm, int64_t) { timesOfChange.push_back(realm.now()); });

struct Source {
    const char* begins;  // commands
    int64_t lasts = 0;   // 0: for ever
};
using span::hour;
constexpr Source effectSources[] = {
    {"cheat shield me 3600", hour},
    {"cheat vip 9 3600", hour},
    {"cheat trick 1", 4 * hour},
    {"cheat conquestWon 3600", hour},
    {"cheat dress 9002102 3600", hour},
    {"cheat beast bless 5 3600", hour},
    {"cheat activity 9001368 open 3600", hour},
    {"cheat technology 21001 5"},
    {"cheat inlayGems 3 5"},
    {"cheat weapons 5"},
    {"cheat lord 50"},
    {"cheat building 304 1 5"},
    {"cheat allianceScience 7 3 0"},
    {"cheat prosperity 900"},
    {"cheat stronghold 2"},
    {"cheat post 2"},
    {"cheat alliance none"},
};

struct EffectsTest : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    EffectsTest() { play::leadTo("member"); }
    void pass(int64_t seconds) {
        realm.moveClock(seconds);
        client.frames(2);
    }
};
}  // namespace

TEST_F(EffectsTest, EachSourceIsHeardWhenItBeginsAndWhenItEnds) {
    client.command("cheat activity 9001368 close");
    for (const Source& source : effectSources) {
        timesOfChange.clear();
        client.command(source.begins);
        client.frames(2);
        const int64_t began = realm.now();
        EXPECT_THAT(timesOfChange, testing::Contains(testing::Ge(began - 1))) << source.begins;
        if (!source.lasts) continue;
        pass(source.lasts + 2 * hour);
        EXPECT_THAT(timesOfChange,
                    testing::Contains(testing::AllOf(testing::Ge(began + source.lasts - 1), testing::Le(began + source.lasts))))
            << source.begins;
    }
}

TEST_F(EffectsTest, AnAbsenceIsLivedByTheBonusesOfEachHour) {
    const auto inFields = [](auto of) {
        double sum = 0;
        for (const BuildCell& cell : VeskDGetCtrl<cityCtrl>().getBuildCellList(BUILDID::FARM)) sum += of(cell);
        return sum;
    };
    const auto grown = [](const BuildCell& cell) { return cell.curres; };
    const auto perHour = [](const BuildCell& cell) { return buildLogic::getResOutputHour(cell.bid, cell.lv, cell.iid).total; };
    const double usual = inFields(perHour);
    client.command("cheat trick 1");  // for four hours
    client.frames(2);
    const double less = inFields(perHour), before = inFields(grown);
    ASSERT_LT(less, usual);
    pass(5 * hour);
    EXPECT_NEAR(inFields(grown) - before, 4 * less + usual, usual / 100);

    client.realm().give(gIDDef::FOOD, 1'000'000'000);
    pass(hour);
    const double unspared = upkeepOf(realm, realm.uid());
    const int64_t held = ownCount(gIDDef::FOOD);
    realm.perform("ration", [](Realm& realm) { return startBuff(realm, buffFrom(5018, gBuffSource::CITY)), gErrDef::Err_None; });
    const double spared = upkeepOf(realm, realm.uid());  // for a day
    ASSERT_LT(spared, unspared);
    pass(2 * span::day);
    EXPECT_NEAR(double(held - ownCount(gIDDef::FOOD)), 24 * (spared + unspared), unspared);
}
