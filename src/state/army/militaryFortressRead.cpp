/*
 * Reads three tables on the military fortress and answers from them what a place gives and how
 * much a hero's rarity, level and power count there. The buffs are found by id, the camps by camp
 * and fortress, the factors by camp and rarity. Lists of steps are turned into bands while a row
 * is read, so lookups find the value's band by its lower bound. A combination without a row yields
 * zero or an empty list, which lets callers ask without checking first.
 */
#include "state/army/militaryFortressRead.h"

#include <algorithm>

#include "base/constants/heroDef.h"
#include "base/constants/wholeDefine.h"
#include "engine/store/table.h"
#include "state/descriptions/buffDesRead.h"

namespace militaryFortressRead {
namespace {
struct FortressBuffRow {
    int64_t id = 0, effect = 0, base = 0, limit = 0;
    COLUMNS(id, effect, base, limit)
};
const engine::Table<FortressBuffRow> buffs("fortressBuffs");

struct Camp {
    int fortess = 0, camp = 0;
    std::vector<int64_t> buffs;
    COLUMNS(fortess, camp, buffs)
};
const engine::Table<Camp> camps("fortressCamps");

/// What a hero of that rarity is worth in a camp of that type.
struct Factors {
    int camp = 0, rarity = 0, factor = 0;
    Bands levels, powers;
    void read(const engine::Cells& cells) {
        cells(NAMED(camp, rarity, factor));
        levels = bandsOf(cells, "levels");
        // The upper bound is exclusive, so one more than the highest level keeps that level inside
        // the last band. Powers have no highest value, and their last band stays open.
        if (!levels.empty()) levels.back().upper = gHeroMaxLevel + 1;
        powers = bandsOf(cells, "powers");
    }

private:
    /// The table has their lower bounds, rising.
    static Bands bandsOf(const engine::Cells& cells, std::string_view column) {
        std::vector<std::pair<int64_t, int64_t>> steps;
        cells(column, steps);
        Bands bands;
        for (const auto& [lower, addition] : steps) {
            // A band ends where the next one starts. Steps of 1 with 100 and 10 with 200 become 1
            // up to 9 with 100, and from 10 on 200.
            if (!bands.empty()) bands.back().upper = lower;
            bands.push_back({int(addition), lower, {}});
        }
        return bands;
    }
};
const engine::Table<Factors> factors("fortressFactors");

// A missing row gives a shared empty one, with factor 0 and no bands, so the reference stays valid
// and the sums come out as nothing.
const Factors& factorsOf(int campType, int rarity) {
    static const Factors none;
    const auto found =
        std::ranges::find_if(factors.rows(), [&](const Factors& row) { return row.camp == campType && row.rarity == rarity; });
    return found == factors.rows().end() ? none : *found;
}

// The field is passed as a pointer to member, so one loop serves the factor and both kinds of
// bands. Rarities without a row are left out.
template <class Value>
std::map<int, Value> byRarity(int campType, Value Factors::*field) {
    std::map<int, Value> all;
    for (const Factors& row : factors.rows())
        if (row.camp == campType) all[row.rarity] = row.*field;
    return all;
}

// Finds the first band that starts above the value and takes the one before it. With lower bounds
// 1 and 10, a value of 9 takes the first, 10 the second, and 0 gets nothing. This needs rising
// lower bounds; the upper ones aren't looked at, so a value past the last still gets the last
// addition.
int additionAt(const Bands& bands, int64_t value) {
    const auto above = std::ranges::upper_bound(bands, value, {}, &Band::lower);
    return above == bands.begin() ? 0 : std::prev(above)->addition;
}
}  // namespace

// The keys are one ahead of the type: type 1 has fortress_name_02 and type 4 has fortress_name_05,
// just before the two keys of the camps. The icon takes the type as it is.
std::string getFortessTitle(int fortessType) { return "fortress_name_0" + std::to_string(fortessType + 1); }
std::string getFortessIcon(int fortessType) { return "military_fortress_" + std::to_string(fortessType); }
std::string getCampTitle(int campType) { return campType == gMilitaryCampType::ORDER_CAMP ? "fortress_name_06" : "fortress_name_07"; }

const std::vector<int64_t>& getBuffConfig(int campType, int fortessType) {
    static const std::vector<int64_t> none;
    const auto found =
        std::ranges::find_if(camps.rows(), [&](const Camp& row) { return row.camp == campType && row.fortess == fortessType; });
    return found == camps.rows().end() ? none : found->buffs;
}

// Titles and icons belong to the effect, not to the buff, so the id is translated first. An effect
// without a title gets an empty one.
TitleAndValue getTitleAndValueStr(int64_t buffId, int64_t value) {
    const int64_t effect = getBuffEffect(buffId);
    return {buffDesRead::getTitleBase(effect).value_or(""), buffDesRead::getTitleValueWithValue(effect, value),
            buffDesRead::getIcon(effect)};
}
int64_t getBuffLimit(int64_t buffId) { return buffs.at(buffId).limit; }
int64_t getBuffEffect(int64_t buffId) { return buffs.at(buffId).effect; }
int64_t getBuffBase(int64_t buffId) { return buffs.at(buffId).base; }

std::map<int, int> rarityModulus(int campType) { return byRarity(campType, &Factors::factor); }
std::map<int, Bands> lvModulus(int campType) { return byRarity(campType, &Factors::levels); }
std::map<int, Bands> powerModulus(int campType) { return byRarity(campType, &Factors::powers); }

int getRarityModulus(int campType, int rarity) { return factorsOf(campType, rarity).factor; }
int getLvModulus(int campType, int rarity, int level) { return additionAt(factorsOf(campType, rarity).levels, level); }
int getPowerModulus(int campType, int rarity, int64_t power) { return additionAt(factorsOf(campType, rarity).powers, power); }
}  // namespace militaryFortressRead
