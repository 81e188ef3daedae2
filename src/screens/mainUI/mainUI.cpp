#include "screens/mainUI/mainUI.h"

#include "base/constants/mapDef.h"
#include "base/records/buildingRing.h"
#include "base/records/guide.h"
#include "base/records/mainCity.h"
#include "base/records/scenes.h"
#include "base/records/worldmap.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/render/fading.h"
#include "screens/city/mainCityView.h"
#include "screens/guide/gameGuideView.h"
#include "screens/mainUI/damageNotice.h"
#include "screens/mainUI/MainUIQueues.h"
#include "screens/mainUI/MainUISides.h"
#include "screens/mainUI/MainUITask.h"
#include "state/guide/guideCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/marches/prospects.h"
#include "state/worldMap/watchTower.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/nodes.h"
#include "ui/nodes/refit.h"
#include "ui/panels/autoPopups.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/gamePopupWindowManager.h"
#include "ui/panels/panelManager.h"
#include "ui/phone/chat/voiceClips.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(mainUI)

mainUI::mainUI() : baseView("mainUI") {
    VeskDDeviceFitOffset(node());
    fillScreen(node());
    hearTouches();
}

/// Every touch on the city or map says that somebody plays.
void mainUI::hearTouches() {
    auto& watch = node().add(engine::create<engine::Node>(), -1);
    fillScreen(watch);
    engine::onTouch(watch, [](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Began) VeskDSendMessage(MESSAGE_NEW_PLAYER_QUEST_NOTICE_HAND_CLEAN{});
        return true;
    });
    engine::setTouch(watch, engine::Touch::Pass);
}

static void startLesson(int firstStep);
static void queueLesson(int firstStep) {
    VeskDAddPopupWindow([firstStep](int) {
        VeskDDeleteTopWindow();
        startLesson(firstStep);
    });
}

/// One that points at something in the city waits until that is shown, no panel covers it, and the adviser has ended.
static void startLesson(int firstStep) {
    if (!VeskDGetCtrl<guideCtrl>().isStepDue(firstStep)) return;
    const GuideStep& step = *guideCtrl::getStep(firstStep);
    const bool isInCity =
        step.target.kind == GuideTarget::Building || step.target.kind == GuideTarget::Site || step.target.kind == GuideTarget::Interface;
    const bool isCityFree = VeskDCurrentSceneShowView("mainCityView") && !VeskDCurrentTopPanelFromManager() && !gameGuideView::running();
    if (!isInCity || isCityFree) return showGuideStep(firstStep);
    VeskDGetCtrl<guideCtrl>().keepWaiting(firstStep);  // also beyond a logout
    queueLesson(firstStep);
}

/// Tells what a defeat would cost, too, while there is time for a shield or a recall.
static void tellOfEnemy() {
    const BedsForFallen beds = mapCtrl().getWatchTowerQueue().getBedsForAttacked();
    const std::string cost = beds.areEnough() ? "" : " " + i18n("dispatch_text_beds", {{"beds", beds.free}});
    VeskDShowMsgTip(i18n("watchtower_text_alarm") + cost);
}

void mainUI::onMessageListener() {
    VeskDAddMessage<MESSAGE_REALM_TROUBLE>(this, tellOfDamage);
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_TIP_SHOWN>(this, [this](auto&) { showSides(); });
    VeskDAddMessage<MESSAGE_MAINSCEN_CURRENT_SHOWVIEW_HIDED, MESSAGE_WORLD_MAP_CITY_MOVED>(this, [this](auto&) {
        VeskDCallOnNextFrame(node(), [this] { showSides(); });  // by then the other view, or map, stands there
    });
    VeskDAddMessage<MESSAGE_SHOW_NAME_ON_TOUCH>(this, [this](auto&) { fadeForNames(true); });
    VeskDAddMessage<MESSAGE_HIDE_NAME_ON_TOUCH>(this, [this](auto&) { fadeForNames(false); });
    VeskDAddMessage<MESSAGE_MAIN_RECORD_SCREEN>(this, [this](auto&) { showRecording(); });
    watchForEnemies();
    VeskDAddMessage<MESSAGE_SERVER_GUIDE_STEP_ON>(this, [](auto& on) { showGuideStep(on.step); });
    VeskDAddMessage<MESSAGE_SERVER_GUIDE_START_BY_STEP>(this, [](auto& start) { startLesson(start.step); });
    VeskDAddMessage<MESSAGE_CITY_STANDS>(this, [](auto& city) {
        if (!city.isFirstAfterLogin) return;
        if (mapCtrl().getWatchTowerQueue().getRedFrmCount() > 0) tellOfEnemy();
        VeskDShowCastleUnlockView();  // the castle may have risen at night
        for (const int step : VeskDGetCtrl<guideCtrl>().waitingLessons()) queueLesson(step);
    });
}

/// A building's ring needs their room, and so does a spectator, who has nothing to do there.
void mainUI::showSides() {
    const auto* city = dynamic_cast<const mainCityView*>(VeskDCurrentSceneShowView());
    const bool areShown = city ? !city->ringAt() : !worldMapDefine::isWatching();
    for (const char* name : {"Top_Node_sides", "Top_Node_queues"}) {
        engine::Node& side = child(name);
        if (side.visible() == areShown) continue;
        if (!areShown) engine::fadeOut(side);
        side.setVisible(areShown);
        if (areShown) engine::fadeIn(side);
    }
}

/// The buildings say their names for as long as a finger lies on the ground; a mere tap changes nothing here.
void mainUI::fadeForNames(bool areShown) {
    constexpr float tap = 0.2f, seconds = 0.15f;
    constexpr int fading = 1;  // the action's tag
    for (baseView* part : std::initializer_list<baseView*>{&sides_, &queues_, &task_}) {
        part->node().stop(fading);
        part->node().run(engine::sequence({engine::delay(areShown ? tap : 0), engine::fadeTo(seconds, areShown ? 0 : 255)}), fading);
    }
}

void mainUI::showRecording() {
    auto& sign = child<engine::Button>("Top_Button_recording");
    if (sign.visible()) return;
    sign.setVisible(true);
    sign.tag = 0;  // s
    const auto showTime = [&sign] { sign.setTitle("🔴 " + VeskDConvertSecondToStringNoDayNoHour(double(sign.tag++))); };
    showTime();
    const engine::TimerId counting = VeskdCreateTimer(id(), [showTime](float) { showTime(); });
    sign.onClick([this, &sign, counting] {
        VeskDPlaySound();
        VeskDManagerRemoveTimer(id(), counting);
        sign.setVisible(false);
        userSDKManager::stopRecording();
        userSDKManager::displayRecordingContent();
    });
}

/// The red frames are lit while the watch tower warns of somebody.
void mainUI::watchForEnemies() {
    const auto warn = [](auto&...) { VeskDSendMessage(MESSAGE_MAINSCEN_WARNING_UPDATE{mapCtrl().getWatchTowerQueue().isAlarmed()}); };
    VeskDAddMessage<MESSAGE_SERVER_WATCHTOWER_ADDINFO>(this, [warn](auto& news) {
        warn();
        if (WatchTower::judgeCouldWarning(news.data.id)) tellOfEnemy();  // each of them: a strong one may follow a weak one
        if (news.data.queueType == gMapMoveLineServerType::moveLineTypeEscort)
            VeskDShowMsgTip(i18n("escort_car_invitation", {{"name", formatPlayerName(news.data.from.allianceAbb, news.data.from.name)}}));
    });
    VeskDAddMessage<MESSAGE_SERVER_WATCHTOWER_EDITINFO, MESSAGE_SERVER_WATCHTOWER_REMOVEINFO, MESSAGE_SERVER_WATCHTOWER_REFRESHALL,
                    MESSAGE_SERVER_WATCHSOULTOWER_ADDINFO, MESSAGE_SERVER_WATCHSOULTOWER_REMOVEINFO,
                    MESSAGE_CLIENT_WATCHTOWER_INGORECONTROL>(this, warn);
    warn();
}
