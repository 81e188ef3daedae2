#pragma once
#include <map>
#include <optional>
#include <vector>

#include "base/records/itemStack.h"
#include "base/records/marches.h"
#include "base/records/troops.h"

/// The one rule by which every fight is decided. It knows no realm: fights.h musters a lord's army and tells the result.
///
/// 1. A soldier has an attack and a toughness (defence + life) by his level. His army's effects raise them, the enemy's lower them.
/// 2. Infantry beats cavalry, cavalry archers, archers infantry, chariots traps and buildings, each line of traps one class:
///    half as much damage again, to that share of the enemy.
/// 3. A side's strength is the root of all its attack times all its toughness. The stronger wins; the defender wins a tie.
/// 4. With r = weaker / stronger, the loser loses 1 - r/2 of every kind and the winner 0.4 r⁴. Luck moves both by up to 5 %.
///    Defenders who may yield lose no more than the share at which they do, and end the enemy's losses with their own.
/// 5. Against a monster the winner loses 0.4 r², soldiers a tenth of that. One that loses is slain; else it keeps the rest of its life.
/// 6. The fallen are wounded up to the hospital's room, the highest levels first, and dead beyond it. Traps are destroyed. The enemy's
///    deadliness kills a share who had a bed; what rescues the wounded works against that, and saves as many of those without one.
/// 7. Attackers who win carry off what their survivors can load, the same share of every resource.
namespace battle {
using Troops = std::map<ItemId, int64_t>;
/// gBuffEffect: per mille. What counts in one fight only is added here, e.g. effects[gBuffEffect::TROOP_ATTACK_BOOST] += 100.
using Effects = std::map<int64_t, int64_t>;

/// What one lord brings.
struct Force {
    Uid owner = 0;
    Troops troops;  // and traps
    HeroList heroes;
    ArmsInfo arms;
    Effects effects;           // his own, and those of these heroes and artifacts
    int64_t hospitalRoom = 0;  // free beds; the forces of one owner share those of his first
};

/// A monster, or a building that defends itself.
struct Monster {
    int64_t attack = 0, life = 0;
    int64_t whole = 0, lost = 0;  // the life of an unhurt one, and what others have taken of it
    bool isBuilding = false;
};
/// One that is as strong as so many soldiers without any effect, and still stands after it has lost so much life.
Monster monsterLike(ItemId troop, int64_t count, int64_t lost = 0);

struct Battle {
    std::vector<Force> attackers, defenders;
    std::optional<Monster> monster;  // on the defenders' side
    std::optional<Monster> tower;    // shoots for the defenders; nobody asks how it fares
    std::vector<ItemStack> stock;    // what can be plundered
    double yieldsAt = 1;             // the share of the defenders after whose fall the rest give up
    bool withoutLosses = false;      // the fallen are counted, and all get up again
    uint64_t seed = 0;               // of its luck; 0: without any
};

/// How one force fared.
struct Outcome {
    Uid owner = 0;
    Troops survivors, fallen;  // without losses the fallen are among the survivors too
    Troops wounded, dead;      // of the fallen
    int64_t killed = 0;        // enemies who fell to it
    int64_t damage = 0;        // life that it took from the monster
    int64_t powerLost = 0;
    std::vector<ItemStack> plunder;
};

struct Result {
    bool attackersWon = false;
    std::vector<Outcome> attackers, defenders;  // in the order of the forces
    int64_t monsterLife = 0;                    // what is left of it
    std::vector<ItemStack> plunder;             // all that the stock lost

    /// All forces of one owner together.
    Outcome of(Uid owner) const;
};

Result decide(const Battle& battle);
Losses lossesOf(const Outcome& outcome);

/// Wounded who find a bed, the highest levels first; `beds` becomes what is left.
Troops takeBeds(const Troops& wounded, int64_t& beds);
int64_t countOf(const Troops& troops);
int64_t powerOf(const Troops& troops);  // whole
/// How much those troops carry, and how much of it one unit of a resource takes.
int64_t loadOf(const Troops& troops, const Effects& effects = {});
int64_t weightOf(ItemId resource);
}  // namespace battle
