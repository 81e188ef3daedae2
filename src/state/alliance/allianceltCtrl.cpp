#include "state/alliance/allianceltCtrl.h"

#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "engine/store/plainRows.h"
#include "state/kingdom/periods.h"

namespace {
struct ScienceCells : allianceltCtrl::ScienceRow {
    COLUMNS(id, group, effect, step, maxLevel, maxStar, points, hours)
};

struct DonationRow {
    int64_t use = 0, honor = 0, points = 0, prosperityUse = 0, prosperityHonor = 0, popularity = 0;
    COLUMNS(use, honor, points, prosperityUse, prosperityHonor, popularity)
};
const engine::Table<DonationRow> donations("allianceDonations");

struct ProsperityCells : allianceltCtrl::ProsperityLevel {
    COLUMNS(from, member, alliance)
};

struct GoodCells : allianceltCtrl::GoodRow {
    void read(const engine::Cells& cells) {
        std::string weeksSold;
        cells(NAMED(item, honor, score, mostADay)), cells("weeks", weeksSold);
        if (!weeksSold.empty()) weeks = weeksSold == "odd" ? Weeks::Odd : Weeks::Even;
    }
};

/// The rows as callers know them.
template <class Row, class Cells>
const std::vector<Row>& rowsOf(const char* name) {
    static const engine::Table<Cells> table(name);
    static const engine::PlainRows<Row, Cells> rows(table);
    return rows();
}

/// Higher levels ask for more, and give more.
int64_t grownWith(int level, int64_t amount) { return amount * (10 + level) / 10; }

/// How much of a resource stands for an amount of food, at least one.
int64_t inResource(int64_t use, ItemId resource) {
    static const std::map<ItemId, int64_t> worth = {{gIDDef::IRON, 5}, {gIDDef::MITHRIL, 25}, {gIDDef::GOLD, 1000}};
    const auto found = worth.find(resource);
    return found == worth.end() ? use : std::max<int64_t>(1, use / found->second);
}
}  // namespace

namespace allianceltCtrl {
const std::vector<ScienceRow>& sciences() { return rowsOf<ScienceRow, ScienceCells>("allianceSciences"); }

const ScienceRow* findScience(int64_t id) { return findIn(sciences(), id, &ScienceRow::id); }

int64_t scienceAttr(int64_t id, gAScienceInfo info) {
    const ScienceRow* science = findScience(id);
    if (!science) return 0;
    return info == gAScienceInfo::GROUP ? science->group : info == gAScienceInfo::MAXLV ? science->maxLevel : science->maxStar;
}

int64_t scienceLvInfo(int64_t id, int level, gAScienceLv key) {
    constexpr int64_t DonationRow::*fields[] = {&DonationRow::use, &DonationRow::honor, &DonationRow::points};
    const auto place = size_t(key);
    return findScience(id) ? grownWith(level, donations.at(int64_t(1 + place / 3)).*fields[place % 3]) : 0;
}

int64_t getDonateCost(int64_t id, int level, int tier, ItemId resource) {
    constexpr gAScienceLv uses[] = {gAScienceLv::JUNIOR_USE, gAScienceLv::MIDDLE_USE, gAScienceLv::SENIOR_USE};
    return inResource(scienceLvInfo(id, level, uses[tier - 1]), resource);
}

ScienceValue getScienceValue(int64_t id, int level) {
    const ScienceRow* science = findScience(id);
    if (!science) return {};
    const auto sum = double(science->step * level);
    const bool isNumber = science->effect == gAllianceEffect::MEMBER_LIMIT || science->effect == gAllianceEffect::RALLY_SIZE;
    return isNumber ? ScienceValue{2, sum} : ScienceValue{1, sum / 1000};
}

std::optional<int64_t> getSciStarLvUpNeedPoint(int64_t id, int level, int star) {
    const ScienceRow* science = findScience(id);
    if (!science || level >= science->maxLevel || star < 1 || star > science->maxStar) return {};
    return science->points * (level + 1) * (4 + star) / 5;
}

int64_t researchSeconds(int64_t id, int level) {
    const ScienceRow* science = findScience(id);
    return science ? science->hours * (level + 1) * span::hour : 0;
}

int64_t levelsToOpen(int group) {
    constexpr int64_t levels[] = {0, 8, 24, 48};
    return levels[std::clamp(group, 1, int(std::size(levels))) - 1];
}

ProsperityDonation getProsperityDonateInfo(int tier) {
    const DonationRow& row = donations.at(int64_t{tier});
    return {row.prosperityUse, row.prosperityHonor, row.popularity};
}
int64_t getProsperityDonateCost(int64_t use, ItemId resource) { return inResource(use, resource); }

const std::vector<ProsperityLevel>& prosperityLevels() { return rowsOf<ProsperityLevel, ProsperityCells>("allianceProsperity"); }

bool GoodRow::isSold(int64_t now) const {
    const bool isOdd = numberOf(Period::Week, now) % 2 != 0;
    return weeks == Weeks::All || isOdd == (weeks == Weeks::Odd);
}
std::optional<int64_t> GoodRow::endOfSale(int64_t now) const {
    return weeks == Weeks::All || !isSold(now) ? std::nullopt : std::optional(nextTurn(Period::Week, now));
}

const std::vector<GoodRow>& goods() { return rowsOf<GoodRow, GoodCells>("allianceGoods"); }
const GoodRow* findGood(ItemId item) { return findIn(goods(), item, &GoodRow::item); }
int64_t getPrice(ItemId item, ItemId currency) {
    const GoodRow* good = findGood(item);
    return !good ? 0 : currency == gIDDef::ALLIANCE_HONOR ? good->honor : good->score;
}
std::optional<int64_t> getMaxBuyCount(ItemId item) {
    const GoodRow* good = findGood(item);
    return good && good->mostADay ? std::optional(good->mostADay) : std::nullopt;
}
int64_t scoreForReturning(ItemId item) { return std::min(getPrice(item, gIDDef::ALLIANCE_HONOR), getPrice(item, gIDDef::ALLIANCE_SCORE)); }
}  // namespace allianceltCtrl
