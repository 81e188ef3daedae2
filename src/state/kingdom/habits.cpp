#include "state/kingdom/habits.h"

#include "engine/input/touch.h"
#include "state/developer/cheats.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/simulated.h"

namespace {
constexpr int neighbourhood = 20;  // tiles
// What is played of an absence:
constexpr int64_t longestCaughtUp = 2 * span::hour;
constexpr int64_t mostTurnsCaughtUp = 60;  // about; what came before those of a quick habit has left no trace

std::map<std::string_view, const Habit*>& habits() {
    static std::map<std::string_view, const Habit*> habits;
    return habits;
}

std::vector<Uid> simulatedAmong(std::vector<Uid> lords) {
    std::erase_if(lords, std::not_fn(isSimulated));
    return lords;
}

std::vector<Uid> seenWithin(const Realm& realm, std::vector<Uid> lords, int64_t seconds) {
    std::erase_if(lords, [&](Uid lord) { return awayFor(realm, lord) > seconds; });
    return lords;
}

const AtLogin wakeAll("habits", [](Realm& realm) {
    if (realm.isClockByHand()) return;
    for (const auto& [name, habit] : habits()) habit->wake(realm);
});

const Cheat wakeSome("habits", "all|none|NAME...", "wakes these habits of the lords, or puts all to rest",
                     [](Realm& realm, std::string first, std::vector<std::string> names) -> ErrCode {
                         names.push_back(std::move(first));
                         const auto isKnown = [](std::string_view name) {
                             return name == "all" || name == "none" || habits().contains(name);
                         };
                         if (!std::ranges::all_of(names, isKnown)) return Cheat::misused;
                         for (const auto& [name, habit] : habits()) {
                             if (std::ranges::count(names, "all") || std::ranges::count(names, name)) habit->wake(realm);
                             else if (std::ranges::count(names, "none")) habit->rest(realm);
                         }
                         return Cheat::done;
                     });
}  // namespace

std::vector<Uid> Circle::Allies(const Realm& realm) { return simulatedAmong(membersOf(realm, allianceIdOf(realm, realm.uid()))); }
std::vector<Uid> Circle::Neighbours(const Realm& realm) { return simulatedAmong(lordsNear(realm, realm.uid(), neighbourhood)); }
std::vector<Uid> Circle::Kingdom(const Realm& realm) { return simulatedAmong(lordsOf(realm, homeKingdom)); }
std::vector<Uid> Circle::Unallied(const Realm& realm) {
    std::vector<Uid> lords = Kingdom(realm);
    std::erase_if(lords, [&](Uid lord) { return allianceIdOf(realm, lord) != 0; });
    return lords;
}

Habit::Habit(std::string_view name, Rhythm rhythm, Act act)
    : rhythm_(rhythm), act_(act), turn_("habit " + std::string(name), [this](Realm& realm, Uid, int64_t) { takeTurn(realm); }) {
    habits().emplace(name, this);
}

const std::map<std::string_view, const Habit*>& Habit::all() { return habits(); }

/// Without dice, so that no other habit's waking moves its first turn.
void Habit::wake(Realm& realm) const {
    if (!turn_.when(realm, realm.uid())) turn_.at(realm, realm.now() + (rhythm_.every.count() + 1) / 2, realm.uid());
}

void Habit::rest(Realm& realm) const { turn_.cancel(realm, realm.uid()); }

void Habit::takeTurn(Realm& realm) const {
    const int64_t every = rhythm_.every.count();
    const int64_t caughtUp = std::min(longestCaughtUp, mostTurnsCaughtUp * every);
    if (const int64_t remembered = realm.present() - caughtUp; realm.now() < remembered)
        return turn_.at(realm, remembered + realm.roll(0, every), realm.uid());
    turn_.at(realm, realm.now() + realm.roll((every + 1) / 2, every + every / 2), realm.uid());

    if (rhythm_.harmsHim && engine::input::secondsWithoutPlayer() > longestCaughtUp) return;
    const std::vector<Uid> circle = rhythm_.who(realm);
    std::vector<Uid> lords = seenWithin(realm, circle, 0);
    if (lords.empty()) lords = seenWithin(realm, circle, span::day);
    if (lords.empty()) return;
    const Uid lord = realm.dice().pick(lords);
    SimulatedLord::noteDeed(realm, lord, realm.now());
    act_(realm, lord);
}
