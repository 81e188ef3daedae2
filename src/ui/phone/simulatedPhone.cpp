/*
 * Plays the native side of a phone: start provides the engine with a handler called "native", and
 * the client's calls to it end in called. That logs the call, looks up how the method is to
 * behave, runs the answer registered under the full name, schedules a call-back if the table lists
 * one, and gives back a value. Call-backs don't run inside the call; they wait in the engine's
 * scheduler under one owner key, by which stop cancels them. Answers register themselves during
 * static initialisation, so they are there before any phone is started.
 */
#include "ui/phone/simulatedPhone.h"

#include "base/constants/edition.h"
#include "base/constants/SDKDef.h"
#include "base/lists.h"
#include "engine/dev/log.h"
#include "engine/store/files.h"
#include "engine/time/clock.h"
#include "state/realm/accountService.h"
#include "ui/phone/userSDKManager.h"

using engine::Value;
using Call = SimulatedPhone::Call;

// The map sits inside a function so that it is built on first use. NativeAnswer objects in other
// source files may be constructed before the statics of this one, and they need it already.
static std::map<std::string, NativeAnswer::Answer, std::less<>>& nativeAnswers() {
    static std::map<std::string, NativeAnswer::Answer, std::less<>> all;
    return all;
}
// A second registration of the same name replaces the first, without a word.
NativeAnswer::NativeAnswer(std::string_view name, Answer answer) { nativeAnswers()[std::string(name)] = answer; }

SimulatedPhone& SimulatedPhone::running() {
    static SimulatedPhone phone;
    return phone;
}

// Forgets the log, manners, answers and watcher, so behave, answer and watch have to come after
// start. Call-backs already scheduled are not touched here; stop cancels those.
void SimulatedPhone::start(engine::Platform platform) {
    *this = {};
    engine::setPlatform(platform);
    // Constants are asked once and then remembered, so what the last platform answered would
    // otherwise still hold on this one.
    userSDKManager::forgetConstants();
    engine::provide("native", [this](std::string_view name, const Value& given) { return called(name, given); });
}
void SimulatedPhone::stop() {
    // Resetting the phone doesn't empty the scheduler, so a call-back still waiting would reach
    // the client after the phone is gone.
    engine::scheduler().cancelAll(engine::ownerKey("simulatedPhone"));
    start(engine::Platform::Desktop);
    // This has to follow start, which provides the handler anew.
    engine::provide("native", nullptr);
}

int SimulatedPhone::count(std::string_view name) const { return int(std::ranges::count(log_, name, &Call::name)); }

// iOS ignores the place and Android the name, so a caller gives both. A place past the end, or an
// argument there that is not text, gives "".
std::string SimulatedPhone::argument(const Call& call, size_t place, std::string_view name) {
    if (engine::platform() == engine::Platform::Ios) return call.arguments.value(name, "");
    const auto& all = call.arguments.items();
    return place < all.size() && all[place].text() ? *all[place].text() : "";
}

// With 0.1 seconds, Once and Refuse call after 0.1, Twice after 0.1 and again after 0.2, and Late
// after 40 whatever was asked. Refuse changes nothing here: the caller has to choose the refusing
// text.
void SimulatedPhone::callBack(Manner manner, const std::string& name, const std::string& text, float seconds) {
    constexpr float late = 40;  // longer than anybody waits
    // Captured by value, as the references given in may be gone by the time the scheduler runs
    // this.
    const auto call = [=] { engine::callFromPhone(name, text); };
    if (manner == Never) return;
    const float after = manner == Late ? late : seconds;
    engine::scheduler().once(engine::ownerKey("simulatedPhone"), after, call);
    if (manner == Twice) engine::scheduler().once(engine::ownerKey("simulatedPhone"), after + 0.1f, call);
}

/// Methods that only call back: with the one text, or with the other when they are to refuse.
struct CallBack {
    std::string_view method, name, text, refusal;
};
// Compared with the full name, class included, so a method that both platforms offer under
// different classes needs a row for each. Columns left out send an empty text. A row doesn't
// exclude a registered answer: for showBindView the answer counts the binding and the row calls
// back.
constexpr CallBack callBacks[] = {
    {"UserSDKManager.showBindView", "UserSDKManager_SdkBindCallBack"},
    {"UserSDKManager.getAdvertisingStrategy", "userSDKManager_getAdvertisingStrategy", R"({"isMatch":true})", R"({"isMatch":false})"},
    {"UserSDKManager.reportAvatar", "userSDKManager_reportAvatarBack", "true", "false"},
    {"UserSDKManager.setOnMessageListener", "userSDKManager_sdkMessageCallBack", R"({"msgType":"faq","count":0,"success":true})"},
    {"UserSDKManager.getUnreadMessage", "userSDKManager_sdkMessageCallBack", R"({"msgType":"faq","count":0,"success":true})"},
    {"UserSDKManager.setOnNoticeBoardListener", "userSDKManager_sdkNoticeBoardMessageCallBack", "1@0"},
    {"UserSDKManager.startRecording", "userSDKManager_startRecordCallBack"},
    {"UserSDKManager.shareFacebookLinkContent", "userSDKManager_sdkFaceBookShareCallBack", "success", "fail"},
    {"UserSDKManager.shareWhatsappLinkContent", "userSDKManager_sdkWhatsAppShareCallBack", "success", "fail"},
    {"AchievementModule.shareImages", "userSDKManager_commonShare_callBack", "shareSuccess", "shareFail"},
    {"GameCenterBridge.shareImages", "userSDKManager_commonShare_callBack", "shareSuccess", "shareFail"},
    {"AchievementModule.copyToPicturesDoucument", "userSDKManager_commonShare_callBack", "saveSuccess", "BigDeny"},
    {"GameCenterBridge.copyToPicturesDoucument", "userSDKManager_commonShare_callBack", "saveSuccess", "BigDeny"},
    {"AchievementModule.initGoogleAchi", "achievementModule_adnroid_callBackisConnect", "true", "false"},
    {"GameCenterBridge.judgeConnect", "achievementModule_ios_callBackisConnect", "true", "false"},
    {"JavaUtils.post2scriptAppLink", "DeepLinking_Android_CallBackisDeepLinking"},
    {"GameCenterBridge.callBack2ScriptDeepLinking", "DeepLinking_Ios_CallBackisDeepLinking"},
    {"VoiceChatSDKManager.leaveChannel", "VoiceChatSDKManager_Common_Callback", R"({"method":"onLeaveChannel"})"},
    {"VoiceChatSDKManager.request4Permission", "VoiceChatSDKManager_Common_Callback", R"({"method":"request4Permission","arg0":"true"})",
     R"({"method":"request4Permission","arg0":"false"})"},
};

// Gives the value that the client receives; nullopt stands for a failed call.
std::optional<Value> SimulatedPhone::called(std::string_view name, const Value& given) {
    const bool android = engine::platform() == engine::Platform::Android;
    // Android sends a signature with a list of arguments, iOS the named arguments themselves. The
    // entry is made before the answer runs, so an answer finds its own call as the last of the
    // log.
    log_.push_back({std::string(name), given.value("signature", ""), android ? given["arguments"] : given});
    // A copy, since another call made from the watcher or the answer may grow the log and move its
    // entries.
    const Call call = log_.back();
    engine::log(engine::LogLevel::Debug, "native", call.name + call.signature);  // without the arguments: some are secret
    if (watcher_) watcher_();
    // Manners and answers are kept without the class: "UserSDKManager.login" is looked up as
    // "login". Without a dot, npos + 1 is 0 and the whole name is used.
    const std::string_view method = name.substr(name.find('.') + 1);
    // Read after the watcher has run, so that it can still change how this very call behaves.
    manner_ = valueIn(manners_, method, Once);
    const auto known = nativeAnswers().find(name);
    // A method that nobody registered succeeds with an empty value; it doesn't fail.
    const std::optional<Value> answer = known == nativeAnswers().end() ? Value() : known->second(*this, call);
    if (const auto told = std::ranges::find(callBacks, name, &CallBack::method); told != std::end(callBacks))
        callBack(std::string(told->name), std::string(manner_ == Refuse ? told->refusal : told->text));
    // The manner holds only during the call. An answer that calls back later has to keep a copy of
    // it.
    manner_ = Once;
    if (watcher_) watcher_();
    // A value set through answer wins, but the registered answer has run by then, with its
    // call-backs and files.
    return valueIn(answers_, method, answer);
}

namespace {
// The key differs because login reports the account under "user" and visitorRegister under
// "userId".
Value accountRecord(std::string_view userKey, const std::string& user) {
    return {{userKey, user}, {"deviceId", "simulated"}, {"authId", accountService::authorise(user)}};
}

/// Each visit to the page binds one more thing to the account: first the mail address, then the phone's number.
constexpr const char* boundThings = "phone/bound.json";
// A file that is missing or can't be parsed counts as nothing bound.
Value boundByAccount() { return Value::parse(engine::readFile(boundThings).value_or("")).value_or(Value{}); }
int countBound() { return boundByAccount().value(userSDKManager::account().user, 0); }

std::optional<Value> bind(SimulatedPhone&, const Call&) {
    Value bound = boundByAccount();
    // The whole object is read and written back, so the counts of other accounts stay in the file.
    bound.set(userSDKManager::account().user, countBound() + 1);
    engine::writeFile(boundThings, bound.json());
    return Value();
}
std::optional<Value> isBound(SimulatedPhone&, const Call& call) {
    const bool mobile = SimulatedPhone::argument(call, 0, "platform") == gSDKDef::platformType::mobile;
    // After one visit the count is 1: 1 > 0 holds for mail, 1 > 1 fails for the phone's number.
    // After the second, 2 > 1 holds as well.
    return countBound() > int(mobile);
}

/// The player chooses one on the page, and the client starts again with it.
std::optional<Value> changeAccount(SimulatedPhone& phone, const Call&) {
    phone.callBack("userSDKManager_sdkReloadCallBack", "");
    return Value();
}

// Constructing the array is what registers the entries; nothing reads it afterwards.
const NativeAnswer answers[] = {
    {"UserSDKManager.login",
     [](SimulatedPhone& phone, const Call&) -> std::optional<Value> {
         phone.callBack("userSDKManager_sdkLoginCallBack", accountRecord("user", "player").json());
         return Value();
     }},
    {"UserSDKManager.visitorRegister",
     [](SimulatedPhone& phone, const Call&) -> std::optional<Value> {
         phone.callBack("userSDKManager_visitorRegister", accountRecord("userId", "guest-" + accountService::secret().substr(0, 8)).json());
         return Value();
     }},
    {"UserSDKManager.showSwitchAccountView", changeAccount},
    {"UserSDKManager.showNewAccountView", changeAccount},
    {"UserSDKManager.getAvatarURL",
     [](SimulatedPhone&, const Call& call) -> std::optional<Value> {
         return "https://127.0.0.1" + SimulatedPhone::argument(call, 0, "url");
     }},
    {"UserSDKManager.showBindView", bind},
    {"UserSDKManager.returnAccountBindType", isBound},
    {"UserSDKManager.isAccountBound", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return false; }},
    {"UserSDKManager.getDeviceOSVersion", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return "17.0"; }},
    {"TargetConfigure.getChannel", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return gGameDefaultChannel(); }},
    {"TargetConfigure.getAppID", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return "100000001"; }},
    {"TargetConfigure.getPlatformChannel", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return ""; }},
    {"TargetConfigure.isBeta", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return engine::build() == engine::Build::Beta; }},
    {"VoiceChatSDKManager.getIsInitSuccess", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return true; }},
    {"VoiceChatSDKManager.getIsPermissionAllow", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return true; }},
    {"VoiceChatSDKManager.joinChannel",
     [](SimulatedPhone& phone, const Call& call) -> std::optional<Value> {
         phone.callBack(
             "VoiceChatSDKManager_Common_Callback",
             Value{{"method", "onJoinChannelSuccess"}, {"arg0", SimulatedPhone::argument(call, 0, "channel")}, {"arg1", "7"}}.json());
         return Value();
     }},
    {"AchievementModule.getDocumentPath", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return "phone/album"; }},
    {"GameCenterBridge.getDocumentPath", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return "phone/album"; }},
    {"SystemUtility.getSDKVersion", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return 34; }},
    {"AchievementModule.judgeGooglePlay", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return true; }},
};
}  // namespace
