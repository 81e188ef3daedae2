#include "state/city/maincityDesRead.h"

#include <algorithm>

#include "base/constants/buildDef.h"
#include "base/lists.h"
#include "base/text/i18n.h"
#include "state/army/armyltCtrl.h"
#include "state/army/troopIds.h"
#include "state/city/buildFacts.h"
#include "state/city/cityltCtrl.h"
#include "state/descriptions/armyDesRead.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/publicRead.h"
#include "state/heroes/heroltCtrl.h"

namespace {
using Entry = maincityDesRead::Entry;

int castleLevelFor(const cityltCtrl::Area& area) {
    const auto* castle = findIn(area.preCond, int64_t{BUILDID::CASTLE}, &std::pair<int64_t, int64_t>::first);
    return castle ? int(castle->second) : 1;
}

Entry entryOf(const cityltCtrl::Area& area, const std::string& describe) {
    constexpr int fields = 3;  // pictures of them: neighbours in a list look different
    return {castleLevelFor(area), i18n("city_text_area_" + std::to_string(area.areaid)),
            "city_land_" + std::to_string(area.areaid % fields + 1) + ".png", describe};
}

/// A building rises no higher than the castle, so that its soldiers come with the castle's level too, if it may stand by then.
int castleLevelFor(const armyltCtrl::Troop& troop) {
    const auto* camp = cityltCtrl::building(troop.barrackID);
    return std::max(troop.barrackLevel, camp ? camp->opens : 0);
}

std::vector<Entry> listUnlocks() {
    std::vector<Entry> entries;
    for (const auto& building : cityltCtrl::buildings())
        if (!building.empty)
            entries.push_back({building.opens, buildDescribeRead::getName(building.bid), buildDescribeRead::getIcon(building.bid),
                               buildDescribeRead::getBrief(building.bid)});
    for (const auto& area : cityltCtrl::areas()) entries.push_back(entryOf(area, i18n("city_unlock_area")));
    for (const auto& hero : heroltCtrl::heroes())
        entries.push_back({hero.castle, i18n(hero.herName), hero.herIcon, i18n("city_unlock_hero")});
    for (const auto& troop : armyltCtrl::troops())
        if (troop.barrackLevel > 1 && !troop.starlv && !serviceFunctions::isTrapID(troop.armyID) &&
            !armyltCtrl::isWarframeArmyID(troop.armyID))
            entries.push_back(
                {castleLevelFor(troop), armyDesRead::getName(troop.armyID), armyDesRead::getIcon(troop.armyID),
                 i18n("city_unlock_troop", {{"name", buildDescribeRead::getNameAndLevel(troop.barrackID, troop.barrackLevel)}})});
    const auto add = [&](const std::vector<heroltCtrl::Aid>& aids, std::string_view describe) {
        for (const auto& aid : aids)
            if (aid.castle) entries.push_back({aid.castle, publicRead::getName(aid.id), publicRead::getIcon(aid.id), i18n(describe)});
    };
    add(heroltCtrl::artifacts(), "city_unlock_artifact");
    add(heroltCtrl::equipment(), "city_unlock_equipment");
    return entries;
}
}  // namespace

std::vector<Entry> maincityDesRead::getUnlockInfoByLv(int castleLv, bool exact) {
    std::vector<Entry> entries = listUnlocks();
    int wanted = castleLv;
    if (!exact) {
        wanted = 0;
        for (const Entry& entry : entries)
            if (entry.level > castleLv && (!wanted || entry.level < wanted)) wanted = entry.level;
    }
    std::erase_if(entries, [=](const Entry& entry) { return entry.level != wanted || entry.level < 1; });
    return entries;
}

std::string maincityDesRead::getOpensAt(int castleLv) {
    const ShownLevel shown = VeskDGetBuildWarLv(castleLv);
    return i18n(shown.isShowWarLv ? "common_text_4094" : "common_text_427", {{"level", shown.des}});
}

std::vector<Entry> maincityDesRead::getUnlockBlockInfo() {
    std::vector<Entry> entries;
    for (const auto& area : cityltCtrl::areas())
        entries.push_back(entryOf(area, i18n("city_text_area", {{"count", int64_t(area.sites.size())}})));
    return entries;
}
