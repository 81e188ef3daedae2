#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/object/fn.h"
#include "engine/object/value.h"

struct NativeMethod;

/// The account service of the phone, and what else its native side offers. The desktop has none of it: there most operations do nothing.
namespace userSDKManager {

// --- The account

struct Account {
    std::string user, deviceId, authId;  // authId proves the login; it is never logged
};
const Account& account();  // empty when nobody is logged in
inline const std::string& userid() { return account().user; }
void setAccount(Account account);

/// With the phone's own login, which answers later; or at once with {user, deviceId, authId} as JSON.
void login(const std::string& payload = {});
/// Whether the phone's own login was begun. The pages and most reports of the service need it.
bool isSDKLogin();
void logEvent(std::string_view event, const engine::Value& data = engine::Value::parse("{}").value());

void setLanguage(int language);  // gSDKDef::ClientLanguage
void setAppVersion(std::string_view version);
void startListening();  // to what the native side calls by itself
void initADs();
void h5Preload();
void releaseRes();
/// Where a player's own picture is to be had; nothing when the phone doesn't know.
std::optional<std::string> getAvatarURL(std::string_view avatar);

/// Runs once, in order, when the game is in front again.
void atNextForeground(engine::Fn<> fn);
void onEnterForegroundEvent();

/// When the steps of a login began and ended, in seconds.
struct Interval {
    double tbegin = 0, tend = 0, taccu = 0;
};
struct TimeInfo {
    Interval t_total, t_sdk, t_login, t_gamelogin, t_gamedata, t_res, t_mainui, t_maincity, t_maincityp;
};
TimeInfo& timeInfo();
inline void resetTimeInfo() { timeInfo() = {}; }

// --- Channel, edition and build

std::string getChannel();
bool isAR();
bool isEN();
bool isFA();
bool isKO();
std::string getStore();  // as the game server names it
std::string getTargetProject();
std::string getAppID();
std::string getPlatformChannel();  // "huawei", "amazon" or ""
bool isHuawei();                   // purchases go to that store
bool isBeta();
bool isReportError();
bool isGameDevelop();
bool isGameService();
std::optional<std::string> getDeviceOSVersion();  // of iOS only
std::optional<int64_t> getAndroidSDKVersion();
bool getIsGooglePlayInstalled();
/// What a phone says of itself that doesn't change is asked once in a process. `otherwise`, if it is anything, also holds for good.
engine::Value constant(const NativeMethod& method, const engine::Value& otherwise = {});
void forgetConstants();  // a test begins another process

// --- Reports

void logEventForNewAccount(std::string_view event, const engine::Value& data);
void onGuideEvent(int step);
void logError(std::string_view name, std::string_view message);
void report2firebase(std::string_view target, const engine::Value& data = engine::Value::parse("{}").value());
void reportGameUserInfo();
void reportOnline();
void reportReline();
void reportFinishGuide();
void reportPay(double payNum = 0);
void reportCastleLevel();
void reportMoneyCurrent();  // in which money the store counts; to the realm
/// After a login: who plays, and from then on how far he comes.
void followPlayer();
void causeACrash();                                                                               // a developer's test
void postEvent2Fabric(std::string_view event, std::string_view key, const engine::Value& value);  // a number or a text
void setFabricEnable(bool enabled);
bool isFabricEnable();
/// Once for each installation of the Yul edition.
void getAdvertisingStrategy();
int vipTier(double dollars);

// --- Pages of the service

void showFAQs();
void showFAQSection(std::string_view section);
void showSingleFAQ(std::string_view article);
void showSocial();
void showUserCenter();
void showSwitchAccountView();
void showNewAccountView();
void showAccountDeletedHintView();
void showBindView();
bool isAccountBound();
bool returnAccountBindType(std::string_view platform);  // gSDKDef::platformType
void openFeedback(std::string_view source = {}, bool isDirectToFeedback = false);
void openNoticeBorad();
void openDadorizorPrice();
void openSDKWebLink(std::string_view url);
void openSDKLink(std::string_view url);
void popQuestionnaire(std::string_view url);
void scoreInAppStore();
void gotoSettingPushNotification();
bool getPushNotificationState();

// --- The player's own picture

void pickAvatar();
void captureAvatar();
void popSelectAvatarMenu();
void downloadAvatar(std::string_view url);
void downloadBigAvatar(std::string_view url);
void updateColdDownTime();
struct AvatarUpload {
    int64_t remaining = 0, status = 0;
};  // seconds until the next one is allowed
AvatarUpload getAvatarLastTime();
void reportAvatar(std::string_view url);

// --- What the native side asks of the game

/// Runs `func` when that screen closes; a later one for the same screen takes its place.
void insertNeedCallBack2SDK(std::string_view viewName, engine::Fn<> func);
bool needCallBack2SDK(std::string_view viewName);
void cleanCallBack2SDK();
/// A guest goes on with a new account, for which the code is kept.
void visitorRegister(std::string_view code);
/// True once after that: the login view lets the new account in and asks for no other.
bool takeNewAccount();
struct MessageCount {
    int64_t bbsCount = 0, serviceCount = 0, noticeCount = 0;
};  // unread, in the community, at the help desk and on the notice board
MessageCount& sdkMessageCount();
}  // namespace userSDKManager

/// Where the player is, as the notice service sees it.
namespace multiClientInitialize {
const std::string& client_country();  // "" before the first look-up, "unknow" until one succeeds
void recordZainCountry();
/// In front again: as soon as the realm answers, the service is told that the player is there.
void judgeUserIsOnline2CallSDK2Push();
}  // namespace multiClientInitialize
