#include "state/city/buildMoreInfoRead.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "app/play.h"
#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/text/format.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/descriptions/publicRead.h"
#include "state/kingdom/lords.h"
#include "state/realm/existing.h"
#include "state/realm/realm.h"

/// With research, alliance, boosts and the other buildings of its kind.
TEST(BuildingGains, AreWhatTheUpgradeHasPromised) {
    TestClient client;
    ASSERT_TRUE(play::leadTo("member").ok);
    Realm& realm = Realm::running();
    const std::vector<BuildCell> cells = realm.player<City>().cells;
    int gains = 0;
    for (const auto& [index, bid, iid, lv, state, stateEx, starLv, curres] : cells) {
        if (!cityltCtrl::level(bid, lv + 1)) continue;
        const auto promised = buildMoreInfoRead::getUpgradeInfoData(bid, iid);
        realm.perform("test", [&, at = index](Realm&) { return ++realm.player<City>().at(at)->lv, 0; });
        const auto has = buildMoreInfoRead::getUpgradeInfoData(bid, iid);
        ASSERT_EQ(has.size(), promised.size());
        for (size_t i = 0; i < has.size(); ++i, ++gains) EXPECT_EQ(has[i].value, promised[i].nextValue) << bid << ": " << has[i].title;
    }
    EXPECT_GT(gains, 60);
}

TEST(BuildingGains, StarsRaiseTheAccountsPowerAsFarAsTheyPromise) {
    TestClient client;
    client.command("cheat city 100 20");
    Realm& realm = Realm::running();
    int stars = 0;
    for (const BuildCell& cell : std::vector(realm.player<City>().cells)) {
        const auto promised = buildMoreInfoRead::getUpgradeInfoData(cell.bid, cell.iid, true);
        if (promised.empty()) continue;
        const int64_t before = powerOf(realm, realm.uid());
        realm.perform("test", [&](Realm&) { return ++realm.player<City>().at(cell.index)->starLv, 0; });
        EXPECT_EQ("+" + formatnumberthousands(powerOf(realm, realm.uid()) - before), promised.front().plusValue) << cell.bid;
        ++stars;
    }
    EXPECT_GT(stars, 10);
}

namespace {
using namespace buildMoreInfoRead;

std::string joined(const std::vector<std::string>& parts) { return fmt::format("{}", fmt::join(parts, "; ")); }

/// "(?)" for a help button.
std::string infoOf(int64_t bid, int64_t iid) {
    std::vector<std::string> told;
    for (const InfoRow& row : getInfoData(bid, iid))
        told.push_back(fmt::format("{}: {}{}{}", row.moreInfoType == 4 ? publicRead::getName(std::stoll(row.title)) : row.title,
                                   row.value.value_or(""), row.plusValue ? " " + *row.plusValue : "", row.infoDesType ? " (?)" : ""));
    return joined(told);
}
std::string told(const std::vector<GainRow>& gains) {
    std::vector<std::string> told;
    for (const GainRow& row : gains)
        told.push_back(fmt::format("{}: {}{}{}, {} {}", row.title, row.value, row.plusValue.empty() ? "" : " ", row.plusValue,
                                   row.isPlus ? "up to" : "still", row.nextValue));
    return joined(told);
}
/// Some rows, the last one for a number beyond it.
std::string told(const std::vector<Row>& table, const std::vector<size_t>& which) {
    std::vector<std::string> told;
    for (const size_t number : which) {
        std::vector<std::string> cells;
        for (const Cell& cell : table.at(std::min(number, table.size() - 1))) cells.push_back(cell.text);
        told.push_back(fmt::format("{}", fmt::join(cells, ", ")));
    }
    return joined(told);
}
}  // namespace

TEST(BuildingGains, AreToldInWordsAndFigures) {
    TestClient client;
    for (const char* cheat : {"city 100 20", "technology 22008 5", "technology 22002 3", "technology 24016 3", "technology 21001 5",
                              "building 304 1 9", "building 113 26"})
        client.command(std::string("cheat ") + cheat);
    struct Case {
        int64_t bid;
        std::string_view info, next;
    };
    const Case cases[] = {
        {BUILDID::CASTLE, "Soldiers in a March: 190,000 +147,080; Marches: 1; Power: 2,650,000",
         "Soldiers in a March: 337,080 +2,120, up to 339,200; Marches: 1, still 1; Power: 2,650,000 +50,000, up to 2,700,000"},
        {BUILDID::DEPOT,
         "Food: 20,500,000 +15,375,000; Wood: 20,500,000 +15,375,000; Iron: 20,500,000 +15,375,000; Mithril: 20,500,000 +15,375,000; "
         "Power: "
         "490,000",
         "Protected Resources: 35,875,000 +875,000, up to 36,750,000; Power: 490,000 +10,000, up to 500,000"},
        {BUILDID::FARM, "Output per Hour: 794,000 +79,400 (?); Capacity: 9,600,000 +960,000; Power: 360,000",
         "Output per Hour: 873,400 +18,700, up to 892,100; Capacity: 10,560,000 +220,000, up to 10,780,000; Power: 360,000 +10,000, up to "
         "370,000"},
        {BUILDID::HOSTPITAL, "Capacity: 74,000 +222,000 (?); Power: 660,000",
         "Capacity: 296,000 +2,000, up to 298,000; Power: 660,000 +10,000, up to 670,000"},
        {BUILDID::COLLEGE, "Research Speed: 12.9% +6%; Power: 553,000",
         "Research Speed: 18.9% +0.5%, up to 19.4%; Power: 553,000 +9,000, up to 562,000"},
        {BUILDID::MARKET, "Load of a Caravan: 5,000,000; Market Tax: 6% (?); Power: 60,000", ""},
        {BUILDID::EMBASSY, "Reinforcements: 750,000; Time Saved by Each Help: 1%, at least 00:04:10; Power: 920,000",
         "Reinforcements: 750,000 +11,000, up to 761,000; Time Saved by Each Help: 00:04:10 +00:00:01, up to 00:04:11; Power: 920,000 "
         "+20,000, up to 940,000"},
        {BUILDID::HERO_PRISON, "", ""},
        {BUILDID::STAR_BRAVE_STATUE, "Troop Attack: +1.8%; Troop Defence: +1.8%; Troop Health: +1.8%; Power: 450,000", ""},
    };
    for (const auto& [bid, info, next] : cases) {
        const int64_t iid = existing(cityltCtrl::building(bid)).bmaxcount > 1;
        EXPECT_EQ(infoOf(bid, iid), info);
        EXPECT_EQ(told(getUpgradeInfoData(bid, iid)), next);
    }
    EXPECT_EQ(told(getUpgradeStatueBraveInfoData(BUILDID::STAR_BRAVE_STATUE, 0)),
              "Power: 450,000 +50,000, up to 500,000; Troop Attack: 1.8% +0.2%, up to 2%; Troop Defence: 1.8% +0.2%, up to 2%; Troop "
              "Health: 1.8% +0.2%, up to 2%");
    client.command("cheat building 101 100 100");
    client.command("cheat building 304 1 120");
    EXPECT_EQ(told(getUpgradeInfoData(BUILDID::CASTLE, 0, true)), "");
    EXPECT_EQ(told(getUpgradeStatueBraveInfoData(BUILDID::STAR_BRAVE_STATUE, 0)), "");
}

TEST(BuildingGains, OfWhatIsStillClosedHaveNoPower) {
    TestClient client;
    EXPECT_EQ(infoOf(BUILDID::MIRACLE, 0), "Power: 0");
    client.command("cheat building 101 30");
    EXPECT_EQ(infoOf(BUILDID::MIRACLE, 0), "Power: 120,000");
}

TEST(BuildingGains, AreListedForAllLevels) {
    TestClient client;
    EXPECT_EQ(told(getMoreInfoData(BUILDID::WATCH_TOWER), {0, 1, 7, 99}),
              "Level, What You Learn of Marches, Power; 1, Where they are going, 5; 7, How many soldiers come, 220; 30, , 50,000");
    EXPECT_EQ(told(getMoreInfoData(BUILDID::MARKET), {0, 1, 99}),
              "Level, Load of a Caravan, Market Tax, Power; 1, 5,000, 29.2%, 5; 30, 5,000,000, 6%, 60,000");
    EXPECT_EQ(told(getMoreInfoData(BUILDID::WALLS), {0, 1, 30, 31, 32, 99}),
              "Level, Wall Defence, Power; 1, 1,000, 10; 30, 60,000, 110,000; Level, Wall Defence, Power; 1, 73,000, 150,000; 10, 400,000, "
              "2,200,000");
    EXPECT_EQ(told(getMoreInfoData(BUILDID::MIRACLE), {0, 1, 99}), "Level, Power; 1, 165,000; 10, 2,400,000");
    EXPECT_EQ(told(getStarMoreInfoData(BUILDID::STAR_BRAVE_STATUE), {0, 1, 9, 72, 73, 999}),
              "Stars, Troop Attack, Troop Defence, Troop Health, Power; Bronze 1, +0.2%, +0.2%, +0.2%, 50,000; Iron 1, +1.8%, +1.8%, "
              "+1.8%, 450,000; Amethyst 8, +14.4%, +14.4%, +14.4%, 3,600,000; Diamond 1, +14.6%, +14.6%, +14.6%, 3,650,000; Legendary 8, "
              "+24%, +24%, +24%, 6,000,000");
    EXPECT_EQ(told(getStarMoreInfoData(BUILDID::CASTLE), {0, 1, 999}), "Stars, Power; 1, 50,000; 100, 5,000,000");
}

TEST(BuildingGains, WhatComesNextIsNamedWithItsLevel) {
    TestClient client;
    struct Case {
        int64_t bid;
        int level;
        std::string_view next;
    };
    const Case cases[] = {{BUILDID::CASTLE, 5, "119 at 6, 3 more"},
                          {BUILDID::CASTLE, 6, "103 at 7, 5 more"},
                          {BUILDID::COLLEGE, 5, "23007 at 6 far off, 5 more"},
                          {BUILDID::COLLEGE, 6, "28001 at 7, 0 more"},
                          {BUILDID::STABLES, 3, "502 at 4, 0 more"},
                          {BUILDID::STABLES, 4, "503 at 7, 0 more"},
                          {BUILDID::MARKET, 4, ""},
                          {BUILDID::CHARIOT_PLANT, 60, ""}};
    for (const auto& [bid, level, next] : cases) {
        const auto found = getNextUnlockedInfo(bid, level);
        EXPECT_EQ(
            found ? fmt::format("{} at {}{}, {} more", found->id, found->level, found->isFarOff ? " far off" : "", found->others) : "",
            next)
            << bid << " " << level;
    }
    for (const char* known : {"23004", "23005"}) client.command(fmt::format("cheat technology {} 3", known));
    EXPECT_FALSE(getNextUnlockedInfo(BUILDID::COLLEGE, 5)->isFarOff);
}
