#include "app/common/language.h"

#include "app/common/settings.h"
#include "app/constdef/edition.h"
#include "app/constdef/installation.h"
#include "engine/phone/phone.h"
#include "engine/text/language.h"

std::string_view VeskDGetGameName() {
    if (IsArClient()) return "YUL";
    return gGameDefaultChannel().starts_with("ko_") ? "WIB_KO" : "WIB";
}

std::span<const std::string_view> languagesOfChannel(std::string_view channel) {
    static constexpr std::string_view arabic[] = {"ar", "en"}, persian[] = {"fa", "en"}, korean[] = {"ko", "en"};
    static constexpr std::string_view world[] = {
        "en", "es", "tr", "de", "fr", "it", "pt", "ru", "pl", "ro", "ja", "id", "vi", "zh-CN", "zh-TW", "ko",
    };
    if (channel == "fa") return persian;
    if (channel == "en") return world;
    if (channel.starts_with("ko_")) return korean;
    return arabic;
}

std::string chooseLanguage(std::string_view channel, const std::optional<std::string>& chosen, std::string_view device) {
    const auto offered = languagesOfChannel(channel);
    const std::string_view own = offered.front();
    // Persian phones often speak another language, so theirs doesn't count.
    const std::string_view wanted = chosen != "default" ? std::string_view(chosen ? *chosen : own) : channel == "fa" ? own : device;
    return std::string(std::ranges::find(offered, wanted) == offered.end() ? own : wanted);
}

static std::string ofDevice(std::string_view question, std::string_view otherwise) {
    const auto answer = engine::ask("device", question);
    const std::string* text = answer ? answer->text() : nullptr;
    return text ? *text : std::string(otherwise);
}

/// The desktop's: "zh-CN" of "zh_CN.UTF-8".
static std::string desktopLanguage() {
    std::string code(installationSetting("LANG", "en"));
    code.resize(std::min(code.find_first_of(".@"), code.size()));
    if (code.starts_with("zh_")) return code.replace(2, 1, "-");
    return code.substr(0, 2);
}

std::string VeskDGetDefaultLanguage() {
    const std::string language =
        chooseLanguage(gGameDefaultChannel(), VeskDConfigGet(Config::GameLanguageView_language), ofDevice("getLanguage", desktopLanguage()));
    engine::setLanguage(language);
    return language;
}

std::string VeskDGetDeviceModel() { return ofDevice("getDeviceModel", "desktop"); }
std::string VeskDGetSystemVersion() { return ofDevice("getSystemVersion", "linux"); }
std::string VeskDGetCarrier() { return ofDevice("getCarrier", ""); }
std::string VeskDGetPackageName() { return ofDevice("getPackageName", "client"); }

bool VeskDIsIPhoneNotchScreen() {
    const auto answer = engine::platform() == engine::Platform::Ios ? engine::ask("device", "isIPhoneNotchScreen") : std::nullopt;
    return answer && answer->truth().value_or(false);
}
