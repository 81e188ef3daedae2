#include "state/city/production.h"

#include <cmath>

#include "base/constants/buildDef.h"
#include "base/lists.h"
#include "state/city/buffs.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/kingdom/effectsInForce.h"

namespace {
constexpr double hour = 3600;

struct Growth {
    double perHour = 0, full = 0;
    bool operator==(const Growth&) const = default;
    KEPT(perHour, full)
};
using Growths = std::map<std::pair<int64_t, int64_t>, Growth>;  // by bid and iid

struct Fields {
    static constexpr std::string_view name = "fields";
    int64_t filledAt = 0;
    Growths growths;
    KEPT(filledAt, growths)
};

Growths growthsOf(const City& city) {
    Growths growths;
    std::map<int64_t, Output> shares;  // by bid: they take long to gather
    for (const BuildCell& cell : city.cells) {
        if (!buildLogic::getOutBuildIsResBuild(cell.bid) || cell.state == BUILD_STATE::BUILDING) continue;
        if (!shares.contains(cell.bid)) shares[cell.bid] = buildLogic::getResOutputHourAddPercent(cell.bid);
        const Output yield = buildLogic::getResOutputHour(cell.bid, cell.lv, cell.iid, shares[cell.bid]);
        const auto* level = cityltCtrl::level(cell.bid, cell.lv);
        growths[{cell.bid, cell.iid}] = {yield.total, double(heldByField(level ? level->gain(gBuildGain::CAPACITY) : 0, yield))};
    }
    return growths;
}

/// What has grown so far is kept, and from now on they grow as today's levels and bonuses say.
void recountFields(Realm& realm, Uid lord) {
    if (lord != realm.uid()) return;
    Growths growths = growthsOf(realm.read<City>(lord));
    if (growths == realm.read<Fields>(lord).growths) return;
    fillFields(realm);
    realm.of<Fields>(lord).growths = std::move(growths);
}
const AfterChange<City> afterBuilding(recountFields);
const AtLogin byTodaysTables("fields", [](Realm& realm) { recountFields(realm, realm.uid()); });  // a new version's
const AfterChange<Buffs> afterBuffOfOneField(recountFields);
const AfterChange<EffectsInForce> afterBonus(recountFields);
}  // namespace

int64_t wholeOutput(double amount) { return int64_t(std::floor(amount + 1e-3)); }

int64_t heldByField(int64_t capacity, const Output& yield) {
    return yield.baseoutput > 0 ? wholeOutput(double(capacity) * yield.total / yield.baseoutput) : capacity;
}

int64_t roomInField(const Realm& realm, int64_t bid, int64_t iid) {
    const Growths& growths = realm.player<Fields>().growths;
    return int64_t(valueIn(growths, {bid, iid}).full);
}

BuildCell withHarvest(const Realm& realm, BuildCell cell) {
    const Fields& fields = realm.player<Fields>();
    const auto growth = fields.growths.find({cell.bid, cell.iid});
    if (growth == fields.growths.end()) return cell;
    const double grown = growth->second.perHour * (double(realm.now()) - double(fields.filledAt)) / hour;
    cell.curres = std::max(cell.curres, std::min(growth->second.full, cell.curres + grown));
    return cell;
}

void fillFields(Realm& realm) {
    for (BuildCell& cell : realm.player<City>().cells) cell = withHarvest(realm, cell);
    int64_t& filledAt = realm.player<Fields>().filledAt;
    filledAt = std::max(filledAt, realm.now());
}
