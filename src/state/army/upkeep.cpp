// What an army eats.
#include "base/constants/buffDef.h"
#include "base/constants/gameIDDef.h"
#include "state/army/army.h"
#include "state/army/armyltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/effectsInForce.h"
#include "state/kingdom/periods.h"
#include "state/realm/passingNews.h"

namespace {
// The rate is kept with the time from which it holds, so the past can be charged as it was even
// after the bonuses have changed.
struct Upkeep {
    static constexpr std::string_view name = "upkeep";
    int64_t paidUntil = 0;
    double perHour = 0;  // since then
    double owed = 0;     // less than a whole piece
    KEPT(paidUntil, perHour, owed)
};

constexpr int64_t mealEvery = 10 * span::minute;

/// What they have eaten since the last meal, by the bonuses of that time. Nobody starves.
void eat(Realm& realm, Uid lord) {
    Upkeep& upkeep = realm.of<Upkeep>(lord);
    // The exchanges settle the old period at its old rate and start a new one. At 90 an hour, 600
    // seconds cost 15. A new record starts at rate 0, so its long gap since time 0 costs nothing.
    const int64_t seconds = realm.now() - std::exchange(upkeep.paidUntil, realm.now());
    upkeep.owed += std::exchange(upkeep.perHour, upkeepOf(realm, lord)) * double(std::max<int64_t>(0, seconds)) / double(span::hour);
    const auto eaten = int64_t(upkeep.owed);
    // The whole amount is struck off even if the city holds less, so hunger leaves no debt.
    upkeep.owed -= double(eaten);
    const int64_t held = countOf(realm, lord, gIDDef::FOOD);
    if (const int64_t food = std::min(eaten, held); food > 0) gain(realm, lord, {{gIDDef::FOOD, food}}, -1);
    // Told at the meal that takes the last food, not again while the store stays empty.
    if (held > 0 && eaten >= held) tellInPassing(realm, lord, "city_text_foodEaten");
}

const LordEvent meal("troopsEat", [](Realm& realm, Uid lord, int64_t) { eat(realm, lord); });
// Changed effects settle the time before them first.
const AfterChange<EffectsInForce> newRations(eat);
const AfterChange<Upkeep> nextMeal([](Realm& realm, Uid lord) {
    // Each meal writes the record and thereby sets the next one.
    meal.follow(realm, realm.read<Upkeep>(lord).paidUntil + mealEvery, lord);
});
const AtLogin firstMeal("troopsEat", [](Realm& realm) { eat(realm, realm.uid()); });
}  // namespace

double upkeepOf(const Realm& realm, Uid lord, const Army::Counts& troops) {
    double food = 0;
    for (const auto& [id, count] : troops)
        if (const auto* troop = armyltCtrl::troop(id)) food += troop->costFood * double(count);
    // However high the reduction, a tenth of the food is still eaten.
    return food * (1 - std::min(0.9, effectOf(realm, lord, gBuffEffect::FOOD_CONSUME_REDUCE) / 1000.));
}
double upkeepOf(const Realm& realm, Uid lord) { return upkeepOf(realm, lord, healthyTroopsOf(realm, lord)); }
