#include "state/army/fallen.h"

#include <cmath>

#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/city.h"
#include "base/records/mainCity.h"
#include "base/text/i18n.h"
#include "state/army/troopIds.h"
#include "state/battle/fights.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "state/kingdom/periods.h"
#include "state/player/lord.h"
#include "state/realm/lasting.h"

namespace {
constexpr int64_t soldiersBack = 20;  // by one revival, whoever fell
constexpr int64_t perCentBack = 2;    // and of all who did
constexpr int64_t mostAtOnce = 10;    // revivals in a quick one
constexpr int springsShare = 10;      // a battle opens them that kills one of so many

void announce(Realm& realm, Uid lord, FallenRoll roll) {
    if (roll == &Fallen::tree) realm.postTo(lord, MESSAGE_RESURGENCE_TREE_STATE_CHANGE{});
    else realm.postTo(lord, MESSAGE_SPRINGS_RESURGENCE_STATE_CHANGE{});
    realm.postTo(lord, MESSAGE_MAINCITYVIEW_UPDATE_RESURRECTION_HALL_VIEW{});
}

void open(Realm& realm, Uid lord, FallenRoll roll, int hours) {
    (realm.of<Fallen>(lord).*roll).closes = realm.now() + hours * span::hour;
    announce(realm, lord, roll);
}

std::string treeFor(int64_t waiting) { return i18n("hospital_text_treeFor", {{"count", waiting}}); }
std::string springsFor(int64_t waiting) { return i18n("hospital_text_springsFor", {{"count", waiting}}); }
struct Place {
    FallenRoll roll;
    std::string (*nameFor)(int64_t waiting);
    int hours;
};
constexpr Place places[] = {{&Fallen::tree, treeFor, TIME_LIMITED_48_HOURS}, {&Fallen::springs, springsFor, TIME_LIMITED_24_HOURS}};

/// Whoever still waits is given up.
const Lasting openings(
    "revivalCloses",
    +[](const Fallen& fallen) {
        std::vector<Temporary> open;
        for (const auto& [roll, nameFor, hours] : places)
            if (const int64_t closes = (fallen.*roll).closes, waiting = battle::countOf((fallen.*roll).waiting); closes)
                open.push_back({nameFor, waiting, closes, waiting ? hours * span::hour : 0, span::day});
        return open;
    },
    [](Realm& realm, Uid lord) {
        std::vector<Temporary> over;
        Fallen& fallen = realm.of<Fallen>(lord);
        for (const auto& [roll, nameFor, hours] : places) {
            if (!(fallen.*roll).closes || (fallen.*roll).closes > realm.now()) continue;
            if (const int64_t waiting = battle::countOf((fallen.*roll).waiting)) over.push_back({nameFor, waiting});
            fallen.*roll = {};
            fallen.onBoth.clear();
            announce(realm, lord, roll);
        }
        return over;
    });

/// The tree bears on the last two days of the week.
const Turn treeOpens(Period::Day, [](Realm& realm) {
    if (realm.now() != nextTurn(Period::Week, realm.now()) - TIME_LIMITED_48_HOURS * span::hour) return;
    for (const Uid lord : realm.players()) open(realm, lord, &Fallen::tree, TIME_LIMITED_48_HOURS);
});

Army::Counts soldiersIn(const Army::Counts& troops) {
    Army::Counts soldiers = troops;
    std::erase_if(soldiers, [](const auto& kind) { return serviceFunctions::isTrapID(kind.first) || kind.second <= 0; });
    return soldiers;
}

void add(Army::Counts& to, const Army::Counts& more) {
    for (const auto& [id, count] : more) to[id] += count;
}

const FightListener countDead([](Realm& realm, const Fought& fought) {
    for (const auto* side : {&fought.result.attackers, &fought.result.defenders})
        for (const battle::Outcome& outcome : *side) {
            if (!realm.hasAccount(outcome.owner)) continue;
            const Army::Counts dead = soldiersIn(outcome.dead);
            if (dead.empty()) continue;
            mournFallen(realm, outcome.owner, dead);
            const int64_t before = battle::countOf(soldiersIn(healthyTroopsOf(realm, outcome.owner)));
            if (battle::countOf(dead) * springsShare < before) continue;
            Fallen& fallen = realm.of<Fallen>(outcome.owner);
            add(fallen.springs.lost, dead);
            add(fallen.springs.waiting, dead);
            add(fallen.onBoth, dead);
            open(realm, outcome.owner, &Fallen::springs, TIME_LIMITED_24_HOURS);
        }
});

/// The strongest first.
void bringBack(Realm& realm, Uid lord, FallenRoll roll, int64_t most) {
    Fallen& fallen = realm.of<Fallen>(lord);
    Fallen::Roll &own = fallen.*roll, &other = roll == &Fallen::tree ? fallen.springs : fallen.tree;
    const Army::Counts revived = battle::takeBeds(own.waiting, most);
    for (const auto& [id, count] : revived) {
        const int64_t onlyHere = own.waiting[id] - fallen.onBoth[id], shared = std::max<int64_t>(0, count - onlyHere);
        own.waiting[id] -= count;
        other.waiting[id] -= shared;
        fallen.onBoth[id] -= shared;
    }
    for (Army::Counts* counts : {&own.waiting, &other.waiting, &fallen.onBoth})
        std::erase_if(*counts, [](const auto& kind) { return kind.second <= 0; });
    changeTroops(realm, lord, revived);
}

const Cheat openRevival("revival", "tree|springs [HOURS]", "opens one of the two for the fallen; 0 hours close it",
                        [](Realm& realm, std::string which, std::optional<int> hours) -> ErrCode {
                            const bool isTree = which == "tree";
                            if ((!isTree && which != "springs") || hours.value_or(0) < 0) return Cheat::misused;
                            const int usual = isTree ? TIME_LIMITED_48_HOURS : TIME_LIMITED_24_HOURS;
                            const FallenRoll roll = isTree ? &Fallen::tree : &Fallen::springs;
                            Fallen& fallen = realm.player<Fallen>();
                            if (!isTree && fallen.springs.lost.empty()) {
                                fallen.springs.lost = fallen.springs.waiting = fallen.onBoth = fallen.tree.waiting;
                            }
                            open(realm, realm.uid(), roll, hours.value_or(usual));
                            return Cheat::done;
                        });
}  // namespace

void mournFallen(Realm& realm, Uid lord, const Army::Counts& dead) {
    const Army::Counts soldiers = soldiersIn(dead);
    if (soldiers.empty() || !realm.hasAccount(lord)) return;
    Fallen& fallen = realm.of<Fallen>(lord);
    add(fallen.tree.lost, soldiers);
    add(fallen.tree.waiting, soldiers);
}

/// So many at once.
static Revival revivalsOf(const Fallen::Roll& roll, int64_t times) {
    const int64_t ofAll = battle::countOf(roll.lost) * perCentBack * times / 100;
    return {.base = soldiersBack * times, .rate = double(perCentBack * times) / 100, .count = soldiersBack * times + ofAll, .items = times};
}

Revival singleRevivalOf(const Fallen::Roll& roll) { return revivalsOf(roll, 1); }

Revival quickRevivalOf(const Fallen::Roll& roll) {
    const int64_t waiting = battle::countOf(roll.waiting);
    int64_t times = 1;
    while (times < mostAtOnce && revivalsOf(roll, times).count < waiting) ++times;
    Revival quick = revivalsOf(roll, times);
    quick.count = std::min(waiting, quick.count);
    return quick;
}

ErrCode reviveFallen(Realm& realm, Uid lord, FallenRoll roll, bool isQuick) {
    const Fallen::Roll& fallen = std::as_const(realm).read<Fallen>(lord).*roll;
    if (!fallen.isOpen() || fallen.waiting.empty()) return gErrDef::Err_PRECOND_NOT_REACH;
    const Revival revival = isQuick ? quickRevivalOf(fallen) : singleRevivalOf(fallen);
    const ItemStack price{roll == &Fallen::tree ? treeItem : springsItem, revival.items};
    if (countOf(realm, lord, price.id) < price.count) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    const PowerChange power(realm);
    spend(realm, lord, {price});
    countDeed(realm, lord, gDeed::USE_ITEM, price.id, price.count);
    bringBack(realm, lord, roll, revival.count);
    return gErrDef::Err_None;
}
