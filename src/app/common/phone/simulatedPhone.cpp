/*
 * Plays the native side of a phone, so that native calls get answers without one. start() installs
 * called() as the engine's "native" provider; each call is logged, shown to the watcher and
 * answered from a table that NativeAnswer objects fill as they are constructed. An answer may also
 * schedule a callback, whose timing depends on the manner set for that method. stop() takes the
 * provider away again.
 */
#include "app/common/phone/simulatedPhone.h"

#include "app/common/phone/userSDKManager.h"
#include "app/constdef/edition.h"
#include "engine/dev/log.h"
#include "engine/time/clock.h"
#include "state/realm/accountService.h"

using engine::Value;
using Call = SimulatedPhone::Call;

// A static inside a function exists from its first use, so NativeAnswer objects in any source file
// can register during static initialisation, whatever order the files are initialised in.
static std::map<std::string, NativeAnswer::Answer, std::less<>>& nativeAnswers() {
    static std::map<std::string, NativeAnswer::Answer, std::less<>> all;
    return all;
}
// A second answer under the same name replaces the first.
NativeAnswer::NativeAnswer(std::string_view name, Answer answer) { nativeAnswers()[std::string(name)] = answer; }

SimulatedPhone& SimulatedPhone::running() {
    static SimulatedPhone phone;
    return phone;
}

// Starts from a blank state: log, manners, set answers and watcher of the previous run are gone,
// so they have to be set after this call. The provider keeps a pointer to this object, which must
// outlive it.
void SimulatedPhone::start(engine::Platform platform) {
    *this = {};
    engine::setPlatform(platform);
    userSDKManager::forgetConstants();
    engine::provide("native", [this](std::string_view name, const Value& given) { return called(name, given); });
}
void SimulatedPhone::stop() {
    // Callbacks still waiting would otherwise arrive after the stop.
    engine::scheduler().cancelAll(engine::ownerKey("simulatedPhone"));
    start(engine::Platform::Desktop);
    // Has to follow start(), which installs the provider anew.
    engine::provide("native", nullptr);
}

// Wants the full name, such as "UserSDKManager.login", and counts since the last start().
int SimulatedPhone::count(std::string_view name) const { return int(std::ranges::count(log_, name, &Call::name)); }

// iOS passes arguments by name and the other platforms by position, so callers give both. A
// missing argument or one that is not text reads as empty.
std::string SimulatedPhone::argument(const Call& call, size_t place, std::string_view name) {
    if (engine::platform() == engine::Platform::Ios) return call.arguments.value(name, "");
    const auto& all = call.arguments.items();
    return place < all.size() && all[place].text() ? *all[place].text() : "";
}

// Has to be called while an answer is running, because called() sets manner_ only for that time.
// Twice repeats the callback 0.1 seconds after the first, Late replaces the given delay with 40
// seconds, and Never schedules nothing.
void SimulatedPhone::callBack(std::string name, std::string text, float seconds) {
    constexpr float late = 40;  // longer than anybody waits
    const auto call = [=] { engine::callFromPhone(name, text); };
    if (manner_ == Never) return;
    const float after = manner_ == Late ? late : seconds;
    engine::scheduler().once(engine::ownerKey("simulatedPhone"), after, call);
    if (manner_ == Twice) engine::scheduler().once(engine::ownerKey("simulatedPhone"), after + 0.1f, call);
}

std::optional<Value> SimulatedPhone::called(std::string_view name, const Value& given) {
    const bool android = engine::platform() == engine::Platform::Android;
    // Android wraps the arguments together with a signature; elsewhere the given value is the
    // arguments themselves.
    log_.push_back({std::string(name), given.value("signature", ""), android ? given["arguments"] : given});
    // A copy, because a watcher or answer that makes another native call appends to log_ and may
    // move its entries.
    const Call call = log_.back();
    engine::log(engine::LogLevel::Debug, "native", call.name + call.signature);  // without the arguments: some are secret
    // The watcher runs twice per call, here before the answer and again after it.
    if (watcher_) watcher_();
    // "UserSDKManager.login" becomes "login"; a name without a dot stays whole, since npos + 1 is
    // 0. Manners and set answers go by this short name, the table by the full one.
    const std::string_view method = name.substr(name.find('.') + 1);
    const auto manner = manners_.find(method);
    manner_ = manner == manners_.end() ? Once : manner->second;
    const auto known = nativeAnswers().find(name);
    // An unknown method is logged and gets an empty Value, which differs from no answer at all.
    const std::optional<Value> answer = known == nativeAnswers().end() ? Value() : known->second(*this, call);
    manner_ = Once;
    if (watcher_) watcher_();
    const auto set = answers_.find(method);
    // A set answer replaces only what is returned. The table's answer has run by now, so its
    // callbacks are still scheduled.
    return set == answers_.end() ? answer : set->second;
}

namespace {
// The key of the user's name varies because login replies with "user" and visitorRegister with
// "userId".
Value accountRecord(std::string_view userKey, const std::string& user) {
    return {{userKey, user}, {"deviceId", "simulated"}, {"authId", accountService::authorise(user)}};
}

// Constructing the elements registers them; nothing reads the array itself.
const NativeAnswer answers[] = {
    {"UserSDKManager.login", [](SimulatedPhone& phone, const Call&) -> std::optional<Value> {
         phone.callBack("userSDKManager_sdkLoginCallBack", accountRecord("user", "player").json());
         return Value();
     }},
    {"UserSDKManager.visitorRegister", [](SimulatedPhone& phone, const Call&) -> std::optional<Value> {
         // Each registration makes up a new guest from the first eight characters of a fresh
         // secret.
         phone.callBack("userSDKManager_visitorRegister", accountRecord("userId", "guest-" + accountService::secret().substr(0, 8)).json());
         return Value();
     }},
    {"UserSDKManager.showBindView", [](SimulatedPhone& phone, const Call&) -> std::optional<Value> {
         phone.callBack("UserSDKManager_SdkBindCallBack");
         return Value();
     }},
    {"UserSDKManager.getAdvertisingStrategy", [](SimulatedPhone& phone, const Call&) -> std::optional<Value> {
         phone.callBack("userSDKManager_getAdvertisingStrategy", R"({"isMatch":true})");
         return Value();
     }},
    {"UserSDKManager.getAvatarURL", [](SimulatedPhone&, const Call& call) -> std::optional<Value> {
         return "https://127.0.0.1" + SimulatedPhone::argument(call, 0, "url");
     }},
    {"UserSDKManager.isAccountBound", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return false; }},
    {"UserSDKManager.getDeviceOSVersion", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return "17.0"; }},
    {"TargetConfigure.getChannel", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return gGameDefaultChannel(); }},
    {"TargetConfigure.getAppID", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return "100000001"; }},
    {"TargetConfigure.getPlatformChannel", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return ""; }},
    {"TargetConfigure.isBeta", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return false; }},
    {"VoiceChatSDKManager.getIsInitSuccess", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return true; }},
    {"VoiceChatSDKManager.getIsPermissionAllow", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return true; }},
    {"VoiceChatSDKManager.joinChannel", [](SimulatedPhone& phone, const Call& call) -> std::optional<Value> {
         // The requested channel comes back as arg0, and arg1 is text although it looks like a
         // number.
         phone.callBack("VoiceChatSDKManager_Common_Callback", Value{{"method", "onJoinChannelSuccess"}, {"arg0", SimulatedPhone::argument(call, 0, "channel")}, {"arg1", "7"}}.json());
         return Value();
     }},
    {"UserSDKManager.reportAvatar", [](SimulatedPhone& phone, const Call&) -> std::optional<Value> {
         // This reply and those to the two share calls are bare words, not JSON records like the
         // login's.
         phone.callBack("userSDKManager_reportAvatarBack", "true");
         return Value();
     }},
    {"UserSDKManager.shareFacebookLinkContent", [](SimulatedPhone& phone, const Call&) -> std::optional<Value> {
         phone.callBack("userSDKManager_sdkFaceBookShareCallBack", "success");
         return Value();
     }},
    {"UserSDKManager.shareWhatsappLinkContent", [](SimulatedPhone& phone, const Call&) -> std::optional<Value> {
         phone.callBack("userSDKManager_sdkWhatsAppShareCallBack", "success");
         return Value();
     }},
    {"SystemUtility.getSDKVersion", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return 34; }},
    {"AchievementModule.judgeGooglePlay", [](SimulatedPhone&, const Call&) -> std::optional<Value> { return true; }},
};
}  // namespace
