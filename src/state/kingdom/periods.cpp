#include "state/kingdom/periods.h"

#include <chrono>
#include <limits>

#include "base/calendar.h"
#include "state/realm/ruleGuard.h"

namespace {
constexpr int64_t firstMonday = 4 * span::day;  // of 1970
constexpr int monthsAYear = 12;

struct TurnListener {
    Period period;
    void (*act)(Realm& realm);
};
std::vector<TurnListener>& turnListeners() {
    static std::vector<TurnListener> all;
    return all;
}

void turn(Realm& realm, int64_t);
const Event midnight("midnight", turn);

void turn(Realm& realm, int64_t) {
    const int64_t now = realm.now();
    midnight.at(realm, nextTurn(Period::Day, now));
    for (const Period period : {Period::Day, Period::Week, Period::Month}) {
        if (numberOf(period, now) == numberOf(period, now - span::day)) continue;
        for (const TurnListener& listener : turnListeners())
            if (listener.period == period && ruleGuard().mayBegin({"turnOfPeriod", 0, &listener - turnListeners().data()}))
                listener.act(realm);
    }
}

const AtLogin awaitMidnight("awaitMidnight", [](Realm& realm) {
    if (!midnight.when(realm)) midnight.at(realm, nextTurn(Period::Day, realm.now()));
});
}  // namespace

int64_t numberOf(Period period, int64_t time) {
    using namespace std::chrono;
    switch (period) {
        case Period::Day:
            return time / span::day;
        case Period::Week:
            return (time - firstMonday) / span::week;
        case Period::Month: {
            const year_month_day date{sys_days(days(time / span::day))};
            return int(date.year()) * monthsAYear + int(unsigned(date.month())) - 1;
        }
        default:
            return 0;
    }
}

int64_t beginningOf(Period period, int64_t number) {
    using namespace std::chrono;
    switch (period) {
        case Period::Day:
            return number * span::day;
        case Period::Week:
            return firstMonday + number * span::week;
        case Period::Month:
            return sys_days(year(int(number / monthsAYear)) / int(number % monthsAYear + 1) / 1).time_since_epoch().count() * span::day;
        default:
            return number > 0 ? std::numeric_limits<int64_t>::max() : 0;
    }
}

int weekdayOf(int64_t time) {
    const int64_t monday = beginningOf(Period::Week, numberOf(Period::Week, time));
    return gWeekDay::MONDAY + int((time - monday) / span::day);
}

Turn::Turn(Period period, void (*act)(Realm&)) { turnListeners().push_back({period, act}); }
