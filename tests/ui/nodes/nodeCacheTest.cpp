/*
 * Checks the pools that keep nodes for reuse: one for single nodes, one that hands out clones of a
 * prototype, and a shared one sorted by type. Putting a node away hides it and taking it out shows
 * it again. The test behaviour writes down the calls it gets, so their order can be compared as
 * one string.
 */
#include "ui/nodes/nodeCache.h"

#include <gtest/gtest.h>

using engine::Node;

namespace {
std::string told;
// Its words depend on whether the node is visible at the time, which shows that "away" comes
// before the node is hidden and "back" before it is shown.
struct Fountain : engine::Behaviour, Pooled {
    using Behaviour::Behaviour;
    int64_t getClassType() const override { return 7; }
    void addCacheInstanceBefore() override { told += node().visible() ? "away " : "hidden "; }
    void removeCacheBefore() override { told += node().visible() ? "shown " : "back "; }
    void clean() override { told += "clean "; }
};
engine::Ref<Node> fountain(int64_t tag) {
    auto node = engine::create<Node>();
    node->tag = tag;
    engine::create<Fountain>(*node);
    return node;
}
}  // namespace

TEST(NodePools, GiveBackWhatWasPutAway) {
    nodeCache pool;
    const auto node = engine::create<Node>();
    pool.addInstance(node);
    pool.addInstance(node);
    EXPECT_FALSE(node->visible());
    EXPECT_EQ(pool.getInstance().get(), node.get());
    EXPECT_TRUE(node->visible());
    EXPECT_FALSE(pool.getInstance()) << "put away twice, it waits once";

    cloneCache prototypes;
    prototypes.addNode("water", node);
    EXPECT_NE(prototypes.getClone("water").get(), prototypes.getClone("water").get());
    EXPECT_FALSE(prototypes.getClone("fire"));
}

TEST(NodePools, OfEachTypeTellTheirNodes) {
    told.clear();
    const auto first = fountain(1);
    instanceCacheMgr::addInstance(first);
    // The pool goes by the class type 7 that the behaviour gives, not by the tag 1 of the node.
    EXPECT_FALSE(instanceCacheMgr::getInstance(1));
    EXPECT_EQ(instanceCacheMgr::getInstance(7).get(), first.get());
    EXPECT_EQ(told, "away back ");

    instanceCacheMgr::addWater(fountain(2));
    instanceCacheMgr::addAnimateNode(fountain(3));
    instanceCacheMgr::addWater(fountain(3));  // the first one made it a pool of animations
    instanceCacheMgr::clearCache();
    // Neither addWater nor addAnimateNode adds an "away", and clearing tells just one of the three
    // nodes.
    EXPECT_EQ(told, "away back clean ");
    EXPECT_FALSE(instanceCacheMgr::getInstance(2));
}
