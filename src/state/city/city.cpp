#include "state/city/city.h"

#include <algorithm>

#include "base/constants/buildDef.h"
#include "base/lists.h"
#include "state/city/cityltCtrl.h"

BuildCell* City::at(int64_t index) { return findIn(cells, index, &BuildCell::index); }

BuildCell* City::find(int64_t bid, int64_t iid) {
    return findIf(cells, [=](const BuildCell& cell) { return cell.bid == bid && cell.iid == iid; });
}

const BuildCell* City::highest(int64_t bid) const {
    const BuildCell* highest = nullptr;
    for (const BuildCell& cell : cells)
        if (cell.bid == bid && (!highest || highest->lv < cell.lv)) highest = &cell;
    return highest;
}

int City::levelOf(int64_t bid) const {
    const BuildCell* cell = highest(bid);
    return cell ? cell->lv : 0;
}

bool City::hasLevelsLeft() const {
    return std::ranges::any_of(cells, [](const BuildCell& cell) {
        const auto* building = cityltCtrl::building(cell.bid);
        return building && building->isupgrade && cityltCtrl::level(cell.bid, cell.lv + 1);
    });
}

bool City::hasStarsLeft() const {
    return std::ranges::any_of(
        cells, [](const BuildCell& cell) { return cityltCtrl::isOpenStar(cell.bid) && cityltCtrl::starLevel(cell.bid, cell.starLv + 1); });
}
