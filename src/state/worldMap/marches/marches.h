#pragma once
#include <functional>
#include <optional>

#include "state/realm/realm.h"
#include "state/worldMap/marches/marchRecord.h"

// The marches of all lords: out, at work, back. What one does at its goal is its errand (errand.h).

// --- Looking. A pointer holds until its march is home.

using Marches = std::vector<const MarchRecord*>;  // the oldest first
const MarchRecord* findMarch(const Realm& realm, int64_t id);
Marches marchesThat(const Realm& realm, const std::function<bool(const MarchRecord&)>& fit);
Marches marchesOf(const Realm& realm, Uid lord);
/// Marches at work on an object: gatherers, guards, reinforcements.
Marches marchesAt(const Realm& realm, int64_t objectId);
/// Somebody is on his way there, or at work.
bool isSought(const Realm& realm, int64_t objectId);
/// Also marches on their way to stay there.
Marches helpersOf(const Realm& realm, int64_t objectId);
/// Also those who are still walking to the leader.
Marches membersOfRally(const Realm& realm, int64_t leadersMarch);
int64_t soldiersIn(const Marches& marches);
/// His healthy soldiers who are out of the city.
MarchTroops troopsAwayOf(const Realm& realm, Uid lord);
/// The wounded whom they carry home.
MarchTroops woundedAwayOf(const Realm& realm, Uid lord);
/// That hero, lieutenant or artifact of his goes with one.
bool isOnMarch(const Realm& realm, Uid lord, int64_t id);
bool leadsRally(const MarchRecord& march);  // until it has arrived or turned back
bool leadsAnyRally(const Realm& realm, Uid lord);
/// He has one that fits and hasn't turned back.
bool hasMarchOut(const Realm& realm, Uid lord, const std::function<bool(const MarchRecord&)>& fits);
/// When one that is under way will be at its goal; a rally that still gathers, with those who have joined it by now, and `joining`.
int64_t arrivalOf(const Realm& realm, const MarchRecord& march, const MarchTroops& joining = {});
/// Builders go home when the building stands; whoever gathers in one of the alliance's, at the latest when its time is over. 0: they stay.
int64_t stageEndOf(const Realm& realm, const MarchRecord& march);
/// The one that leads its rally; without one it leads itself.
const MarchRecord& leaderOf(const Realm& realm, const MarchRecord& march);
/// Why it goes there for nothing, as far as one knows now; 0: it would be let in. A shield may fall at any time, and counts only for who
/// gives an `arrival` that it outlasts.
ErrCode whyInVain(const Realm& realm, const MarchRecord& march, int64_t arrival = std::numeric_limits<int64_t>::max());

/// What troops are going to do at their goal.
struct MarchWork {
    ItemStack yield{};
    int64_t seconds = 0;
};
/// What an order would mean, whoever goes.
struct MarchPlan {
    ErrCode refusal = 0;
    MapObject goal;
    std::optional<int64_t> room;  // for soldiers there
    int64_t stamina = 0;
    bool isHostile = false;  // it costs his shield
    RallyTerms terms;        // of the rally that he joins
    int64_t leaves = 0;      // when that sets out
    int64_t arrives = 0;     // and is at its goal
    int64_t vanishes = 0;    // when the goal will have gone
};
MarchPlan planMarch(const Realm& realm, Uid lord, const MarchOrder& order);

// --- What a lord does

/// `started` gets its id.
ErrCode startMarch(Realm& realm, Uid lord, const MarchOrder& order, int64_t* started = nullptr);
/// For nothing: his own march that stands, or another's that helps him or joins his rally. A leader's recall ends the rally.
ErrCode recallMarch(Realm& realm, Uid lord, int64_t id);
ErrCode checkRecall(const Realm& realm, Uid lord, const MarchRecord& march);
/// Members may then not speed up the rally.
ErrCode forbidSpeedUps(Realm& realm, Uid leader, int64_t id, bool forbid);

/// Why he may not speed it up; 0: he may, though an item could be wasted on it.
ErrCode checkSpeedUp(const Realm& realm, Uid lord, const MarchRecord& march);
/// The items that would act on it, for a gItemType MARCH_SPEED_UP or MARCH_BACK.
std::vector<ItemId> marchItemsFor(const MarchRecord& march, int itemType);
ErrCode checkMarchItem(const Realm& realm, Uid lord, const MarchRecord& march, ItemId item);
/// One from his bag; with `buys` one at the shop's price.
ErrCode useMarchItem(Realm& realm, Uid lord, int64_t id, ItemId item, bool buys = false);

// --- What befalls them

/// The object has gone: who works there goes home. Who is on his way finds out when he arrives.
void sendHomeFrom(Realm& realm, int64_t objectId);
/// At once, with all that it holds: its city has moved, or its war is over.
void fetchHome(Realm& realm, const Marches& marches);
/// Its stage ends now.
void finishStage(Realm& realm, int64_t id);

/// Hears of every march, within the request or event that changes it, or makes it go there in vain: the war list, the watch tower, a war's
/// scores.
struct MarchListener {
    enum class Change { Started, Changed, Home };  // Home: it is dropped right after
    using Hear = void (*)(Realm& realm, const MarchRecord& march, Change change);
    explicit MarchListener(Hear hear);
};
