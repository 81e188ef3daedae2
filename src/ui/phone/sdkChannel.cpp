/*
 * Answers which edition, store and device the game runs on, and starts two small requests that go
 * with it. Most questions go through constant, which asks the native side once and keeps the
 * answer under the method's name; the questions about channel, store and project are built on
 * those answers. On the desktop the defaults and the installation's settings stand in for the
 * native side. Call forgetConstants when kept answers should be asked for again.
 */
#include "base/constants/edition.h"
#include "base/constants/installation.h"
#include "base/constants/rechargeDef.h"
#include "base/http.h"
#include "base/settings.h"
#include "engine/phone/phone.h"
#include "engine/text/language.h"
#include "state/player/gametop.h"
#include "state/timeCtrl.h"
#include "ui/developer.h"
#include "ui/phone/links.h"
#include "ui/phone/native.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/phone/sideServices.h"
#include "ui/phone/userSDKManager.h"

using engine::Platform;
using engine::Value;

static constexpr Setting<bool> GameDevelopService{"System:GameDevelopService~bool"};
static constexpr Setting<bool> RepotrError{"System:RepotrError~bool"};

namespace userSDKManager {
namespace {
// The keys are views and own no text, so a method name must outlive the map, as literals do. The
// class isn't part of the key: two methods of the same name would share one entry.
std::map<std::string_view, Value> constants;

std::optional<Value> readFromSaveConstTable(std::string_view field) {
    const auto known = constants.find(field);
    return known == constants.end() ? std::nullopt : std::optional(known->second);
}
std::string textConstant(std::string_view method, std::string_view otherwise) {
    return answerOr(constant({method, Gives::Text, "TargetConfigure"}, otherwise), otherwise);
}
}  // namespace

/// An edition doesn't change while it runs, so the default of a question that failed stays too.
Value constant(const NativeMethod& method, const Value& otherwise) {
    // The desktop's default is returned without being remembered, so each call takes it anew from
    // its caller.
    if (engine::platform() == Platform::Desktop) return otherwise;
    if (const auto known = readFromSaveConstTable(method.name)) return *known;
    const Value answer = callNative(method).value_or(otherwise);
    const Value& found = answer.isNothing() ? otherwise : answer;
    // An empty result isn't kept, so a question without an answer or a default is put again next
    // time.
    if (!found.isNothing()) constants[method.name] = found;
    return found;
}
void forgetConstants() { constants.clear(); }

std::string getChannel() { return textConstant("getChannel", engine::platform() == Platform::Desktop ? gGameDefaultChannel() : "ar"); }
bool isAR() { return getChannel() == "ar"; }
bool isEN() { return getChannel() == "en"; }
bool isFA() { return getChannel() == "fa"; }
bool isKO() {
    // These channels differ by store, which is why getStore returns the channel itself for this
    // edition.
    const std::string channel = getChannel();
    return channel == "ko_android" || channel == "ko_onestore" || channel == "ko_ios";
}
std::string getStore() {
    if (isFA()) return "farsi";
    if (isKO()) return getChannel();
    // Outside Android the platform channel is empty, so this gives an empty name there.
    return getPlatformChannel() == "huawei" ? "huawei" : "";
}
std::string getTargetProject() { return isEN() ? "wib" : isKO() ? "wibko" : "yul"; }
std::string getAppID() {
    const Value id = constant({"getAppID", Gives::Text, "TargetConfigure"}, installationSetting("GAME_PRODUCT_YUL", "100000001"));
    return id.text() ? *id.text() : id.json();  // iOS knows it as a number
}
std::string getPlatformChannel() { return engine::platform() == Platform::Android ? textConstant("getPlatformChannel", "") : ""; }
// Goes by the store channel of paymentManager and not by getPlatformChannel, which getStore uses.
bool isHuawei() { return paymentManager::getStoreChannel() == gRechargeChannel::HUAWEI; }
bool isBeta() {
    // The desktop counts as beta. A phone that gives no usable answer doesn't.
    return constant({"isBeta", Gives::Truth, "TargetConfigure"}, engine::platform() == Platform::Desktop).truth().value_or(false);
}
bool isReportError() { return VeskDConfigGet(RepotrError).value_or(false); }
bool isGameDevelop() { return VeskDConfigGet(Config::GameDevelopMode).value_or(false); }
bool isGameService() { return VeskDConfigGet(GameDevelopService).value_or(false) || installationSetting("GAME_SERVICE") == "yes"; }

std::optional<std::string> getDeviceOSVersion() {
    const auto version = callIos({"getDeviceOSVersion"});
    return version && version->text() ? std::optional(*version->text()) : std::nullopt;
}
std::optional<int64_t> getAndroidSDKVersion() {
    // Checked first, so other platforms get nothing without a native call.
    if (engine::platform() != Platform::Android) return {};
    return constant({"getSDKVersion", Gives::Number, "SystemUtility"}, {}).whole();
}
bool getIsGooglePlayInstalled() {
    return callAndroid({"judgeGooglePlay", Gives::Truth, "AchievementModule"}).value_or(false).truth().value_or(false);
}
}  // namespace userSDKManager

static std::string country;
const std::string& multiClientInitialize::client_country() { return country; }

void multiClientInitialize::recordZainCountry() {
    // Set before anything else, so an old country is gone at once and this word stands until an
    // answer comes, or for good if no request is made.
    country = "unknow";
    const std::string page = VeskDGetNoticeURL();
    if (page.starts_with("https://example.com/")) return;  // nobody has set it up
    // The kingdom chosen at login goes first; without one, the player's current kingdom is used.
    const int64_t kingdom = VeskDConfigGet(Config::LoginView_setKingdomID).value_or(gametop::getKingdomID());
    const std::string url = page + "?kid=" + std::to_string(kingdom) + "&language=" + std::string(engine::language());
    VeskDHttpRequest([](const Value& answer) { country = answer.value("country", "unknow"); }, url);
}

void multiClientInitialize::judgeUserIsOnline2CallSDK2Push() {
    // Without a running player nothing is asked. reportReline is handed over as the callback for
    // the server's time.
    if (Realm::running().uid()) VeskDGetCtrl<timeCtrl>().getServerTimeReq(userSDKManager::reportReline);
}
