/*
 * Carries the client's account operations to the phone's native side and keeps who is logged in.
 * login either begins the phone's own login, which answers later through a call-back, or takes the
 * account from its payload at once; both ways meet in loginCallBack, which sets the account and
 * goes on to the game server. The handlers for account call-backs are attached during static
 * initialisation, while startListening gives iOS the function names and turns on the other
 * reports. Work that must wait until the game is in front is queued and run by
 * onEnterForegroundEvent.
 */
#include "ui/phone/userSDKManager.h"

#include "base/calendar.h"
#include "base/constants/gameDefines.h"
#include "base/constants/installation.h"
#include "base/constants/SDKDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/dev/log.h"
#include "engine/phone/phone.h"
#include "engine/render/render.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/login.h"
#include "ui/panels/dialogs.h"
#include "ui/phone/chat/chatSDKManager.h"
#include "ui/phone/gameService.h"
#include "ui/phone/native.h"

using engine::Platform;
using engine::Value;

namespace userSDKManager {
namespace {
Account current;
std::optional<bool> nativeLogin;  // none yet: the start leads past the login
std::vector<engine::Fn<>> waitingForForeground;

/// Nothing when the text names no user.
std::optional<Account> readAccount(std::string_view source, const std::string& json) {
    const auto data = Value::parse(json);
    if (!data) return {};
    // Missing fields become empty texts; only a missing user makes the record useless. The log
    // line below leaves out authId on purpose, as it proves the login.
    Account read{data->value("user", ""), data->value("deviceId", ""), data->value("authId", "")};
    engine::log(engine::LogLevel::Info, "account", std::string(source) + ": user '" + read.user + "' on device '" + read.deviceId + "'");
    return read.user.empty() ? std::nullopt : std::optional(read);
}

// Serves both the phone's own report of a failure and a login answer that names no user. Yes asks
// for an account again; any other answer waits for a touch.
void loginFailed(const std::string&) {
    commonPromptBox& box = VeskDShowMsgBox(i18n("common_text_1030"), i18n("common_text_204"), "", [](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) VeskDAskForAccount();
        else VeskDLoginWhenTouched();
    });
    box.enableTouchCloseSelf = true;
    box.node().name = connectionBox;
}

void loginCallBack(const std::string& json) {
    // Taken before anything else, so the time of the phone's login ends here for a failed one too.
    timeInfo().t_sdk.tend = VeskDGetSocketTime();
    const auto account = readAccount("login", json);
    if (!account) return loginFailed({});  // else the login view would wait for ever
    logEvent(gSDKDef::TDonEvent::end_login_sdk);
    // The account has to be in place before the server login starts, so that whatever asks for the
    // user from here on gets the new one.
    setAccount(*account);
    VeskDAddLoginViewProgress(gLoginRangeTbl::connectServer, 50);
    VeskDStartLoginServer();
    logEvent(gSDKDef::TDonEvent::opengl_version, engine::ask("device", "graphics").value_or(Value{}));
}

void restart(const std::string&) {
    const auto leave = [] { VeskDShowLoginView(); };  // logs out too
    // On Android the call can come while the game is in the background; leaving then waits for the
    // next onEnterForegroundEvent. Elsewhere it happens at once.
    if (engine::platform() == Platform::Android && !gIsGameInFrontOrBack()) atNextForeground(leave);
    else leave();
}

/// What the phone calls by itself. Android knows the functions by name, iOS is given them under keys of its own.
constexpr std::pair<std::string_view, std::string_view> callBacks[] = {
    {"loginCallBack", "userSDKManager_sdkLoginCallBack"},
    {"messageCallBack", "userSDKManager_sdkMessageCallBack"},
    {"noticeBoardCallBack", "userSDKManager_sdkNoticeBoardMessageCallBack"},
    {"reloadCallBack", "userSDKManager_sdkReloadCallBack"},
    {"facebookShareCallBack", "userSDKManager_sdkFaceBookShareCallBack"},
    {"whatsappShareCallBack", "userSDKManager_sdkWhatsAppShareCallBack"},
    {"captureProgressCallBack", "userSDKManager_captureProgressCallBack"},
    {"stopCaptureCallBack", "userSDKManager_stopCaptureCallBack"},
    {"uploadRecCallBack", "userSDKManager_uploadRecCallBack"},
    {"downloadRecCallBack", "userSDKManager_downloadRecCallBack"},
    {"playOrStopRecProgressCallBack", "userSDKManager_playOrStopRecProgressCallBack"},
    {"scriptEventDisposeCallBack", "userSDKManager_SDK2ScriptEventDispose"},
    {"getAvatarLastTimeCallBack", "userSDKManager_getAvatarLastTimeCallBack"},
    {"popSelectAvatarMenuSuccess", "userSDKManager_popSelectAvatarMenuSuccess"},
    {"downloadAvatarCallBack", "userSDKManager_downloadAvatarCallBack"},
    {"downloadBigAvatarCallBack", "userSDKManager_downloadBigAvatarCallBack"},
    {"bindUserCallBack", "UserSDKManager_SdkBindCallBack"},
    {"oc2scriptControlMuteVar", "UserSDKManager_ControlMuteVar"},
    {"userInfoChangeCallBack", "userSDKManager_sdkUserInfoChangeCallBack"},
    {"reportAvatarCallBack", "userSDKManager_reportAvatarBack"},
    {"visitorRegisterCallBack", "userSDKManager_visitorRegister"},
};
void registCallBackFunc() {
    Value functions;
    // The values have to match the names given to engine::onPhone letter for letter, or the
    // call-back finds no listener.
    for (const auto& [key, name] : callBacks) functions.set(key, name);
    callIos({"registCallBackFunc"}, functions);
    callIos({"registGameCenterCallBackFunc", Gives::Nothing, "GameCenterBridge"},
            {{"shareCallBack", "userSDKManager_commonShare_callBack"}});
}

// The constant exists only so that its initialiser runs before the program starts its work; the
// handlers are then there for the first login.
const bool listeningToAccount = [] {
    engine::onPhone("userSDKManager_sdkLoginCallBack", loginCallBack);
    engine::onPhone("userSDKManager_sdkLoginFailCallback", loginFailed);
    engine::onPhone("userSDKManager_sdkReloadCallBack", restart);
    // A change that names no user is dropped and the present account stays.
    engine::onPhone("userSDKManager_sdkUserInfoChangeCallBack", [](const std::string& json) {
        if (const auto account = readAccount("account change", json)) setAccount(*account);
    });
    return true;
}();
}  // namespace

const Account& account() { return current; }
void setAccount(Account account) {
    // Must come before the move, which would leave account.user without a dependable value.
    engine::setScopeId(engine::Scope::Account, account.user);
    current = std::move(account);
}
// Before the first login the platform decides: true on a phone, false on the desktop. After
// login(payload) it is false even on a phone.
bool isSDKLogin() { return nativeLogin.value_or(engine::platform() != Platform::Desktop); }
TimeInfo& timeInfo() {
    static TimeInfo times;
    return times;
}

void login(const std::string& payload) {
    // The old account goes first, so nobody is logged in while the phone's answer is awaited.
    current = {};
    logEvent(gSDKDef::TDonEvent::star_login_sdk);
    timeInfo().t_total.tbegin = timeInfo().t_sdk.tbegin = VeskDGetSocketTime();
    // Set before isSDKLogin is asked, since that reads it. With a payload loginCallBack runs
    // within this call, so the account may be set, or the failure box open, when login returns.
    nativeLogin = payload.empty();
    if (isSDKLogin()) callNative({"login"});
    else loginCallBack(payload);
}

void logEvent(std::string_view event, const Value& data) {
    if (event.empty()) return;
    // Android takes its arguments by position and the data URL-encoded; iOS takes them by name
    // with the JSON as it is.
    callAndroid({"logEvent"}, {event, engine::urlEncode(data.json())});
    callIos({"logEvent"}, {{"event", event}, {"data", data.json()}});
}

void setLanguage(int language) { callNative({"setLanguage"}, {{"language", language}}); }
void setAppVersion(std::string_view version) { callNative({"setAppVersion"}, {{"appVersion", version}}); }
void startListening() {
    // The function names go to iOS first, because getUnreadMessage and the listeners below answer
    // through them.
    registCallBackFunc();
    chatSDKManager::registCallBackFunc();
    facebookFriendModule::init();
    deepLinking::init();
    callIos({"setSDKNoticeEnable"});
    callIos({"setChangeOrUpdatePasswordBlock"});
    callIos({"getUnreadMessage"});
    callAndroid({"setOnMessageListener"});
    callNative({"setOnNoticeBoardListener"});
    callAndroid({"setReloadListener"});
    setAppVersion(GAME_VERSION);
    h5Preload();
}
void initADs() {
    if (isSDKLogin()) callNative({"initADs"});
}
void h5Preload() { callIos({"H5Preload"}); }
void releaseRes() { callNative({"releaseRes"}); }

std::optional<std::string> getAvatarURL(std::string_view avatar) {
    if (engine::platform() != Platform::Desktop) {
        const auto url = callNative({"getAvatarURL", Gives::Text}, {{"url", avatar}});
        // A failed call and an answer that is not text both count as no address.
        return url && url->text() ? std::optional(*url->text()) : std::nullopt;
    }
    const std::string_view host = installationSetting("GAME_AVATAR_HOST");
    if (host.empty()) return {};  // nobody keeps pictures for this machine
    std::string path = std::string(host) + "/" + std::string(avatar);
    // Takes one slash from each pair until none is left, so "host//a///b" becomes "host/a/b". The
    // scheme is added afterwards, as its own two slashes would be lost here.
    for (size_t at; (at = path.find("//")) != std::string::npos;) path.erase(at, 1);
    return "https://" + path;
}

void atNextForeground(engine::Fn<> fn) { waitingForForeground.push_back(std::move(fn)); }
void onEnterForegroundEvent() {
    // The list is emptied before the functions run. One that calls atNextForeground again
    // therefore waits for the next time and doesn't disturb this loop.
    for (const auto& fn : std::exchange(waitingForForeground, {})) fn();
}
}  // namespace userSDKManager
