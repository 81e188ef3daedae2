/*
 * Puts together the addresses that lead out of the game, and opens the store or a gift from it.
 * Nearly everything goes through linkTo(), which reads a setting by name; onPhone() and store()
 * add the choice of platform and edition on top. The invitation is the exception: its whole page
 * can be a setting with places to fill in. Links are worked out anew at each call and nothing is
 * kept between calls.
 */
#include "ui/phone/links.h"

#include "base/constants/edition.h"
#include "base/constants/installation.h"
#include "engine/phone/phone.h"
#include "engine/store/files.h"
#include "engine/text/language.h"
#include "state/player/accountExtCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "ui/panels/panels.h"
#include "ui/phone/native.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/phone/userSDKManager.h"

using engine::Platform;

/// The setting GAME_LINK_ and the name; until somebody sets it, a page that there isn't.
static std::string linkTo(const std::string& name) {
    // The copy into a string is made while the joined name still exists; it is gone at the end of
    // the statement.
    return std::string(installationSetting(("GAME_LINK_" + name).c_str(), "https://example.com/" + name));
}
static std::string onPhone(const std::string& name) {
    // Desktop counts as iOS here: "WIB" becomes GAME_LINK_WIB_ANDROID on Android and
    // GAME_LINK_WIB_IOS elsewhere.
    return linkTo(name + (engine::platform() == Platform::Android ? "_ANDROID" : "_IOS"));
}

/// The store of this channel on this phone. The Persian one has none for iOS.
static std::string store() {
    if (userSDKManager::isFA()) return engine::platform() == Platform::Android ? linkTo("FA_ANDROID") : "";
    return onPhone(userSDKManager::isAR() ? "YUL" : "WIB");
}
static bool isTest() { return engine::platform() == Platform::Desktop || userSDKManager::isBeta(); }

std::string VeskDGetShareURL() {
    if (engine::platform() == Platform::Desktop) return linkTo("WEBSITE");
    return userSDKManager::isAR() ? onPhone("YUL_SHARE") : store();
}

std::string VeskDGetDownLoadURL() {
    // Asked before the platform, so a Huawei client gets this link even on desktop.
    if (userSDKManager::isHuawei()) return linkTo("HUAWEI");
    return engine::platform() == Platform::Desktop ? linkTo("WEBSITE") : store();
}

std::string VeskDGetNoticeURL() {
    const std::string edition = userSDKManager::isAR() ? "yul" : "wib";
    // Test builds share one setting and differ in the path, "yulnotice" or "wibnotice"; the others
    // have a setting for each edition, with its name in small letters.
    return isTest() ? linkTo("TEST_NOTICE") + "/" + edition + "notice/index.php" : linkTo("NOTICE_" + edition);
}

std::string newsHomePage() { return linkTo("NEWS"); }
std::string termsPage() { return userSDKManager::isKO() ? linkTo("KO") + "/terms" : linkTo("MAKER") + "/terms_policy.html"; }

std::string VeskGetGameShareUrl(std::string_view urlType, std::string_view source, const LinkParameters& params) {
    // No "&" stands before the last place, because each further parameter brings its own: id and 7
    // become "&id=7", and none leaves the place empty.
    const std::string usual = linkTo("INVITATION") + "?type=%s&code=%s&name=%s&from=%s&lang=%s&channel=%s%s";
    std::string url(installationSetting(isTest() ? "GAME_INVITATION_BETA" : "GAME_INVITATION", usual));
    std::string more;
    for (const auto& [name, value] : params) more += "&" + engine::urlEncode(name) + "=" + engine::urlEncode(value);
    size_t place = 0;
    const auto fill = [&](const std::string& value) {
        // The places are filled from left to right, and the search goes on behind the inserted
        // value, so that is never searched itself. When a page has fewer places, the values left
        // over are dropped.
        place = url.find("%s", place);
        if (place == std::string::npos) return;
        url.replace(place, 2, value);
        place += value.size();
    };
    const std::string channel = userSDKManager::getChannel(), code = VeskDGetCtrl<accountExtCtrl>().getAccountInviteCode();
    // The order is fixed by the places in the page: kind, code, name, platform, language, channel.
    for (const std::string& value : {std::string(urlType), code, VeskDGetCtrl<lordInfoCtrl>().getBaseInfo().nickName, std::string(source),
                                     std::string(engine::language()), channel})
        fill(engine::urlEncode(value));
    // Goes in as it is, since its names and values were encoded above; a second pass would spoil
    // the "&" and "=".
    fill(more);
    return url;
}
std::string VeskGetGameShareUrl(std::string_view urlType, int source, const LinkParameters& params) {
    static constexpr std::string_view platforms[] = {"COPY", "FACEBOOK", "WHATSAPP", "TELEGRAM", "KAKOOTALK"};  // gGameInvitePlatform
    // The cast turns a negative number into a huge one, so a single comparison covers both ends: 1
    // is FACEBOOK, while -1 and 5 give an empty name.
    return VeskGetGameShareUrl(urlType, size_t(source) < std::size(platforms) ? platforms[size_t(source)] : "", params);
}

/// Since 10.3 phones ask for a rating themselves.
static bool ratesInGame() {
    int major = 0, minor = 0;
    std::sscanf(userSDKManager::getDeviceOSVersion().value_or("").c_str(), "%d.%d", &major, &minor);
    // Pairs compare the major number first: "9.9" is too old, "10.3.1" and "11" are new enough. An
    // unknown version leaves 0 and 0 and counts as old.
    return std::pair(major, minor) >= std::pair(10, 3);
}

void VeskDGoToAppStore() {
    const bool isPersian = userSDKManager::isFA();
    if (engine::platform() == Platform::Desktop) engine::openLink(linkTo("BETA"));
    else if (engine::platform() == Platform::Ios && !isPersian && ratesInGame()) userSDKManager::scoreInAppStore();
    else if (engine::platform() == Platform::Android && isPersian) callAndroid({"ir_bazzer_goto_reviewPage"});
    else engine::openLink(onPhone(isPersian || userSDKManager::isAR() ? "YUL" : "WIB"));
}

std::string_view VeskDGetInAppPlatformName() {
    if (engine::platform() == Platform::Desktop) return "none";
    return engine::platform() == Platform::Android ? "Google Play Store" : "IOS App Store";
}

bool VeskDJumpToBuyGift() {
    if (engine::platform() != Platform::Ios || !IsArClient()) return false;
    // 0 stands for no gift and goes through the same test by isAdvertised(); the panel is opened
    // after that test has passed.
    const int64_t gift = paymentManager::ios::getGiftIdFromAppStore().value_or(0);
    return VeskDGetCtrl<rechargeActivityCtrl>().isAdvertised(gift) && VeskDOpenPanel("rechargeView", {{"gift", gift}});
}
