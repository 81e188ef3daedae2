#include "state/city/production.h"

#include "app/constdef/buildDef.h"
#include "state/city/buffs.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/masteries.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/player/lord.h"
#include "state/research/technologies.h"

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
    std::pair<int, int> levels;  // the lord's and his VIP's, with which they were counted
    KEPT(filledAt, growths, levels)
};

Growths growthsOf(const City& city) {
    Growths growths;
    std::map<int64_t, Output> shares;  // by bid: they take long to gather
    for (const BuildCell& cell : city.cells) {
        if (!buildLogic::getOutBuildIsResBuild(cell.bid) || cell.state == BUILD_STATE::BUILDING) continue;
        if (!shares.contains(cell.bid)) shares[cell.bid] = buildLogic::getResOutputHourAddPercent(cell.bid);
        growths[{cell.bid, cell.iid}] = {buildLogic::getResOutputHour(cell.bid, cell.lv, cell.iid, shares[cell.bid]).total,
                                         double(buildLogic::getResOututMaxCount(cell.bid, cell.lv, cell.iid).total)};
    }
    return growths;
}

const AfterChange<City> afterBuilding(recountFields);
const AfterChange<Buffs> afterBuff(recountFields);
const AfterChange<Technologies> afterResearch(recountFields);
const AfterChange<Masteries> afterMastery(recountFields);
const AfterChange<Lord> afterVipTime(recountFields);
const AfterChange<Holdings> afterPoints([](Realm& realm, Uid lord) {
    if (lord != realm.uid()) return;
    const std::pair levels(lordLevelOf(realm, lord), vipOf(realm, lord).level);
    if (levels == realm.read<Fields>(lord).levels) return;
    realm.of<Fields>(lord).levels = levels;
    recountFields(realm, lord);
});
}  // namespace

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
