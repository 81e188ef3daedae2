// The offers that lower costs are played wherever something is upgraded.
#include "base/constants/buildDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/constants/wholeDefineTask.h"
#include "base/text/i18n.h"
#include "screens/activities/activityPage.h"
#include "state/research/offerCtrls.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/panels/panelManager.h"

namespace {
void goTo(int task) {
    VeskDRemoveAllPanelFromManager();
    mildGuideManager::starMildByNewPlayerQuestID(task);
}
void goToUpgrades() {
    VeskDRemoveAllPanelFromManager();
    mildGuideManager::starToRaise();
}
void goToStars() { mildGuideManager::starToStars(BUILDID::CASTLE); }

template <class Offer>
int percentOff() {
    return VeskDGetCtrl<Offer>().getDiscount() / 10;
}

std::string rulesOfLowCastles(int percent, int lastLevel) {
    return i18n("activity_text_rules_lowCastle", {{"percent", percent}, {"level", lastLevel}});
}

std::string blessingRules() {
    const int effect = VeskDGetCtrl<luckyBlessCtrl>().getLuckyData().curEffectType;
    return i18n("activity_text_rules_blessing_" + std::to_string(effect), {{"percent", percentOff<luckyBlessCtrl>()}});
}
/// To the work that is cheaper.
void goWhereItIsBlessed() {
    using namespace gLuckyBlessActivityEffectType;
    const int effect = VeskDGetCtrl<luckyBlessCtrl>().getLuckyData().curEffectType;
    if (effect == TECHNOLOGY_RESEARCH) goTo(gNewPLayerTaskType::RESEARCH_TECHNOLOGY);
    else if (effect == TRAIN_SOLDIERS) goTo(gNewPLayerTaskType::TRAIN_SOLDIERS);
    else if (effect == BUILD_STRENGTH) goToStars();
    else goToUpgrades();
}
std::string tutorRules() { return rulesOfLowCastles(percentOff<wiseTutorCtrl>(), wiseTutorRead::getMaxEffectCastleLv()); }
std::string artisanRules() { return rulesOfLowCastles(percentOff<artisanHouseCtrl>(), artisanHouseltCtrl::getMaxEffectCastleLv()); }
std::string decreeRules() { return i18n("activity_text_rules_decree", {{"percent", percentOff<radiantDecreeCtrl>()}}); }

const PlayedElsewhere offerPages[] = {{gActivityTimeActivityID::LUCKY_BLESSING_ACTIVITY, blessingRules, goWhereItIsBlessed},
                                      {gActivityTimeActivityID::WISE_TUTOR_ACTIVITY, tutorRules, goToUpgrades},
                                      {gActivityTimeActivityID::ARTISAN_HOUSE_ACTIVITY, artisanRules, goToUpgrades},
                                      {gActivityTimeActivityID::RADIANT_DECREE_ACTIVITY, decreeRules, goToStars}};
}  // namespace
