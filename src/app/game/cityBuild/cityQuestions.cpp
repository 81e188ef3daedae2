/*
 * Answers what is waiting for the player by asking the controllers concerned. Most functions only
 * read, but getGuideBuildLegendMonument also writes a setting when it says yes.
 */
#include "app/common/core/byName.h"
#include "app/common/core/settings.h"
#include "app/common/helpers/playerFacts.h"
#include "app/constdef/edition.h"
#include "app/constdef/gameConstantVarDef.h"
#include "app/game/cityBuild/cityBuildFunction.h"
#include "engine/phone/phone.h"
#include "state/activities/activityAnswers.h"
#include "state/city/pyramidCtrl.h"
#include "state/daily/loginRewardCtrl.h"
#include "state/daily/timeRewardCtrl.h"

// What may wait for the player in his city.

using engine::Value;

namespace cityBuildFunction {
bool getHasCargo() {
    const auto reward = VeskDGetCtrl<timeRewardCtrl>().getTimeRewardData();
    // Without reward data there is no cargo.
    return reward && reward->isReceive == timeRewardCtrl::waiting;
}
bool getHasWuzi() { return VeskDGetCtrl<loginRewardCtrl>().getCanReceive(); }
bool getHasCelebrationGift() {
    return activityAnswers::holds("ramadanRewardCtrl.getIsOpen") && !activityAnswers::holds("ramadanRewardCtrl.getIsReceive");
}
bool getHasLeisureFreeTime() { return VeskDGetCtrl<pyramidCtrl>().getFreeTime().value_or(0) > 0; }

MonthlyCard getMonthlyCard() {
    MonthlyCard card;
    // Flags add up over all offers, so one is enough to set them. An offer bought and fetched
    // today beside one not bought sets all three.
    const auto count = [&](const Value& offer) {
        card.hasGift = true;
        card.hasBuy |= offer.value("isbuy", false);
        card.hasGot |= offer.value("isbuy", false) && offer.value("isdayget", false);
    };
    const auto asked = [](const char* list) { return engine::ask("rechargeActivityCtrl", list).value_or(Value{}); };
    for (const char* list : {"getWeekActivityList", "getMonthActivityList"})
        for (const auto& [id, offer] : asked(list).fields()) count(offer);
    // This answer is itself one offer, unlike the two lists above, so it is counted whole, and not
    // at all when empty.
    if (const Value offer = asked("getTakeActivityList"); !offer.fields().empty()) count(offer);
    return card;
}

bool getGuideBuildLegendMonument() {
    // A setting that was never stored counts as done, so the guide is due only where false was
    // stored.
    if (!IsArClient() || VeskDGetCastleLv() < CASTLE_LV6_LIMITED ||
        VeskDConfigGet(Config::mainCityView_guideBuildLegendMonument).value_or(true))
        return false;
    // Stored before answering: the next call says no, so the caller has to act on this one yes.
    VeskDConfigSet(Config::mainCityView_guideBuildLegendMonument, true);
    return true;
}
}  // namespace cityBuildFunction
