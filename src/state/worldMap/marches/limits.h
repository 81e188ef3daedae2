#pragma once
#include <span>

#include "state/realm/realm.h"
#include "state/worldMap/marches/marchRecord.h"

// How many marches any lord may send, how large, how fast. The realm checks by these, and the dispatch screen shows them.

int marchQueuesOf(const Realm& realm, Uid lord);
int64_t marchCapacityOf(const Realm& realm, Uid lord, const HeroList& heroes = {}, const ArmsInfo& arms = {});
/// For the members' soldiers; 0 without a hall of war.
int64_t rallyRoomOf(const Realm& realm, Uid leader);
/// Marches in a rally of that alliance, the leader's among them. It grows with the places for members.
int rallySizeOf(const Realm& realm, int64_t aid);
/// No other can join it.
bool isRallyFull(const Realm& realm, const MarchRecord& leader);
int64_t embassyRoomOf(const Realm& realm, Uid lord);
int64_t marketLoadOf(const Realm& realm, Uid lord);
int64_t marketTaxOf(const Realm& realm, Uid lord);  // per mille
/// What no attacker takes of each resource.
int64_t protectedStockOf(const Realm& realm, Uid lord);
bool isNewLord(const Realm& realm, Uid lord);  // whom nobody may attack yet
/// Nobody may attack him, now or at that later time: he is under a peace shield, or still a new lord.
bool isSafe(const Realm& realm, Uid lord, int64_t later = 0);

/// The bonuses of a lord and of those who lead his march.
struct MarchBonus {
    MarchBonus(const Realm& realm, Uid lord, const HeroList& heroes = {}, const ArmsInfo& arms = {}, std::span<const int64_t> wanted = {});
    /// All that secondsFor() asks.
    static const std::span<const int64_t> ofPace;
    int64_t operator[](int64_t effect) const { return effects.contains(effect) ? effects.at(effect) : 0; }
    /// The slowest troop sets the pace; without troops it is a caravan's, or the scouts'.
    int64_t secondsFor(const MarchWay& way, const MarchTroops& troops, int goalType, bool leadsRally = false,
                       int64_t pace = gResourceHelpMoveSpeed) const;
    int64_t loadOf(const MarchTroops& troops) const;

    Uid lord;
    std::map<int64_t, int64_t> effects;
};

/// From his city, at the pace of those whom he sends.
int64_t secondsTo(const Realm& realm, Uid lord, const MarchOrder& order, const MapObject& goal);

bool mayJoinUnder(const RallyTerms& terms, ItemId troop);
/// Without traps, the highest levels first, up to so many.
MarchTroops bestTroopsOf(const Realm& realm, Uid lord, int64_t most, const RallyTerms& terms = {});
