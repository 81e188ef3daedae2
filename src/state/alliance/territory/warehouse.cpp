/*
 * Keeps an alliance's stock and its members' claims on the mines as courses, an amount with a pace
 * and a starting time, so that the present amount is reckoned only when somebody reads it. Taxes
 * and grants go through changeStock, which settles the old course at the present moment and starts
 * a new one at the pace of the mines as they now stand. paceMines does this for each stocked
 * resource and also paces a separate running total, from which members draw their profit without
 * touching the stock. Taxes and spendings are written into books of limited length.
 */
#include "state/alliance/territory/warehouse.h"

#include <cmath>
#include <ranges>

#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/records/player.h"
#include "state/alliance/rules/founders.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/standing.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/worldMap/allianceLand.h"

using allianceBuildingltCtrl::Mine;
using allianceBuildingltCtrl::stocks;

namespace {
/// By aid.
struct Warehouse {
    static constexpr std::string_view name = "allianceWarehouse";
    std::map<ItemId, Course> stock;
    std::map<ItemId, Course> mined;                 // for each member, ever
    std::map<ItemId, std::vector<Course>> earlier;  // at which paces it was mined in the last day, the oldest first
    KEPT(stock, mined, earlier)
    void found(const Realm& realm, int64_t aid);
    void paceMine(ItemId resource, int64_t now, double pace);
    double minedUntil(ItemId resource, int64_t time) const;
};

/// When a member last took what the mines had yielded for him.
struct MinesShare {
    static constexpr std::string_view name = "minesShare";
    int64_t aid = 0, since = 0;
    KEPT(aid, since)
};

/// The last lines of a book, which are written one by one.
template <class Line>
struct Book {
    static constexpr int64_t most = 100;
    struct Range {
        static constexpr std::string_view name = Line::bookName;
        int64_t first = 0, next = 0;
        KEPT(first, next)
    };
    // The alliance takes the bits above the lower 32 and the number takes those below, so that the
    // lines of one alliance form a single run of ids in the order of writing. Alliance 2 with
    // number 5 gives 2 * 4294967296 + 5 = 8589934597.
    static int64_t idOf(int64_t aid, int64_t number) { return aid << 32 | number; }

    static void write(Realm& realm, int64_t aid, Line line) {
        Range& range = realm.of<Range>(aid);
        realm.of<Line>(idOf(aid, range.next++)) = std::move(line);
        range.first = std::max(range.first, range.next - most);
        for (const int64_t old : realm.owners<Line>(idOf(aid, 0), idOf(aid, range.first) - 1)) realm.drop<Line>(old);
    }
    /// The newest first.
    template <class Visit>
    static void forEach(const Realm& realm, int64_t aid, Visit visit) {
        const Range& range = realm.read<Range>(aid);
        const std::vector<int64_t> lines = realm.owners<Line>(idOf(aid, range.first), idOf(aid, range.next) - 1);
        for (const int64_t line : lines | std::views::reverse) visit(realm.read<Line>(line));
    }
};

struct SpendingLine {
    static constexpr std::string_view name = "territorySpending", bookName = "territorySpendings";
    int64_t time = 0;
    Uid uid = 0;
    int64_t bid = 0, costBonus = 0;
    std::vector<ItemStack> costRes;
    KEPT(time, uid, bid, costBonus, costRes)
};
struct TaxLine {
    static constexpr std::string_view name = "territoryTax", bookName = "territoryTaxes";
    int64_t time = 0;
    Uid uid = 0;
    ItemId id = 0;
    int64_t count = 0;
    KEPT(time, uid, id, count)
};

const Mine* stockRowOf(ItemId resource) { return findIn(stocks(), resource, &Mine::resource); }

// The number of mines of this kind times their hourly output, spread over seconds: 2 mines with an
// output of 1800 give 1 a second.
double minedPerSecond(const Realm& realm, int64_t aid, const Mine& mine) {
    const auto& mines = realm.read<Territory>(aid).mines;
    return double(valueIn(mines, mine.id) * mine.outputNum) / span::hour;
}

/// What alliances that stood at the founding had been paid before, the newest first.
std::vector<TaxLine> taxesAtFounding(const Realm& realm, int64_t aid) {
    constexpr int count = 25;
    std::vector<TaxLine> lines;
    const AllianceRecord* alliance = allianceAtFounding(realm, aid);
    if (!alliance) return lines;
    // The dice start from the seed, the book and the alliance, so each call gives the same lines
    // and none of them has to be saved. Changing the order of the rolls changes that history.
    Dice dice(realm.seed(), TaxLine::bookName, aid);
    int64_t time = realm.founded();
    for (int i = 0; i < count; ++i) {
        time -= dice.roll(span::hour, 5 * span::hour);
        const Uid payer = dice.pick(alliance->members).first;
        const ItemId resource = gIDDef::FOOD + dice.roll(0, 3);
        lines.push_back({time, payer, resource, dice.roll(50, 4000)});
    }
    return lines;
}

// Name and picture are looked up when the book is read, not when the line is written; the line
// itself keeps only the uid.
CostRecord recordOf(const Realm& realm, const SpendingLine& line) {
    const PlayerCard card = cardOf(realm, line.uid);
    return {.time = line.time,
            .uid = line.uid,
            .nickName = card.nickName,
            .iconID = card.iconID,
            .avatar = card.avatar,
            .bid = line.bid,
            .costBonus = line.costBonus,
            .costRes = line.costRes};
}
TaxRecord recordOf(const Realm& realm, const TaxLine& line) {
    const PlayerCard card = cardOf(realm, line.uid);
    return {{card.nickName, card.allianceAbbr, card.iconID, card.avatar}, line.time, {line.id, line.count}};
}
}  // namespace

// Fills 40% of each limit, so a limit of 1000 starts at 400. The pace is 0 until changeStock or
// paceMines sets a real one. An alliance that did not stand at the founding gets nothing here.
void Warehouse::found(const Realm& realm, int64_t aid) {
    constexpr double fullAtFounding = 0.4;
    if (!allianceAtFounding(realm, aid)) return;
    for (const Mine& row : stocks()) stock[row.resource] = {std::floor(double(row.limit) * fullAtFounding), 0, realm.founded()};
}

void Warehouse::paceMine(ItemId resource, int64_t now, double pace) {
    Course& present = mined[resource];
    if (present.perSecond == pace) return;
    // The course that ends now is kept, since minedUntil may be asked about a time before now. The
    // oldest goes once its successor began a day ago or more: of courses from hours 0, 10 and 20,
    // the first is dropped at hour 34.
    std::vector<Course>& before = earlier[resource];
    before.push_back(present);
    while (before.size() > 1 && before[1].since <= now - span::day) before.erase(before.begin());
    present.turn(now, pace);
}

// Finds the course that was running at that time, going backwards from the present one. A time
// before all kept courses gets the amount at which the oldest began. The resource must already be
// in mined, as at() throws otherwise.
double Warehouse::minedUntil(ItemId resource, int64_t time) const {
    const Course& present = mined.at(resource);
    if (time >= present.since) return present.at(time);
    const auto found = earlier.find(resource);
    if (found == earlier.end()) return present.value;
    for (const Course& course : found->second | std::views::reverse)
        if (time >= course.since) return course.at(time);
    return found->second.front().value;
}

std::map<ItemId, double> warehouseStockOf(const Realm& realm, int64_t aid) {
    std::map<ItemId, double> amounts;
    const auto& stock = realm.read<Warehouse>(aid).stock;
    for (const Mine& row : stocks()) {
        const auto held = stock.find(row.resource);
        // The course itself runs on past the limit, so the amount is cut to it on reading.
        amounts[row.resource] = held == stock.end() ? 0 : std::min(double(row.limit), held->second.at(realm.now()));
    }
    return amounts;
}

void changeStock(Realm& realm, int64_t aid, ItemId resource, double change) {
    const Mine* row = stockRowOf(resource);
    if (!row) return;
    // The amount held is already cut to the limit, so no surplus is carried into the new course.
    // Holding 950 of 1000, a change of 100 gives 1000. A change below zero stops at 0 without an
    // error, so whoever spends has to check the stock first.
    const double held = warehouseStockOf(realm, aid)[resource];
    realm.of<Warehouse>(aid).stock[resource] = {std::clamp(held + change, 0., double(row->limit)), minedPerSecond(realm, aid, *row),
                                                realm.now()};
}

// A change of 0 settles what was yielded at the old pace before the new one begins. Without this
// call the stored courses would run on at the old pace after a mine is gained or lost.
void paceMines(Realm& realm, int64_t aid) {
    for (const Mine& row : stocks()) {
        changeStock(realm, aid, row.resource, 0);
        realm.of<Warehouse>(aid).paceMine(row.resource, realm.now(), minedPerSecond(realm, aid, row));
    }
}

// --- Taxes

int64_t taxRateOf(const Realm&, int64_t) { return 50; }

static int64_t landlordOf(const Realm& realm, const MapObject& field) {
    const Tile tile = field.getTilePoint();
    return AllianceLand(realm, field.mapId, {tile, tile}).ownerOf(tile);
}

int64_t landTaxOn(const Realm& realm, const MapObject& field, ItemStack gathered) {
    // What the warehouse has no row for is untaxed, and its landlord is not even looked up.
    const int64_t owner = stockRowOf(gathered.id) ? landlordOf(realm, field) : 0;
    // The division rounds down: at 50 per mille, 1000 gathered cost 50, but 19 cost nothing.
    return owner ? gathered.count * taxRateOf(realm, owner) / 1000 : 0;
}

ItemStack payTax(Realm& realm, Uid gatherer, const MapObject& field, ItemStack gathered) {
    const int64_t tax = landTaxOn(realm, field, gathered);
    if (tax <= 0) return gathered;
    const int64_t owner = landlordOf(realm, field);
    // The gatherer gives up the whole tax, and the book shows it whole, even if a full warehouse
    // takes in less.
    changeStock(realm, owner, gathered.id, double(tax));
    Book<TaxLine>::write(realm, owner, {realm.now(), gatherer, gathered.id, tax});
    return {gathered.id, gathered.count - tax};
}

ErrCode grantTaxes(Realm& realm, Uid leader, ItemId resource) {
    if (const ErrCode err = checkPermission(realm, leader, gAPermission::ALLOCATE_TAXES)) return err;
    const int64_t aid = allianceIdOf(realm, leader);
    const Mine* row = stockRowOf(resource);
    const double stock = row ? warehouseStockOf(realm, aid)[resource] : 0;
    if (!row || stock < double(row->least)) return gErrDef::Err_PRECOND_NOT_REACH;
    const std::vector<Uid> members = membersOf(realm, aid);
    // Shares are whole and equal, and the rest stays in stock: 1000.7 among 3 members gives 333
    // each, takes 999 and leaves 1.7.
    const int64_t share = int64_t(stock) / std::ssize(members);
    changeStock(realm, aid, resource, -double(share * std::ssize(members)));
    for (const Uid member : members) gainShown(realm, member, {{resource, share}});
    postToAlliance(realm, aid, MESSAGE_ALLIANCE_GIVETAX_SUCCESS{});
    return gErrDef::Err_None;
}

// --- Mines

ResourceCounts minesProfitOf(const Realm& realm, Uid lord) {
    const int64_t aid = allianceIdOf(realm, lord);
    const MinesShare& share = realm.read<MinesShare>(lord);
    // A time at which he took from another alliance's mines does not count here.
    const int64_t taken = share.aid == aid ? share.since : 0;
    // The latest of the three bounds wins: his last taking, his joining, and a day ago. Somebody
    // who joined 5 hours ago and has taken nothing gets 5 hours' yield, and whoever stays away for
    // 3 days gets one day's.
    const int64_t since = std::max({taken, membershipOf(realm, lord).joined, realm.now() - span::day});
    const Warehouse& warehouse = realm.read<Warehouse>(aid);
    constexpr double inexact = 0.001;  // a whole one must not fall short of itself
    ResourceCounts profit;
    for (const auto& [resource, mined] : warehouse.mined)
        if (const auto count = int64_t(mined.at(realm.now()) - warehouse.minedUntil(resource, since) + inexact); count > 0)
            profit[resource] = count;
    return profit;
}

ErrCode takeMinesProfit(Realm& realm, Uid lord) {
    const ResourceCounts profit = minesProfitOf(realm, lord);
    if (profit.empty()) return gErrDef::Err_PRECOND_NOT_REACH;
    // One time serves all resources, so fractions that were rounded away are not carried over. The
    // profit was reckoned before this line, which brings the claim back to nothing.
    realm.of<MinesShare>(lord) = {allianceIdOf(realm, lord), realm.now()};
    std::vector<ItemStack> goods;
    for (const auto& [id, count] : profit) goods.push_back({id, count});
    gainShown(realm, lord, goods);
    return gErrDef::Err_None;
}

// --- What is written down

void noteSpending(Realm& realm, int64_t aid, int64_t time, Uid officer, int64_t bid, const allianceBuildingltCtrl::Cost& cost) {
    SpendingLine line{time, officer, bid, cost.costBonus};
    for (const auto& [resource, count] : cost.costRes) line.costRes.push_back({resource, count});
    Book<SpendingLine>::write(realm, aid, std::move(line));
}

std::vector<CostRecord> spendingsOf(const Realm& realm, int64_t aid) {
    std::vector<CostRecord> records;
    Book<SpendingLine>::forEach(realm, aid, [&](const SpendingLine& line) { records.push_back(recordOf(realm, line)); });
    return records;
}

std::vector<TaxRecord> taxesOf(const Realm& realm, int64_t aid) {
    std::vector<TaxRecord> records;
    Book<TaxLine>::forEach(realm, aid, [&](const TaxLine& line) { records.push_back(recordOf(realm, line)); });
    // These are dated before the founding, so putting them last keeps the newest first.
    for (const TaxLine& line : taxesAtFounding(realm, aid)) records.push_back(recordOf(realm, line));
    return records;
}

// The next number counts dropped lines too, but not those that taxesAtFounding makes up.
int64_t taxesPaidTo(const Realm& realm, int64_t aid) { return realm.read<Book<TaxLine>::Range>(aid).next; }
