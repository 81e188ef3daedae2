#include "state/kingdom/simulated.h"

#include "base/constants/gameIDDef.h"
#include "state/army/troopIds.h"
#include "state/kingdom/periods.h"
#include "state/player/lord.h"
#include "state/player/vip.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/marches.h"

namespace {
/// In what a simulated lord differs from his seed.
struct Fortunes {
    static constexpr std::string_view name = "fortunes";
    Renewed<std::map<ItemId, int64_t>, Period::Day> changes;  // of goods and soldiers
    int64_t shieldEnd = 0, shieldSetUntil = 0;                // until then that end holds, not the seed's
    KEPT(changes, shieldEnd, shieldSetUntil)
};

/// Of a deed between the visits of his seed.
struct LastDeed {
    static constexpr std::string_view name = "lastDeed";
    int64_t time = 0;
    KEPT(time)
};

int64_t ageOf(const Realm& realm) { return std::max<int64_t>(0, realm.now() - realm.founded()); }
}  // namespace

std::optional<SimulatedLord> SimulatedLord::find(const Realm& realm, Uid uid) {
    const SeededLord* seeded = isSimulated(uid) ? populationOf(realm).lord(uid) : nullptr;
    return seeded ? std::optional(SimulatedLord(realm, *seeded)) : std::nullopt;
}

/// Castles rise at midnight, so that the kinds of his soldiers stay the same as long as his losses count.
int SimulatedLord::castleOn(int64_t midnight) const { return seeded_.castleAt(std::max<int64_t>(0, midnight - realm_.founded())); }
int SimulatedLord::castle() const {
    if (!castle_) castle_ = castleOn(realm_.now() - realm_.now() % span::day);
    return castle_;
}
bool SimulatedLord::hasGrown() const { return castle() > castleOn(realm_.now() - realm_.now() % span::day - span::day); }

int64_t SimulatedLord::changeOf(ItemId id) const {
    const Fortunes* fortunes = realm_.find<Fortunes>(seeded_.uid);
    if (!fortunes) return 0;
    const auto& changes = fortunes->changes.at(realm_.now());
    return changes.contains(id) ? changes.at(id) : 0;
}

int64_t SimulatedLord::fullCountOf(const Stature::Soldiers& soldiers) const {
    return soldiers.count * seeded_.armyPerMille / 1000 * (soldiers.camp == seeded_.favouriteCamp ? 2 : 1);
}

/// Midnight makes good his losses, but not those who are still on the march.
TroopCounts SimulatedLord::troops() const {
    TroopCounts troops;
    MarchTroops away = troopsAwayOf(realm_, seeded_.uid);
    for (const auto& soldiers : stature().army)
        if (const int64_t count = std::min(countOf(soldiers), fullCountOf(soldiers) - away[soldiers.id]); count > 0)
            troops[soldiers.id] = count;
    return troops;
}

TroopCounts SimulatedLord::wounded() const {
    TroopCounts wounded;
    MarchTroops away = troopsAwayOf(realm_, seeded_.uid);
    for (const auto& soldiers : stature().army)
        if (const int64_t count = -changeOf(soldiers.id) - away[soldiers.id]; count > 0) wounded[soldiers.id] = count;
    return wounded;
}

/// Who marches is still his, as with any lord's army.
int64_t SimulatedLord::power() const {
    const bool isWhole = !realm_.has<Fortunes>(seeded_.uid);
    MarchTroops away = isWhole ? MarchTroops() : troopsAwayOf(realm_, seeded_.uid);
    double armyPower = 0;
    for (const auto& soldiers : stature().army) {
        const int64_t full = fullCountOf(soldiers);
        armyPower += soldiers.power * double(isWhole ? full : std::min(full, countOf(soldiers) + away[soldiers.id]));
    }
    return stature().cityPower + int64_t(armyPower + 0.01);  // a sum of tenths may lack a trace
}

/// What he has each morning.
int64_t SimulatedLord::allowanceOf(ItemId id) const {
    if (id == gIDDef::GOLD) return 200 * castle() * (1 + seeded_.vip);
    if (id == gIDDef::EXP) return expOfLordLevel(stature().lordLevel);
    if (id == gIDDef::VIP_POINT) return pointsOfVipLevel(seeded_.vip);
    if (id == gIDDef::STAMINA) return 3 * mostStamina(stature().lordLevel);  // with what a day gives back
    if (id == gIDDef::FOOD || id == gIDDef::WOOD) return protectedStockOf(realm_, seeded_.uid) + stature().stock;
    if (serviceFunctions::isResourceID(id)) return protectedStockOf(realm_, seeded_.uid) + stature().stock / 5;
    return idTypeOf(id) == gIDType::ITEM ? 5 + castle() / 2 : 1000 * castle();
}

int64_t SimulatedLord::count(ItemId id) const { return std::max<int64_t>(0, allowanceOf(id) + changeOf(id)); }

int64_t SimulatedLord::awayFor() const {
    if (seeded_.goneSince) return std::max<int64_t>(1, realm_.now() - seeded_.goneSince);
    const int64_t sinceHeCame = (ageOf(realm_) - seeded_.firstVisit) % seeded_.visitEvery;
    const int64_t sinceHeLeft = std::max<int64_t>(0, sinceHeCame - seeded_.visitLasts);
    const LastDeed* deed = sinceHeLeft ? realm_.find<LastDeed>(seeded_.uid) : nullptr;
    return deed ? std::min(sinceHeLeft, std::max<int64_t>(1, realm_.now() - deed->time)) : sinceHeLeft;
}

void SimulatedLord::noteDeed(Realm& realm, Uid lord, int64_t time) {
    const auto simulated = find(realm, lord);
    if (simulated && !simulated->seeded_.goneSince && simulated->awayFor() > realm.now() - time) realm.of<LastDeed>(lord).time = time;
}

int64_t SimulatedLord::shieldEnd() const {
    constexpr double shieldedShare = 0.15;  // of the lords, on any day
    const int64_t now = realm_.now();
    if (const Fortunes* fortunes = realm_.find<Fortunes>(seeded_.uid); fortunes && now < fortunes->shieldSetUntil)
        return now < fortunes->shieldEnd ? fortunes->shieldEnd : 0;
    Dice today(realm_.seed(), "shield", seeded_.uid, numberOf(Period::Day, now));
    return !seeded_.goneSince && today.chance(shieldedShare) ? nextTurn(Period::Day, now) : 0;
}

void SimulatedLord::changeCount(Realm& realm, Uid lord, ItemId id, int64_t change) {
    const auto simulated = find(realm, lord);
    if (!simulated) return;
    const int64_t possible = std::max(change, -simulated->count(id));
    realm.of<Fortunes>(lord).changes.change(realm.now())[id] += possible;
}

void SimulatedLord::changeTroops(Realm& realm, Uid lord, const TroopCounts& changes) {
    const auto simulated = find(realm, lord);
    if (!simulated) return;
    auto& missing = realm.of<Fortunes>(lord).changes.change(realm.now());
    for (const auto& soldiers : simulated->stature().army)
        if (const auto change = changes.find(soldiers.id); change != changes.end())
            missing[soldiers.id] = std::clamp<int64_t>(missing[soldiers.id] + change->second, -simulated->fullCountOf(soldiers), 0);
}

void SimulatedLord::setShieldEnd(Realm& realm, Uid lord, int64_t end) {
    Fortunes& fortunes = realm.of<Fortunes>(lord);
    fortunes.shieldEnd = end;
    fortunes.shieldSetUntil = std::max(end, nextTurn(Period::Day, realm.now()));
}
