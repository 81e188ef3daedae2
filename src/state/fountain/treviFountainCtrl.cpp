#include "state/fountain/treviFountainCtrl.h"

#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/exaltedPrivilegeDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/records/mainCity.h"
#include "engine/store/table.h"
#include "state/activities/timetable.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/city/grownHarvest.h"
#include "state/descriptions/resDesRead.h"
#include "state/developer/cheats.h"
#include "state/fountain/endlessTreasureCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/lords.h"
#include "state/purchases/exaltedPrivilegeCtrl.h"
#include "state/realm/answers.h"
#include "state/realm/lots.h"
#include "state/realm/postOnce.h"

using gActivityTimeActivityID::BUMPER_TREVIFOUNTAIN;

namespace gDeed {
constexpr Deed WISH{"wish"};  // for a resource: how many wishes
}

namespace {
struct WellLevel {
    std::vector<std::pair<int64_t, int64_t>> gives;  // for one wish: resource, amount
    COLUMNS(gives)
};
const engine::Table<WellLevel> wellLevels("wishes");

struct FoundItem {
    ItemId item = 0;
    int64_t count = 1, weight = 0;
    COLUMNS(item, count, weight)
};
const engine::Table<FoundItem> foundItems("wishDrops");

struct Fountain {
    static constexpr std::string_view name = "fountain";
    Renewed<int, Period::Day> freeWishes;                // that were made
    Renewed<std::map<ItemId, int>, Period::Day> bought;  // wishes for each resource
    bool hasWished = false;
    int nextMultiplier = 0;  // set by a cheat
    KEPT(freeWishes, bought, hasWished, nextMultiplier)
};

constexpr int wishesAtOnce = 10;

const timetable::Schedule festival({.id = BUMPER_TREVIFOUNTAIN,
                                    .every = span::week,
                                    .first = 4 * span::day,
                                    .phases = {{.kind = gActivityState::OPEN, .lasts = 2 * span::day}}});

int wellLevelOf(const Realm& realm, Uid lord) { return realm.read<City>(lord).levelOf(BUILDID::WISHING_WELL); }

/// The day's own wishes that are left, without those from coins.
int64_t dailyWishesLeft(const Realm& realm, Uid lord) {
    const auto* level = cityltCtrl::level(BUILDID::WISHING_WELL, wellLevelOf(realm, lord));
    const int64_t made = realm.read<Fountain>(lord).freeWishes.at(realm.now());
    return level ? std::max<int64_t>(0, level->gain(gBuildGain::WISHES) - made) : 0;
}
int64_t freeWishesLeft(const Realm& realm, Uid lord) {
    return dailyWishesLeft(realm, lord) + countOf(realm, lord, gIDDef::FREE_WISH_TIMES);
}

void useFreeWishes(Realm& realm, Uid lord, int64_t count) {
    const int64_t daily = std::min(count, dailyWishesLeft(realm, lord));
    realm.of<Fountain>(lord).freeWishes.change(realm.now()) += int(daily);
    if (count > daily) spend(realm, lord, {{gIDDef::FREE_WISH_TIMES, count - daily}});
}

int boughtToday(const Realm& realm, Uid lord, ItemId resource) {
    const auto& bought = realm.read<Fountain>(lord).bought.at(realm.now());
    return valueIn(bought, resource);
}
int mostBoughtADay(ItemId resource) {
    constexpr int mostOfRareOnes = 20;
    return resource == gIDDef::STEEL || resource == gIDDef::CRYSTAL ? mostOfRareOnes : TREASUREHUNT_COST_GOLD_MAX;
}
int64_t priceOf(const Realm& realm, Uid lord, ItemId resource, int64_t count) {
    int64_t gold = 0;
    for (int64_t i = 1; i <= count; ++i) gold += TREASUREHUNT_MIN_GOLD_COST * (boughtToday(realm, lord, resource) + i);
    return gold;
}

FountainData describe(const Realm& realm, Uid lord) {
    FountainData data{.multipleTimes = freeWishesLeft(realm, lord)};
    const WellLevel* level = wellLevels.find(wellLevelOf(realm, lord));
    if (!level) return data;
    const bool isFestival = timetable::isOpen(realm, BUMPER_TREVIFOUNTAIN, lord);
    const int64_t paidOfTen = wishesAtOnce - std::min<int64_t>(wishesAtOnce, data.multipleTimes);
    for (const auto& [resource, atHighest] : level->gives) {
        const int64_t amount = grownHarvest(realm, lord, atHighest, int(wellLevels.rows().size()));
        const int64_t bonus = isFestival ? amount / 2 : 0;
        data.multipleResource[resource] = {.resTotal = amount + bonus,
                                           .otherTotal = amount,
                                           .actTotal = bonus,
                                           .gold = priceOf(realm, lord, resource, 1),
                                           .goldTen = priceOf(realm, lord, resource, paidOfTen)};
    }
    return data;
}

int rollMultiplier(Realm& realm, Uid lord) {
    if (const int fixed = realm.read<Fountain>(lord).nextMultiplier) return realm.of<Fountain>(lord).nextMultiplier = 0, fixed;
    constexpr std::pair<int, int> chances[] = {
        {TREASUREHUNT_CRITICAL_MAX, 3}, {5, 10}, {2, 30}};  // of a hundred, each with the ones before
    const int64_t thrown = realm.roll(1, 100);
    for (const auto& [multiplier, upTo] : chances)
        if (thrown <= upTo) return multiplier;
    return 1;
}

std::vector<ItemStack> rollItem(Realm& realm) {
    constexpr double share = 0.1;
    if (!realm.dice().chance(share)) return {};
    const FoundItem& found = drawLot(realm.dice(), foundItems.rows(), &FoundItem::weight);
    return {{found.item, found.count}};
}

/// The first wish of all brings a treasure, so that a newcomer learns of them. Who pays gold finds none: there is gold in them.
std::optional<int64_t> rollTreasure(Realm& realm, Uid lord) {
    constexpr double share = 1 / 8.;
    const bool isFirst = !std::exchange(realm.of<Fountain>(lord).hasWished, true);
    return isFirst || realm.dice().chance(share) ? gainTreasure(realm, lord) : std::nullopt;
}

void tellWishes(Realm& realm) {
    realm.post(MESSAGE_TREVIFOUNTAIN_REFRESH_MULTIPLE{});
    postOnce<MESSAGE_MAINCITYVIEW_UPDATE_WISHINGWELL_VIEW>(realm);
}
const Turn newWishes(Period::Day, tellWishes);

/// Whatever gold he has. What is left after the free wishes is paid for.
ErrCode whyNotWishFor(const Realm& realm, Uid lord, ItemId resource, int64_t count) {
    const WellLevel* level = wellLevels.find(wellLevelOf(realm, lord));
    if (!level || !std::ranges::count(level->gives, resource, &std::pair<int64_t, int64_t>::first)) return gErrDef::Err_PRECOND_NOT_REACH;
    if (resDesRead::getUnLockLevel(resource) > castleLevelOf(realm, lord) || !resDesRead::isStarBuildUnLock(resource))
        return gErrDef::ERR_CASTLE_LV_NOT_ENOUGH;
    const int64_t paid = count - freeWishesLeft(realm, lord);
    const bool isWithinLimit = paid <= 0 || boughtToday(realm, lord, resource) + paid <= mostBoughtADay(resource);
    return isWithinLimit ? gErrDef::Err_None : gErrDef::Err_TREVIFOUNTAIN_CAST_GOLD_TIMES_LIMIT;
}

ErrCode wish(Realm& realm, Uid lord, ItemId resource, int count) {
    if (const ErrCode err = whyNotWishFor(realm, lord, resource, count)) {
        if (err != gErrDef::Err_TREVIFOUNTAIN_CAST_GOLD_TIMES_LIMIT) return err;
        realm.postTo(lord, MESSAGE_TREVIFOUNTAIN_MULTIPLE_SUCCESS{.err = err, .resourceType = resource});
        return toldByItsScreen(err);  // in other words for each resource
    }
    const FountainData before = describe(realm, lord);
    const int64_t brings = before.multipleResource.at(resource).resTotal;
    const int64_t free = std::min<int64_t>(count, before.multipleTimes), paid = count - free;
    const int64_t gold = priceOf(realm, lord, resource, paid);
    if (countOf(realm, lord, gIDDef::GOLD) < gold) return gErrDef::Err_GOLD_NOT_REACH;

    if (gold) spend(realm, lord, {{gIDDef::GOLD, gold}});
    if (free) useFreeWishes(realm, lord, free);
    if (paid) realm.of<Fountain>(lord).bought.change(realm.now())[resource] += int(paid);

    MESSAGE_TREVIFOUNTAIN_MULTIPLE_SUCCESS answer{.resourceType = resource};
    std::vector<ItemStack> gained;
    for (int i = 0; i < count; ++i) {
        WishResult result{.must = rollMultiplier(realm, lord), .drop = rollItem(realm)};
        result.addResource = brings * result.must;
        gained.push_back({resource, result.addResource});
        gained.insert(gained.end(), result.drop.begin(), result.drop.end());
        if (const auto treasure = i < free ? rollTreasure(realm, lord) : std::nullopt) answer.treasures.push_back(*treasure);
        answer.resData.push_back(std::move(result));
    }
    gain(realm, lord, gained);
    countDeed(realm, lord, gDeed::WISH, resource, count);

    answer.data = describe(realm, lord);
    if (count == 1) {
        answer.data->must = answer.resData.front().must;
        answer.data->drop = answer.resData.front().drop;
        answer.resData.clear();
    }
    realm.postTo(lord, std::move(answer));
    if (free && lord == realm.uid()) postOnce<MESSAGE_MAINCITYVIEW_UPDATE_WISHINGWELL_VIEW>(realm);
    return gErrDef::Err_None;
}

const Cheat wishMultiplier("wishMultiplier", "NUMBER", "the next wish counts so many times: 1, 2, 5 or 10",
                           [](Realm& realm, int multiplier) -> ErrCode {
                               if (multiplier < 1 || multiplier > TREASUREHUNT_CRITICAL_MAX) return Cheat::misused;
                               realm.player<Fountain>().nextMultiplier = multiplier;
                               return Cheat::done;
                           });
const Cheat freeWishes("freeWishes", "COUNT", "sets how many of the day's free wishes are left, and takes those from coins away",
                       [](Realm& realm, int count) -> ErrCode {
                           const Uid lord = realm.uid();
                           if (count < 0) return Cheat::misused;
                           if (const int64_t coins = countOf(realm, lord, gIDDef::FREE_WISH_TIMES))
                               spend(realm, lord, {{gIDDef::FREE_WISH_TIMES, coins}});
                           realm.player<Fountain>().freeWishes.change(realm.now()) += int(dailyWishesLeft(realm, lord)) - count;
                           tellWishes(realm);
                           return Cheat::done;
                       });
}  // namespace

FountainData treviFountainCtrl::getTreviFountainData() const { return describe(realm(), realm().uid()); }
int64_t treviFountainCtrl::getTreviFountainMultipleTimes() const { return freeWishesLeft(realm(), realm().uid()); }

ErrCode treviFountainCtrl::whyNotWish(ItemId resource, bool ten) const {
    return whyNotWishFor(realm(), realm().uid(), resource, ten ? wishesAtOnce : 1);
}

void treviFountainCtrl::multiple(ItemId resource) {
    request("multiple", {resource}, [=](Realm& realm) { return wish(realm, realm.uid(), resource, 1); });
}

void treviFountainCtrl::privilegeMultiple(ItemId resource) {
    request("privilegeMultiple", {resource}, [=](Realm& realm) -> ErrCode {
        if (!VeskDGetCtrl<exaltedPrivilegeCtrl>().checkPrivilege(gExaltedPrivilegeType::WISH_RESOURCE)) return gErrDef::ERR_NO_PERMISSION;
        return wish(realm, realm.uid(), resource, wishesAtOnce);
    });
}
