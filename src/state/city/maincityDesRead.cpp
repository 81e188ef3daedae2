#include "state/city/maincityDesRead.h"

#include <algorithm>

#include "app/common/text/i18n.h"
#include "app/constdef/buildDef.h"
#include "state/city/cityltCtrl.h"
#include "state/texts/buildDescribeRead.h"

std::vector<maincityDesRead::Entry> maincityDesRead::getUnlockInfoByLv(int castleLv, bool exact) {
    int wanted = exact ? castleLv : 0;
    if (!exact)
        for (const auto& building : cityltCtrl::buildings())
            if (building.opens > castleLv && (!wanted || building.opens < wanted)) wanted = building.opens;
    std::vector<Entry> entries;
    for (const auto& building : cityltCtrl::buildings())
        if (building.opens == wanted)
            entries.push_back({wanted, buildDescribeRead::getName(building.bid), buildDescribeRead::getIcon(building.bid),
                               buildDescribeRead::getBrief(building.bid)});
    return entries;
}

std::vector<maincityDesRead::Entry> maincityDesRead::getUnlockBlockInfo() {
    std::vector<Entry> entries;
    for (const auto& area : cityltCtrl::areas()) {
        const auto castle = std::ranges::find(area.preCond, int64_t{BUILDID::CASTLE}, &std::pair<int64_t, int64_t>::first);
        entries.push_back({castle == area.preCond.end() ? 1 : int(castle->second), i18n("city_text_area_" + std::to_string(area.areaid)),
                           "city_field_1.png", i18n("city_text_area", {{"count", int64_t(area.sites.size())}})});
    }
    return entries;
}
