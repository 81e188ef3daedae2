/*
 * Warframes are forged in the statue, put on by soldiers or got by exchange, and each request
 * makes its checks before it changes what the player has. Forging pays at once and starts a queue;
 * the queue's data carry the kind and number to the handler that hands out the warframes, or to
 * the one that refunds them. Wearing spends warframes and turns as many soldiers into another
 * kind. The exchange counts its uses per week. The getters at the end read the same stock, army
 * and tables that the requests work on.
 */
#include "state/army/braveStatue/armorSystemCtrl.h"

#include "base/constants/buildDef.h"
#include "base/constants/constValue.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/lists.h"
#include "base/records/mainCity.h"
#include "state/army/army.h"
#include "state/army/armyCtrl.h"
#include "state/army/braveStatue/statueWork.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/commonCheck.h"
#include "state/constantRead.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "state/items/stockFollower.h"
#include "state/kingdom/periods.h"
#include "state/player/lord.h"
#include "state/queues/queues.h"
#include "state/research/technologies.h"
#include "state/worldMap/worldMapDefine.h"

using armorSystemRead::Warframe;

namespace {
/// How often the player has used each line of the exchange.
struct WarframeExchanges {
    static constexpr std::string_view name = "warframeExchanges";
    // Uses by shopItemID. Readers go through at() and writers through change(), both with the
    // current time, because the counts belong to one week.
    Renewed<std::map<int64_t, int64_t>, Period::Week> made;
    KEPT(made)
};

// The notice carries only the id. Whoever receives it has to ask for the new number.
const StockFollower tellWarframes(gIDType::WARFRAME, [](Realm& realm, Uid lord, ItemId id, int64_t) {
    realm.postTo(lord, MESSAGE_MAINCITYVIEW_WARFRAME_NOTIFY{id});
});

// --- Forging: one kind at a time, in the statue

std::vector<ItemStack> forgingCosts(const Warframe& warframe, int64_t count) {
    // This is a copy, so multiplying leaves the table row as it was. Paying and refunding both
    // start from this sum and so agree on what an order cost.
    std::vector<ItemStack> costs = warframe.costRes;
    for (ItemStack& cost : costs) cost.count *= count;
    return costs;
}

void forged(Realm& realm, const Queue& queue, int64_t) {
    // Kind and number are those that forge put into the queue's data when it started the work.
    gain(realm, realm.uid(), {{queue.data.armorId, queue.data.count}});  // tells the screens
    tellStatueWork(realm);
}

void forgingCancelled(Realm& realm, const Queue& queue, int64_t) {
    // The cost is worked out again from the table, not remembered in the queue. Should the row be
    // gone, nothing is refunded, but the screens are still told that the work is over.
    if (const Warframe* warframe = armorSystemRead::warframe(queue.data.armorId))
        refund(realm, realm.uid(), forgingCosts(*warframe, queue.data.count), gConstValue::CANCEL_ARMYTRAIN_BACKRES_RATE);
    realm.post(MESSAGE_MAINCITYVIEW_FORG_WARFRAME_BACK{queue.data.armorId});
    realm.post(MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END{QUEUE_OPERATE_TYPE::CANCLE, queue.data.bid, queue.data.iid});
    tellStatueWork(realm);
}
// Both ends of an armor_forging queue lead here: the first handler for a finished one, the second
// for a cancelled one.
const QueueOwner forging({gQueueTypeDef::armor_forging}, {forged, forgingCancelled});

ErrCode forge(Realm& realm, const armorSystemCtrl::Forging& order) {
    const Warframe* warframe = armorSystemRead::warframe(order.armorId);
    const BuildCell* statue = realm.player<City>().highest(BUILDID::STAR_BRAVE_STATUE);
    // An order always goes through the queue, so only the two modes that accept waiting are let
    // in.
    const bool mayWait = order.mode == OPERATE_MODE::NORMAL || order.mode == OPERATE_MODE::GOLD_REPLACE;
    if (!warframe || !statue || !mayWait || order.num < 1 || order.num > buildLogic::getArmorMaxForgNum())
        return gErrDef::Err_ILLEGAL_PARAMS;
    if (!armorSystemRead::isUnlocked(order.armorId) || worldMapDefine::isInWarForbidSoldier(true)) return gErrDef::Err_PRECOND_NOT_REACH;
    // This also refuses while the statue rises or a craft is studied, since all three kinds of
    // work share it.
    if (statueWorkOf(realm)) return gErrDef::Err_QUEUE_BUSY;
    // Payment comes after all the other checks and before the queue starts. An order refused
    // earlier costs nothing, and one that cannot be paid starts nothing.
    if (const ErrCode err = payForTroops(realm, order.mode, forgingCosts(*warframe, order.num), 0)) return err;
    // The time for the whole batch is cut to a whole number only after multiplying: 3 pieces of
    // 90.5 take 271, where cutting each first would give 270.
    realm.player<Queues>().start(gQueueTypeDef::armor_forging, int64_t(warframe->forgTime * double(order.num)),
                                 {.bid = statue->bid, .iid = statue->iid, .armorId = order.armorId, .count = order.num});
    realm.post(MESSAGE_MAINCITYVIEW_FORG_WARFRAME_BACK{order.armorId});
    tellStatueWork(realm);
    return gErrDef::Err_None;
}

// --- Wearing: each soldier takes one and is another soldier from then on

ErrCode mayWear() {
    if (!commonCheck::isOn("WARFRAME_WEAR")) return gErrDef::ERR_MODULE_SWITCH_CLOSE;
    return worldMapDefine::isInWarForbidSoldier(true) ? gErrDef::Err_PRECOND_NOT_REACH : gErrDef::Err_None;
}

// Only healthy soldiers in the player's army count, and only those with exactly the id of the
// wearer.
int64_t wearersOf(const Realm& realm, const Warframe& warframe) {
    const auto& healthy = realm.player<Army>().healthy;
    return valueIn(healthy, warframe.wearer);
}

// Both callers have already made sure that there are at least so many warframes and wearers.
// Losing the old soldiers and gaining the new ones is one change: for 5 it is -5 of the wearer and
// +5 of the troop.
TroopCount putOn(Realm& realm, const Warframe& warframe, int64_t count) {
    spend(realm, realm.uid(), {{warframe.armorId, count}});
    changeTroops(realm, realm.uid(), {{warframe.wearer, -count}, {warframe.troop, count}});
    return {warframe.troop, count};
}

ErrCode wear(Realm& realm, const armorSystemCtrl::Wearing& wearing) {
    const Warframe* warframe = armorSystemRead::warframe(wearing.armorId);
    // The level sent along must match the last two digits of the wearer's id: 412 asks for 12. A
    // mismatch is refused like any other bad parameter.
    if (!warframe || wearing.num < 1 || wearing.num > constantRead::getConstValue("ARMOR_WEAR_LIMIT_NUM") ||
        wearing.level != warframe->wearer % 100)
        return gErrDef::Err_ILLEGAL_PARAMS;
    if (const ErrCode err = mayWear()) return err;
    if (!armorSystemRead::isUnlocked(wearing.armorId)) return gErrDef::Err_PRECOND_NOT_REACH;
    // Warframes and wearers are checked separately, with an error for each. Both checks must pass
    // before putOn, which makes none.
    if (countOf(realm, realm.uid(), wearing.armorId) < wearing.num) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    if (wearersOf(realm, *warframe) < wearing.num) return gErrDef::Err_ILLEGAL_PARAMS;
    // This has to stand before the troops change. It lives until the function returns, so its
    // lifetime spans the whole change.
    const PowerChange power(realm);
    realm.post(MESSAGE_MAINCITYVIEW_WEAR_WARFRAME_BACK{{putOn(realm, *warframe, wearing.num)}});
    return gErrDef::Err_None;
}

ErrCode wearAll(Realm& realm) {
    if (const ErrCode err = mayWear()) return err;
    // What fits is gathered first and changed afterwards, so an error leaves everything untouched.
    // The pointers lead to rows of the static table.
    std::vector<std::pair<const Warframe*, int64_t>> fitting;
    for (const Warframe& warframe : armorSystemRead::soldiersArmor()) {
        // The scarcer side decides: 8 warframes and 5 wearers let 5 be put on.
        const int64_t count = std::min(countOf(realm, realm.uid(), warframe.armorId), wearersOf(realm, warframe));
        if (count > 0 && armorSystemRead::isUnlocked(warframe.armorId)) fitting.emplace_back(&warframe, count);
    }
    // One error stands for several cases: no warframes, no one to wear them, or none unlocked.
    if (fitting.empty()) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    const PowerChange power(realm);
    // All kinds go into a single message, so the screen hears once of everything that was gained.
    MESSAGE_MAINCITYVIEW_WEAR_WARFRAME_BACK back;
    for (const auto& [warframe, count] : fitting) back.gained.push_back(putOn(realm, *warframe, count));
    realm.post(std::move(back));
    return gErrDef::Err_None;
}

const Cheat giveWarframes("warframes", "COUNT", "so many warframes of each kind, and the technologies that unlock them",
                          [](Realm& realm, int64_t count) {
                              if (count < 0) return Cheat::misused;
                              for (const Warframe& warframe : armorSystemRead::soldiersArmor()) {
                                  realm.player<Technologies>().levels[warframe.technologyID] = 1;
                                  // COUNT is the number to end up with, not one to add: with 2
                                  // held and 5 asked for, 3 are gained, and with 5 held nothing
                                  // happens.
                                  const int64_t more = count - countOf(realm, realm.uid(), warframe.armorId);
                                  if (more) gain(realm, realm.uid(), {{warframe.armorId, more}});
                              }
                              return Cheat::done;
                          });
}  // namespace

// --- What there is

int64_t armorSystemCtrl::getArmorNumByID(int64_t armorId) const { return ownCount(armorId); }

std::vector<armorSystemCtrl::Held> armorSystemCtrl::getArmorBagList() const {
    std::vector<Held> held;
    // The result follows the order of the table, not that of the player's stock.
    for (const Warframe& warframe : armorSystemRead::soldiersArmor())
        if (const int64_t count = ownCount(warframe.armorId)) held.push_back({warframe.armorId, count});
    return held;
}

int64_t armorSystemCtrl::getArmyNumByArmorId(int64_t armorId) const {
    const Warframe* warframe = armorSystemRead::warframe(armorId);
    return warframe ? wearersOf(realm(), *warframe) : 0;
}

ItemId armorSystemCtrl::getArmyIdByArmorId(int64_t armorId) const {
    const Warframe* warframe = armorSystemRead::warframe(armorId);
    return warframe ? warframe->wearer : 0;
}
std::vector<ItemStack> armorSystemCtrl::getArmorForgingCostRes(int64_t armorId) const {
    const Warframe* warframe = armorSystemRead::warframe(armorId);
    return warframe ? warframe->costRes : std::vector<ItemStack>{};
}
double armorSystemCtrl::getArmorForgTime(int64_t armorId) const {
    const Warframe* warframe = armorSystemRead::warframe(armorId);
    return warframe ? warframe->forgTime : 0;
}
int64_t armorSystemCtrl::getCurExchangeNum(int64_t shopItemID) const {
    return valueIn(player<WarframeExchanges>().made.at(serverTime()), shopItemID);
}

// --- Requests

void armorSystemCtrl::reqArmorSystemInit() {
    request("reqArmorSystemInit", {}, [](Realm& realm) -> ErrCode {
        // One notice goes out per kind, whether or not the player has any, so that listeners read
        // the numbers of all of them.
        for (const Warframe& warframe : armorSystemRead::soldiersArmor())
            realm.post(MESSAGE_MAINCITYVIEW_WARFRAME_NOTIFY{warframe.armorId});
        return gErrDef::Err_None;
    });
}

void armorSystemCtrl::reqArmorSystemForging(const Forging& forging) {
    // The order is copied into the handler, which therefore does not depend on the caller's object
    // still being there.
    request("reqArmorSystemForging", {forging.armorId, forging.num, forging.mode}, [=](Realm& realm) { return forge(realm, forging); });
}

void armorSystemCtrl::reqArmorSystemWearArmor(const Wearing& wearing) {
    request("reqArmorSystemWearArmor", {wearing.num, wearing.armorId, wearing.level}, [=](Realm& realm) { return wear(realm, wearing); });
}

void armorSystemCtrl::reqOneKeyWearArmor() { request("reqOneKeyWearArmor", {}, wearAll); }

void armorSystemCtrl::reqArmorExchange(const Exchanging& wanted) {
    request("reqArmorExchange", {wanted.shopItemID, wanted.count}, [=](Realm& realm) -> ErrCode {
        const auto* line = armorSystemRead::exchange(wanted.shopItemID);
        if (!line || wanted.count < 1) return gErrDef::Err_ILLEGAL_PARAMS;
        const int64_t made = valueIn(realm.read<WarframeExchanges>(realm.uid()).made.at(realm.now()), wanted.shopItemID);
        // Comparing with what is left avoids adding to a number that came with the request. With a
        // limit of 10 and 7 made, 3 pass and 4 are refused.
        if (wanted.count > line->limitNum - made) return gErrDef::Err_ITEM_USE_COUNT_IS_LIMIT;
        // Whole exchanges that the stock can pay are counted: 25 held at a price of 10 allow 2.
        // Dividing avoids an overflow from a huge count, and relies on the price above 0 that
        // Exchange::read demands.
        if (countOf(realm, realm.uid(), line->exchangeItem.id) / line->exchangeItem.count < wanted.count)
            return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
        // The uses are recorded only after all checks have passed, on top of the number read
        // above.
        realm.player<WarframeExchanges>().made.change(realm.now())[wanted.shopItemID] = made + wanted.count;
        spend(realm, realm.uid(), {line->exchangeItem}, wanted.count);
        gainShown(realm, realm.uid(), {line->shopItem}, wanted.count);
        realm.post(MESSAGE_MAINCITYVIEW_WEAR_WARFRAME_EXCHANGE_BACK{});
        return gErrDef::Err_None;
    });
}
