#include "app/game/buildView/pyramidBattleView/leagueCountdown.h"

#include "app/game/viewClass.h"

REGISTER_VIEW(leagueCountdown)

leagueCountdown::leagueCountdown(engine::Body body) : baseView(furnished(std::move(body), "leagueCountdown")) {
    constexpr int64_t threeDays = 259200;
    setTime(threeDays);
}
