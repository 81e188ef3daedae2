#include <gtest/gtest.h>

#include <sstream>

#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "state/city/cityltCtrl.h"
#include "state/research/technologyltCtrl.h"
#include "state/ruleWords.h"

// What research, VIP, titles, equipment... promise is worth nothing until a rule asks for it.

namespace {
struct Column {
    const char *table, *name;
};
/// Effects as "effect", or as a list "effect:value|effect:value".
constexpr Column promises[] = {
    {"allianceBeasts", "effect"},
    {"allianceBuildings", "effects"},
    {"alliancePosts", "effect"},
    {"allianceProsperity", "alliance"},
    {"allianceProsperity", "member"},
    {"allianceSciences", "effect"},
    {"artifacts", "effects"},
    {"atlantiswar_buff", "effect"},
    {"buffs", "effect"},
    {"dressLooks", "own"},
    {"dressLooks", "use"},
    {"enchantments", "effect"},
    {"equipment", "effects"},
    {"fortressBuffs", "effect"},
    {"gemFamilies", "effect"},
    {"heroes", "skills"},
    {"lieutenants", "effects"},
    {"masteries", "buffs"},
    {"strongholds", "effects"},
    {"talents", "effect"},
    {"technologies", "effect"},
    {"tricks", "effect"},
    {"vip", "effects"},
    {"weapons", "attributes"},
    {"winnerEffects", "effect"},
};
constexpr int stars = 5109, hunts = 5111;  // found by the technology's type and the buff's id instead

std::vector<std::string> cellsOf(const std::string& line) {
    std::vector<std::string> cells(1);
    for (const char letter : line)
        if (letter == ',') cells.emplace_back();
        else cells.back() += letter;
    return cells;
}

/// What each row promises: effects and their values, 1 where it names an effect alone.
std::vector<std::map<int, int>> promisedBy(const Column& column) {
    std::ifstream file(std::string("res/tables/") + column.table + ".csv");
    std::string line;
    std::getline(file, line);
    const auto names = cellsOf(line);
    const size_t place = size_t(std::ranges::find(names, column.name) - names.begin());
    std::vector<std::map<int, int>> rows;
    while (std::getline(file, line)) {
        const auto cells = cellsOf(line);
        std::istringstream list(place < cells.size() ? cells[place] : "");
        rows.emplace_back();
        for (std::string each; std::getline(list, each, '|');) {
            const size_t colon = each.find(':');
            rows.back()[std::atoi(each.c_str())] = colon == std::string::npos ? 1 : std::atoi(each.c_str() + colon + 1);
        }
    }
    return rows;
}

/// Kinds of resources and classes of troops follow the first of them.
int firstOfFamily(int effect) {
    constexpr int food = 73, mithril = 76, infantry = 5201, classes = 5240;
    if (food <= effect && effect <= mithril) return food;
    return infantry <= effect && effect < classes ? effect / 10 * 10 + 1 : effect;
}
}  // namespace

TEST(Effects, EachPromisedOneIsAskedForByARule) {
    const auto words = wordsOfRules();
    auto names = constantsIn("buffDef.h");
    names.merge(constantsIn("allianceTerritoryDef.h"));
    for (const Column& column : promises) {
        std::set<int> effects;
        for (const auto& row : promisedBy(column))
            for (const auto& [effect, value] : row) effects.insert(effect);
        EXPECT_FALSE(effects.empty()) << column.table << " has no column " << column.name;
        for (const int effect : effects) {
            const auto [first, last] = names.equal_range(firstOfFamily(effect));
            const bool isAsked = std::any_of(first, last, [&](const auto& name) { return words.contains(name.second); });
            const bool isOwnNumber = effect > 5000 && words.contains(std::to_string(effect));
            EXPECT_TRUE(isAsked || isOwnNumber || effect == stars || effect == hunts)
                << column.table << " gives effect " << effect << ", which no rule reads";
        }
    }
}

/// By more of something that a rule asks for, or by research that it opens. The watch tower tells more of who comes.
TEST(Buildings, EachThatCanBeRaisedIsWorthIt) {
    std::string rules;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src/state")) {
        const std::string path = entry.path().string();
        if (path.ends_with(".cpp") && !path.ends_with("heats.cpp") && !path.ends_with("buildMoreInfoRead.cpp")) rules += textOf(path);
    }
    const auto names = constantsIn("../../state/city/cityltCtrl.h");
    const auto isAsked = [&](int64_t gain) {
        const auto [first, last] = names.equal_range(gain);
        return std::any_of(first, last, [&](const auto& name) { return rules.find("gBuildGain::" + name.second) != rules.npos; });
    };
    std::set<int64_t> opening;
    for (const auto& technology : technologyltCtrl::technologies())
        for (int lv = 1; lv <= technology.maxLevel; ++lv)
            for (const auto& [bid, level] : technologyltCtrl::level(technology.tid, lv)->build) opening.insert(bid);

    for (const auto& building : cityltCtrl::buildings()) {
        if (!building.isupgrade || building.bid == BUILDID::WATCH_TOWER) continue;
        const auto *low = cityltCtrl::level(building.bid, building.initlv), *high = cityltCtrl::level(building.bid, building.maxlv);
        const bool gains = std::ranges::any_of(
            high->gains, [&](const auto& gain) { return gain.second != low->gain(int(gain.first)) && isAsked(gain.first); });
        EXPECT_TRUE(gains || opening.contains(building.bid)) << building.bid << " is raised for nothing";
    }
}

TEST(Effects, NoMarchIsPromisedBeyondTheMostThereAre) {
    const cityltCtrl::Building* castle = cityltCtrl::building(BUILDID::CASTLE);
    int marches = int(cityltCtrl::level(castle->bid, castle->maxlv)->gain(gBuildGain::MARCHES));
    for (const Column& column : promises) {
        int sum = 0, most = 0;
        for (auto& row : promisedBy(column)) sum += row[cityltCtrl::marchesEffect], most = std::max(most, row[cityltCtrl::marchesEffect]);
        marches += column.table == std::string_view("technologies") ? sum : most;  // of all else he has one row at a time
    }
    EXPECT_EQ(marches, MAX_MARCH_TROOP);
}
