#include <gtest/gtest.h>

#include "app/play.h"
#include "app/testClient.h"
#include "base/constants/allianceTerritoryDef.h"
#include "engine/scene/node.h"

TEST(AllianceBuildings, TheFlagFliesWithinItsPictureAtAnyHeight) {
    for (const float height : {853.f, 1136.f}) {
        TestClient client("en", height);
        client.open("allianceBuildMainInfoView", {{"bid", int64_t{gAllianceBuilding::FLAG}}});
        const auto topOf = [](const char* name) {
            const engine::Node& seen = *play::find(name);
            return seen.toWorld({0, seen.size().h}).y;
        };
        EXPECT_LT(topOf("Node_flag"), topOf("Image_buildBg")) << height;
    }
}
