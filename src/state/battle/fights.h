#pragma once
#include <string_view>

#include "state/battle/battle.h"
#include "state/kingdom/deeds.h"

// Battles in the realm: whoever stages one musters the forces, lets them fight, and sees to what follows.
//
//     battle::Battle raid{.attackers = {musterForce(realm, lord, troops, heroes, arms)}, .defenders = {musterDefence(realm, other)}};
//     const battle::Result result = fight(realm, {"city", other}, raid);
//     sufferAtHome(realm, result.defenders.front());
//     ...and when the march is home: bringHome(realm, result.attackers.front());

namespace gDeed {
inline constexpr Deed KILL{"kill"};  // about 0: enemy soldiers who fell to him, in battles with losses
inline constexpr Deed WIN{"win"};    // about 0: battles won, of any kind
}  // namespace gDeed

/// The troops with the lord's effects, those of the heroes at their true levels and of the artifact, and his hospital's room.
battle::Force musterForce(const Realm& realm, Uid lord, battle::Troops troops, const HeroList& heroes = {}, const ArmsInfo& arms = {});
/// All that is in his city, with the heroes on its wall.
battle::Force musterDefence(const Realm& realm, Uid lord);
/// Free beds.
int64_t hospitalRoomOf(const Realm& realm, Uid lord);

/// What a battle is about. The feature that stages it names the kind: "city", "monster", "arena".
struct Occasion {
    std::string_view kind;
    int64_t subject = 0;
    bool isRally = false;  // the attackers came as one, their leader first
};
/// Decides it with the realm's dice and tells all listeners. It moves no soldier and no resource.
battle::Result fight(Realm& realm, Occasion occasion, battle::Battle battle);
/// How it would end without luck, with the same bonuses.
battle::Result foresee(const Realm& realm, Occasion occasion, battle::Battle battle);

/// A force from his city: the fallen leave it, the wounded go to the hospital.
void sufferAtHome(Realm& realm, const battle::Outcome& outcome);
/// A force that had left it: the survivors join his army, the wounded go to the hospital, the plunder is his.
void bringHome(Realm& realm, const battle::Outcome& outcome);
/// They have had their beds since the battle, whatever has become of the others. A simulated lord's wounded are well again at midnight.
void admitWounded(Realm& realm, Uid lord, const battle::Troops& wounded);

struct Fought {
    Occasion occasion;
    const battle::Battle& battle;
    const battle::Result& result;
};
/// A city was attacked in its own kingdom. What happens to one on a war's map is over with the war, and makes no enemies.
bool isRaid(const Realm& realm, const Fought& fought);
/// Hears of every battle, within the request or event in which it is fought.
struct FightListener {
    using Hear = void (*)(Realm& realm, const Fought& fought);
    explicit FightListener(Hear hear);
};
/// Adds bonuses to any battle before it is decided: a fortress's to rallies, a war's to its map.
struct FightBonus {
    using Add = void (*)(const Realm& realm, Occasion occasion, battle::Battle& battle);
    explicit FightBonus(Add add);
};
