/*
 * Runs the player's places for treasures and the single dig that may go on among them. A treasure
 * arrives as READY, becomes DIG at once or waits as QUEUE, turns to REWARD when its time is over,
 * and leaves its place empty once the reward is taken. The time itself is kept by a queue, whose
 * end comes back through the handlers in digs to endDig(). A status of DIG and a running queue
 * therefore belong together, and finishLostDig mends them at login.
 */
#include "state/fountain/endlessTreasureCtrl.h"

#include "base/constants/errDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/lists.h"
#include "base/records/activities.h"
#include "state/developer/cheats.h"
#include "state/fountain/endlessTreasureRead.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/queues/queues.h"
#include "state/realm/lots.h"

using namespace gEndlessTreasureStatus;
using gQueueTypeDef::endless_treasure_queue;

namespace gDeed {
constexpr Deed ENDLESS_DIG{"endlessDig"};  // the treasure that he digs for
}

namespace {
// The number of places is fixed, and an empty one holds a blank treasure instead of being erased.
// So a treasure keeps its slot while others come and go.
struct Treasures {
    static constexpr std::string_view name = "endlessTreasures";
    std::vector<EndlessTreasure> held = std::vector<EndlessTreasure>(endlessTreasureCtrl::places);

    // Slots count from 1: slot 1 is held[0]. For a slot out of range it gives a blank treasure, so
    // callers can check the status without checking the slot first.
    const EndlessTreasure& at(int slot) const {
        static const EndlessTreasure none;
        return slot >= 1 && slot <= std::ssize(held) ? held[size_t(slot - 1)] : none;
    }
    // Of several the one in the lowest slot is found; null if there is none.
    EndlessTreasure* firstThatIs(int status) { return findIn(held, status, &EndlessTreasure::status); }
    KEPT(held)
};

// Sets the status and starts the queue together. Callers make sure that no other dig is running,
// as all digs share one type of queue.
void beginDig(Realm& realm, EndlessTreasure& treasure) {
    treasure.status = DIG;
    realm.player<Queues>().start(endless_treasure_queue, endlessTreasureRead::getTreasureTime(treasure.tID), {}, realm.now());
}

/// What was dug for gets that status, and the one that waits begins in the same second.
void endDig(Realm& realm, int status) {
    Treasures& treasures = realm.player<Treasures>();
    // Has to come before the next dig begins: with two treasures in DIG, the search could find the
    // new one and end it in place of the old.
    if (EndlessTreasure* dug = treasures.firstThatIs(DIG)) dug->status = status;
    if (EndlessTreasure* next = treasures.firstThatIs(QUEUE)) beginDig(realm, *next);
    realm.post(MESSAGE_TREVIFOUNTAIN_ENDLESSTREASURE_REFRESH{});
}
// A dig that runs out earns its reward. A cancelled one goes back to READY, and its next dig takes
// the full time again. Either way the waiting treasure moves up. Buying the time off is refused.
const QueueOwner digs({endless_treasure_queue}, {.done = [](Realm& realm, const Queue&, int64_t) { endDig(realm, REWARD); },
                                                 .cancelled = [](Realm& realm, const Queue&, int64_t) { endDig(realm, READY); },
                                                 .boughtOff = [](Realm&) { return gErrDef::Err_QUEUE_CANNOT_SPEED; }});

/// A request about the treasure in one place, which has to be in one of these states.
Realm::Work onTreasure(int slot, std::vector<int> states, std::function<ErrCode(Realm&, EndlessTreasure&)> act) {
    return [=](Realm& realm) -> ErrCode {
        // Guards the index in the next line as well: a slot out of range reads as a blank
        // treasure, whose status none of the callers lists.
        if (!std::ranges::count(states, realm.read<Treasures>(realm.uid()).at(slot).status)) return gErrDef::Err_PRECOND_NOT_REACH;
        const ErrCode err = act(realm, realm.player<Treasures>().held[size_t(slot - 1)]);
        // Screens are told after a success; a refusal has changed nothing that they show.
        if (!err) realm.post(MESSAGE_TREVIFOUNTAIN_ENDLESSTREASURE_REFRESH{});
        return err;
    };
}

// Asks the queue and not the statuses, so it tells whether time is really running.
bool isDigRunning(const Realm& realm) { return realm.player<Queues>().find(endless_treasure_queue); }
const AtLogin finishLostDig("digWithoutQueue", [](Realm& realm) {  // which a damaged save may have lost
    const bool isDug = std::ranges::count(realm.read<Treasures>(realm.uid()).held, DIG, &EndlessTreasure::status) != 0;
    // A treasure still in DIG without its queue would wait for an end that never comes. It counts
    // as dug, and the waiting one begins.
    if (isDug && !isDigRunning(realm)) endDig(realm, REWARD);
});

bool place(Realm& realm, Uid lord, int64_t tID) {
    EndlessTreasure* free = realm.of<Treasures>(lord).firstThatIs(NONE);
    // Takes the first empty place. When all are full nothing is changed or posted, and the null
    // pointer is returned as false.
    if (free) *free = {tID, READY}, realm.postTo(lord, MESSAGE_TREVIFOUNTAIN_ENDLESSTREASURE_REFRESH{});
    return free;
}

const Cheat giveTreasure("treasure", "[ID]", "gives a treasure to dig for, while a place is free",
                         [](Realm& realm, std::optional<int64_t> tID) -> ErrCode {
                             // Without an ID one is drawn by lot, as in play.
                             if (!tID) return gainTreasure(realm, realm.uid()) ? Cheat::done : gErrDef::Err_BACKPACK_IS_FULL;
                             // A given ID has to be among those that can be drawn.
                             if (!std::ranges::count(endlessTreasureRead::chances(), *tID, &endlessTreasureRead::Chance::tID))
                                 return Cheat::misused;
                             return place(realm, realm.uid(), *tID) ? Cheat::done : gErrDef::Err_BACKPACK_IS_FULL;
                         });
// Ends the queue and leaves the statuses alone; these follow in the handlers of digs, as after a
// dig that ran its full time.
const Cheat finishDig("finishDig", "", "the running dig ends now", [](Realm& realm) -> ErrCode {
    if (!isDigRunning(realm)) return gErrDef::Err_QUEUE_NOT_FOUND;
    finishQueue(realm, endless_treasure_queue);
    return Cheat::done;
});
}  // namespace

std::optional<int64_t> gainTreasure(Realm& realm, Uid lord) {
    const auto all = endlessTreasureRead::chances();
    // The lot is drawn before a place is looked for, so the dice are used even if all places are
    // full and nothing is returned.
    const int64_t found = drawLot(realm.dice(), all, &endlessTreasureRead::Chance::weight).tID;
    return place(realm, lord, found) ? std::optional(found) : std::nullopt;
}

// --- What screens ask

std::vector<EndlessTreasure> endlessTreasureCtrl::getAllTreasureInfo() const { return player<Treasures>().held; }
EndlessTreasure endlessTreasureCtrl::getTreasureInfoByIndex(int slot) const { return player<Treasures>().at(slot); }
// Counts by tID and not by status, so treasures that wait, are dug for or have their reward ready
// are all included.
int endlessTreasureCtrl::getTreasureSetNum() const {
    const auto& held = player<Treasures>().held;
    return int(std::ranges::count_if(held, [](const EndlessTreasure& each) { return each.tID != 0; }));
}

std::optional<endlessTreasureCtrl::Placed> endlessTreasureCtrl::firstThatIs(int status) const {
    const auto& held = player<Treasures>().held;
    const auto found = std::ranges::find(held, status, &EndlessTreasure::status);
    if (found == held.end()) return {};
    // Turned back into a slot that counts from 1, as the requests take it: the third of held is
    // slot 3.
    return Placed{*found, int(found - held.begin()) + 1};
}

// --- Requests

void endlessTreasureCtrl::reqDig(int slot) {
    request("reqDig", {slot}, onTreasure(slot, {READY}, [](Realm& realm, EndlessTreasure& treasure) -> ErrCode {
                // A second dig is refused here; reqJoin is the way to line one up behind the
                // first.
                if (isDigRunning(realm)) return gErrDef::Err_QUEUE_BUSY;
                beginDig(realm, treasure);
                // Comes after the check above, so a refused request counts no deed.
                countDeed(realm, realm.uid(), gDeed::ENDLESS_DIG, treasure.tID);
                return gErrDef::Err_None;
            }));
}

void endlessTreasureCtrl::reqStopDig(int slot) {
    // Changes no status itself: cancelling the queue calls the handler in digs, which sets READY,
    // starts the waiting treasure and posts the refresh. That is why it doesn't go through
    // onTreasure(), which would post another.
    request("reqStopDig", {slot}, [=](Realm& realm) -> ErrCode {
        if (realm.read<Treasures>(realm.uid()).at(slot).status != DIG) return gErrDef::Err_PRECOND_NOT_REACH;
        return cancelQueue(realm, endless_treasure_queue) ? gErrDef::Err_None : gErrDef::Err_QUEUE_NOT_FOUND;
    });
}

void endlessTreasureCtrl::reqJoin(int slot) {
    request("reqJoin", {slot}, onTreasure(slot, {READY}, [](Realm& realm, EndlessTreasure& treasure) -> ErrCode {
                // A treasure leaves QUEUE for DIG when another dig ends, so without a running dig
                // it would wait for good.
                if (!isDigRunning(realm)) return gErrDef::Err_QUEUE_NOT_FOUND;
                // One treasure waits at a time.
                if (realm.player<Treasures>().firstThatIs(QUEUE)) return gErrDef::Err_QUEUE_BUSY;
                treasure.status = QUEUE;
                return gErrDef::Err_None;
            }));
}

void endlessTreasureCtrl::reqCancel(int slot) {
    request("reqCancel", {slot}, onTreasure(slot, {QUEUE}, [](Realm&, EndlessTreasure& treasure) -> ErrCode {
                treasure.status = READY;
                return gErrDef::Err_None;
            }));
}

void endlessTreasureCtrl::reqReward(int slot, int choice) {
    request("reqReward", {slot, choice}, [=](Realm& realm) -> ErrCode {
        // A copy, as its place is emptied below.
        const EndlessTreasure treasure = realm.read<Treasures>(realm.uid()).at(slot);
        // An empty place is taken to mean that the reward was fetched already, and a slot out of
        // range gets the same answer. A treasure that is there but not dug up is told apart by its
        // tID.
        if (treasure.status != REWARD) return treasure.tID ? gErrDef::Err_PRECOND_NOT_REACH : gErrDef::ERR_AWARD_HAVE_GET;
        const auto choices = endlessTreasureRead::getTreasureAward(treasure.tID);
        // Choices count from 1 too: of three, 1 to 3 are taken, and 0 or 4 are refused before they
        // become an index.
        if (choice < 1 || choice > std::ssize(choices)) return gErrDef::Err_ILLEGAL_PARAMS;
        gainShown(realm, realm.uid(), choices[size_t(choice - 1)]);
        // Frees the place for the next treasure, and a repeated request finds it empty, so the
        // reward can't be taken twice.
        realm.player<Treasures>().held[size_t(slot - 1)] = {};
        realm.post(MESSAGE_TREVIFOUNTAIN_ENDLESSTREASURE_REFRESH{.isReward = true});
        return gErrDef::Err_None;
    });
}

void endlessTreasureCtrl::reqRemove(int slot) {
    // A running dig has to be stopped first, or its queue would go on without a treasure. One
    // whose reward is ready can't be removed either.
    request("reqRemove", {slot}, onTreasure(slot, {READY, QUEUE}, [](Realm&, EndlessTreasure& treasure) -> ErrCode {
                treasure = {};
                return gErrDef::Err_None;
            }));
}
