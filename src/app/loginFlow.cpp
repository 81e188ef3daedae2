#include "app/loginFlow.h"

#include "app/MyApp.h"
#include "base/calendar.h"
#include "base/constants/constValue.h"
#include "base/constants/errDef.h"
#include "base/constants/installation.h"
#include "base/constants/SDKDef.h"
#include "base/constants/svrlist.h"
#include "base/loginLog.h"
#include "base/records/guide.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "engine/layout/layout.h"
#include "engine/net/net.h"
#include "engine/phone/phone.h"
#include "screens/city/buildings/cityBuildData.h"
#include "screens/city/buildings/cityBuildFunction.h"
#include "screens/login/loginPopups.h"
#include "screens/login/loginView.h"
#include "state/descriptions/msgNotice.h"
#include "state/league/battlefield.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/basePanel.h"
#include "ui/chat/chatMgrs.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/login.h"
#include "ui/mainScene.h"
#include "ui/navigation.h"
#include "ui/nodes/heads.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/gamePopupWindowManager.h"
#include "ui/panels/itemTips.h"
#include "ui/panels/loading.h"
#include "ui/panels/openers.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/switcherView.h"
#include "ui/phone/chat/voiceRoom.h"
#include "ui/phone/device.h"
#include "ui/phone/sideServices.h"
#include "ui/scenes.h"
#include "ui/timers.h"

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
                        .data = {}},
                       float(gConstValue::GAME_LOGIN_TIME_OUT.get()));
}

void askForAccount() { userSDKManager::login(engine::platform() == engine::Platform::Desktop ? MyApp::desktopLogin() : ""); }

void logInToRealm() {
    userSDKManager::TimeInfo& times = userSDKManager::timeInfo();
    times.t_login.tbegin = VeskDGetSocketTime();
    if (times.t_total.tend >= times.t_total.tbegin) times.t_sdk = {}, times.t_total = {.tbegin = times.t_login.tbegin};  // known already
    if (Global_isLoginNeedLoading) VeskDShowLoading(nullptr, {.isShadow = true});
    const userSDKManager::Account account = userSDKManager::account();
    serviceFunctions::print("login", account.user.empty() ? " without an account" : "");
    if (account.user.empty()) return void(VeskDShowLoginFailBox(i18n("scene_text_noAccount"), "loginFail", true, VeskDAskForAccount));
    userSDKManager::logEvent(gSDKDef::TDonEvent::connect_login);
    if (const MainScene* scene = MainScene::running(); scene && scene->loginView)
        static_cast<loginView*>(scene->loginView)->AutoLoadingBar();
    gChatMgrs().reset();
    gChatMgrs().registerMessageListener();
    askWarServer([account] {
        userSDKManager::TimeInfo& times = userSDKManager::timeInfo();
        times.t_login.tend = times.t_gamelogin.tbegin = VeskDGetSocketTime();
        MyApp::startGame(account.user, account.authId);
    });
}

void connected() {
    userSDKManager::timeInfo().t_gamelogin.tend = VeskDGetSocketTime();
    for (const auto& panel : VeskDPanelManager())
        if (panel->node().name == connectionBox) panel->node().remove();
    VeskDStartGetLoginData();
}
}  // namespace

void VeskDStartGetLoginData() {
    if (Global_isLoginNeedLoading) VeskDShowLoading(nullptr, {.isShadow = true});
    userSDKManager::timeInfo().t_gamedata.tbegin = VeskDGetSocketTime();
    MyApp::enterGame();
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
    VeskDClearItemwAwards();
    worldMapDefine::currentMapKindomID = 0;
    worldMapDefine::kingdomStatus = gKingStatus::none;
    worldMapDefine::kingdomStatusManager = false;
    GLOBAL_BUILD_PRE_BID.reset();
    VeskDSwitchMsgTipOn();
    mildGuideManager::clean();
    cityBuildData.removeAll();
    cityBuildFunction::removeAll();
}

void VeskDReloginReleaseManagerData() { releaseDevice(); }

static void backToLoginView(const MESSAGE_MAINSCEN_LOGINAGAIN& wish) {
    engine::forgetLayouts();
    VeskDSendMessage(MESSAGE_SERVER_CLOSE_GUIDE{});
    VeskDReleaseManagerData();
    VoiceChatSDKManager::getInstance().leaveChannel();
    MyApp::logout();
    loginFlow::showLoginView(wish.viewType, wish.kingdomClass);
}

static std::string reasonOf(const MESSAGE_MAINSCEN_SOCKET_KICKOUT& end) {
    using namespace gUserKickOutTypeDef;
    if (!end.err && end.kind == userKickOutType_serverRepair) return "common_text_maintenance";
    if (!end.err && end.kind == userKickOutType_accountBeClosed) return "writeoff_text_1";
    return msgNotice::getTipCode(end.err ? end.err : gErrDef::ERR_PLAYER_ONLINE);
}

// --- Who hears what

/// Until a logout ends all subscriptions.
static void listen(bool greets) {
    const engine::OwnerId me = engine::ownerKey("loginFlow");
    VeskDAddMessage<MESSAGE_LOGIN_ASK_FOR_ACCOUNT>(me, [](auto&) { askForAccount(); });
    VeskDAddMessage<MESSAGE_LOGIN_ACCOUNT_KNOWN>(me, [](auto&) { logInToRealm(); });
    VeskDAddMessage<MESSAGE_MAINSCEN_LOGINSUCCESS>(me, [](auto&) { connected(); });
    VeskDAddMessage<MESSAGE_MAINSCEN_LOGINFAIL>(me, [](auto& failure) {
        VeskDShowLoginFailBox(i18n(failure.err ? msgNotice::getTipCode(failure.err) : "login_text_refused"), "loginFail", true,
                              VeskDAskForAccount);
    });
    VeskDAddMessage<MESSAGE_MAINSCEN_LOGINAGAIN>(me, backToLoginView);
    VeskDAddMessage<MESSAGE_MAINSCEN_LOGINAGAIN_QUICK>(me, [](auto&) {
        VeskDReloginReleaseManagerData();
        logInToRealm();
    });
    VeskDAddMessage<MESSAGE_MAINSCEN_SOCKET_KICKOUT>(me, [](auto& end) {
        VesdDShowExitGameBox(i18n(reasonOf(end)), end.kind, {end.sealType, end.isOnline});
    });
    VeskDAddMessage<MESSAGE_CITY_STANDS>(me, [greets](auto& city) {
        if (greets && city.isFirstAfterLogin) cityBuildFunction::checkPopUpWindow(true);
    });
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWDAY>(me, [greets](auto&) {
        if (greets) cityBuildFunction::checkPopUpWindow(false);
    });
}

void loginFlow::showLoginView(int viewType, const std::string& kingdomClass) {
    const engine::Ref<MainScene> scene = MainScene::running() ? MainScene::running() : MainScene::enter();
    scene->createLoginView(viewType, kingdomClass);
    cityBuildFunction::removeAll();  // the city that has just left remembered where the last player looked
    listen(true);
    VeskDPostCheckMaintain();
}

void loginFlow::logInAtOnce(const userSDKManager::Account& account) {
    constexpr int patience = 600;  // steps
    VeskDRemoveAllPanelFromManager();
    VeskDReleaseManagerData();
    const engine::Ref<MainScene> scene = MainScene::enter();
    cityBuildFunction::removeAll();
    listen(false);
    userSDKManager::setAccount(account);
    VeskDStartLoginServer();
    const auto isThere = [&] { return scene->currentSceneShowView() || engine::isToldToEnd(); };
    for (int steps = 0; steps < patience && !isThere(); steps += !Realm::seen().isCatchingUp()) engine::step();
}
