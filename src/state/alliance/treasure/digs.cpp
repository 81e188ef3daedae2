/*
 * Holds the rules of the alliance's treasure: what is offered, digging, calling for help, helping,
 * hurrying and claiming. Offers and the calls of simulated allies are worked out from the seed and
 * the time, and an offer is saved only when the player digs or refreshes. The request functions
 * check everything first, then spend, change the saved digs, note a record and tell the screens. A
 * chest or help counts as open once its end has passed; nothing is switched at that moment, and an
 * event only tells the player. Leaving the alliance clears chests, helps and records.
 */
#include "state/alliance/treasure/digs.h"

#include "base/constants/allianceMenuDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/records/scenes.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/treasure/allianceTreasureltCtrl.h"
#include "state/chat/rules/happenings.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/lords.h"
#include "state/realm/lots.h"

using allianceTreasureltCtrl::chest;
using Digs = TreasureDigs;

namespace gDeed {
constexpr Deed ALLIANCE_DIG{"allianceDig"};  // a chest for which he digs
}

namespace {
constexpr int64_t offerLasts = 8 * span::hour, callLasts = 2 * span::hour;
// An offer has five chests and lasts eight hours, so three offers make a day.
constexpr int chestsOffered = 5, digsADay = 6, helpsADay = 6;

// --- What is offered: the first chests of each eight hours follow from the seed, so that looking saves nothing

int64_t drawChest(Dice& dice) {
    return drawLot(dice, allianceTreasureltCtrl::chests(), [](const auto& chest) { return chest.weight; }).id;
}

// The numbering goes on from lastIndex, so a refreshed chest does not take the index of one that
// was dug up before: after 7001 to 7005 come 7006 to 7010.
void layOut(Digs& digs, Dice& dice) {
    digs.offers.clear();
    for (int i = 0; i < chestsOffered; ++i) digs.offers.push_back({++digs.lastIndex, drawChest(dice)});
}

/// His digs as they are now, with an offer of these hours.
Digs& digsOf(Realm& realm, Uid lord) {
    Digs& digs = realm.of<Digs>(lord);
    if (const int64_t hours = realm.now() / offerLasts; digs.offeredFrom != hours) {
        // This must come before offeredFrom is set. Otherwise treasureOfferedTo would take the old
        // offers for current ones and give them back. As the hours differ here, it lays out a
        // fresh five, so back() has something to read.
        digs.offers = treasureOfferedTo(realm, lord);
        digs.lastIndex = digs.offers.back().index;
        digs.offeredFrom = hours;
    }
    return digs;
}

// --- Who may, and what is under way

ErrCode checkDigger(const Realm& realm, Uid lord) {
    if (!allianceIdOf(realm, lord)) return allianceErrors::notMember;
    // Needs both a depot of sufficient level and a full hour in the alliance.
    const bool isOpen = buildingLevelOf(realm, lord, BUILDID::DEPOT) >= DEPOT_LV_ALLIANCE_TRRASURE && !newcomersWait(realm, lord);
    return isOpen ? gErrDef::Err_None : allianceErrors::treasureClosed;
}

// Works on offers as well as chests, saved or copied, and gives the list's end when the index is
// not there.
template <class List>
auto findChest(List& list, int index) {
    return std::ranges::find(list, index, [](const auto& each) { return each.index; });
}
// An index alone is not enough here: calls are numbered by their turn, so allies who call in the
// same turn share it.
auto findHelp(auto& digs, Uid owner, int index) {
    return std::ranges::find_if(digs.helps, [=](const Digs::Help& help) { return help.owner == owner && help.index == index; });
}

void note(Realm& realm, Uid lord, int kind, const Digs::Record& record) {
    constexpr size_t mostRecords = 30;
    auto& records = realm.of<Digs>(lord).records[kind];
    records.push_back(record);
    records.back().time = realm.now();
    // One record is added at a time, so dropping the oldest one keeps the list at 30. hasHelped
    // relies on these records, so a list too short for the calls still open would offer an ally's
    // chest twice.
    if (records.size() > mostRecords) records.erase(records.begin());
}

void tellOfChests(Realm& realm, Uid lord) {
    realm.postTo(lord, MESSAGE_ALLIANCE_TREASURE_DIGLIST_REFRESH{});
    realm.postTo(lord, MESSAGE_ALLIANCE_TREASURE_HELPLIST_REFRESH{});
    realm.postTo(lord, MESSAGE_GREEN_POINT_UPDATE{});
    realm.postTo(lord, MESSAGE_GREEN_POINT_UPDATE_BYTYPE{ALLIANCE_MAIN_MENU_TYPE::STOREHOUSE});
}

// Declared ahead because the event and the planning call each other.
void planOpening(Realm& realm, Uid lord);
const LordEvent chestOpens("allianceChestOpens", [](Realm& realm, Uid lord, int64_t) {
    tellOfChests(realm, lord);
    planOpening(realm, lord);
});
void planOpening(Realm& realm, Uid lord) {
    std::optional<int64_t> next;
    const auto consider = [&](const auto& list) {
        for (const auto& each : list)
            if (each.ends > realm.now()) next = std::min(next.value_or(each.ends), each.ends);
    };
    consider(realm.read<Digs>(lord).chests), consider(realm.read<Digs>(lord).helps);
    chestOpens.follow(realm, next, lord);
}
// Ties the planning to changes of the digs, which is why the functions below that add or move an
// end do not call it themselves.
const AfterChange<Digs> planChests(planOpening);

/// An ally has come. Now and then he is in a hurry, and pays for it.
const LordEvent allyDigs("allyHelpsToDig", [](Realm& realm, Uid lord, int64_t index) {
    constexpr double hurries = 0.15;
    std::vector<Uid> allies = membersOf(realm, allianceIdOf(realm, lord));
    std::erase_if(allies, [](Uid ally) { return !isSimulated(ally); });
    Digs& digs = realm.of<Digs>(lord);
    const auto chest = findChest(digs.chests, int(index));
    // Minutes lie between the call and this event. By now the chest may have opened or been
    // emptied, or he may have left the alliance; then nothing happens.
    if (allies.empty() || chest == digs.chests.end() || chest->helper || chest->ends <= realm.now()) return;
    chest->helper = realm.dice().pick(allies);
    // Takes off half of what is left, not half of the whole: with 3 hours left, 90 minutes remain.
    chest->ends -= (chest->ends - realm.now()) / 2;
    note(realm, lord, TreasureRecord::Own, {.event = TreasureRecord::Helped, .treasure = chest->treasure, .other = chest->helper});
    if (realm.dice().chance(hurries)) {
        // The end moves to the present, which makes the chest open. This comes on top of the help,
        // so both records are written.
        chest->ends = realm.now();
        note(realm, lord, TreasureRecord::Own, {.event = TreasureRecord::Hurried, .treasure = chest->treasure, .other = chest->helper});
    }
    tellOfChests(realm, lord);
});

void expectOffer(Realm& realm);
const Event newOffer("allianceTreasureOffer", [](Realm& realm, int64_t) {
    realm.post(MESSAGE_ALLIANCE_TREASURE_LIST_REFRESH{});
    realm.post(MESSAGE_ALLIANCE_TREASURE_HELPLIST_REFRESH{});  // every third offer begins a day, with new helps
    // Each offer plans the next one, at the following multiple of eight hours: at hour 20 that is
    // (20 / 8 + 1) * 8 = 24.
    expectOffer(realm);
});
/// He hears of none that came and went in his absence.
void expectOffer(Realm& realm) { newOffer.at(realm, (realm.present() / offerLasts + 1) * offerLasts); }
const AtLogin expectOfferAtLogin("allianceTreasureOffer", expectOffer);

/// Whoever leaves loses what he has not claimed; what he did today still counts.
const MembershipListener leaveTreasure([](Realm& realm, const MembershipListener::Change& change) {
    // Asking with has first avoids making a record for a lord who never had one.
    if (change.joined || !realm.has<Digs>(change.lord)) return;
    Digs& digs = realm.of<Digs>(change.lord);
    // The counts of today stay, so leaving and joining again brings no new digs or helps.
    digs.chests.clear(), digs.helps.clear(), digs.records.clear();
    tellOfChests(realm, change.lord);
});

// --- The allies whom the realm plays: who calls for help with which chest follows from the seed and the hour

std::optional<TreasureCall> callOf(const Realm& realm, Uid lord, int64_t turn, double chance) {
    // The dice start from the seed, the ally and the turn, so the same call comes out on each look
    // without being saved. The treasure is drawn after the same rolls each time, so it does not
    // change while the call is open.
    Dice dice(realm.seed(), "allianceTreasureCall", lord, turn);
    if (!dice.chance(chance)) return {};
    // A call begins within the first hour of its turn and stays open for 20 to 110 minutes. It can
    // thus last until 170 minutes after the turn began, 50 minutes into the next one.
    const int64_t begins = turn * callLasts + dice.roll(0, callLasts / 2), answered = begins + dice.roll(20, 110) * span::minute;
    if (realm.now() < begins || realm.now() >= answered) return {};
    return TreasureCall{lord, int(turn), drawChest(dice)};
}

// Looks at the records and not at the helps, because a help disappears when its share is taken
// while the call may still be open. The record that matches is the one from helpWithTreasure,
// which carries the index.
bool hasHelped(const Digs& digs, Uid owner, int index) {
    const auto records = digs.records.find(TreasureRecord::Help);
    return records != digs.records.end() &&
           std::ranges::any_of(records->second, [=](const Digs::Record& record) { return record.other == owner && record.index == index; });
}

// --- Cheats

const Cheat openChests("openChests", "", "the chests of the alliance's treasure that he digs up or helps with are open",
                       [](Realm& realm) -> ErrCode {
                           Digs& digs = realm.player<Digs>();
                           // Chests that are already open keep their earlier end.
                           for (Digs::Chest& each : digs.chests) each.ends = std::min(each.ends, realm.now());
                           for (Digs::Help& each : digs.helps) each.ends = std::min(each.ends, realm.now());
                           tellOfChests(realm, realm.uid());
                           return Cheat::done;
                       });
const Cheat fullChests("treasureRewards", "OWN HELPED", "so many open chests wait for him, dug up by him and by others",
                       [](Realm& realm, int own, int helped) -> ErrCode {
                           constexpr int most = 100;
                           if (own < 0 || helped < 0 || own > most || helped > most || !allianceIdOf(realm, realm.uid()))
                               return Cheat::misused;
                           const auto& chests = allianceTreasureltCtrl::chests();
                           std::vector<Uid> members = membersOf(realm, allianceIdOf(realm, realm.uid()));
                           // If he is the alliance's only member, he stands as the owner of the
                           // chests himself.
                           if (members.size() > 1) std::erase(members, realm.uid());
                           Digs& digs = realm.player<Digs>();
                           digs.chests.clear(), digs.helps.clear();
                           // Negative indexes, -1, -2 and so on, keep these apart from chests dug
                           // out of real offers, whose numbers are counted upwards. When more are
                           // wanted than the table has rows, the rows are gone through again.
                           for (int i = 0; i < own; ++i) digs.chests.push_back({.index = -1 - i, .treasure = chests[i % chests.size()].id});
                           for (int i = 0; i < helped; ++i)
                               digs.helps.push_back({members[i % members.size()], -1 - i, chests[i % chests.size()].id});
                           tellOfChests(realm, realm.uid());
                           return Cheat::done;
                       });
}  // namespace

std::vector<TreasureDigs::Offer> treasureOfferedTo(const Realm& realm, Uid lord) {
    const Digs& known = realm.read<Digs>(lord);
    const int64_t hours = realm.now() / offerLasts;
    // Once digsOf has saved this period's offer, that one counts, with its dug chests missing and
    // its refreshes included.
    if (known.offeredFrom == hours) return known.offers;
    constexpr int perOffer = 1000;
    // Each period starts a new thousand: period 7 has the indexes 7001 to 7005. That leaves room
    // for 200 layouts of five before the next period's numbers.
    Digs fresh{.lastIndex = int(hours) * perOffer};
    Dice dice(realm.seed(), "allianceTreasure", lord, hours);
    layOut(fresh, dice);
    return fresh.offers;
}

std::vector<TreasureCall> treasureCallsTo(const Realm& realm, Uid helper) {
    constexpr double callsAtATime = 7;
    std::vector<Uid> allies = membersOf(realm, allianceIdOf(realm, helper));
    std::erase_if(allies, [](Uid ally) { return !isSimulated(ally); });
    std::vector<TreasureCall> calls;
    const Digs& digs = realm.read<Digs>(helper);
    const int64_t turn = realm.now() / callLasts;
    // Looks at the previous turn too, since its calls can reach into this one; older ones have
    // ended. The chance aims at 7 calls a turn: 70 allies have 0.1 each, while 10 allies are held
    // at 0.5 and make about 5. With no allies the loop does not run, so nothing is divided by
    // zero.
    for (const Uid ally : allies)
        for (const int64_t each : {turn, turn - 1})
            if (const auto call = callOf(realm, ally, each, std::min(0.5, callsAtATime / double(allies.size())));
                call && !hasHelped(digs, ally, call->index))
                calls.push_back(*call);
    return calls;
}

int64_t newcomersWait(const Realm& realm, Uid lord) {
    // Somebody who joined 20 minutes ago waits another 2400 seconds; after an hour it stays at 0.
    return std::max<int64_t>(0, membershipOf(realm, lord).joined + span::hour - realm.now());
}
int treasureDigsLeft(const Realm& realm, Uid lord) { return std::max(0, digsADay - realm.read<Digs>(lord).today.at(realm.now()).digs); }
int treasureHelpsLeft(const Realm& realm, Uid lord) { return std::max(0, helpsADay - realm.read<Digs>(lord).today.at(realm.now()).helps); }

// The reasons for waiting are taken in order: the newcomer's hour, a treasure closed to him, no
// digs left today, and last a free chest that is still closed.
int64_t nextFreeDig(const Realm& realm, Uid lord) {
    if (const int64_t wait = newcomersWait(realm, lord)) return wait;
    if (checkDigger(realm, lord)) return span::day;
    if (!treasureDigsLeft(realm, lord)) return nextTurn(Period::Day, realm.now()) - realm.now();
    // Only chests that were dug for free hold up the next free dig, and the one that opens last
    // decides. A free one with 2 hours left and a paid one with 5 give 7200 seconds. Help brings
    // the next free dig nearer as well, since it moves the end.
    int64_t left = 0;
    for (const Digs::Chest& each : realm.read<Digs>(lord).chests)
        if (each.isFree) left = std::max(left, each.ends - realm.now());
    return left;
}

// At hour 20, 4 hours are left. Exactly at a change it gives the full eight hours, never 0.
int64_t nextTreasureOffer(const Realm& realm, Uid /*lord*/) { return offerLasts - realm.now() % offerLasts; }

int64_t treasureRefreshPrice(const Realm& realm, Uid lord) {
    // The first refresh of the day is free, and each further one costs one step more than the
    // last.
    return realm.read<Digs>(lord).today.at(realm.now()).refreshes * ALLIANCE_TREASURE_GOLD_REFRESH;
}

// The price follows the time that is left, rounded down but at least 1: for 100 gold and 1800 of
// 7200 seconds it is 25. A total of 0 also gives 1 rather than a division by zero.
int64_t priceToHurry(int64_t gold, int64_t left, int64_t total) { return std::max<int64_t>(1, total > 0 ? gold * left / total : 0); }

int unclaimedChests(const Realm& realm, Uid lord) {
    return int(std::ranges::count_if(realm.read<Digs>(lord).chests, [&](const Digs::Chest& each) { return each.ends <= realm.now(); }));
}
int unclaimedShares(const Realm& realm, Uid lord) {
    return int(std::ranges::count_if(realm.read<Digs>(lord).helps, [&](const Digs::Help& each) { return each.ends <= realm.now(); }));
}

ErrCode refreshTreasure(Realm& realm, Uid lord) {
    if (const ErrCode err = checkDigger(realm, lord)) return err;
    if (!treasureDigsLeft(realm, lord)) return allianceErrors::noDigLeft;
    const int64_t gold = treasureRefreshPrice(realm, lord);
    if (countOf(realm, lord, gIDDef::GOLD) < gold) return gErrDef::Err_GOLD_NOT_REACH;
    if (gold) spend(realm, lord, {{gIDDef::GOLD, gold}});
    // digsOf must come before the new layout. It marks the digs as belonging to this period;
    // otherwise the next look would replace the offer he has just paid for with the seeded one.
    Digs& digs = digsOf(realm, lord);
    ++digs.today.change(realm.now()).refreshes;
    // Uses the realm's running dice and not seeded ones, so the new chests do not follow from the
    // hour.
    layOut(digs, realm.dice());
    realm.postTo(lord, MESSAGE_ALLIANCE_TREASURE_LIST_REFRESH{.isRefresh = true});
    return gErrDef::Err_None;
}

ErrCode digTreasure(Realm& realm, Uid lord, int index) {
    if (const ErrCode err = checkDigger(realm, lord)) return err;
    if (unclaimedChests(realm, lord) >= ALLIANCE_TREASURE_AWARD_MAX_COUNT) return allianceErrors::tooManyRewards;
    if (!treasureDigsLeft(realm, lord)) return allianceErrors::noDigLeft;
    // This is a copy of the offer, so the chest found in it can still be read after the saved one
    // is erased below. An index from an earlier period is not found and is refused.
    const auto offers = treasureOfferedTo(realm, lord);
    const auto offer = findChest(offers, index);
    if (offer == offers.end()) return allianceErrors::noChestLeft;
    // Has to be settled before the new chest is added, since a free chest would itself hold up the
    // next free dig.
    const bool isFree = nextFreeDig(realm, lord) <= 0;
    if (!isFree && countOf(realm, lord, gIDDef::GOLD) < priceOfFurtherDig) return gErrDef::Err_GOLD_NOT_REACH;

    if (!isFree) spend(realm, lord, {{gIDDef::GOLD, priceOfFurtherDig}});
    Digs& digs = digsOf(realm, lord);
    // If the offer was not saved yet, digsOf makes the same one from the same seed and period, so
    // the index is there.
    digs.offers.erase(findChest(digs.offers, index));
    digs.chests.push_back(
        {.index = index, .treasure = offer->treasure, .ends = realm.now() + chest(offer->treasure).hours * span::hour, .isFree = isFree});
    ++digs.today.change(realm.now()).digs;
    countDeed(realm, lord, gDeed::ALLIANCE_DIG, offer->treasure);
    note(realm, lord, TreasureRecord::Own, {.event = TreasureRecord::Dug, .treasure = offer->treasure});
    realm.postTo(lord, MESSAGE_ALLIANCE_TREASURE_LIST_REFRESH{});
    tellOfChests(realm, lord);
    return gErrDef::Err_None;
}

ErrCode callForTreasureHelp(Realm& realm, Uid lord, int index) {
    const auto& chests = realm.read<Digs>(lord).chests;
    const auto found = findChest(chests, index);
    // A chest can be called for once, and only while it is still closed.
    if (found == chests.end() || found->isCalled || found->ends <= realm.now()) return allianceErrors::noChestLeft;
    findChest(realm.of<Digs>(lord).chests, index)->isCalled = true;
    // An ally comes after 2 to 7 minutes. The event carries only the index and looks the chest up
    // again when it fires.
    allyDigs.at(realm, realm.now() + realm.roll(2, 7) * span::minute, lord, index);
    tellOfChest(realm, lord, found->treasure, chest(found->treasure).quality);
    realm.postTo(lord, MESSAGE_ALLIANCE_TREASURE_DIGLIST_REFRESH{});
    return gErrDef::Err_None;
}

ErrCode helpWithTreasure(Realm& realm, Uid helper, Uid owner, int index) {
    if (const ErrCode err = checkDigger(realm, helper)) return err;
    if (unclaimedShares(realm, helper) >= ALLIANCE_TREASURE_AWARD_MAX_COUNT) return allianceErrors::tooManyRewards;
    if (!treasureHelpsLeft(realm, helper)) return allianceErrors::noHelpLeft;
    // The calls are worked out again here, so one that has run out or was already answered is
    // refused, even if a screen still shows it.
    const auto calls = treasureCallsTo(realm, helper);
    const auto* call = findIf(calls, [=](const TreasureCall& each) { return each.owner == owner && each.index == index; });
    if (!call) return allianceErrors::noChestLeft;
    Digs& digs = realm.of<Digs>(helper);
    // The helper waits half as long as the table says: a chest of 3 hours opens for him after 5400
    // seconds.
    digs.helps.push_back({owner, index, call->treasure, realm.now() + chest(call->treasure).hours * span::hour / 2});
    ++digs.today.change(realm.now()).helps;
    note(realm, helper, TreasureRecord::Help,
         {.event = TreasureRecord::Helping, .treasure = call->treasure, .other = owner, .index = index});
    tellOfChests(realm, helper);
    return gErrDef::Err_None;
}

ErrCode hurryTreasure(Realm& realm, Uid helper, Uid owner, int index) {
    if (unclaimedShares(realm, helper) >= ALLIANCE_TREASURE_AWARD_MAX_COUNT) return allianceErrors::tooManyRewards;
    const Digs& known = realm.read<Digs>(helper);
    const auto help = findHelp(known, owner, index);
    if (help == known.helps.end() || help->ends <= realm.now()) return allianceErrors::noChestLeft;
    const auto& row = chest(help->treasure);
    // The time left is measured against the full time, while a help runs for only half of it. For
    // 100 gold and 4 hours, the price right after helping is 100 * 7200 / 14400 = 50.
    const int64_t gold = priceToHurry(row.gold, help->ends - realm.now(), row.hours * span::hour);
    if (countOf(realm, helper, gIDDef::GOLD) < gold) return gErrDef::Err_GOLD_NOT_REACH;
    spend(realm, helper, {{gIDDef::GOLD, gold}});
    // This only opens the chest; the share still has to be claimed through takeShare.
    findHelp(realm.of<Digs>(helper), owner, index)->ends = realm.now();
    tellOfChests(realm, helper);
    return gErrDef::Err_None;
}

ErrCode emptyChest(Realm& realm, Uid lord, int index) {
    const auto& chests = realm.read<Digs>(lord).chests;
    const auto found = findChest(chests, index);
    if (found == chests.end() || found->ends > realm.now()) return allianceErrors::noChestLeft;
    // Copied out first, because the chest is erased before its award and record are made from it.
    const int64_t treasure = found->treasure;
    auto& own = realm.of<Digs>(lord).chests;
    own.erase(findChest(own, index));
    gainShown(realm, lord, chest(treasure).award);
    note(realm, lord, TreasureRecord::Own, {.event = TreasureRecord::Emptied, .treasure = treasure});
    tellOfChests(realm, lord);
    return gErrDef::Err_None;
}

ErrCode takeShare(Realm& realm, Uid helper, Uid owner, int index) {
    const Digs& known = realm.read<Digs>(helper);
    const auto help = findHelp(known, owner, index);
    if (help == known.helps.end() || help->ends > realm.now()) return allianceErrors::noChestLeft;
    const int64_t treasure = help->treasure;
    Digs& digs = realm.of<Digs>(helper);
    // The help is removed before the share is given, so a second request for it finds nothing.
    digs.helps.erase(findHelp(digs, owner, index));
    gainShown(realm, helper, chest(treasure).share);
    // This record has no index. The one noted when he helped still keeps the call from being shown
    // to him again.
    note(realm, helper, TreasureRecord::Help, {.event = TreasureRecord::Shared, .treasure = treasure, .other = owner});
    tellOfChests(realm, helper);
    return gErrDef::Err_None;
}
