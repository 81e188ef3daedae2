#include "state/alliance/beast/alliancePetRead.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/edition.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/descriptions/buffDesRead.h"

namespace {
struct BeastRow {
    int64_t type = 0, effect = 0, step = 0;  // a gBuffEffect, and what each level adds to it
    int64_t science = 0, gold = 0;
    int minTrial = 1, maxTrial = 1;
    std::vector<int64_t> use, honor, points;  // by the size of a donation; what it takes is told in food
    void read(const engine::Cells& cells) {
        cells(NAMED(type, effect, step, science, gold, minTrial, maxTrial));
        for (const auto& [column, field] : {std::pair("use", &use), std::pair("honor", &honor), std::pair("points", &points)}) {
            cells(column, *field);
            if (field->size() != gAScienceDonateType::Senior) cells.fault("each size of a donation needs a number");
            field->resize(gAScienceDonateType::Senior);
        }
    }
};
const engine::Table<BeastRow> beasts("allianceBeasts");

struct LevelRow {
    int64_t type = 0;
    int level = 0;
    int64_t sword = 0, points = 0;
    alliancePetRead::Strength strength;
    std::vector<ItemStack> rewards;
    COLUMNS(type, level, sword, points, strength.troop, strength.soldiers, rewards)
};
const engine::Table<LevelRow> levels("allianceBeastLevels");

const LevelRow& levelOf(int64_t petType, int lv) {
    static const LevelRow none;
    const auto& rows = levels.rows();
    const auto* row = findIf(rows, [=](const LevelRow& row) { return row.type == petType && row.level == lv; });
    return row ? *row : none;
}

struct ReductionCells : alliancePetRead::Reduction {
    COLUMNS(Reduce, Cost)
};
const engine::Table<ReductionCells> reductions("alliance_beast_reduce");
}  // namespace

namespace alliancePetRead {
std::vector<PetInfo> getPetInfoList() {
    std::vector<PetInfo> list;
    for (const BeastRow& beast : beasts.rows()) list.push_back({beast.type});
    return list;
}
bool isKnown(int64_t petType) { return beasts.find(petType) != nullptr; }

std::string getName(int64_t petType) { return i18n("alliance_beast_name_" + std::to_string(petType)); }
std::string getIcon(int64_t petType) { return "alliance_beast_head_" + std::to_string(petType); }
std::string getPicture(int64_t petType) { return "alliance_beast_" + std::to_string(petType) + "_1"; }
Model getPetSinglePidAndRank(int64_t petType, int lv) {
    constexpr int levelsPerRank = 4;
    return {petType, 1 + std::max(0, lv - 1) / levelsPerRank};
}

int getMaxLevel(int64_t petType) { return int(std::ranges::count(levels.rows(), petType, &LevelRow::type)); }
int64_t getSword(int64_t petType, int lv) { return levelOf(petType, lv).sword; }
int64_t getMaxSword(int64_t petType) { return getSword(petType, getMaxLevel(petType)); }
std::optional<int64_t> getNeedPoint(int64_t petType, int lv) {
    const int64_t points = levelOf(petType, lv).points;
    return points ? std::optional(points) : std::nullopt;
}

Wish getWish(int64_t petType, int lv) {
    const BeastRow* beast = beasts.find(petType);
    return beast ? Wish{beast->effect, beast->step * lv} : Wish();
}
std::string getWishDesByType(int64_t petType, int lv) {
    const auto [effect, value] = getWish(petType, lv);
    return buffDesRead::getTitleBase(effect).value_or("") + " " + buffDesRead::getTitleValueWithValue(effect, value);
}

int getMinTrailLevel(int64_t petType) { return beasts.at(petType).minTrial; }
int getMaxTrailLevel(int64_t petType) { return beasts.at(petType).maxTrial; }
const std::vector<ItemStack>& getRewardStacks(int64_t petType, int lv) { return levelOf(petType, lv).rewards; }
std::vector<int64_t> getRewards(int64_t petType, int lv) {
    constexpr int64_t sure = 100;
    std::vector<int64_t> list;
    for (const auto& [id, count] : getRewardStacks(petType, lv)) {
        list.insert(list.end(), {id, count});
        if (!IsArClient()) list.push_back(sure);
    }
    return list;
}
Strength getStrength(int64_t petType, int lv) { return levelOf(petType, lv).strength; }

int64_t getCallFreeCond(int64_t petType) { return beasts.at(petType).science; }
int64_t getCallGoldCond(int64_t petType) { return beasts.at(petType).gold; }

DonateData getDonateDataByKey(int64_t petType, int key) {
    constexpr ItemId asked[] = {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL, gIDDef::GOLD};
    const BeastRow* beast = beasts.find(petType);
    if (!beast || key < gAScienceDonateType::Junior || key > gAScienceDonateType::Senior) return {};
    const size_t size = size_t(key - gAScienceDonateType::Junior);
    DonateData data{.GetHonor = beast->honor[size], .GetPoint = beast->points[size]};
    for (const ItemId id : asked) data.Use.insert(data.Use.end(), {id, allianceltCtrl::getProsperityDonateCost(beast->use[size], id), 1});
    return data;
}

int64_t getDonateCost(int64_t petType, int key, ItemId resource) {
    const std::vector<int64_t> use = getDonateDataByKey(petType, key).Use;
    for (size_t i = 0; i + 1 < use.size(); i += 3)
        if (use[i] == resource) return use[i + 1];
    return 0;
}

const Reduction* getReduction(int64_t number) { return reductions.find(number); }
int64_t getReductionCount() { return std::ssize(reductions.rows()); }
}  // namespace alliancePetRead
