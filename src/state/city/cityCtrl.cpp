#include "state/city/cityCtrl.h"

#include "app/constdef/buildDef.h"
#include "state/city/city.h"
#include "state/items/possessions.h"

int cityCtrl::getCastleLv() const {
    int level = 0;
    for (const BuildCell& cell : player<City>().cells)
        if (cell.bid == BUILDID::CASTLE) level = std::max(level, cell.lv);
    return level;
}

int64_t cityCtrl::getResCount(ItemId resource) const { return player<Holdings>().count(resource); }

std::optional<BuildCell> cityCtrl::getBuildCell(int64_t bid, int64_t iid) const {
    for (const BuildCell& cell : player<City>().cells)
        if (cell.bid == bid && cell.iid == iid) return cell;
    return {};
}
