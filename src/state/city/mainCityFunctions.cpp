#include "state/city/mainCityFunctions.h"

#include "state/city/cityCtrl.h"

int64_t mainCityFunctions::getBuildIndexByBid(int64_t bid, int64_t iid) {
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(bid, iid);
    return cell ? cell->index : 0;
}

int mainCityFunctions::getCastleLv() { return VeskDGetCtrl<cityCtrl>().getCastleLevel(); }
