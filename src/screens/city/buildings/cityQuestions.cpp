#include "base/constants/edition.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/settings.h"
#include "screens/city/buildings/cityBuildFunction.h"
#include "state/activities/activityAnswers.h"
#include "state/city/pyramidCtrl.h"
#include "state/daily/loginRewardCtrl.h"
#include "state/daily/timeRewardCtrl.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "ui/playerFacts.h"

// What may wait for the player in his city.

namespace cityBuildFunction {
bool getHasCargo() {
    const auto reward = VeskDGetCtrl<timeRewardCtrl>().getTimeRewardData();
    return reward && reward->isReceive == timeRewardCtrl::waiting;
}
bool getHasWuzi() { return VeskDGetCtrl<loginRewardCtrl>().getCanReceive(); }
bool getHasCelebrationGift() {
    return activityAnswers::holds("ramadanRewardCtrl.getIsOpen") && !activityAnswers::holds("ramadanRewardCtrl.getIsReceive");
}
bool getHasLeisureFreeTime() { return VeskDGetCtrl<pyramidCtrl>().getFreeTime().value_or(0) > 0; }

MonthlyCard getMonthlyCard() {
    MonthlyCard card;
    const auto& offers = VeskDGetCtrl<rechargeActivityCtrl>();
    for (const auto& list : {offers.getWeekActivityList(), offers.getMonthActivityList(), offers.getTakeActivityList()})
        for (const auto& [id, offer] : list) {
            card.hasGift = true;
            card.hasBuy |= offer.isbuy;
            card.hasGot |= offer.isbuy && offer.isdayget;
        }
    return card;
}

bool getGuideBuildLegendMonument() {
    if (!IsArClient() || VeskDGetCastleLv() < CASTLE_LV6_LIMITED ||
        VeskDConfigGet(Config::mainCityView_guideBuildLegendMonument).value_or(true))
        return false;
    VeskDConfigSet(Config::mainCityView_guideBuildLegendMonument, true);
    return true;
}
}  // namespace cityBuildFunction
