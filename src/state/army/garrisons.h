#pragma once
#include <map>
#include <optional>
#include <vector>

#include "base/records/army.h"
#include "state/realm/realm.h"

// The heroes in the military fortress of any lord, and what they give to the rallies that he leads or joins.

/// A player's.
struct Garrison {
    static constexpr std::string_view name = "garrison";
    std::vector<FortressPlace> places;
    KEPT(places)
};

/// It opens with the hall of war's stars.
bool hasFortress(const Realm& realm, Uid lord);
/// Where each of his heroes serves. A simulated lord divides his between the camps.
std::vector<FortressPlace> garrisonOf(const Realm& realm, Uid lord);
/// What the hero would give in that place.
int64_t buffOfHero(const Realm& realm, Uid lord, const FortressPlace& place);
/// What all in the camps of one type give, in one fortress or in all. A sum within one lord's camps has no limit.
FortressBuffs campBuffsOf(const Realm& realm, Uid lord, int campType, std::optional<int> fortessType = {});

/// A hero who is dead, a prisoner, on the march or on the wall can't move in.
bool canServe(int heroState);
/// Puts him there, whoever was there and wherever he served.
ErrCode placeHero(Realm& realm, Uid lord, const FortressPlace& place);
ErrCode removeHero(Realm& realm, Uid lord, const FortressPlace& place);

// --- In a rally the leader's order camps and the members' charge camps count

FortressBuffs rallyBuffsOf(const Realm& realm, Uid lord, bool leads);
/// The buffs of all but the leader. Here the limits hold, from the second member on.
FortressBuffs membersBuffs(const std::map<Uid, FortressBuffs>& buffsByLord, Uid leader);
