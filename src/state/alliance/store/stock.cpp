/*
 * Keeps the stock of each alliance's store and the records of what went in and out. Stocking takes
 * alliance points, buying takes the member's honour, and returning or expiring turns goods back
 * into points. In play these paths end in one function that changes the amount, writes the record
 * and tells the alliance, after the caller has checked and settled the price. Each customer has a
 * record of his own, for the daily limit and the wait between returns.
 */
#include "state/alliance/store/stock.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/constValue.h"
#include "base/constants/gameIDDef.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/founders.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/standing.h"
#include "state/constantRead.h"
#include "state/developer/cheats.h"
#include "state/items/backpackCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/postOnce.h"

using Record = AllianceStock::Record;

namespace gDeed {
constexpr Deed SPEND_HONOUR{"spendHonour"};  // a good of the alliance's store: how many
}

namespace {
int64_t stockOfGood(const Realm& realm, int64_t aid, ItemId item) {
    const auto& stock = realm.read<AllianceStock>(aid).stock;
    return stock.contains(item) ? stock.at(item) : 0;
}

// The caller must have checked that enough is there, since nothing is refused here. Stocked adds
// and the other deeds take away.
void changeStock(Realm& realm, int64_t aid, AllianceStock::Deed deed, const Record& record) {
    AllianceStock& store = realm.of<AllianceStock>(aid);
    store.stock[record.item] += deed == AllianceStock::Stocked ? record.count : -record.count;
    // Keeps the rule that a good in the map has an amount above zero: 5 in store less 5 bought
    // removes the entry. Lists and the choice of simulated shoppers rely on it.
    if (store.stock[record.item] <= 0) store.stock.erase(record.item);
    std::vector<Record>& records = store.records[deed];
    records.push_back(record);
    // New records stand at the back, so the oldest one is at the front and gives way.
    if (records.size() > gConstValue::ALLIANE_STORE_RECORD_MAXSIZE) records.erase(records.begin());
    postToAlliance(realm, aid, MESSAGE_ALLIACNE_GET_STORE_LIST_SUCCESS{});
}

/// What is no longer sold comes back by itself.
void returnExpired(Realm& realm, int64_t aid) {
    // Walks over a copy, because changeStock erases entries from the real map and would break the
    // loop over it.
    for (const auto& [item, count] : std::map(realm.read<AllianceStock>(aid).stock)) {
        const auto* good = allianceltCtrl::findGood(item);
        if (good && good->isSold(realm.now())) continue;
        // The whole remainder goes back at once: 4 pieces at 30 each bring 120 points, and the
        // entry disappears. A good that is missing from the table is treated like an expired one.
        const int64_t score = count * allianceltCtrl::scoreForReturning(item);
        addAlliancePoints(realm, aid, score);
        changeStock(realm, aid, AllianceStock::Expired, {.time = realm.now(), .item = item, .count = count, .score = score});
    }
}
const Turn weekTurns(Period::Week, [](Realm& realm) {
    for (const int64_t aid : realm.owners<AllianceStock>()) returnExpired(realm, aid);
    postOnce<MESSAGE_ALLIACNE_GET_STORE_LIST_SUCCESS>(realm);  // other goods are sold now
});

/// Nobody kept the store of an alliance that no player was in.
const MembershipListener openOrClose([](Realm& realm, const MembershipListener::Change& change) {
    if (change.joined && !isSimulated(change.lord)) {
        // Makes sure that the record exists, so that the weekly turn will find it. The starting
        // stock is chosen by what was sold at the founding, so goods whose sale has ended since
        // are cleared right after.
        realm.of<AllianceStock>(change.aid);
        returnExpired(realm, change.aid);
    } else if (!findAlliance(realm, change.aid) && realm.has<AllianceStock>(change.aid)) {
        // Reached only when the alliance itself no longer exists; one that merely loses a member
        // keeps its store.
        realm.drop<AllianceStock>(change.aid);
    }
});

// --- The members whom the realm plays

const Habit restocking("restockAlliance", {.who = Circle::Allies, .every = 35min}, [](Realm& realm, Uid lord) {
    // No more of a good is added once 20 lie in store, and one delivery costs at most a tenth of
    // the points. With 6000 points and a score of 50, 6000 / 10 / 50 = 12 pieces are affordable,
    // so a roll of 9 stocks 9 and a roll of 14 stocks 12.
    constexpr int64_t enough = 20, share = 10;
    const int64_t aid = allianceIdOf(realm, lord);
    const Uid officer = simulatedHolderOf(realm, aid, gAPermission::INPUT_ITEMS);
    const allianceltCtrl::GoodRow& good = realm.dice().pick(allianceltCtrl::goods());
    // The lower bound of 1 prevents a division by zero for a good without a score.
    const int64_t affordable = alliancePointsOf(realm, aid) / share / std::max<int64_t>(1, good.score);
    if (officer && affordable > 0 && stockOfGood(realm, aid, good.item) < enough)
        stockAllianceStore(realm, officer, good.item, std::min(affordable, realm.roll(5, 15)));
});

const Habit shopping("buyFromAlliance", {.who = Circle::Allies, .every = 20min}, [](Realm& realm, Uid lord) {
    const auto& stock = realm.read<AllianceStock>(allianceIdOf(realm, lord)).stock;
    // The roll may exceed the stock, the honour or the daily limit; the purchase is then refused
    // and the turn passes.
    if (!stock.empty()) buyFromAlliance(realm, lord, realm.dice().pick(stock).first, realm.roll(1, 3));
});

const Cheat fillStore("storeStock", "ITEM COUNT", "so many of a good lie in his alliance's store",
                      [](Realm& realm, int64_t item, int64_t count) -> ErrCode {
                          const int64_t aid = allianceIdOf(realm, realm.uid());
                          if (!aid || !allianceltCtrl::findGood(item) || count < 0) return Cheat::misused;
                          // Sets the amount directly, without a record or points. Zero removes the
                          // entry, so that no empty one remains.
                          auto& stock = realm.of<AllianceStock>(aid).stock;
                          if (count) stock[item] = count;
                          else stock.erase(item);
                          realm.post(MESSAGE_ALLIACNE_GET_STORE_LIST_SUCCESS{});
                          return Cheat::done;
                      });
}  // namespace

/// The store of the first day has most goods, and a past.
void AllianceStock::found(const Realm& realm, int64_t aid) {
    // How many records of each deed the store begins with.
    constexpr std::pair<Deed, int> past[] = {{Bought, 19}, {Returned, 6}, {Stocked, 18}, {Expired, 7}};
    const AllianceRecord* alliance = allianceAtFounding(realm, aid);
    if (!alliance) return;
    Dice dice(realm.seed(), "allianceStock", aid);
    std::vector<ItemId> sold, gone;
    for (const allianceltCtrl::GoodRow& good : allianceltCtrl::goods()) {
        // Judged by the founding, not the present, so the result does not depend on when the
        // record is made.
        if (!good.isSold(realm.founded())) {
            gone.push_back(good.item);
            continue;
        }
        sold.push_back(good.item);
        if (dice.chance(0.85)) stock[good.item] = dice.roll(1, 30);
    }
    // The records below draw from both lists, so neither may be empty. The stock chosen above
    // remains in either case.
    if (sold.empty() || gone.empty()) return;
    for (const auto& [deed, count] : past) {
        int64_t time = realm.founded();
        for (int i = 0; i < count; ++i) {
            // Time runs backwards from the founding, anew for each deed. Each older record is
            // therefore inserted at the front, which gives the order, oldest first, that
            // changeStock expects.
            time -= dice.roll(10 * span::minute, 9 * span::hour);
            Record record{.time = time, .item = dice.pick(deed == Expired ? gone : sold), .count = dice.roll(1, 8)};
            record.score = record.count * allianceltCtrl::scoreForReturning(record.item);
            // Purchases belong to members drawn by the dice, the rest to the leader. An expired
            // good keeps no name, since nobody returned it.
            const Uid lord = deed == Bought ? dice.pick(alliance->members).first : alliance->leader();
            if (deed != Expired) record.name = cardOf(realm, lord).nickName;
            records[deed].insert(records[deed].begin(), record);
        }
    }
}

// Compares days by number, not by 24 hours: what was bought shortly before the day turned no
// longer counts. Old entries thus need no clearing.
int64_t StoreCustomer::boughtToday(ItemId item, int64_t now) const {
    const auto found = bought.find(item);
    return found != bought.end() && numberOf(Period::Day, found->second.time) == numberOf(Period::Day, now) ? found->second.count : 0;
}

std::vector<StoreLog> storeLogOf(const Realm& realm, int64_t aid, int kind) {
    using enum AllianceStock::Deed;
    std::vector<StoreLog> log;
    for (const auto& [deed, records] : realm.read<AllianceStock>(aid).records) {
        const bool isOfStore = deed == Bought || deed == Returned;
        // The log for STORE shows purchases and returns; another kind shows what was stocked and
        // what expired.
        if (isOfStore != (kind == gAllianceStoreRecordType::STORE)) continue;
        for (const Record& record : records) {
            StoreLog& line = log.emplace_back(StoreLog{.time = record.time, .name = record.name, .id = record.item, .count = record.count});
            // Only these two deeds gave points back, so the score is left out for the others even
            // where a record holds one.
            if (deed == Returned || deed == Expired) line.score = record.score;
            line.system = deed == Expired;
        }
    }
    // Newest first across both deeds; records of the same second keep the order in which they were
    // gathered.
    std::ranges::stable_sort(log, std::greater(), &StoreLog::time);
    return log;
}

ErrCode buyFromAlliance(Realm& realm, Uid lord, ItemId item, int64_t count) {
    const int64_t aid = allianceIdOf(realm, lord);
    if (!aid) return allianceErrors::notMember;
    if (count < 1 || count > stockOfGood(realm, aid, item)) return allianceErrors::outOfStock;
    // Taken before the purchase is entered, for the limit here and for the new count below.
    const int64_t today = realm.read<StoreCustomer>(lord).boughtToday(item, realm.now());
    // A good without a limit can be bought freely. With a limit of 6 and 5 bought today, one more
    // passes and two are refused.
    if (const auto most = allianceltCtrl::getMaxBuyCount(item); most && today + count > *most) return allianceErrors::boughtEnough;
    const int64_t price = count * allianceltCtrl::getPrice(item, gIDDef::ALLIANCE_HONOR);
    if (countOf(realm, lord, gIDDef::ALLIANCE_HONOR) < price) return allianceErrors::tooLittleHonor;
    if (!isSimulated(lord) && isBagFull(realm, lord)) return gErrDef::Err_BACKPACK_IS_FULL;
    if (const ErrCode err = whyUseless(realm, lord, {{item, 1}}, count)) return err;

    // The checks are done, so payment, goods and records follow together.
    spend(realm, lord, {{gIDDef::ALLIANCE_HONOR, price}});
    gainShown(realm, lord, {{item, count}});
    countDeed(realm, lord, gDeed::SPEND_HONOUR, item, count);
    // Starts anew on another day: after 5 yesterday and 2 now, the entry says 2 with the present
    // time.
    realm.of<StoreCustomer>(lord).bought[item] = {today + count, realm.now()};
    changeStock(realm, aid, AllianceStock::Bought,
                {.time = realm.now(), .name = cardOf(realm, lord).nickName, .item = item, .count = count});
    return gErrDef::Err_None;
}

ErrCode stockAllianceStore(Realm& realm, Uid officer, ItemId item, int64_t count) {
    if (const ErrCode err = checkPermission(realm, officer, gAPermission::INPUT_ITEMS)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    const auto* good = allianceltCtrl::findGood(item);
    if (!good || !good->isSold(realm.now()) || count < 1 || count > AllianceStock::mostAtOnce) return gErrDef::Err_ILLEGAL_PARAMS;
    // Having exactly enough is accepted: 10 pieces at a score of 40 need 400 points and take them
    // all.
    if (alliancePointsOf(realm, aid) < count * good->score) return allianceErrors::tooFewPoints;
    addAlliancePoints(realm, aid, -count * good->score);
    changeStock(realm, aid, AllianceStock::Stocked,
                {.time = realm.now(), .name = cardOf(realm, officer).nickName, .item = item, .count = count});
    return gErrDef::Err_None;
}

ErrCode returnFromStore(Realm& realm, Uid officer, ItemId item, int64_t count) {
    if (const ErrCode err = checkPermission(realm, officer, gAPermission::INPUT_ITEMS)) return err;
    const int64_t aid = allianceIdOf(realm, officer), last = realm.read<StoreCustomer>(officer).returnedAt;
    // The wait belongs to the officer, not to the alliance, and zero means that he has returned
    // nothing yet. If he last did so at 1000 and must wait 600, he is refused at 1599 and accepted
    // at 1600.
    if (last && last + constantRead::getConstValue("ALLIANCE_RETURN_CD") > realm.now()) return allianceErrors::returnedLately;
    if (count < 1 || count > stockOfGood(realm, aid, item)) return allianceErrors::outOfStock;
    const int64_t score = count * allianceltCtrl::scoreForReturning(item);
    // Set only after all checks, so a refused return does not start the wait again.
    realm.of<StoreCustomer>(officer).returnedAt = realm.now();
    addAlliancePoints(realm, aid, score);
    changeStock(realm, aid, AllianceStock::Returned,
                {.time = realm.now(), .name = cardOf(realm, officer).nickName, .item = item, .count = count, .score = score});
    return gErrDef::Err_None;
}
