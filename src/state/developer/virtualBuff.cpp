/*
 * Lets a tester set bonuses of his own and feeds them into the sums of effects. A request stores
 * the values by name in the player's record; the effect source below reads them whenever effects
 * are summed, and translates names into effects with one shared table. Both requests answer with
 * tell(), so the panel sees what is stored. The build is checked at the requests and again at the
 * sum.
 */
#include "state/developer/virtualBuff.h"

#include <cmath>

#include "base/constants/armyDef.h"
#include "base/constants/buffDef.h"
#include "base/constants/errDef.h"
#include "base/records/player.h"
#include "state/city/buffCtrl.h"
#include "state/developer/cheatCtrl.h"
#include "state/kingdom/effects.h"

// A tester's own bonuses: by the names under which his panel sends them, per mille or, of the two limits, soldiers.

namespace {
// Kept with the player under the name "testValues". Names are stored as they came, known or not.
struct VirtualBuff {
    static constexpr std::string_view name = "testValues";
    std::map<std::string, double> values;
    KEPT(values)
};

/// 0: nothing in a battle depends on it yet. It is kept and told all the same.
struct Attribute {
    std::string_view name;
    int effect = 0;
};
// The infantry's effect is the base from which ofClass() finds that of another class.
constexpr int restraintOf(int armyClass) { return gBuffEffect::ofClass(gBuffEffect::INFANTRY_RESTRAINT_BOOST, armyClass); }
// Names are compared letter for letter, capitals included, so they have to stay as the panel
// writes them: "CavalryToArcherDmp", but "infantryToCavalryDmp".
constexpr Attribute others[] = {
    {"CavalryToArcherDmp", restraintOf(gArmyClass::cavalry)},
    {"ArcherToInfantryDmp", restraintOf(gArmyClass::archer)},
    {"infantryToCavalryDmp", restraintOf(gArmyClass::infantry)},
    {"ignoreDef", gBuffEffect::ARMY_DEFENCE_REDUCE},
    {"marchMaxCount", gBuffEffect::MARCH_TROOP_TOTAL_BOOST},
    {"massMaxCount", gBuffEffect::RALLY_TROOP_TOTAL_BOOST},
    {"ArcherCrit"},
    {"ArcherToInfantryReduceDmp"},
    {"dodgePlus"},
    {"hitRatePlus"},
    {"reduceDmg"},
};

/// All of them: four of each class, and the others.
const std::map<std::string, int, std::less<>>& effectOfAttribute() {
    // Made once, at the first call: 4 classes with 4 bonuses are 16 names, and the 11 others make
    // 27.
    static const auto all = [] {
        using namespace gBuffEffect;
        std::map<std::string, int, std::less<>> effects;
        // Counts up along with the names below, so their order has to be that of the class
        // numbers: "infantry" takes the first, "cavalry" the next. Names in another order would
        // give a class the bonuses of its neighbour.
        int armyClass = gArmyClass::infantry;
        for (const std::string troops : {"infantry", "cavalry", "archer", "charists"}) {
            for (const auto& [what, ofInfantry] : {std::pair("Atk", INFANTRY_ATTACK_BOOST),
                                                   {"Def", INFANTRY_DEFENSE_BOOST},
                                                   {"Hp", INFANTRY_HP_BOOST},
                                                   {"Dmp", INFANTRY_DAMAGE_BOOST}})
                effects[troops + what] = ofClass(ofInfantry, armyClass);
            ++armyClass;
        }
        for (const Attribute& each : others) effects.emplace(each.name, each.effect);
        return effects;
    }();
    return all;
}

const EffectSource virtualBuff([](const Realm& realm, Uid lord, EffectSum& sum) {
    const VirtualBuff* buff = cheatCtrl::mayCheat() ? realm.find<VirtualBuff>(lord) : nullptr;  // a player's build may go on with the save
    if (!buff) return;
    // Unknown names and those with effect 0 are passed over, so they change no sum. The rest are
    // rounded to whole numbers, halves away from zero: 12.5 adds 13, and -12.5 takes 13.
    for (const auto& [name, value] : buff->values)
        if (const auto known = effectOfAttribute().find(name); known != effectOfAttribute().end() && known->second)
            sum.add(gBuffSource::TEST, known->second, std::llround(value));
});

void tell(Realm& realm) {
    MESSAGE_LORDINFO_VIRTUAL_BUFF answer{realm.player<VirtualBuff>().values};
    // Adds a 0 for each name that has no value yet and leaves the stored ones alone, so the answer
    // names every attribute.
    for (const auto& [name, effect] : effectOfAttribute()) answer.buff.try_emplace(name, 0);
    realm.post(std::move(answer));
}

// Within these bounds the later rounding fits a 64-bit number. NaN is refused too, as no
// comparison with it holds.
bool isWithinReason(const std::map<std::string, double>& values) {
    constexpr double most = 1e9;
    return std::ranges::all_of(values, [](const auto& each) { return std::abs(each.second) <= most; });
}
}  // namespace

void buffCtrl::reqLastVirtualBuff() {
    request("reqLastVirtualBuff", {}, [](Realm& realm) -> ErrCode {
        if (!cheatCtrl::mayCheat()) return gErrDef::ERR_NO_PERMISSION;
        tell(realm);
        return gErrDef::Err_None;
    });
}

void buffCtrl::reqUseVirtualBuff(std::map<std::string, double> values) {
    request("reqUseVirtualBuff", {}, [=](Realm& realm) -> ErrCode {
        if (!cheatCtrl::mayCheat()) return gErrDef::ERR_NO_PERMISSION;
        // Comes before the assignment, so that one value out of bounds leaves the earlier bonuses
        // as they were.
        if (!isWithinReason(values)) return gErrDef::Err_ILLEGAL_PARAMS;
        // Replaces the whole set: a name that isn't sent again loses its bonus, and an empty map
        // ends them all.
        realm.player<VirtualBuff>().values = values;
        tell(realm);
        return gErrDef::Err_None;
    });
}
