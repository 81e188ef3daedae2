/*
 * Decides a battle in one step, without rounds. Forces are summed up into bodies by kind, raised
 * by their effects and joined into a line per side; the two lines then face each other to find
 * their attack. The ratio of the strengths gives the share of each side that falls, and that share
 * is applied to the troops of each force. Beds, rescue, kills, damage and plunder follow from
 * those losses, so the order in decide matters. The same battle with the same seed gives the same
 * result.
 */
#include "state/battle/battle.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <random>

#include "base/constants/armyDef.h"
#include "base/constants/buffDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "state/army/armyltCtrl.h"
#include "state/developer/virtualBuff.h"

namespace battle {
namespace {
constexpr double advantage = 0.5;        // more damage to what one beats
constexpr double winnersLoss = 0.4;      // of an even fight
constexpr double losersLoss = 0.5;       // of an even fight; of a rout, all
constexpr double luck = 0.05;            // by which losses vary
constexpr double againstMonsters = 0.1;  // of the losses
constexpr double weakest = 0.1;          // no effect lowers a value further

/// What beats and is beaten. The first five are the gArmyClass.
enum Kind { Plain, Infantry, Cavalry, Archers, Chariots, Elite, Rockfall, Rockets, Logs, Building, KindCount };
constexpr bool isTrap(Kind kind) { return kind == Rockfall || kind == Rockets || kind == Logs; }

// Infantry beats cavalry, cavalry archers, archers infantry, and a trap stands in for one of
// these. Chariots beat traps and buildings. Plain, elite and building beat nothing and gain no
// advantage.
constexpr bool beats(Kind kind, Kind other) {
    switch (kind) {
        case Infantry:
        case Rockets:
            return other == Cavalry;
        case Cavalry:
        case Logs:
            return other == Archers;
        case Archers:
        case Rockfall:
            return other == Infantry;
        case Chariots:
            return isTrap(other) || other == Building;
        default:
            return false;
    }
}

Kind kindOf(ItemId troop) {
    // Indexed by soldier type, whose order differs from that of Kind: elite comes last here. The
    // type must lie between 0 and 8.
    constexpr Kind bySoldierType[] = {Plain, Infantry, Cavalry, Archers, Chariots, Rockfall, Rockets, Logs, Elite};
    return bySoldierType[armyltCtrl::getSoldierType(troop)];
}

// 250 gives 1.25, and -950 gives 0.1 instead of 0.05, so an effect can't turn a value to zero or
// below.
double factor(int64_t perMille) { return std::max(weakest, 1 + double(perMille) / 1000); }

/// What the best of a side's forces does to the enemy.
int64_t strongest(const std::vector<Force>& side, int64_t effect) {
    // The best one counts, not the sum, so more forces with the same effect don't add up. Starting
    // from 0 also ignores negative values.
    int64_t most = 0;
    for (const Force& force : side) most = std::max(most, valueIn(force.effects, effect));
    return most;
}

/// All soldiers of one kind in one force.
struct Body {
    double attack = 0, defense = 0, life = 0;
    double restraint = advantage;
    double toughness() const { return defense + life; }
};
using Bodies = std::array<Body, KindCount>;

void applyEffects(Body& body, Kind kind, const Effects& effects, int64_t defenseLowered) {
    using namespace gBuffEffect;
    const auto all = [&](int64_t effect) { return valueIn(effects, effect); };
    if (isTrap(kind)) {
        // Traps gain from their own boost alone; the effects of soldiers and the enemy's lowering
        // of defence pass them by.
        body.attack *= factor(all(TRAP_ATTACK_BOOST));
        return;
    }
    // The effects are named for the infantry, and ofClass finds the matching one for this kind.
    const auto own = [&](int infantryEffect) { return all(ofClass(infantryEffect, kind)); };
    // Boosts of one sort add up before the two sorts multiply: 200 and 100 on attack with 500 on
    // damage make 1.3 * 1.5 = 1.95.
    body.attack *= factor(all(TROOP_ATTACK_BOOST) + own(INFANTRY_ATTACK_BOOST) - all(TROOP_ATTACK_REDUCE)) *
                   factor(all(DAMAGE_BOOST) + own(INFANTRY_DAMAGE_BOOST));
    body.defense *= factor(all(TROOP_DEFENSE_BOOST) + own(INFANTRY_DEFENSE_BOOST) - all(TROOP_DEFENSE_REDUCE) - defenseLowered);
    body.life *= factor(all(TROOP_HP_BOOST) + own(INFANTRY_HP_BOOST));
    body.restraint += double(own(INFANTRY_RESTRAINT_BOOST)) / 1000;
}

Bodies bodiesOf(const Force& force, int64_t defenseLowered) {
    Bodies bodies;
    for (const auto& [id, count] : force.troops) {
        // A negative count is taken as nobody, so it can't weaken the others of its kind.
        const double soldiers = double(std::max<int64_t>(0, count));
        Body& body = bodies[kindOf(id)];
        body.attack += soldiers * armyltCtrl::withSkills(id, ARMY_ATTR::ATTACK);
        body.defense += soldiers * armyltCtrl::withSkills(id, ARMY_ATTR::DEFENSE);
        body.life += soldiers * armyltCtrl::withSkills(id, ARMY_ATTR::LIFE);
    }
    // Starts behind Plain, which has no class to take effects from.
    for (int kind = Infantry; kind < KindCount; ++kind)
        if (bodies[kind].life > 0) applyEffects(bodies[kind], Kind(kind), force.effects, defenseLowered);
    return bodies;
}

Bodies bodiesOf(const Monster& monster) {
    Bodies bodies;
    // Defence stays 0 because toughness adds defence and life anyway; monsterLike puts both into
    // life.
    bodies[monster.isBuilding ? Building : Plain] = {.attack = double(monster.attack), .life = double(monster.life)};
    return bodies;
}

/// One side as it stands on the field.
class Line {
public:
    Line(const std::vector<Force>& forces, const std::vector<Force>& enemies) {
        const int64_t defenseLowered = strongest(enemies, gBuffEffect::ARMY_DEFENCE_REDUCE);
        for (const Force& force : forces) add(bodiesOf(force, defenseLowered));
    }
    // To be called before either line faces the other, since face needs the enemy's full
    // toughness. What is added after the forces stands behind them, which keeps the indexes of
    // forces and outcomes equal.
    void add(const Bodies& bodies) {
        forces_.push_back(bodies);
        for (int kind = 0; kind < KindCount; ++kind) {
            toughnessOf_[kind] += bodies[kind].toughness();
            toughness_ += bodies[kind].toughness();
        }
    }
    // Attack grows with the share of the enemy that a kind beats: 1000 against a line that is 60%
    // such troops becomes 1000 * (1 + 0.5 * 0.6) = 1300. It adds to the totals, so it may run once
    // per line. It reads only the enemy's toughness, so it doesn't matter which side goes first.
    void face(const Line& enemy) {
        for (const Bodies& bodies : forces_) {
            double attack = 0;
            for (int kind = 0; kind < KindCount; ++kind)
                attack += bodies[kind].attack * (1 + bodies[kind].restraint * enemy.shareBeatenBy(Kind(kind)));
            attacks_.push_back(attack);
            attack_ += attack;
        }
    }
    // Twice the army has twice the attack and twice the toughness, and the root makes that twice
    // the strength, not four times.
    double strength() const { return std::sqrt(attack_ * toughness_); }
    /// Divides what the whole side did among its forces, by their attack. Nothing is lost to rounding.
    void credit(int64_t total, std::vector<Outcome>& outcomes, int64_t Outcome::*field) const {
        double attackSoFar = 0;
        int64_t given = 0;
        for (size_t i = 0; i < outcomes.size() && attack_ > 0; ++i) {
            attackSoFar += attacks_[i];
            // Rounds the running total and gives the difference. A total of 10 among three equal
            // attackers gives 3, 4 and 3. If a monster or a tower helps, its share falls behind
            // the last outcome and is credited to nobody.
            const int64_t due = std::llround(double(total) * attackSoFar / attack_);
            outcomes[i].*field = due - std::exchange(given, due);
        }
    }

private:
    double shareBeatenBy(Kind kind) const {
        double beaten = 0;
        for (int other = 0; other < KindCount; ++other)
            if (beats(kind, Kind(other))) beaten += toughnessOf_[other];
        // Testing beaten also guards the division, as toughness_ can't be 0 when a part of it
        // isn't.
        return beaten > 0 ? beaten / toughness_ : 0;
    }
    std::vector<Bodies> forces_;
    std::vector<double> attacks_;
    std::array<double, KindCount> toughnessOf_{};
    double attack_ = 0, toughness_ = 0;
};

/// The share of each side that falls.
struct Tolls {
    double attackers = 0, defenders = 0;
};
Tolls tollsOf(double attack, double defence, uint64_t seed, bool isHunt) {
    // Scatters the seed first, because this generator starts with similar numbers for neighbouring
    // seeds.
    std::minstd_rand dice(uint32_t((seed * 0x9E3779B97F4A7C15) >> 33));
    // Between about 0.95 and 1.05. Seed 0 means no luck, for a result without chance.
    const auto lucky = [&] { return seed ? 1 + luck * (2 * double(dice()) / double(dice.max()) - 1) : 1; };
    const double ratio = std::min(attack, defence) > 0 ? std::min(attack, defence) / std::max(attack, defence) : 0;
    // At 1000 against 800 the ratio is 0.8: without luck the winner loses 0.4 * 0.8^4, about 16%,
    // and the loser 1 - 0.5 * 0.8 = 60%. In a hunt the square makes it about 26% for the winner.
    // With ratio 0 the winner loses nobody and the loser everybody.
    const double winner = winnersLoss * std::pow(ratio, isHunt ? 2 : 4) * lucky(), loser = 1 - (1 - losersLoss) * ratio * lucky();
    // A draw goes to the defenders, as it does for attackersWon in decide; the two tests must
    // agree.
    return attack > defence ? Tolls{winner, loser} : Tolls{loser, winner};
}

Outcome strike(const Force& force, double toll) {
    Outcome outcome{.owner = force.owner};
    for (const auto& [id, count] : force.troops) {
        if (count <= 0) continue;
        // The survivors are the rest and not rounded on their own, so both parts add up to the
        // count. The toll must lie between 0 and 1.
        const int64_t fallen = std::llround(double(count) * toll);
        if (fallen > 0) outcome.fallen.emplace_hint(outcome.fallen.end(), id, fallen);
        if (fallen < count) outcome.survivors.emplace_hint(outcome.survivors.end(), id, count - fallen);
    }
    return outcome;
}

/// `slain`: the share of the fallen who die even with a bed. `rescued`: that of those without one who get up again.
void tend(Outcome& outcome, int64_t& beds, double slain, double rescued) {
    Troops alive;
    for (const auto& [id, count] : outcome.fallen)
        if (!isTrap(kindOf(id))) alive.emplace_hint(alive.end(), id, count - std::llround(double(count) * slain));
    // Lowers beds for the caller, so the next force of the same owner finds what is left. With 100
    // fallen, slain 0.2 and 50 beds, 80 are alive, 50 of them wounded, and 50 die. Traps aren't
    // among the living and take no bed.
    outcome.wounded = takeBeds(alive, beds);
    for (const auto& [id, count] : alive)
        if (const int64_t up = std::llround(double(count - valueIn(outcome.wounded, id)) * rescued)) {
            // Whoever gets up moves from the fallen to the survivors. This must happen before the
            // dead are counted and the lost power is taken, or he would appear in both.
            outcome.survivors[id] += up;
            outcome.fallen[id] -= up;
        }
    for (const auto& [id, count] : outcome.fallen)
        if (const int64_t dead = count - valueIn(outcome.wounded, id)) outcome.dead.emplace_hint(outcome.dead.end(), id, dead);
    // Includes the wounded, whose power is gone until they are healed.
    outcome.powerLost = powerOf(outcome.fallen);
}

std::vector<Outcome> suffer(const std::vector<Force>& side, const std::vector<Force>& enemies, double toll, bool withoutLosses) {
    const int64_t massacre = strongest(enemies, gBuffEffect::MASSACRE);
    // By owner, since several forces may share one lord's hospital. The room named by his first
    // force counts, and later ones use the remainder.
    std::map<Uid, int64_t> beds;
    std::vector<Outcome> outcomes;
    for (const Force& force : side) {
        Outcome& outcome = outcomes.emplace_back(strike(force, toll));
        // The enemy's effect and the own one cancel out: 300 against 100 makes 0.2 slain, 100
        // against 300 makes 0.2 rescued. So at most one of the two is above 0.
        const double slain = std::clamp(double(massacre - valueIn(force.effects, gBuffEffect::SALVATION)) / 1000, -1.0, 1.0);
        // The fallen stay noted, so the other side is still credited with kills, but nobody is
        // wounded or dead and no power is lost.
        if (withoutLosses) outcome.survivors = force.troops;
        else
            tend(outcome, beds.try_emplace(force.owner, std::max<int64_t>(0, force.hospitalRoom)).first->second, std::max(0.0, slain),
                 std::max(0.0, -slain));
    }
    return outcomes;
}

int64_t fallenOf(const std::vector<Outcome>& side) {
    int64_t fallen = 0;
    for (const Outcome& outcome : side) fallen += countOf(outcome.fallen);
    return fallen;
}

void addTo(std::vector<ItemStack>& stacks, ItemStack added) {
    auto* same = findIn(stacks, added.id, &ItemStack::id);
    if (!same) stacks.push_back(added);
    else same->count += added.count;
}

void plunder(const Battle& battle, Result& result) {
    double weight = 0, allLoad = 0;
    for (const auto& [id, count] : battle.stock) weight += double(std::max<int64_t>(0, count) * weightOf(id));
    // Without this an empty stock and no load would divide by zero below.
    if (weight <= 0) return;
    std::vector<double> loads;
    for (size_t i = 0; i < battle.attackers.size(); ++i)
        allLoad += loads.emplace_back(double(loadOf(result.attackers[i].survivors, battle.attackers[i].effects)));
    for (size_t i = 0; i < loads.size(); ++i)
        for (const auto& [id, count] : battle.stock) {
            // The larger of weight and load decides. With 600 food and 100 iron the stock weighs
            // 1200; a load of 300 takes a quarter, 150 food and 25 iron, which weigh 300. If the
            // loads exceed the stock, it is shared by load instead. Rounding down keeps the sum
            // within the stock.
            const ItemStack taken{id, int64_t(double(count) * loads[i] / std::max(weight, allLoad))};
            if (taken.count <= 0) continue;
            result.attackers[i].plunder.push_back(taken);
            addTo(result.plunder, taken);
        }
}

void addTo(Outcome& sum, const Outcome& added) {
    for (const auto field : {&Outcome::survivors, &Outcome::fallen, &Outcome::wounded, &Outcome::dead})
        for (const auto& [id, count] : added.*field) (sum.*field)[id] += count;
    for (const auto field : {&Outcome::killed, &Outcome::damage, &Outcome::powerLost}) sum.*field += added.*field;
    for (const ItemStack& stack : added.plunder) addTo(sum.plunder, stack);
}
}  // namespace

Result decide(const Battle& battle) {
    // Both lines must be complete, helpers included, before they face each other.
    Line attack(battle.attackers, battle.defenders), defence(battle.defenders, battle.attackers);
    for (const auto& helper : {battle.monster, battle.tower})
        if (helper) defence.add(bodiesOf(*helper));
    attack.face(defence);
    defence.face(attack);

    Result result{.attackersWon = attack.strength() > defence.strength()};
    Tolls tolls = tollsOf(attack.strength(), defence.strength(), battle.seed, battle.monster.has_value());
    if (attack.strength() == 0) tolls = {};   // nobody came
    if (tolls.defenders > battle.yieldsAt) {  // from then on nobody fights any more
        // The attackers' toll shrinks in step with the defenders', so it has to be scaled before
        // theirs is overwritten. Tolls of 0.2 and 0.6 with yieldsAt 0.3 become 0.1 and 0.3. Who
        // won doesn't change.
        tolls.attackers *= battle.yieldsAt / tolls.defenders;
        tolls.defenders = battle.yieldsAt;
    }
    if (battle.monster && !battle.monster->isBuilding) tolls.attackers *= againstMonsters;
    result.attackers = suffer(battle.attackers, battle.defenders, tolls.attackers, battle.withoutLosses);
    result.defenders = suffer(battle.defenders, battle.attackers, tolls.defenders, battle.withoutLosses);
    // Runs after both sides have been tended, so those who got up again count as nobody's kill.
    attack.credit(fallenOf(result.defenders), result.attackers, &Outcome::killed);
    defence.credit(fallenOf(result.attackers), result.defenders, &Outcome::killed);

    if (battle.monster) {
        const int64_t life = battle.monster->life;
        // A beaten monster has no life left whatever the toll says, even if it yielded early. The
        // damage credited next is what it really lost.
        result.monsterLife = result.attackersWon ? 0 : life - int64_t(double(life) * tolls.defenders);
        attack.credit(life - result.monsterLife, result.attackers, &Outcome::damage);
    }
    // Loads depend on the survivors, so the losses have to be settled first.
    if (result.attackersWon) plunder(battle, result);
    return result;
}

Losses lossesOf(const Outcome& outcome) {
    Losses losses{.wounded = countOf(outcome.wounded)};
    for (const auto& [id, count] : outcome.dead) (isTrap(kindOf(id)) ? losses.traps : losses.dead) += count;
    return losses;
}

// A lord may have several forces in one battle; without any the sum is empty but still carries his
// id.
Outcome Result::of(Uid owner) const {
    Outcome sum{.owner = owner};
    for (const auto* side : {&attackers, &defenders})
        for (const Outcome& outcome : *side)
            if (outcome.owner == owner) addTo(sum, outcome);
    return sum;
}

Monster monsterLike(ItemId troop, int64_t count, int64_t lost) {
    const auto all = [=](std::string_view attribute) { return int64_t(armyltCtrl::armyAttr(troop, attribute)) * count; };
    const int64_t whole = all(ARMY_ATTR::DEFENSE) + all(ARMY_ATTR::LIFE);
    // A monster that was hurt before keeps its full attack and fights with the life that is left:
    // 5000 less 1200 is 3800. At least 1 stays, so its line has some toughness.
    return {.attack = all(ARMY_ATTR::ATTACK), .life = std::max<int64_t>(1, whole - lost), .whole = whole, .lost = lost};
}

Troops takeBeds(const Troops& wounded, int64_t& beds) {
    std::vector<std::pair<double, ItemId>> byPower;
    for (const auto& [id, count] : wounded) byPower.emplace_back(armyltCtrl::armyAttr(id, ARMY_ATTR::POWER), id);
    // The strongest troops get the beds first; at equal power the higher id goes first, which
    // keeps the result the same each time. Beds at or below 0 admit nobody.
    std::ranges::sort(byPower, std::greater{});
    Troops admitted;
    for (const auto& [power, id] : byPower)
        if (const int64_t count = std::min(beds, wounded.at(id)); count > 0) {
            admitted[id] = count;
            beds -= count;
        }
    return admitted;
}

int64_t countOf(const Troops& troops) {
    int64_t sum = 0;
    for (const auto& [id, count] : troops) sum += count;
    return sum;
}

int64_t powerOf(const Troops& troops) { return int64_t(armyltCtrl::powerOf(troops)); }

int64_t loadOf(const Troops& troops, const Effects& effects) {
    int64_t load = 0;
    for (const auto& [id, count] : troops) load += int64_t(armyltCtrl::withSkills(id, ARMY_ATTR::FREE_WEIGHT)) * count;
    const int64_t perMille = 1000 + valueIn(effects, gBuffEffect::SOLDIER_LOAD_BOOST);
    // Thousands and the rest are multiplied apart: 12345 at 1200 gives 14400 + 414 = 14814, the
    // same as in one step.
    return load / 1000 * perMille + load % 1000 * perMille / 1000;  // load * perMille may overflow
}

int64_t weightOf(ItemId resource) {
    constexpr int64_t iron = 6, mithril = 24, crystal = 96;
    // One piece of iron takes the room of six pieces of food, so a load of 600 holds 100 iron.
    // What isn't named weighs 1.
    return resource == gIDDef::IRON ? iron : resource == gIDDef::MITHRIL ? mithril : resource == gIDDef::CRYSTAL ? crystal : 1;
}
}  // namespace battle
