#include "app/common/helpers/login.h"

#include "app/common/core/byName.h"
#include "app/common/core/loginLog.h"
#include "app/common/core/settings.h"
#include "app/common/helpers/device.h"
#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/gamePopupWindowManager.h"
#include "app/common/helpers/itemTips.h"
#include "app/common/helpers/links.h"
#include "app/common/helpers/loading.h"
#include "app/common/helpers/navigation.h"
#include "app/common/helpers/scenes.h"
#include "app/common/helpers/timers.h"
#include "app/common/nodes/heads.h"
#include "app/common/phone/userSDKManager.h"
#include "app/common/phone/voiceRoom.h"
#include "app/common/text/i18n.h"
#include "app/constdef/installation.h"
#include "app/constdef/SDKDef.h"
#include "app/constdef/svrlist.h"
#include "app/constdef/wholeDefine.h"
#include "app/game/cityBuild/cityBuildData.h"
#include "app/game/cityBuild/cityBuildFunction.h"
#include "app/game/commonView/switcherView.h"
#include "app/game/guide/mildGuideManager.h"
#include "app/game/loginView/loginView.h"
#include "app/game/mainScene.h"
#include "app/MyApp.h"
#include "app/records/guide.h"
#include "engine/dev/log.h"
#include "engine/layout/layout.h"
#include "engine/loop/loop.h"
#include "engine/net/net.h"
#include "engine/phone/phone.h"
#include "state/player/gametop.h"
#include "state/worldmap/worldMapDefine.h"

using userSDKManager::logEvent, userSDKManager::openFeedback;

// --- In

namespace {
engine::Ref<engine::TcpClient> warServer;

/// While an account plays a pyramid war it has to be let in by that war's server, if the installation names one.
void askWarServer(engine::Fn<> letIn) {
    const bool isAsked =
        VeskDConfigGet(Config::pyramidWar_pyramidWarStatus).value_or(false) && !installationSetting("GAME_HOST_MATCH").empty();
    if (!isAsked) return letIn();
    const gSvrlist::Endpoint server = gSvrlist::pwIpConfig();
    const auto refused = [] {
        warServer = nullptr;
        VeskDShowLoginFailBox(i18n("common_text_1030"), "networkTimeout");
    };
    warServer = engine::create<engine::TcpClient>();
    warServer->connect(server.ip, server.port,
                       {.connected =
                            [letIn] {
                                const auto answered = std::exchange(warServer, nullptr);
                                letIn();
                            },
                        .closed = {},
                        .failed = refused,
                        .data = {}});
}
}  // namespace

void VeskDAskForAccount() { userSDKManager::login(engine::platform() == engine::Platform::Desktop ? MyApp::desktopLogin() : ""); }

void VeskDStartLoginServer() {
    if (Global_isLoginNeedLoading) VeskDShowLoading(nullptr, {.isShadow = true});
    const userSDKManager::Account account = userSDKManager::account();
    serviceFunctions::print("login", account.user.empty() ? " without an account" : "");
    if (account.user.empty()) return void(VeskDShowLoginFailBox(i18n("scene_text_noAccount"), "loginFail", true, VeskDAskForAccount));
    logEvent(gSDKDef::TDonEvent::connect_login);
    if (const MainScene* scene = MainScene::running(); scene && scene->loginView) scene->loginView->AutoLoadingBar();
    engine::setScopeId(engine::Scope::Account, account.user);  // another account's war is not his
    askWarServer([account] { MyApp::startGame(account.user, account.authId); });
}

void VeskDStartLoginServerAndCheckVersion() {
    if (engine::platform() != engine::Platform::Desktop) engine::ask("updateModule", "loginFailCheckVersion");
    VeskDStartLoginServer();
}

void VeskDStartGetLoginData() {
    if (Global_isLoginNeedLoading) VeskDShowLoading(nullptr, {.isShadow = true});
    MyApp::enterGame();
}

bool VeskDQuickLogin(MapTarget to) {
    if (!to.tilePoint) to.tilePoint = ownCity();
    if (!to.kingdomID) to.kingdomID = gametop::getMapID();
    VeskDSendMessage(MESSAGE_MAINSCEN_LOGINAGAIN_QUICK{});
    VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_MAP, to});
    return true;
}

void VeskDShowLoginView(int viewType, const std::string& kingdomClass) {
    engine::forgetLayouts();
    VeskDSendMessage(MESSAGE_SERVER_CLOSE_GUIDE{});
    VeskDReleaseManagerData();
    VoiceChatSDKManager::getInstance().leaveChannel();
    MyApp::logout();
    if (MainScene* scene = MainScene::running()) scene->createLoginView(viewType, kingdomClass);
}
void VeskDCloseLoginView() {
    if (MainScene* scene = MainScene::running()) scene->removeLoginView();
}
void VeskDLoginWhenTouched() {
    if (const MainScene* scene = MainScene::running(); scene && scene->loginView) scene->loginView->waitForTouch();
}
void VeskDAddLoginViewProgress(int stage, int amount) {
    if (const MainScene* scene = MainScene::running(); scene && scene->loginView) scene->loginView->loadWhenTheRightRange(stage, amount);
}

// --- Out

static void releaseDevice() {
    warServer = nullptr;
    VeskDManagerRemoveAllTimer();
    // Without their timers these would cover the screen for ever.
    while (engine::Node* sign = engine::scene().find("commonLoading")) sign->remove();
    if (switcherView* curtain = VeskDGetCurSwitcherView()) curtain->node().remove();
    VeskDRelseSDKData();
    VeskDCleanHeadManager();
}

void VeskDReleaseManagerData() {
    releaseDevice();
    VesDRemoveAllMessage();
    ShackModule::unload();
    VeskDCleanPopupWindowManager();
    VeskDCloseCommonTips();  // who held the finger there is gone
    worldMapDefine::currentMapKindomID = 0;
    worldMapDefine::kingdomStatus = gKingStatus::none;
    worldMapDefine::kingdomStatusManager = false;
    GLOBAL_BUILD_PRE_BID.reset();
    VeskDSwitchMsgTipOn();
    mildGuideManager::clean();
    cityBuildData.removeAll();
    cityBuildFunction::removeAll();
}

void VeskDReloginReleaseManagerData() {
    releaseDevice();
    engine::ask("gChatMgrs", "reset");
}

// --- Boxes that interrupt the play

engine::Ref<commonPromptBox> VeskDShowLoginFailBox(const engine::Markup& message, std::string_view failType, bool haveCancelBtn,
                                                   engine::Fn<> again) {
    using namespace gSDKDef::TDonEvent;
    VeskDCloseLoading();
    if (failType == "networkTimeout") logEvent(network_error);
    if (failType == "loginTimeout") logEvent(connect_error);
    serviceFunctions::print("failed: ", message.plain());
    VeskDFabricLog(serviceFunctions::getLoginFailType(failType));
    const bool mayWrite = ++GAME_LOGIN_FAIL_COUNT >= 3 && haveCancelBtn;
    if (!again) again = [] { VeskDStartLoginServer(); };
    const auto answered = [again, source = std::string(failType)](int answer, commonPromptBox& box) {
        if (answer == MSGBOX_CALLBACK_NO) {
            openFeedback(source);
            return logEvent(click_feedback);
        }
        again();
        box.close();
    };
    const auto box = VeskDShowMsgBox(message, i18n("common_text_1125"), mayWrite ? i18n("common_text_1029") : "", answered,
                                     {.canNotClose = true, .canNotBtnClose = true});
    box->node().name = connectionBox;
    return box;
}

engine::Ref<commonPromptBox> VesdDShowExitGameBox(const engine::Markup& message, int kind, const ClosedAccount& account) {
    VeskDManagerRemoveAllTimer();
    PromptOptions options{.canNotClose = true, .canNotBtnClose = true, .basePanelPowerValue = POP_WINDOW_POWERVALUE_GAME_EXIT};
    engine::Markup text = message;
    std::string yes = i18n("common_text_204"), no;
    engine::Fn<int, commonPromptBox&> answered = [](int, commonPromptBox&) { engine::quit(); };
    if (kind == gUserKickOutTypeDef::userKickOutType_accountBeClosed) {
        const bool isDeleted = account.sealType == gSealAccountType::DEL_ACCOUNT;
        if (isDeleted && account.isOnline) text = i18n("writeoff_text_2");
        else yes = i18n("common_text_4187"), no = i18n("common_text_4188");
        if (!isDeleted) options.otherBtn = i18n("common_text_1029");
        answered = [mayChoose = !no.empty()](int answer, commonPromptBox& box) {
            if (answer == MSGBOX_CALLBACK_OTHER) return openFeedback("accountMuted");
            if (answer == MSGBOX_CALLBACK_NO) return userSDKManager::showNewAccountView();
            if (mayChoose) return userSDKManager::showSwitchAccountView();
            box.node().remove();
            VeskDShowLoginView();
        };
    }
    const auto box = VeskDShowMsgBox(text, yes, no, std::move(answered), std::move(options));
    box->enableTouchCloseSelf = true;
    box->node().name = connectionBox;
    return box;
}

void VeskDAskToLeave() {
    VeskDShowMsgBox(i18n("scene_text_leave"), i18n("common_text_204"), i18n("common_text_185"), [](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) engine::quit();
    });
}

// --- A newer client

static void openStore() {
    const std::string store = VeskDGetDownLoadURL();
    if (store.empty()) return;
    engine::openLink(store);
    if (engine::platform() == engine::Platform::Android) engine::quit();
}

void VeskDUpdateDownload(const UpdateQuestion& question) {
    if (!question.showBox) {
        logEvent(gSDKDef::TDonEvent::onClick_force_download);
        return openStore();
    }
    const auto answered = [](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) openStore();
    };
    if (question.canClose) {
        VeskDShowMsgBox(i18n("common_text_1437", {{"des", i18n("common_text_699")}}), i18n("common_text_900"), i18n("common_text_185"),
                        answered, {.align = engine::Align::Centre});
        return;
    }
    VeskDShowSystemMsg({question.content, openStore, [] { openFeedback("forceDownload"); }});
}
