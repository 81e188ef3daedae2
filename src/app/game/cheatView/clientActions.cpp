/*
 * Binds button names of the console to functions that change this client. Each button is a
 * constant CheatAction at namespace scope, made from a name and a function that receives the
 * console and a text; none of the functions here uses the text. Where several buttons differ only
 * in a number or a list, a helper such as chooseChat or passSteps builds the function. Changes to
 * the chat setting end in logOut, while most others act at once through settings, messages or the
 * engine.
 */
#include <fmt/format.h>

#include "app/common/core/settings.h"
#include "app/common/helpers/developer.h"
#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/loading.h"
#include "app/common/helpers/panels.h"
#include "app/common/helpers/sound.h"
#include "app/common/phone/picturePacks.h"
#include "app/common/phone/userSDKManager.h"
#include "app/game/chatView/chatNodes/chatBaseNode.h"
#include "app/game/cheatView/cheatAction.h"
#include "app/game/cheatView/cheatView.h"
#include "app/records/mainCity.h"
#include "engine/action/action.h"
#include "engine/dev/overlay.h"
#include "engine/phone/phone.h"
#include "engine/store/files.h"
#include "state/player/guideCtrl.h"

// Buttons of the console that change something in this client: its settings, its looks, how far the tutorial is.

namespace {
// Raises the callback by name, the way the phone side would, so a log-out from the console takes
// that same path.
void logOut() { engine::callFromPhone("userSDKManager_sdkReloadCallBack", ""); }

const CheatAction disconnect("btnDisconnectClick", [](cheatView&, std::string_view) {
    VeskDPlaySound();
    logOut();
});

// --- Settings

/// 2: through the chat service, 1: the game's own, 0: not chosen.
CheatAction::Run chooseChat(int64_t version) {
    // The version is captured by value because the function runs long after chooseChat has
    // returned.
    return [version](cheatView&, std::string_view) {
        // Stored before the log-out, so that whatever starts afterwards already reads the new
        // choice.
        VeskDConfigSet(Config::chat_version, version);
        logOut();
    };
}
const CheatAction serviceChat("btnChangeToSDKChat", chooseChat(2)), gameChat("btnChangeToGameChat", chooseChat(1)),
    anyChat("btnResetChat", chooseChat(0));

const CheatAction popUpsAgain("btnResetPopTime", [](cheatView&, std::string_view) { VeskDConfigSet(Config::MainCityView_saveTime, 0); });
const CheatAction agreeToReports("btnFabric", [](cheatView&, std::string_view) {
    VeskDConfigSet(Config::GetCrashlytics_track, {{"isAgree", true}});
    userSDKManager::setFabricEnable(true);
});

// --- The tutorial

/// One a second, as long as the console is open.
CheatAction::Run passSteps(std::vector<int> steps) {
    // The list is copied into the function, so the button can be pressed again and starts from the
    // first step each time.
    return [steps](cheatView& console, std::string_view) {
        std::vector<engine::Action> passing;
        for (const int step : steps) {
            // The wait stands before its step: the first step is completed after one second, and
            // the five steps of btnPassEpicWar take five seconds.
            passing.push_back(engine::delay(1));
            passing.push_back(engine::call([step] { VeskDGetCtrl<guideCtrl>().CompleteGuideStep(step); }));
        }
        // Runs on the console's own node, which ties the remaining steps to it; those already
        // completed stay completed.
        console.node().run(engine::sequence(std::move(passing)));
    };
}
const CheatAction passEpicWar("btnPassEpicWar", passSteps({50005, 50006, 50010, 50014, 50018})),
    passHeroWar("btnPassHeroWar", passSteps({51001, 51002, 51003, 51004, 51005, 51006}));
// A single step needs no sequence, so it is completed at once and does not depend on the console
// staying open.
const CheatAction passArena("btnPassArena", [](cheatView&, std::string_view) { VeskDGetCtrl<guideCtrl>().CompleteGuideStep(46004); });

// --- Looks

const CheatAction frameNumbers("btnFpsClick", [](cheatView&, std::string_view) {
    // Whatever overlay is on goes to Off; Numbers comes only from Off.
    engine::setOverlay(engine::overlay() == engine::Overlay::Off ? engine::Overlay::Numbers : engine::Overlay::Off);
});
const CheatAction night("btnNightClick", [](cheatView&, std::string_view) {
    VeskDPlaySound();
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_TOGGLE_DARK{});
});
const CheatAction collectResources("btnAutoCollectRes",
                                   [](cheatView&, std::string_view) { VeskDSendMessage(MESSAGE_MAINCITYVIEW_AUTO_COLLECT_RES{}); });
const CheatAction outlineChat("btnToggleChatDebug", [](cheatView&, std::string_view) { gChatDebug = !gChatDebug; });
const CheatAction warGems("openWarGems", [](cheatView& console, std::string_view) {
    console.closePanel();
    VeskDOpenPanel("wargemView");
});

// --- What was fetched

const CheatAction clearUpdates("btnCleanUpdateCode", [](cheatView&, std::string_view) {
    VeskDPlaySound();
    VeskDClearUpdatePacker();
});
const CheatAction fetchPicturesAgain("btnCleanPNGClick", [](cheatView&, std::string_view) {
    // The files go before the manager is cleaned and set up again, so that its start does not find
    // the old pictures.
    engine::removeFiles("hd_res");
    VeskDCleanHDResManager();
    VeskDInitHDResManager();
});

// --- Failures

const CheatAction hang("btnTestCrash2", [](cheatView&, std::string_view) {
    // Nothing here takes the loading display down again, hence the request to end the app.
    VeskDShowLoading();
    VeskDShowMsgTip("请杀端");  // "please end the app"
});
const CheatAction fault("btnException", [](cheatView& console, std::string_view) {
    console.closePanel();
    // The exception is thrown inside VeskDSafeCall, so this tries out how that wrapper deals with
    // a failure, with the console already closed.
    VeskDSafeCall([] { throw std::runtime_error("测试异常"); });
});
}  // namespace
