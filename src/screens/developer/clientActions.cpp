/*
 * Changes the running client from the console: stored settings, tutorial progress, overlays,
 * fetched files and staged failures. Each button is a constant that pairs a name with a function
 * taking the console and a text, which none of them reads. Where several buttons differ in a value
 * alone, a maker such as chooseChat, setBack or passSteps returns the function with that value
 * captured. The handlers that use the console do so to run a timed sequence on its node or to
 * close it; others work through settings, messages, global flags and managers.
 */
#include <fmt/format.h>

#include "base/constants/guideDef.h"
#include "base/constants/wholeDefineHunt.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/records/mainCity.h"
#include "base/settings.h"
#include "engine/action/action.h"
#include "engine/dev/log.h"
#include "engine/dev/overlay.h"
#include "engine/loop/loop.h"
#include "engine/phone/phone.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include "screens/chat/rows/chatBaseNode.h"
#include "screens/city/buildings/cityBuildFunction.h"
#include "screens/developer/cheatAction.h"
#include "screens/developer/cheatView.h"
#include "screens/developer/restart.h"
#include "screens/login/commonAgreementBox.h"
#include "screens/login/loginPopups.h"
#include "state/guide/guideCtrl.h"
#include "state/wars/radianceWarUtil.h"
#include "ui/developer.h"
#include "ui/mainScene.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/phone/chat/chatSDKManager.h"
#include "ui/phone/memoryWarning.h"
#include "ui/phone/picturePacks.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"

static constexpr Setting<bool> GameOptionsView_showImgQuality{"Game:GameOptionsView:showImgQuality~bool", engine::Scope::Player};
static constexpr Setting<bool> GameOptionsView_showImgQuality_iran{"Game:GameOptionsView:showImgQuality_iran~bool", engine::Scope::Player};
static constexpr Setting<bool> legendMPageKings_scrollHandTip{"Game:legendMPageKings:scrollHandTip~bool", engine::Scope::Player};

// Buttons of the console that change something in this client: its settings, its looks, how far the tutorial is.

namespace {
// Goes in by the callback that the phone's account service uses, with an empty text, so a button
// takes the same path as the service does.
void logOut() { engine::callFromPhone("userSDKManager_sdkReloadCallBack", ""); }

const CheatAction disconnect("btnDisconnectClick", [](cheatView&, std::string_view) {
    VeskDPlaySound();
    logOut();
});

// --- Settings

/// 2: through the chat service, 1: the game's own, 0: not chosen.
CheatAction::Run chooseChat(int64_t version) {
    // The version is captured by value, for the function lives on after chooseChat has returned.
    // It is stored before the logout, so the next login finds the new choice.
    return [version](cheatView&, std::string_view) {
        VeskDConfigSet(Config::chat_version, version);
        logOut();
    };
}
const CheatAction serviceChat("btnChangeToSDKChat", chooseChat(2)), gameChat("btnChangeToGameChat", chooseChat(1)),
    anyChat("btnResetChat", chooseChat(0));

/// Forgets that it was shown to him, or the reverse: `false` is how each of these begins.
CheatAction::Run setBack(const Setting<bool>& key) {
    // Captures a copy of the key, since the reference is not to be relied on once setBack has
    // returned.
    return [key](cheatView&, std::string_view) { VeskDConfigSet(key, false); };
}
const CheatAction kingsHint("btnResetLegendMKingsGuide", setBack(legendMPageKings_scrollHandTip)),
    monumentHint("btnResetLegendMKingsBuild", setBack(Config::mainCityView_guideBuildLegendMonument));

const CheatAction fineImages("btnChangeImgQuality", [](cheatView&, std::string_view) {
    // The channel "fa" keeps its choice under a key of its own, so reading and writing must both
    // go through the key picked here.
    const auto& key = userSDKManager::getChannel() == "fa" ? GameOptionsView_showImgQuality_iran : GameOptionsView_showImgQuality;
    // A setting never stored counts as false: the first press gives true, the second false. Flag
    // and setting both hold the new value before the message goes out, so whoever answers it may
    // read either.
    gIsGameHeighQuality = !VeskDConfigGet(key).value_or(false);
    VeskDConfigSet(key, gIsGameHeighQuality);
    VeskDSendMessage(MESSAGE_MAINSCEN_CHANGE_IMG_QUALITY{});
});
const CheatAction outlineHunt("btnAllianceHuntDebug", [](cheatView&, std::string_view) {
    // Flipped before the log line is chosen, so the log tells the new state. The flag isn't stored
    // here.
    gAllianceHuntDebug = !gAllianceHuntDebug;
    engine::log(engine::LogLevel::Info, "hunt", gAllianceHuntDebug ? "gAllianceHuntDebug is on" : "gAllianceHuntDebug is off");
});

const CheatAction radianceWar("btnRadianceWarView", [](cheatView&, std::string_view) {
    // The switch is thrown inside the condition, and its result picks the words: true says that
    // the radiance war is on, false that it is off.
    VeskDShowMsgTip(radianceWarUtil::toogleRelease() ? "光明之战：开" : "光明之战：关");
});
const CheatAction popUpsAgain("btnResetPopTime", [](cheatView&, std::string_view) { VeskDConfigSet(Config::MainCityView_saveTime, 0); });
const CheatAction agreeToReports("btnFabric", [](cheatView&, std::string_view) {
    VeskDConfigSet(Config::GetCrashlytics_track, {{"isAgree", true}});
    userSDKManager::setFabricEnable(true);
});

// --- The tutorial

/// One a second, as long as the console is open.
CheatAction::Run passSteps(std::vector<int> steps) {
    // The steps are copied into the function because each press builds its sequence anew. Every
    // step waits a second first, so the five of the epic war are done after five seconds, the
    // first of them after one.
    return [steps](cheatView& console, std::string_view) {
        std::vector<engine::Action> passing;
        for (const int step : steps) {
            passing.push_back(engine::delay(1));
            passing.push_back(engine::call([step] { VeskDGetCtrl<guideCtrl>().CompleteGuideStep(step); }));
        }
        console.node().run(engine::sequence(std::move(passing)));
    };
}
const CheatAction passEpicWar("btnPassEpicWar", passSteps({50005, 50006, 50010, 50014, 50018})),
    passHeroWar("btnPassHeroWar", passSteps({51001, 51002, 51003, 51004, 51005, 51006}));
/// The modules with which the tutorial begins, and its nine forced steps. Then the client ends.
const CheatAction passForced("btnFinishGuideClick", [](cheatView& console, std::string_view) {
    using namespace gGuideStep;
    // Makes an action and completes nothing yet. It holds a view of the step's name, not a copy,
    // so give it constants that outlive the sequence and no temporary string.
    const auto pass = [](std::string_view step) { return engine::call([step] { VeskDGetCtrl<guideCtrl>().testCompleteGuide(step); }); };
    std::vector<engine::Action> passing{pass(CG_FINISH), pass(CLICK_GUIDE_QUEST)};
    for (const std::string_view step : {FORCED_STEP_1, FORCED_STEP_2, FORCED_STEP_3, FORCED_STEP_4, FORCED_STEP_5, FORCED_STEP_6,
                                        FORCED_STEP_7, FORCED_STEP_8, FORCED_STEP_COMPLETE}) {
        passing.push_back(engine::delay(1));
        passing.push_back(pass(step));
    }
    // The two modules pass at once and the nine steps take a second each, so with these two
    // seconds the client ends about eleven seconds after the press.
    passing.push_back(engine::delay(2));
    passing.push_back(engine::call([] { engine::quit(); }));
    console.node().run(engine::sequence(std::move(passing)));
});
const CheatAction passArena("btnPassArena", [](cheatView&, std::string_view) { VeskDGetCtrl<guideCtrl>().CompleteGuideStep(46004); });

// --- Looks

const CheatAction frameNumbers("btnFpsClick", [](cheatView&, std::string_view) {
    // Any overlay other than the numbers, the chat marks included, gives way to the numbers; a
    // second press turns the overlay off.
    engine::setOverlay(engine::overlay() == engine::Overlay::Numbers ? engine::Overlay::Off : engine::Overlay::Numbers);
});
const CheatAction night("btnNightClick", [](cheatView&, std::string_view) {
    VeskDPlaySound();
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_TOGGLE_DARK{});
});
const CheatAction filming("btnReplayClick", [](cheatView&, std::string_view) { VeskDSendMessage(MESSAGE_MAIN_RECORD_SCREEN{}); });
const CheatAction cleanTicker("btnCleanExpiredSystemNotice", [](cheatView&, std::string_view) {
    VeskDPlaySound();
    VeskDSendMessage(MESSAGE_SYSTEM_NOTICE_UI_CLEAN_NOTICE{});
    VeskDShowMsgTip("主界面没有走马灯");  // no notices run over the main interface, so none is there to drop
});
const CheatAction collectResources("btnAutoCollectRes",
                                   [](cheatView&, std::string_view) { VeskDSendMessage(MESSAGE_MAINCITYVIEW_AUTO_COLLECT_RES{}); });
const CheatAction outlineChat("btnToggleChatDebug", [](cheatView&, std::string_view) {
    gChatDebug = !gChatDebug;
    // This is the same single overlay that frameNumbers sets, so switching the marks off takes
    // away the numbers too if they were showing.
    engine::setOverlay(gChatDebug ? engine::Overlay::Marks : engine::Overlay::Off);
});

// --- What was fetched

const CheatAction clearUpdates("btnCleanUpdateCode", [](cheatView&, std::string_view) {
    VeskDPlaySound();
    VeskDClearUpdatePacker();
});
const CheatAction fetchPicturesAgain("btnCleanPNGClick", [](cheatView&, std::string_view) {
    // The files go before the manager is cleaned and initialised again, so that it starts without
    // the old pictures.
    engine::removeFiles("hd_res");
    VeskDCleanHDResManager();
    VeskDInitHDResManager();
});

// --- Elsewhere

const CheatAction sendLog("btnConnect2LogServer", [](cheatView&, std::string_view) {
    constexpr int logPort = 52137;
    // Without a running main scene the pointer is null and the press does nothing.
    if (MainScene* scene = MainScene::running()) scene->getTest().connectToLogServer("127.0.0.1", logPort);
});
const CheatAction giveMemoryBack("btnReSource", [](cheatView&, std::string_view) { AppDidReceiveMemoryWarning(); });
const CheatAction restart("restart", [](cheatView&, std::string_view) { capi_update_reloadScriptEngine(); });

// --- Failures

const CheatAction crash("btnTestCrash1", [](cheatView&, std::string_view) {
    Realm::running().stop();  // so nothing is lost
    // Written by hand, because std::abort runs no destructors and no exit handlers that could do
    // it later.
    engine::writeSettings();
    std::abort();
});

// Nothing is blocked here: the loading cover goes up, no later step in this handler takes it down,
// and the tester ends the app himself.
const CheatAction hang("btnTestCrash2", [](cheatView&, std::string_view) {
    VeskDShowLoading();
    VeskDShowMsgTip("请杀端");  // "please end the app"
});
const CheatAction fault("btnException", [](cheatView& console, std::string_view) {
    // The console is closed first and not touched again: the function that throws captures
    // nothing, so it can't reach a closed panel.
    console.closePanel();
    VeskDSafeCall([] { throw std::runtime_error("测试异常"); });
});
}  // namespace
