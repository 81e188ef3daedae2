#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "screens/city/buildings/cityBuildMgr.h"
#include "screens/city/buildings/cityBuildTop.h"
#include "state/city/city.h"
#include "state/realm/realm.h"

TEST(HeroBuildings, ShowInABubbleWhatWaitsThere) {
    using namespace cityBuildConstDef::topType;
    TestClient client;
    play::leadTo("veteran");
    const auto indexOf = [](int64_t bid) { return Realm::seen().player<City>().highest(bid)->index; };
    const auto bubbleAt = [&](int64_t index) -> int64_t {
        client.wait(2);
        engine::Node* shown = play::find("build_topTip_" + std::to_string(index));
        return shown ? shown->attached<cityBuildTop>()->topType : 0;
    };
    const struct {
        int64_t index;
        std::string begin, end;
        int64_t bubble;
    } cases[] = {{indexOf(BUILDID::BLACK_SMITH), "artifact unlock 1", "artifact none", TOP_TYPE_GOD_UNLOCK},
                 {indexOf(BUILDID::BLACK_SMITH), "artifact refine 2", "artifact none", TOP_TYPE_GOD_UNLOCK},
                 {cityBuildConstDef::fixedBuildDef::PetCenter, "pets unlock", "pets none", TOP_TYPE_PET_UNLOCK},
                 {cityBuildConstDef::fixedBuildDef::PetCenter, "pets tool", "pets none", TOP_TYPE_PET_SKILL_SEND},
                 {indexOf(BUILDID::HERO_PRISON), "prisoners 2", "prisoners 0", TOP_TYPE_HAS_PRISONER},
                 {indexOf(BUILDID::HERO_TRAIN_GROUND), "heroTraining 1", "heroTraining 0", TOP_TYPE_HERO_REWARD}};
    for (const auto& [index, begin, end, bubble] : cases) {
        client.command("cheat " + begin);
        EXPECT_EQ(bubbleAt(index), bubble) << begin;
        client.command("cheat " + end);
        EXPECT_EQ(bubbleAt(index), 0) << end;
    }
}
