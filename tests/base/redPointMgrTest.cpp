#include "base/redPointMgr.h"

#include <gtest/gtest.h>

TEST(RedPoints, CountTheirChildrenButNotTheirs) {
    redPointMgr::add("alliance", 2);
    redPointMgr::add("help", 3, "alliance");
    redPointMgr::add("war", 1, "alliance");
    redPointMgr::add("rally", 5, "war");
    EXPECT_EQ(redPointMgr::count("alliance"), 6);
    EXPECT_EQ(redPointMgr::count("war"), 6);
    redPointMgr::wipe("alliance");
    EXPECT_EQ(redPointMgr::count("alliance") + redPointMgr::count("help") + redPointMgr::count("rally"), 0);
    EXPECT_EQ(redPointMgr::count("war"), 1) << "what has children stays";
    redPointMgr::wipe("war");
    EXPECT_EQ(redPointMgr::makeIconByStyle(gRedPointStyle::redWithNum, 6), "一个红点=6");
}
