#include <gtest/gtest.h>

#include "app/core/settings.h"

TEST(Settings, BelongToTheDeviceOrToThePlayerWhoIsKnown) {
    using engine::Scope;
    engine::setScopeId(Scope::Player, "");
    VeskDConfigSet(Config::chat_castleLv, 4);
    EXPECT_FALSE(VeskDConfigGet(Config::chat_castleLv)) << "nobody is known yet";

    engine::setScopeId(Scope::Player, "123");
    VeskDConfigSet(Config::chat_castleLv, 5);
    VeskDConfigSet(Config::processStudyView_unlock, 170046, true);
    VeskDConfigSet(Config::GameDevelopMode, false);
    EXPECT_EQ(VeskDConfigGet(Config::chat_castleLv), 5);
    EXPECT_EQ(VeskDConfigGet(Config::processStudyView_unlock, 170046), true);
    EXPECT_FALSE(VeskDConfigGet(Config::processStudyView_unlock, 170047));

    engine::setScopeId(Scope::Player, "124");
    EXPECT_FALSE(VeskDConfigGet(Config::chat_castleLv));
    EXPECT_EQ(VeskDConfigGet(Config::GameDevelopMode), false);
    engine::setScopeId(Scope::Player, "");
}
