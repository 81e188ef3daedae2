#include <gtest/gtest.h>

#include "base/settings.h"

namespace {
constexpr Setting<int64_t> level{"Game:test:level~integer", engine::Scope::Player};
constexpr Setting<bool> developer{"System:test:developer~bool"};
constexpr SettingForEach<bool> unlocked{"Game:test:unlocked", "~bool"};
}  // namespace

TEST(Settings, BelongToTheDeviceOrToThePlayerWhoIsKnown) {
    using engine::Scope;
    engine::setScopeId(Scope::Player, "");
    VeskDConfigSet(level, 4);
    EXPECT_FALSE(VeskDConfigGet(level)) << "nobody is known yet";

    engine::setScopeId(Scope::Player, "123");
    VeskDConfigSet(level, 5);
    VeskDConfigSet(unlocked, 170046, true);
    VeskDConfigSet(developer, false);
    EXPECT_EQ(VeskDConfigGet(level), 5);
    EXPECT_EQ(VeskDConfigGet(unlocked, 170046), true);
    EXPECT_FALSE(VeskDConfigGet(unlocked, 170047));

    engine::setScopeId(Scope::Player, "124");
    EXPECT_FALSE(VeskDConfigGet(level));
    EXPECT_EQ(VeskDConfigGet(developer), false);
    engine::setScopeId(Scope::Player, "");
}
