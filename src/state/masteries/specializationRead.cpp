/*
 * Answers what the tables say of masteries: which building has which, what a level costs and
 * needs, what a star is worth, and how it is shown. One table has a row for each mastery, found by
 * its id or, through ofBuilding, by its building. The other has a row for each level, shared by
 * all masteries, so several methods take a building and ignore it. getMasteryState goes further
 * and reads the player's own record.
 */
#include "state/masteries/specializationRead.h"

#include <fmt/format.h>

#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "state/city/buildLogic.h"
#include "state/descriptions/buffDesRead.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/masteries/masteries.h"

namespace {
struct MasteryRow {
    int64_t mid = 0, building = 0;
    int order = 0;
    std::vector<std::pair<int64_t, int64_t>> buffs;  // effect: value of each star
    COLUMNS(mid, building, order, buffs)
};

struct LevelRow {
    int level = 0, buildingLv = 0;
    int64_t time = 0, power = 0;
    std::vector<std::pair<int64_t, int64_t>> costs;
    COLUMNS(level, buildingLv, time, power, costs)
};
const engine::Table<MasteryRow> masteries("masteries");
const engine::Table<LevelRow> levels("masteryLevels");

const MasteryRow* ofBuilding(int64_t bid) {
    for (const MasteryRow& row : masteries.rows())
        if (row.building == bid) return &row;
    return nullptr;
}
}  // namespace

std::vector<specializationRead::Entry> specializationRead::getMasteryList() {
    std::vector<Entry> list;
    for (const MasteryRow& row : masteries.rows()) list.push_back({row.building, row.mid, row.order});
    return list;
}

// The order of the checks matters: once the building has fallen too low the answer is `invalid`,
// whatever stars are free or upgrades possible. `upgrading` isn't returned here.
static MASTERY_STATE stateOfMastery(int64_t bid, int64_t mid) {
    using enum MASTERY_STATE;
    const Realm& realm = Realm::seen();
    const auto& known = realm.player<Masteries>().known;
    const auto found = known.find(mid);
    if (found == known.end()) return isMasteryInForce(realm, realm.uid(), mid, 1) ? canLock : lock;
    const Mastery& mastery = found->second;
    if (!isMasteryInForce(realm, realm.uid(), mid, mastery.lev)) return invalid;
    if (buildLogic::isCanMasteryUpgrade(bid, mastery.lev + 1).ok) return mastery.star ? canUpgradeAndStars : canUpgrade;
    return mastery.star ? canStars : normal;
}

specializationRead::Standing specializationRead::getMasteryState(int64_t bid, int64_t mid) {
    const MASTERY_STATE state = stateOfMastery(bid, mid);
    // The weight is the place in the enum, so moving an entry there reorders the list. As
    // `upgrading`, at 0, doesn't come from stateOfMastery, the weights run from 1 to 7.
    return {state, int(state)};
}

int64_t specializationRead::getRatedBuilding(int64_t bid) {
    return bid == cityBuildConstDef::fixedBuildDef::Mastery ? BUILDID::CASTLE : bid;
}

int64_t specializationRead::getMasteryID(int64_t bid) { return ofBuilding(bid) ? ofBuilding(bid)->mid : 0; }

int64_t specializationRead::getBuildID(int64_t mid) {
    const MasteryRow* row = masteries.find(mid);
    return row ? row->building : 0;
}

// The table of levels holds for all masteries, so its length is the highest level of each.
int specializationRead::getMasteryMaxLv(int64_t bid) { return ofBuilding(bid) ? int(levels.rows().size()) : 0; }

// Level 0 is read as 1, the level at which an unlocked mastery begins.
int specializationRead::getCondBuildingLv(int64_t, int lv) { return levels.at(std::max(lv, 1)).buildingLv; }

int64_t specializationRead::getCondTime(int64_t, int lv) { return levels.at(lv).time; }

std::vector<ItemStack> specializationRead::getCosts(int lv) {
    std::vector<ItemStack> costs;
    for (const auto& [id, count] : levels.at(lv).costs) costs.push_back({id, count});
    return costs;
}

int64_t specializationRead::getResetCost(int stars) { return 50 * stars; }

int64_t specializationRead::getMasteryFighting(int64_t, int lv) { return lv ? levels.at(lv).power : 0; }

// A buff's id is its mastery's and its slot.
int64_t specializationRead::getMasteryBuffID(int64_t mid, int slot) { return mid * 10 + slot; }

std::optional<specializationRead::Buff> specializationRead::getBuff(int64_t buffId) {
    const MasteryRow* row = masteries.find(buffId / 10);
    const size_t slot = size_t(buffId % 10);
    // Slots count from 1 and the vector from 0: buff 123 is slot 3 of mastery 12, at index 2. An
    // id that ends in 0, or past the mastery's buffs, has none.
    if (!row || slot < 1 || slot > row->buffs.size()) return {};
    return Buff{row->buffs[slot - 1].first, row->buffs[slot - 1].second};
}

std::string specializationRead::getMasteryBuffValue(int64_t, int64_t buffId, int lv) {
    const auto buff = getBuff(buffId);
    const int64_t perMille = buff ? buff->value * lv : 0;
    // From per mille to percent in whole numbers: 3 stars of 15 make 45, shown as +4.5%, while 50
    // is +5% without a decimal. An unknown buff shows +0%.
    const std::string whole = std::to_string(perMille / 10);
    return "+" + (perMille % 10 ? whole + "." + std::to_string(perMille % 10) : whole) + "%";
}

std::vector<std::string> specializationRead::getMasteryBuffInfo(int64_t mid, int64_t buffId) {
    std::vector<std::string> values;
    for (int lv = 1; lv <= highestSkillLevel; ++lv) values.push_back(getMasteryBuffValue(mid, buffId, lv));
    return values;
}

std::string specializationRead::getMasteryName(int64_t bid) { return buildDescribeRead::getName(bid); }
std::string specializationRead::getBuildIcon(int64_t bid) { return buildDescribeRead::getIcon(bid); }
std::string specializationRead::getUpgradeViewBg(int64_t bid) {
    return buildLogic::getOutBuildIsResBuild(bid) ? "bg_mastery_fields.png" : "bg_mastery_town.png";
}
// Five levels share a picture: 1 to 5 the first, 6 to 10 the second, and from 16 on it stays the
// fourth. Level 0 is held at the first.
std::string specializationRead::getStartIcon(int lv) { return fmt::format("icon_mastery_star_0{}.png", std::clamp((lv + 4) / 5, 1, 4)); }
std::string specializationRead::getBuffIcon(int64_t buffId) { return buffDesRead::getIcon(getBuff(buffId).value_or(Buff{}).effect); }

std::string specializationRead::getBuffDesBase(int64_t buffId) {
    const std::string key = "mastery_skill_" + std::to_string(getBuff(buffId).value_or(Buff{}).effect);
    return hasText(key) ? i18n(key) : "";
}
