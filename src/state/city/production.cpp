#include "state/city/production.h"

#include <cmath>

#include "app/constdef/buffDef.h"
#include "app/constdef/buildDef.h"
#include "state/alliance/science/prosperity.h"
#include "state/alliance/science/sciences.h"
#include "state/alliance/territory/buildings.h"
#include "state/city/buffs.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/city/masteries.h"
#include "state/items/possessions.h"
#include "state/kingdom/allianceEffects.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/player/lord.h"
#include "state/research/technologies.h"
#include "state/strongholds/strongholds.h"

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
    // With which they were counted:
    std::pair<int, int> levels;       // the lord's and his VIP's
    std::vector<int64_t> ofAlliance;  // what it adds for its members
    KEPT(filledAt, growths, levels, ofAlliance)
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

const AtLogin byTodaysTables("fields", [](Realm& realm) { recountFields(realm, realm.uid()); });
const AfterChange<City> afterBuilding(recountFields);
const AfterChange<Buffs> afterBuff(recountFields);
const AfterChange<Technologies> afterResearch(recountFields);
const AfterChange<Masteries> afterMastery(recountFields);
const LordEvent vipEnds("fieldsWithoutVip", [](Realm& realm, Uid lord, int64_t) { recountFields(realm, lord); });
const AfterChange<Lord> afterVipTime([](Realm& realm, Uid lord) {
    if (lord != realm.uid()) return;
    recountFields(realm, lord);
    const int64_t until = realm.read<Lord>(lord).vipUntil;
    vipEnds.follow(realm, until > realm.now() ? std::optional(until) : std::nullopt, lord);
});
const AfterChange<Holdings> afterPoints([](Realm& realm, Uid lord) {
    if (lord != realm.uid()) return;
    const std::pair levels(lordLevelOf(realm, lord), vipOf(realm, lord).level);
    if (levels == realm.read<Fields>(lord).levels) return;
    realm.of<Fields>(lord).levels = levels;
    recountFields(realm, lord);
});

/// Its members work for it all day: the fields are counted anew only when their share of it has changed.
void hearFromAlliance(Realm& realm, int64_t aid) {
    using namespace gBuffEffect;
    const Uid lord = realm.uid();
    if (!lord || (aid && aid != allianceIdOf(realm, lord))) return;
    std::vector<int64_t> share;
    if (const int64_t own = allianceIdOf(realm, lord))
        for (const int64_t effect : {RESOURCE_OUTPUT_BOOST, FOOD_OUTPUT_BOOST, WOOD_OUTPUT_BOOST, IRON_OUTPUT_BOOST, MITHRIL_OUTPUT_BOOST})
            share.push_back(allianceEffectOf(realm, own, effect));
    if (share == realm.read<Fields>(lord).ofAlliance) return;
    realm.of<Fields>(lord).ofAlliance = std::move(share);
    recountFields(realm, lord);
}
const AfterChange<AllianceSciences> afterScience(hearFromAlliance);
const AfterChange<AllianceProsperity> afterDonation(hearFromAlliance);
const AfterChange<StrongholdHolds> afterStronghold([](Realm& realm, int64_t) { hearFromAlliance(realm, 0); });
const AfterChange<LandBuilding> afterFire([](Realm& realm, int64_t id) {
    if (const LandBuilding* building = findLandBuilding(realm, id)) hearFromAlliance(realm, building->aid);
});
const MembershipListener afterJoining([](Realm& realm, const MembershipListener::Change& change) {
    if (change.lord == realm.uid()) hearFromAlliance(realm, 0);
});
}  // namespace

int64_t wholeOutput(double amount) { return int64_t(std::floor(amount + 1e-3)); }

int64_t heldByField(int64_t capacity, const Output& yield) {
    return yield.baseoutput > 0 ? wholeOutput(double(capacity) * yield.total / yield.baseoutput) : capacity;
}

int64_t roomInField(const Realm& realm, int64_t bid, int64_t iid) {
    const Growths& growths = realm.player<Fields>().growths;
    const auto growth = growths.find({bid, iid});
    return growth == growths.end() ? 0 : int64_t(growth->second.full);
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

void recountFields(Realm& realm, Uid lord) {
    if (!lord || lord != realm.uid()) return;
    Growths growths = growthsOf(realm.read<City>(lord));
    if (growths == realm.read<Fields>(lord).growths) return;
    fillFields(realm);
    realm.of<Fields>(lord).growths = std::move(growths);
}
