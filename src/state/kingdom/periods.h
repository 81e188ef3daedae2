#pragma once
#include <cstdint>

#include "state/realm/realm.h"

// Days turn at 00:00 UTC, weeks on Monday, months on the first.

namespace span {
inline constexpr int64_t minute = 60, hour = 60 * minute, day = 24 * hour, week = 7 * day, fortnight = 2 * week;  // s
}

enum class Period { Ever, Day, Week, Month };
/// Which day, week or month a time lies in; the next one has the next number. `Ever` is always 0.
int64_t numberOf(Period period, int64_t time);
/// When the one with that number begins.
int64_t beginningOf(Period period, int64_t number);
inline int64_t nextTurn(Period period, int64_t time) { return beginningOf(period, numberOf(period, time) + 1); }
/// A `gWeekDay`, by these days wherever the player is.
int weekdayOf(int64_t time);

/// A field of a part that begins anew with each period, without any event. A clock that is set back renews nothing.
///
///     Renewed<int, Period::Day> wishes;      if (well.wishes.at(realm.now()) < most) ++well.wishes.change(realm.now());
template <class T, Period period>
struct Renewed {
    const T& at(int64_t now) const {
        static const T fresh{};
        return numberOf(period, now) > number ? fresh : value;
    }
    T& change(int64_t now) {
        if (const int64_t running = numberOf(period, now); running > number) *this = {running, T{}};
        return value;
    }

    int64_t number = 0;
    T value{};
    KEPT(number, value)
};

/// What a feature does at each turn, also at those of an absence: realm.now() is that midnight. Days come before weeks and months.
///
///     const Turn payRanks(Period::Week, [](Realm& realm) { ... });
struct Turn {
    Turn(Period period, void (*act)(Realm& realm));
};
