#include "screens/city/buildings/kinds/cityBuildLeisureCenter.h"

#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/factionDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/activities.h"
#include "base/records/mainCity.h"
#include "base/records/player.h"
#include "base/text/i18n.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "screens/city/buildings/kinds/kindHelpers.h"
#include "state/city/cityCtrl.h"
#include "state/city/exoticPavilionCtrl.h"
#include "state/city/pyramidCtrl.h"
#include "state/commonCheck.h"
#include "state/player/contactCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/playerFacts.h"

using namespace cityBuildConstDef::topType;

REGISTER_BUILD(cityBuildLeisureCenter)

cityBuildLeisureCenter::cityBuildLeisureCenter() { buildIndex = bid = cityBuildConstDef::fixedBuildDef::LeisureCenter; }

void cityBuildLeisureCenter::loadView() {
    loadBaseView();
    showNamePlate("common_text_1138");
}

void cityBuildLeisureCenter::onMessageListener() {
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_LeisureCenter_VIEW>(this, [this](auto&) { updateView(); });
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH, MESSAGE_MAINCITYVIEW_UPDATE_PYRAMID_ACTIVITY,
                    MESSAGE_SERVER_FRIEND_UPDATE_TIP, MESSAGE_SERVER_PAVILION_UPDATE_TIP>(this, [this](auto&) { updateTopTip(); });
    updateView();
}

void cityBuildLeisureCenter::updateView() {
    if (!VeskDGetCtrl<pyramidCtrl>().getFreeTime()) return;
    const bool reason = cityBuildFunction::getHasLeisureFreeTime() || hasPyramidActivity() || commonCheck::isOn("LEISURE_CENTER_EFFECT");
    if (reason && VeskDGetFactionType() == FACTION_TYPE::FACTION_NORMAL) showGlow(), showBrightParticle();
    else hideGlow(), hideBrightParticle();
}

bool cityBuildLeisureCenter::hasInvite() { return !VeskDGetCtrl<contactCtrl>().getRecvInviteMap().empty(); }
bool cityBuildLeisureCenter::hasPyramidActivity() { return isActivityOpen(gActivityTimeActivityID::PYRAMIDACTIVITY); }
bool cityBuildLeisureCenter::hasPavilionReward() {
    return VeskDGetCastleLv() >= CASTLE_LV4_LIMITED && isActivityOpen(gActivityTimeActivityID::EXOTIC_PAVILION_ACTIVITY) &&
           !VeskDGetCtrl<exoticPavilionCtrl>().getIsGetDailyReward();
}

void cityBuildLeisureCenter::updateTopTip() {
    const int due = hasInvite()            ? TOP_TYPE_FRIEND_APPLY
                    : hasPyramidActivity() ? TOP_TYPE_PYRAMID_ACTIVITY
                    : hasPavilionReward()  ? TOP_TYPE_PAVILION_ACTIVITY
                                           : 0;
    hideBubble();
    if (!due) return;
    showBubble(due);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_HIDE_BUILD_TIP_BOX{buildIndex});
}

void cityBuildLeisureCenter::showPyramid() {
    const auto castle = VeskDGetCtrl<cityCtrl>().getBuildCell(BUILDID::CASTLE);
    if (!castle) return;
    if (castle->lv >= CASTLE_LV8_LIMITED) VeskDOpenPanel("pyramidView");
    else VeskDShowMsgTip(i18n("common_text_1151", {{"blv", CASTLE_LV8_LIMITED}}), "btn_pyramid.png");
}
