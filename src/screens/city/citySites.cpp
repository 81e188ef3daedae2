/*
 * Reads the table of the city's sites and answers what follows from it: which locked area a site
 * is in, and how deep an area lies.
 */
#include "screens/city/citySites.h"

#include "engine/store/table.h"
#include "screens/city/mainCityDefine.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"

static const engine::Table<CitySite> table("citySites");

void CitySite::read(const engine::Cells& cells) {
    cells("index", index);
    cells("x", at.x), cells("y", at.y);
    cells("bid", bid);
    cells("signX", sign.x), cells("signY", sign.y);
}

const std::vector<CitySite>& citySites::all() { return table.rows(); }
const CitySite* citySites::find(int64_t index) { return table.find(index); }

std::optional<int64_t> citySites::lockedArea(int64_t index) {
    // The first area that lists the site decides. An open area and a site in no area both give an
    // empty result.
    for (const auto& area : cityltCtrl::areas())
        if (std::ranges::count(area.sites, index))
            return VeskDGetCtrl<cityCtrl>().isAreaOpen(area.areaid) ? std::nullopt : std::optional(area.areaid);
    return {};
}

float citySites::depthOf(const cityltCtrl::Area& area) {
    float back = 0;
    // The greatest y is the hindmost: sites at 300 and 520 give the depth at 520. Indexes without
    // a site are skipped, and if none is left it is the depth at 0.
    for (const int64_t index : area.sites)
        if (const CitySite* site = find(index)) back = std::max(back, site->at.y);
    return mainCityDefine::depthAt(back);
}
