#include "screens/league/leagueCountdown.h"

#include "ui/viewClass.h"

REGISTER_VIEW(leagueCountdown)

leagueCountdown::leagueCountdown(engine::Body body) : baseView(furnished(std::move(body), "leagueCountdown")) {
    constexpr int64_t threeDays = 259200;
    setTime(threeDays);
}
