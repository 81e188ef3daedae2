#include "state/city/production.h"

#include "app/constdef/buildDef.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"

void fillFields(Realm& realm, int64_t time) {
    City& city = realm.player<City>();
    const int64_t since = std::exchange(city.countedUntil, std::max(time, city.countedUntil));
    if (!since || time <= since) return;
    for (BuildCell& cell : city.cells) {
        if (!buildLogic::getOutBuildIsResBuild(cell.bid) || cell.state == BUILD_STATE::BUILDING) continue;
        const double full = double(buildLogic::getResOututMaxCount(cell.bid, cell.lv, cell.iid).total);
        const double grown = buildLogic::getResOutputHour(cell.bid, cell.lv, cell.iid).total * double(time - since) / 3600;
        cell.curres = std::max(cell.curres, std::min(full, cell.curres + grown));
    }
}
