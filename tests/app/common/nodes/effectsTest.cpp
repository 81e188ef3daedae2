#include <gtest/gtest.h>

#include "app/common/nodes/effects.h"

using namespace engine;

TEST(Glow, ReachesThroughPlainNodesOnly) {
    const auto named = [](Ref<Node> node, const char* name) { return node->name = name, node; };
    const Ref<Node> root = create<Node>();
    Node& group = root->add(create<Node>());
    Node& fire = group.add(named(create<Sprite>(), "G_fire"));
    Node& inner = fire.add(named(create<Sprite>(), "G_glow"));
    Node& gold = group.add(named(create<Sprite>(), "Gold"));
    std::vector<Node*> told;
    VeskDMixtureGLONEByParentEx(*root, [&](Node& part) { told.push_back(&part); });
    EXPECT_EQ(told, std::vector<Node*>{&fire});
    EXPECT_EQ(fire.blend(), Blend::Additive);
    EXPECT_EQ(inner.blend(), Blend::Normal);
    VeskDMixtureGLONEByParent(*root);
    EXPECT_EQ(inner.blend(), Blend::Additive);
    EXPECT_EQ(gold.blend(), Blend::Normal);
}
