/*
 * Settles which language and edition the client shows, and asks the device about itself.
 * VeskDGetDefaultLanguage() gathers sales channel, setting and device language, lets
 * chooseLanguage() decide and switches the engine; VeskDSetDefaultLanguage() then tells the
 * account service what the engine speaks, so it has to come second. Questions about the device go
 * to the app's native classes on phones and to the engine on desktop, and end as an empty text or
 * false when there is no answer.
 */
#include "ui/phone/language.h"

#include "base/constants/SDKDef.h"
#include "base/lists.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "engine/phone/phone.h"
#include "engine/text/language.h"
#include "ui/phone/native.h"
#include "ui/phone/userSDKManager.h"

std::string_view VeskDGetGameName() { return userSDKManager::isEN() ? "WIB" : userSDKManager::isKO() ? "WIB_KO" : "YUL"; }

// --- Language

std::span<const std::string_view> languagesOfChannel(std::string_view channel) {
    // Static, because the returned span points into these arrays after the function has ended. The
    // first entry matters: chooseLanguage() falls back on it.
    static constexpr std::string_view arabic[] = {"ar", "en"}, persian[] = {"fa", "en"}, korean[] = {"ko", "en"};
    static constexpr std::string_view world[] = {
        "en", "es", "tr", "de", "fr", "it", "pt", "ru", "pl", "ro", "ja", "id", "vi", "zh-CN", "zh-TW", "ko",
    };
    if (channel == "ar") return arabic;
    if (channel == "fa") return persian;
    if (channel == "en") return world;
    if (channel.starts_with("ko_")) return korean;
    // Other channels, plain "ko" among them, have no list, and chooseLanguage() then returns the
    // device's language unchecked.
    return {};
}

// An unset choice means the channel's own language, since an empty optional also differs from
// "default". Whatever is wanted must be on offer: channel "ar" with "default" on a German phone
// wants "de", doesn't find it and gives "ar", while channel "en" gives "de".
std::string chooseLanguage(std::string_view channel, const std::optional<std::string>& chosen, std::string_view device) {
    const auto offered = languagesOfChannel(channel);
    if (offered.empty()) return std::string(device);
    const std::string_view own = offered.front();
    // Persian phones often speak another language, so theirs doesn't count.
    const std::string_view wanted = chosen != "default" ? std::string_view(chosen ? *chosen : own) : channel == "fa" ? own : device;
    return std::string(std::ranges::find(offered, wanted) == offered.end() ? own : wanted);
}

std::string VeskDGetDefaultLanguage() {
    std::string device = answerOr(engine::ask("device", "language"), "en");
    // The parameter is an unsigned char because isspace() is undefined for negative values.
    std::erase_if(device, [](unsigned char c) { return std::isspace(c); });  // some phones end it with a line break
    const std::string language = chooseLanguage(userSDKManager::getChannel(), VeskDConfigGet(Config::GameLanguageView_language), device);
    engine::setLanguage(language);
    return language;
}

static bool showsOtherTexts = false;  // else they follow the language by themselves

void VeskDSetDefaultLanguage() {
    // Texts are loaded again just when VeskDSetGameLanguage() had put others in their place.
    if (std::exchange(showsOtherTexts, false)) reloadTexts();
    // A language that ClientLanguage() doesn't know is not reported to the service.
    if (const auto known = gSDKDef::ClientLanguage(engine::language())) userSDKManager::setLanguage(*known);
}

void VeskDSetGameLanguage(std::string_view language) {
    static constexpr std::pair<std::string_view, std::string_view> files[] = {{"arab", "ar"}, {"zh_cn", "zh-CN"}, {"zh_tw", "zh-TW"}};
    // Names outside the table are passed on as they are, so "en" loads "en" and "arab" loads "ar".
    const auto* found = findIn(files, language, &std::pair<std::string_view, std::string_view>::first);
    reloadTexts(found ? found->second : language);
    showsOtherTexts = true;
}

// --- Device

/// Phones answer through the app's own native side.
static std::string ofDevice(std::string_view name, std::string_view question, bool isConstant = false) {
    if (engine::platform() != engine::Platform::Desktop) {
        const NativeMethod method{name, Gives::Text, engine::platform() == engine::Platform::Ios ? "ObjcUtils" : "JavaUtils"};
        return answerOr(isConstant ? userSDKManager::constant(method) : callNative(method), "");
    }
    const auto answer = engine::ask("device", question);
    const auto number = answer ? answer->whole() : std::nullopt;
    // The engine may answer with a number, which is turned into text first: 2048 becomes "2048".
    return number ? std::to_string(*number) : answerOr(answer, "");
}

std::string VeskDGetDeviceModel() { return ofDevice("getDeviceModel", "model", true); }
std::string VeskDGetSystemVersion() { return ofDevice("getSystemVersion", "system", true); }
std::string VeskDGetCarrier() { return ofDevice("getCarrier", "carrier"); }
std::string VeskDGetSystemFreeMem() { return ofDevice("getSystemFreeMem", "freeMemory"); }
std::string VeskDGetPackageName() {
    if (engine::platform() == engine::Platform::Desktop) return "dur_idadodi";
    return answerOr(userSDKManager::constant({"getPackageName", Gives::Text, "TargetConfigure"}), "");
}
bool VeskDIsIPhoneNotchScreen() {
    if (engine::platform() != engine::Platform::Ios) return false;
    return answerOr(userSDKManager::constant({"isIPhoneNotchScreen", Gives::Truth, "ObjcUtils"}), false);
}

std::string_view platformName() {
    // The platform's value is the index, so the order has to follow engine::Platform, and a new
    // platform needs an entry here or the lookup reads past the end.
    static constexpr std::string_view names[] = {"android", "ios", "mac"};
    return names[int(engine::platform())];
}

DeviceInfo VeskDGetDeviceInfo() {
    // The values are matched by position, so their order has to follow the fields of DeviceInfo.
    return {VeskDGetDeviceModel(),      std::string(platformName()), VeskDGetSystemVersion(), userSDKManager::account().deviceId,
            userSDKManager::getStore(), VeskDGetPackageName()};
}
