/*
 * Derives castle, building, faction and time-of-day facts from the city and faction controllers
 * and the clock on each call, keeping no state of its own.
 */
#include "app/common/playerFacts.h"

#include "app/common/calendar.h"
#include "app/common/i18n.h"
#include "app/constdef/gameConstantVarDef.h"
#include "state/city/cityCtrl.h"
#include "state/city/factionCtrl.h"

static int warLevel(int level) { return level < CASTLE_LV40_LIMITED ? 0 : (level - CASTLE_MAXLV_NOWAR) / 10; }

int VeskDGetCastleLv() { return VeskDGetCtrl<cityCtrl>().getCastleLv(); }
int VeskDGetCastleWarLv() { return warLevel(VeskDGetCastleLv()); }

ShownLevel VeskDGetBuildWarLv(int buildLv) {
    if (buildLv < CASTLE_MAXLV_NOWAR) return {false, buildLv, std::to_string(buildLv)};
    // With the bounds at 30 and 40, level 47 gives war level 1 and 70 per cent; level 35 has no
    // war level yet, so it shows 30 and 50 per cent.
    const int war = warLevel(buildLv), shown = war ? war : CASTLE_MAXLV_NOWAR, progress = buildLv % 10 * 10;
    std::string des = std::to_string(shown);
    if (progress) des = i18n("common_text_2482", {{"title", shown}, {"des", i18n("common_text_1470", {{"num", progress}, {"char", "%"}})}});
    return {war > 0, shown, des};
}

int VeskDGetFactionType() { return VeskDGetCtrl<factionCtrl>().getFactionId(); }

int VeskDGetDayPeriod() {
    const int64_t hour = serviceFunctions::getTodayTimeSec() / 3600;
    if (hour == 4 || hour == 5) return gDay::DAY_DAWN;
    if (hour == 18 || hour == 19) return gDay::DAY_DUSK;
    return hour < 4 || hour > 19 ? gDay::DAY_NIGHT : gDay::DAY_TIME;
}
