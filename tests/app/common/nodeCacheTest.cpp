#include "app/common/nodeCache.h"

#include <gtest/gtest.h>

using engine::Node;

TEST(NodePools, GiveBackWhatWasPutAway) {
    nodeCache pool;
    const auto node = engine::create<Node>();
    pool.addInstance(node);
    pool.addInstance(node);
    EXPECT_FALSE(node->visible());
    EXPECT_EQ(pool.getInstance().get(), node.get());
    EXPECT_TRUE(node->visible());
    EXPECT_FALSE(pool.getInstance());

    cloneCache prototypes;
    prototypes.addNode("water", node);
    EXPECT_NE(prototypes.getClone("water").get(), prototypes.getClone("water").get());
    EXPECT_FALSE(prototypes.getClone("fire"));
}
