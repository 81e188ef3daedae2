#include "state/league/pyramidWarltCtrl.h"

#include <fmt/format.h>

#include "base/calendar.h"
#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "state/league/league.h"
#include "state/league/leagueTimes.h"

allianceltCtrl::LegionUnlock allianceltCtrl::getLegionUnlock(int place) {
    const Realm& realm = Realm::seen();
    const LegionLock lock = legionLockOf(place);
    return {isLegionPlaceOpen(realm, allianceIdOf(realm, realm.uid()), place), lock.science, lock.level};
}

namespace pyramidWarltCtrl {
namespace {
/// By the player's calendar and clock.
MatchTime::Moment momentOf(int64_t time) {
    const LocalDate date = VeskDTimeToDate(time);
    return {date.wday - 1, date.hour, fmt::format("{:02}", date.min), fmt::format("{:02}", date.sec)};
}

std::string hoursOf(const MatchHour& hour) {
    const auto from = momentOf(hour.begins), to = momentOf(hour.ends);
    return fmt::format("{:02}:{} - {:02}:{}", from.hour, from.min, to.hour, to.min);
}
std::string dateOf(int64_t time) { return dateText("%m-%d", time); }
}  // namespace

std::vector<MatchTime> getMatchtimeList() {
    std::vector<MatchTime> list;
    for (const LeagueTime& time : leagueTimes()) {
        const MatchHour hour = matchHour(Realm::seen(), time.number);
        list.push_back({time.number, time.type, momentOf(hour.begins), momentOf(hour.ends)});
    }
    return list;
}

std::string getWeedTimeStr(int number, bool weekly, std::string_view separator) {
    const MatchHour hour = matchHour(Realm::seen(), number);
    if (!hour.begins) return {};
    const int weekday = momentOf(hour.begins).week;
    const std::string day = weekly ? i18n("league_day_" + std::to_string(weekday ? weekday : 7)) : dateOf(hour.begins);
    return day + std::string(separator) + hoursOf(hour);
}

std::string getWeedTimeStrByData(const Legion& legion, std::string_view separator) {
    const MatchHour hour = matchHour(Realm::seen(), legion.number);
    return hour.begins ? dateOf(hour.begins) + std::string(separator) + hoursOf(hour) : std::string{};
}

std::string getGroupName(int group) {
    switch (group) {
        case gPinnacleGroupDef::GROUP_A:
            return i18n("pyramid_btn_12");
        case gPinnacleGroupDef::GROUP_B:
            return i18n("pyramid_btn_13");
        case gPinnacleGroupDef::GROUP_C:
            return i18n("pyramid_btn_14");
        default:
            return i18n("pyramid_btn_15");
    }
}
}  // namespace pyramidWarltCtrl
