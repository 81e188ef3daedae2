#include "app/MyApp.h"

#include <unistd.h>

#include <filesystem>

#include "app/console.h"
#include "app/loginFlow.h"
#include "base/constants/buildDef.h"
#include "base/constants/installation.h"
#include "base/replacements.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "base/text/util_plus.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/layout/layout.h"
#include "engine/phone/phone.h"
#include "engine/sound/sound.h"
#include "engine/store/files.h"
#include "engine/store/keptWork.h"
#include "engine/store/settings.h"
#include "engine/texture/texture.h"
#include "engine/time/clock.h"
#include "screens/city/buildings/cityBuildFunction.h"
#include "state/city/cityltCtrl.h"
#include "state/ctrl.h"
#include "state/realm/accountService.h"
#include "ui/login.h"
#include "ui/mainScene.h"
#include "ui/panels/dialogs.h"
#include "ui/phone/audioEngine.h"
#include "ui/phone/gameService.h"
#include "ui/phone/language.h"
#include "ui/phone/notices.h"
#include "ui/phone/picturePacks.h"
#include "ui/phone/pingModule.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/phone/userSDKManager.h"

namespace {
/// A folder that is removed when the process ends.
class OwnFolder {
public:
    OwnFolder() {
        const char* named = std::getenv("TMPDIR");
        path_ = std::string(named && *named ? named : "/tmp") + "/client-XXXXXX";
        if (mkdtemp(path_.data())) return;
        engine::log(engine::LogLevel::Error, "app", "no folder " + path_ + " can be made");  // nor is one elsewhere
        std::exit(1);
    }
    ~OwnFolder() { util::rmdir(path_); }
    const std::string& path() const { return path_; }

private:
    std::string path_;
};

void tellInFront(bool inFront) {
    engine::holdSounds(!inFront);
    VeskDSendMessage(MESSAGE_MAINSCEN_GOTO_FOREG_BACK_GROUD{inFront ? GOTO_FOREG_GROUD : GOTO_BACK_GROUD});
    if (Realm::running().uid()) notificationManager::removeAllNotification();  // else nobody is there to ask for them anew
    if (!inFront) return noticeModule::addNotice();
    userSDKManager::onEnterForegroundEvent();
    multiClientInitialize::judgeUserIsOnline2CallSDK2Push();
    paymentManager::onEnterForeground();
    facebookFriendModule::onEnterForeground();
}

Realm::Opening giveUp(Realm::Opening opening) {
    constexpr int failure = 2;
    MainScene::enter();
    engine::step();  // the scene stands from here on
    const char* const why = opening == Realm::Opening::InUse    ? "realm_text_inUse"
                            : opening == Realm::Opening::Newer  ? "realm_text_newer"
                            : opening == Realm::Opening::NoRoom ? "realm_text_noRoom"
                                                                : "realm_text_unreadable";
    VeskDShowMsgBox(i18n(why), {}, {}, [](int, commonPromptBox&) { engine::quit(failure); }, {.canNotBtnClose = true});
    engine::onBack([] { return engine::quit(failure), true; });
    return opening;
}
}  // namespace

static void takeSettingsOf(const std::string& folder) {
    constexpr std::array keys = {Config::GameLanguageView_language.key, Config::GameOptionsView_musicVolume.key,
                                 Config::GameOptionsView_soundVolume.key};
    const std::string own = engine::playerFolder();
    std::map<std::string_view, engine::Value> chosen;
    engine::setPlayerFolder(folder);
    for (const std::string_view key : keys)
        if (const auto value = engine::getSetting<engine::Value>(key)) chosen.emplace(key, *value);
    engine::setPlayerFolder(own);
    for (const auto& [key, value] : chosen)
        if (!engine::getSetting<engine::Value>(key)) engine::setSetting(key, value);
}

static std::string currentAccount;

Realm::Opening MyApp::run(const ClientStart& start) {
    const auto tags = VeskDStringSplit(installationSetting("LOG_TAGS"), ",");
    engine::filterLog(std::atoi(installationSetting("LOG_LEVEL", "0").data()), {tags.begin(), tags.end()});
    static std::optional<OwnFolder> own;
    Realm::running().stop();  // before its folder goes
    if (start.playerFolder.empty()) own.emplace();
    engine::setPlayerFolder(start.playerFolder.empty() ? own->path() : start.playerFolder);
    if (!start.settingsFolder.empty()) takeSettingsOf(start.settingsFolder);
    takeReplacements();
    engine::keepWork(!start.playerFolder.empty());
    engine::Start window = start.engine;
    if (window.language.empty()) window.language = VeskDGetDefaultLanguage();
    window.readAhead = [] { hasText(""), engine::hasFrame(""), cityltCtrl::level(BUILDID::CASTLE, 1); };
    engine::start(window);
    engine::log(engine::LogLevel::Debug, "app", "the client starts");
    const Realm::Opening opening = Realm::running().start(start.realm);
    engine::input::notePresence();
    if (opening != Realm::Opening::Opened) engine::setPlayerFolder(own.emplace().path());  // the real one is left alone
    VeskDSetDefaultLanguage();
    AudioEngine::init();
    VeskDInitHDResManager();
    engine::setTextLookup([](std::string_view key) { return i18n(key); });
    engine::onPhone("front", [](const std::string&) { tellInFront(true); });
    engine::onPhone("background", [](const std::string&) { tellInFront(false); });
    if (opening != Realm::Opening::Opened) return giveUp(opening);
    currentAccount = start.account;
    userSDKManager::resetTimeInfo();
    userSDKManager::startListening();
    paymentManager::init();
    cityBuildFunction::isNeedFirstFight = start.showsLogin;
    if (start.showsLogin) loginFlow::showLoginView();
    else login(start.account);
    if (start.engine.window && wantsConsole()) VeskDOpenConsole();
    return opening;
}

bool MyApp::wantsConsole() {
    return engine::build() != engine::Build::Release || userSDKManager::isReportError() || userSDKManager::isGameDevelop();
}

/// The realm answers in the next step, or when a long absence is caught up.
static void answer(const engine::Fn<>& post) {
    engine::scheduler().once(engine::ownerKey("login"), 0, [post] { Realm::seen().isCatchingUp() ? answer(post) : post(); });
}

static void connect(const std::string& account) {
    currentAccount = account;
    forgetControllers();
    Realm::running().login(account);
    engine::setScopeId(engine::Scope::Account, account);
    engine::setScopeId(engine::Scope::Player, std::to_string(Realm::running().uid()));
}

void MyApp::login(std::string_view account) {
    const std::string user(account);
    loginFlow::logInAtOnce({user, "desktop", accountService::authorise(user)});
}

void MyApp::startGame(const std::string& account, const std::string& authId) {
    if (!accountService::isAuthorised(account, authId)) return answer([] { VeskDSendMessage(MESSAGE_MAINSCEN_LOGINFAIL{}); });
    connect(account);
    answer([] { VeskDSendMessage(MESSAGE_MAINSCEN_LOGINSUCCESS{}); });
}
void MyApp::enterGame() {
    answer([] {
        VeskDSendMessage(MESSAGE_MAINSCEN_LOGINFINSH{});
        notificationManager::removeAllNotification();  // an earlier run has left them to the phone
        paymentManager::start2PostGameServer4FinishTransaction();
        userSDKManager::followPlayer();
        pingModule::start();
    });
}
void MyApp::logout() {
    engine::scheduler().cancelAll(engine::ownerKey("login"));
    Realm::running().logout();
    forgetControllers();
}
const std::string& MyApp::account() { return currentAccount; }
std::string MyApp::desktopLogin() {
    return engine::Value{{"user", currentAccount}, {"deviceId", "desktop"}, {"authId", accountService::authorise(currentAccount)}}.json();
}
