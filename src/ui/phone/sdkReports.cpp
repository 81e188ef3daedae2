#include "base/constants/buildDef.h"
#include "base/constants/guideDef.h"
#include "base/constants/SDKDef.h"
#include "base/gameMessageManager.h"
#include "base/records/city.h"
#include "base/records/guide.h"
#include "base/records/scenes.h"
#include "base/records/storePurchases.h"
#include "base/settings.h"
#include "base/text/format.h"
#include "engine/phone/phone.h"
#include "state/city/cityCtrl.h"
#include "state/guide/guideCtrl.h"
#include "state/player/gametop.h"
#include "state/player/lordInfoCtrl.h"
#include "state/purchases/premiumStoreCtrl.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "state/purchases/rechargeTables.h"
#include "ui/nodes/heads.h"
#include "ui/panels/panels.h"
#include "ui/phone/gameService.h"
#include "ui/phone/native.h"
#include "ui/phone/notices.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/phone/userSDKManager.h"

using engine::Value;

static constexpr Setting<bool> AdvertisingStrategy_Report{"System:AdvertisingStrategy:Report~bool"};

namespace userSDKManager {
namespace {
bool crashReports = false;

std::string playerId() { return std::to_string(Realm::running().uid()); }
std::string kingdomId() { return std::to_string(gametop::getKingdomID()); }
std::string nickName() { return VeskDGetCtrl<lordInfoCtrl>().getBaseInfo().nickName; }

/// The advertiser knows this player: said once for each installation.
void strategyCame(const std::string& json) {
    const bool isMatch = Value::parse(json).value_or(Value{}).value("isMatch", false);
    if (!isMatch || VeskDConfigGet(AdvertisingStrategy_Report).value_or(false)) return;
    report2firebase("reportCustomEvent", {{"requestEvent", "MayPay"},
                                          {"params", Value::parse("{}").value()},
                                          {"platforms", Value::list({"Qarvo", "Facebook", "Firebase", "Adjust"})}});
    VeskDConfigSet(AdvertisingStrategy_Report, true);
}
const bool listeningToStrategy = (engine::onPhone("userSDKManager_getAdvertisingStrategy", strategyCame), true);

/// The last step of those that every new player is led through.
bool endsOpening(int step) {
    const GuideStep* last = guideCtrl::getStep(step);
    return last && !last->next && std::to_string(step / 1000) == gGuideModule::MAIN_CITY_GUIDE;
}

void openWithPlayer(std::string_view page) {
    if (engine::platform() == engine::Platform::Android) callAndroid({page}, {playerId(), nickName(), kingdomId()});
    else callIos({page}, {{"gameUserId", playerId()}, {"name", nickName()}, {"serverId", kingdomId()}});
}
}  // namespace

int vipTier(double dollars) {
    static constexpr double tops[] = {0, 200, 1000, 6000, 30000};
    return int(std::ranges::lower_bound(tops, dollars) - std::begin(tops));
}

void logEventForNewAccount(std::string_view event, const Value& data) {
    if (VeskDGetCtrl<lordInfoCtrl>().isNewAccount()) logEvent(event, data);
}
void onGuideEvent(int step) { logEvent(gSDKDef::guideStepEvent(step)); }
void logError(std::string_view name, std::string_view message) { callNative({"logError"}, {{"errorname", name}, {"errormsg", message}}); }
void report2firebase(std::string_view target, const Value& data) {
    callNative({"report2firebase"}, {{"target", target}, {"argJsonStr", data.json()}});
}

void reportGameUserInfo() {
    if (!isSDKLogin()) return;
    const auto& lord = VeskDGetCtrl<lordInfoCtrl>().getBaseInfo();
    const std::string picture = lord.avatar.empty() ? builtInHead(lord.imageId) : lord.avatar;
    if (engine::platform() == engine::Platform::Android)
        callAndroid({"reportGameUserInfo"}, {nickName(), picture, playerId(), kingdomId()});
    else
        callIos({"reportGameUserInfoWithData"},
                {{"gameRole", nickName()}, {"gameUserId", playerId()}, {"serverId", kingdomId()}, {"sysPhoto", picture}});
}
void reportOnline() {
    if (!isSDKLogin()) return;
    const int tier = vipTier(VeskDGetCtrl<premiumStoreCtrl>().getDollor());
    if (engine::platform() == engine::Platform::Android)
        callAndroid({"reportOnline"}, {nickName(), playerId(), kingdomId(), GAME_VERSION, tier});
    else
        callIos({"reportOnline"}, {{"gameUserid", playerId()},
                                   {"serverId", kingdomId()},
                                   {"gameVersion", GAME_VERSION},
                                   {"viplv", std::to_string(tier)},
                                   {"nickName", nickName()}});
}
void reportReline() {
    if (isSDKLogin()) callNative({"reportReline"});
}
void reportFinishGuide() {
    if (isSDKLogin()) callNative({"reportFinishGuide"}, {{"gameUserid", playerId()}, {"serverId", kingdomId()}});
}
void reportPay(double payNum) {
    if (isSDKLogin()) callNative({"reportPay"}, {{"payNum", Value(payNum).json()}});
}
void reportCastleLevel() {
    static constexpr int reported[] = {3, 5, 6, 10, 11, 13, 15, 16, 19, 20, 25, 30};
    const int level = VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::CASTLE).lv;
    if (isSDKLogin() && std::ranges::count(reported, level)) callNative({"reportCastleLevel"}, {{"level", std::to_string(level)}});
}

void reportMoneyCurrent() {
    for (const StoreProduct& product : recharge_products().rows()) {
        const std::string currency = paymentManager::storePrice(product.key).currency;
        if (!currency.empty()) return VeskDGetCtrl<rechargeActivityCtrl>().sendSelfMonetyType(currency);
    }
}

void followPlayer() {
    using namespace gSDKDef::TDonEvent;
    static const engine::OwnerId follower = engine::ownerKey("userSDKManager");
    initADs();
    reportGameUserInfo();
    reportOnline();
    reportMoneyCurrent();
    getAdvertisingStrategy();
    achievementModule::init();
    achievementModule::upLoadList();
    multiClientInitialize::recordZainCountry();
    VeskDRemoveMessageByTarget(follower);
    VeskDAddMessage<MESSAGE_STORE_PRICES>(follower, [](auto&) { reportMoneyCurrent(); });
    notificationManager::registerNotification();
    VeskDAddMessage<MESSAGE_SERVER_GUIDE_STEP_END>(follower, [](auto& end) {
        onGuideEvent(end.step);
        if (endsOpening(end.step)) reportFinishGuide();
    });
    VeskDAddMessage<MESSAGE_MAINSCEN_POWER_UPDATE>(
        follower, [](auto&) { advertiseCollect::TriggerEvent(advertise_fight_point, VeskDGetCtrl<lordInfoCtrl>().getBaseInfo().totalFc); });
    VeskDAddMessage<MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END>(follower, [](auto& end) {
        if (end.bid != BUILDID::CASTLE) return;
        reportCastleLevel();
        advertiseCollect::TriggerEvent(advertise_castle_level, VeskDGetCtrl<cityCtrl>().getCastleLevel());
    });
}

void causeACrash() { VeskDOpenPanel("crashTest"); }

void postEvent2Fabric(std::string_view event, std::string_view key, const Value& value) {
    if (!value.text() && !value.number()) return;
    callNative({value.text() ? "postEvent2FabricByStringValue" : "postEvent2FabricByIntValue"},
               {{"eventName", event}, {"key", key}, {"value", value}});
}
void setFabricEnable(bool enabled) {
    callAndroid({"setFabricEnable"}, {enabled});
    crashReports = enabled;
}
bool isFabricEnable() { return crashReports; }

void getAdvertisingStrategy() {
    if (IsArClient() && !VeskDConfigGet(AdvertisingStrategy_Report).value_or(false)) callNative({"getAdvertisingStrategy"});
}

void openNoticeBorad() { openWithPlayer("openNoticeBorad"); }
void openDadorizorPrice() { openWithPlayer("openDadorizorPrice"); }
}  // namespace userSDKManager
