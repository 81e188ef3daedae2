#include "state/worldMap/marches/errand.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/stages.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
struct Errands : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const bool started = play::leadTo("veteran").ok;
    const Uid me = realm.uid();
    /// Those with the same rules are one errand, whatever they are registered for.
    using Kind = std::tuple<int, decltype(Errand::Rules::check), decltype(Errand::Rules::ends), decltype(Errand::Rules::arrive)>;
    static Kind kindOf(int purpose, const Errand::Rules& rules) { return {purpose, rules.check, rules.ends, rules.arrive}; }
    std::set<Kind> tried;

    std::optional<MapObject> nearest(std::string_view kind) const {
        const MapObjectKind& wanted = *findMapObjectKind(kind);
        const auto [mapId, tile] = cityPlaceOf(realm, me);
        return nearestObject(
            realm, mapId, tile,
            [&](const MapObject& object) {
                return object.type == wanted.type && object.subType == wanted.subType && !(object.isCity() && object.holder == me);
            },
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
            if (where.second != goal.type || Errand::of(where.first, goal) != &rules || whyInVain(realm, march, realm.now())) continue;
            tried.insert(kindOf(where.first, rules));
            trials.push_back({march, planMarch(realm, me, {.purpose = where.first, .goal = goal.id}).vanishes});
        }
        EXPECT_FALSE(trials.empty()) << what;
        constexpr int64_t margin = 5;  // seconds, which also pass while the realm catches up
        const int64_t nextDay = realm.now() + 24 * 3600;
        std::map<int64_t, std::vector<Trial>> byEnd;
        for (const Trial& trial : trials) byEnd[trial.ends ? trial.ends : nextDay].push_back(trial);
        for (const auto& [end, ending] : byEnd) {
            pass(end - 60 - realm.now());  // a long way takes longer
            pass(end - margin - realm.now());
            for (const auto& [march, ends] : ending)
                EXPECT_EQ(whyInVain(realm, march, realm.now()), 0)
                    << what << ", purpose " << march.purpose << ", shortly before its end " << ends;
            pass(2 * margin);
            for (const auto& [march, ends] : ending)
                EXPECT_EQ(whyInVain(realm, march, realm.now()) != 0, ends != 0)
                    << what << ", purpose " << march.purpose << ", shortly after";
        }
    }
};
}  // namespace

TEST_F(Errands, SayUntilWhenTheyAreOfUse) {
    const Uid ally = Circle::Allies(realm).front();
    const struct {
        std::string_view goal;
        std::vector<std::string> prepared;
    } cases[] = {
        {"stronghold", {"cheat mapCity me 553 480"}},  // fought over on the first day
        {"fort",
         {"cheat mapCity me 300 300", "cheat mapPut fort 304 300", "cheat mapStatus 304 300 1", "cheat march ally build 304 300",
          "cheat finishMarches others"}},
        {"shelter", {"cheat mapPut shelter 300 306", "cheat mapOwner 300 306 SUN"}},
        {"shelter", {"cheat mapStatus 300 306 3"}},
        {"allianceFood", {"cheat mapPut allianceFood 294 300"}},
        {"altar", {"cheat mapPut altar 300 296", "cheat mapOwner 300 296 LEO", "cheat beast trial 5 600"}},
        {"city", {"cheat mapCity me 300 300"}},
        {"city", {"cheat mapCity " + std::to_string(ally) + " 303 300"}},
        {"monster", {"cheat mapPut monster"}},
        {"ifrit", {"cheat mapPut ifrit"}},
        {"ruins", {"cheat mapPut ruins"}},
        {"fortress", {"cheat mapPut fortress 288 300"}},
        {"fortress", {"cheat mapOwner 288 300 LEO"}},
        {"digSite", {"cheat mapPut digSite"}},
        {"remainsNorthBoss", {"cheat mapPut remainsNorthBoss"}},
        {"food", {"cheat mapPut food", "cheat marchTo stranger gather food", "cheat finishMarches others"}},
        {"food", {"cheat mapPut food"}},
        {"ancientTreasure", {"cheat activity 9001201 open", "clock 3700"}},
        {"atlantisDragon", {"cheat season battle", "cheat warClass admin", "cheat seasonalEnter", "cheat seasonalStage 2"}},
        {"atlantisPalace", {"cheat seasonalStage 6"}},
        {"atlantisFort",
         {"cheat season closed", "cheat season battle", "cheat warClass admin", "cheat seasonalEnter", "cheat seasonalStage 6",
          "cheat march me occupy 217 210", "cheat finishMarches mine"}},
    };
    client.command("habits none");
    for (const auto& [goal, prepared] : cases) {
        for (const std::string& command : prepared) client.command(command);
        const auto found = nearest(goal);
        ASSERT_TRUE(found) << goal;
        tryAllAt(*found, prepared.back());
    }
    for (const auto& [where, rules] : Errand::all())
        EXPECT_TRUE(tried.contains(kindOf(where.first, rules)) || !rules.queueType)  // which only another test registers
            << "no case tries purpose " << where.first << " at objects of type " << where.second;
}
