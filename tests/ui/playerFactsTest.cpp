/*
 * Checks the small questions that the screens ask about the player: shown levels, buildings, time
 * of day, castle look and conditions. Where a player is needed, the test changes his record in the
 * client's realm directly and then asks the function, with no wait between.
 */
#include "ui/playerFacts.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/records/serverTime.h"
#include "state/city/buildFacts.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/player/lord.h"

TEST(PlayerFacts, HighLevelsAreShownAsWarLevels) {
    // Up to 30 a level is shown as it is. From 30 to 40 each level adds 10 percent, so 35 is "30
    // (50%)". War levels begin at 40 and take ten levels each: 49 is war level 1 with 90 percent,
    // 50 is war level 2.
    const struct {
        int level;
        bool war;
        int shown;
        const char* text;
    } rows[] = {{25, false, 25, "25"}, {30, false, 30, "30"},    {35, false, 30, "30 (50%)"},
                {40, true, 1, "1"},    {49, true, 1, "1 (90%)"}, {50, true, 2, "2"}};
    for (auto& row : rows) {
        const ShownLevel shown = VeskDGetBuildWarLv(row.level);
        EXPECT_EQ(shown.isShowWarLv, row.war) << row.level;
        EXPECT_EQ(shown.textLv, row.shown) << row.level;
        EXPECT_EQ(shown.des, row.text);
    }
}

TEST(PlayerFacts, TheHighestBuildingOfAKindCounts) {
    TestClient client;
    auto& cells = client.realm()->player<City>().cells;
    // The highest level and the most stars sit in different cells, so each maximum has to be
    // sought on its own: 9 from the second, 3 from the first.
    cells.push_back({.index = 1998, .bid = BUILDID::HALL_OF_WAR, .lv = 7, .starLv = 3});
    cells.push_back({.index = 1999, .bid = BUILDID::HALL_OF_WAR, .iid = 1, .lv = 9, .starLv = 2});
    EXPECT_EQ(VeskDGetBuildLv(BUILDID::HALL_OF_WAR), 9);
    EXPECT_EQ(VeskDGetBuildStarLv(BUILDID::HALL_OF_WAR), 3);
    EXPECT_EQ(VeskDGetBuildLv(), VeskDGetCastleLv());
    EXPECT_EQ(VeskDGetBuildQuality().quality, 1);
    EXPECT_EQ(VeskDGetLordLv(), 1);
    EXPECT_TRUE(VeskDIsLookMyKingdom()) << "before any map was shown";
    EXPECT_EQ(JudgeItemType(846901), gIDType::ITEM);
    EXPECT_FALSE(JudgeItemType(1015));
}

TEST(PlayerFacts, TheDayHasFourParts) {
    using namespace gDay;
    const std::pair<int, int> rows[] = {{0, DAY_NIGHT}, {3, DAY_NIGHT}, {4, DAY_DAWN},  {6, DAY_TIME},
                                        {17, DAY_TIME}, {18, DAY_DUSK}, {20, DAY_NIGHT}};
    for (auto [hour, period] : rows) {
        // The base is a midnight in UTC, a multiple of 86400, so the added hours are the hour of
        // the day. The rows sit on the borders, such as 17 for day and 18 for dusk.
        setServerClock([hour] { return 1700006400 + hour * 3600; });
        EXPECT_EQ(VeskDGetDayPeriod(), period) << hour;
    }
    // The clock is shared, so the default is put back for the tests that follow.
    setServerClock({});
}

TEST(PlayerFacts, TheCastleWearsItsSkinButNotTheThrones) {
    TestClient client;
    const auto wear = [&](int64_t skin) {
        client.command("cheat wear 1 " + std::to_string(skin));
        return VeskDGetCastleModel();
    };
    auto& cells = client.realm()->player<City>().cells;
    EXPECT_EQ(wear(0), (CastleModel{BUILD_CASTLE_MODEL::CLASSICAL, false}));
    EXPECT_EQ(wear(9002107), (CastleModel{BUILD_CASTLE_MODEL::ICECASTLE, true}));
    // At this level the plain castle already has the war look. The second skin then changes
    // nothing, and the flag stays false as it does without a skin.
    std::ranges::find(cells, BUILDID::MIRACLE, &BuildCell::bid)->lv = CASTLE_MINLV_WAR;
    EXPECT_EQ(wear(9002582), (CastleModel{BUILD_CASTLE_MODEL::WARLV, false}));
}

TEST(PlayerFacts, TheFirstConditionThatIsNotMetIsNamed) {
    TestClient client;
    using namespace gConditionType;
    const int castle = VeskDGetCastleLv();
    client.realm()->player<Lord>().vipUntil = 0;
    // The castle condition is tested at its border: the present level is enough, one more is not.
    const Condition item{ITEM, 99}, reached{CASTLE_LEVEL, castle}, higher{CASTLE_LEVEL, castle + 1}, vip{VIP_ACTIVE},
        privilege{EXALTED_PRIVILEGE, 3, 1};
    const auto failing = [](std::vector<Condition> all) { return serviceFunctions::checkCondtion(all); };
    // Item conditions are not judged here, so 99 does not count as unmet.
    EXPECT_EQ(failing({item, reached}), std::nullopt);
    // The answer follows the order of the list: the same two unmet conditions, swapped in the next
    // line, name the other one.
    EXPECT_EQ(failing({reached, higher, vip}), higher);
    EXPECT_EQ(failing({vip, higher}), vip);
    EXPECT_EQ(failing({reached, privilege}), privilege);
    client.realm()->player<Lord>().vipUntil = serverTime() + 1000;
    EXPECT_EQ(failing({vip, {VIP_LEVEL_AND_ACTIVE, 0}}), std::nullopt);
}
