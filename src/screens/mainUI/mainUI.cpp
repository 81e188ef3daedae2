#include "app/game/mainUI/mainUI.h"

#include "app/common/helpers/autoPopups.h"
#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/gamePopupWindowManager.h"
#include "app/common/helpers/givesWay.h"
#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/scenes.h"
#include "app/common/helpers/sound.h"
#include "app/common/helpers/timers.h"
#include "app/common/nodes/nodes.h"
#include "app/common/nodes/refit.h"
#include "app/common/phone/voiceClips.h"
#include "app/constdef/mapDef.h"
#include "app/game/guide/gameGuideView.h"
#include "app/game/mainUI/damageNotice.h"
#include "app/game/mainUI/MainUIQueues.h"
#include "app/game/viewClass.h"
#include "app/records/buildingRing.h"
#include "app/records/guide.h"
#include "app/records/mainCity.h"
#include "app/records/scenes.h"
#include "app/records/worldmap.h"
#include "app/text/format.h"
#include "app/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/render/fading.h"
#include "state/player/guideCtrl.h"
#include "state/worldmap/kingdomMapCtrl.h"
#include "state/worldmap/marches/prospects.h"
#include "state/worldmap/warHall/watchTower.h"
#include "state/worldmap/worldMapDefine.h"

REGISTER_VIEW(mainUI)

mainUI::mainUI() : baseView("mainUI") {
    VeskDDeviceFitOffset(node());
    fillScreen(node());
    for (const char* part : {"Top_Node_sides", "Top_Node_queues", "Bottom_Node", "Bottom_Node_task"}) child(part).attach<GivesWay>();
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
    VeskDShowMsgTip(i18n("watchtower_text_alarm"));
    const BedsForFallen beds = mapCtrl().getWatchTowerQueue().getBedsForAttacked();
    if (!beds.areEnough()) VeskDShowMsgTip(i18n("dispatch_text_beds", {{"beds", beds.free}}));
}

void mainUI::onMessageListener() {
    VeskDAddMessage<MESSAGE_REALM_TROUBLE>(this, tellOfDamage);
    const auto showSides = [this](bool isShown) {
        for (const char* name : {"Top_Node_sides", "Top_Node_queues"}) {
            engine::Node& side = child(name);
            if (side.visible() == isShown) continue;
            if (!isShown) engine::fadeOut(side);
            side.setVisible(isShown);
            if (isShown) engine::fadeIn(side);
        }
    };
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_TIP_SHOWN>(this, [showSides](auto& ring) { showSides(!ring.isShown); });
    VeskDAddMessage<MESSAGE_MAINSCEN_CURRENT_SHOWVIEW_HIDED>(this, [showSides](auto&) {
        showSides(!worldMapDefine::isWatching());  // a spectator has nothing to do there, and needs the room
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
                    MESSAGE_CLIENT_WATCHTOWER_INGORECONTROL, MESSAGE_WORLD_MAP_CITY_MOVED>(this, warn);
    warn();
}
