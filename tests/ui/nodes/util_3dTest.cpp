#include "ui/nodes/util_3d.h"

#include <gtest/gtest.h>

#include <glm/geometric.hpp>

#include "engine/dev/stage.h"

using engine::Node;
using engine::Vec2;

TEST(TiltedMap, LeadsFromTheScreenToItsPlaneAndBack) {
    engine::Stage stage;
    EXPECT_FALSE(VeskRayIntersectsPlane({{0, 0, 5}, {1, 0, 0}}, {{0, 0, 0}, {0, 0, 1}}));
    Node& map = stage.root().add(engine::create<Node>());
    map.setPosition({320, 480});
    map.setRotation3D({-20, 0, 0});
    const auto hit = VeskDGet3DTouchPos(map, {200, 700});
    ASSERT_TRUE(hit);
    const engine::Vec3 there = VeskConvertToNodeSpace3D(map, *hit);
    EXPECT_NEAR(there.z, 0, 0.01f);
    const Vec2 seen = map.toWorld(there);
    EXPECT_NEAR(seen.x, 200, 0.1f);
    EXPECT_NEAR(seen.y, 700, 0.1f);
    EXPECT_LT(glm::distance(*VeskDConvertoScreenPos3D(map, there), Vec2(200, 700)), 0.1f);
}

TEST(TiltedMap, IsFlatUntilItIsSwitchedOn) {
    engine::Stage stage;
    Node& map = stage.root().add(engine::create<Node>());
    map.setPosition({100, 50});
    map.setScale(2);
    const Vec2 flat = *VeskConvertTouchToNodeSpace2DOr3D(map, {200, 700});
    EXPECT_EQ(flat, Vec2(50, 325));
    gEnableWorldMap3D = true;
    map.setRotation3D({-20, 0, 0});
    const Vec2 tilted = *VeskConvertTouchToNodeSpace2DOr3D(map, {200, 700});
    EXPECT_NE(tilted, flat);
    EXPECT_LT(glm::distance(*VeskDConvertoScreenPos2DOr3D(map, tilted), Vec2(200, 700)), 0.1f);
    gEnableWorldMap3D = false;
}
