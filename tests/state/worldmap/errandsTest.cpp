#include "state/worldmap/marches/errand.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "state/kingdom/cities.h"
#include "state/worldmap/mapObjects.h"
#include "state/worldmap/mapTables.h"
#include "state/worldmap/marches/stages.h"
#include "state/worldmap/worldMapDefine.h"

namespace {
struct Errands : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const bool started = play::leadTo("veteran").ok;
    const Uid me = realm.uid();

    std::optional<MapObject> nearest(std::string_view kind) const {
        const MapObjectKind& wanted = *findMapObjectKind(kind);
        const auto [mapId, tile] = cityPlaceOf(realm, me);
        return nearestObject(
            realm, mapId, tile,
            [&](const MapObject& object) { return object.type == wanted.type && object.subType == wanted.subType && object.holder != me; },
            1800);
    }

    void pass(int64_t seconds) {
        realm.moveClock(seconds);
        client.frames(2);
    }

    /// Whatever he can do there now he can until the time that it says, and no longer; without one he still can on the next day.
    void tryAllAt(const MapObject& goal, const std::string& what) {
        struct Trial {
            MarchRecord march;
            int64_t ends;
        };
        std::vector<Trial> trials;
        for (const auto& [where, rules] : Errand::all()) {
            const MarchRecord march{.lord = me, .purpose = where.first, .goal = goal};
            if (where.second != goal.type || Errand::of(where.first, goal) != &rules || refusalAtGoal(realm, march)) continue;
            trials.push_back({march, planMarch(realm, me, {.purpose = where.first, .goal = goal.id}).vanishes});
        }
        EXPECT_FALSE(trials.empty()) << what;
        const int64_t nextDay = realm.now() + 24 * 3600;
        std::ranges::sort(trials, {}, [=](const Trial& trial) { return trial.ends ? trial.ends : nextDay; });
        for (const auto& [march, ends] : trials) {
            pass((ends ? ends : nextDay) - 1 - realm.now());
            EXPECT_EQ(refusalAtGoal(realm, march), 0) << what << ", purpose " << march.purpose << ", a second before its end " << ends;
            pass(2);
            EXPECT_EQ(refusalAtGoal(realm, march) != 0, ends != 0) << what << ", purpose " << march.purpose << ", a second after";
        }
    }
};
}  // namespace

TEST_F(Errands, SayUntilWhenTheyAreOfUse) {
    const struct {
        std::string_view goal;
        std::vector<const char*> prepared;
    } cases[] = {
        {"fort", {"mapPut fort 304 300", "mapStatus 304 300 1", "march ally build 304 300", "finishMarches others"}},
        {"shelter", {"mapPut shelter 300 306", "mapOwner 300 306 SUN"}},
        {"shelter", {"mapStatus 300 306 3"}},
        {"allianceFood", {"mapPut allianceFood 294 300"}},
        {"altar", {"beast trial 5 600"}},
        {"city", {"mapCity me 300 300"}},
        {"monster", {"mapPut monster"}},
        {"ifrit", {"mapPut ifrit"}},
        {"ruins", {"mapPut ruins"}},
        {"fortress", {"mapPut fortress"}},
        {"digSite", {"mapPut digSite"}},
        {"food", {"mapPut food", "marchTo stranger gather food", "finishMarches others"}},
    };
    client.command("habits none");
    client.command("cheat mapCity me 300 300");
    for (const auto& [goal, prepared] : cases) {
        for (const char* cheat : prepared) client.command(std::string("cheat ") + cheat);
        const auto found = nearest(goal);
        ASSERT_TRUE(found) << goal;
        tryAllAt(*found, prepared.back());
    }
}
