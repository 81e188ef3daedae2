#pragma once
#include <cstdlib>
#include <ctime>

// Each zone says what it is, so that no system has to know its name: "NPT-5:45" is 5:45 hours ahead of UTC.
constexpr const char *kathmandu = "NPT-5:45", *kiritimati = "LINT-14", *newYork = "EST5EDT,M3.2.0,M11.1.0";

/// From now on the player's device stands there.
inline void liveIn(const char* zone) {
    setenv("TZ", zone, true);
    tzset();
}
