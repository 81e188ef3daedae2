#include "engine/phone/desktop.h"

#include <GLES3/gl3.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <SDL.h>
#include <sys/utsname.h>

#include "engine/dev/log.h"
#include "engine/loop/loop.h"
#include "engine/phone/voice.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
utsname systemName() {
    utsname name{};
    uname(&name);
    return name;
}

/// The device's language, as "ar" or "zh-CN".
std::string deviceLanguage() {
    std::string code = "en";
    SDL_Locale* locales = SDL_GetPreferredLocales();
    if (locales && locales->language) code = locales->language;
    if (code == "zh" && locales->country) code += std::string("-") + locales->country;
    SDL_free(locales);
    return code;
}

bool isConnected() {
    ifaddrs* all = nullptr;
    bool connected = false;
    if (getifaddrs(&all) != 0) return false;
    for (const ifaddrs* at = all; at; at = at->ifa_next)
        connected |= at->ifa_addr && (at->ifa_flags & IFF_UP) && !(at->ifa_flags & IFF_LOOPBACK);
    freeifaddrs(all);
    return connected;
}

int freeMegabytes() { return int(int64_t(sysconf(_SC_AVPHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20); }

std::string ofGraphics(GLenum name) {
    const auto* text = reinterpret_cast<const char*>(glGetString(name));
    return text ? text : "";
}
Value graphics() {
    return {{"version", ofGraphics(GL_VERSION)},
            {"allInfo", ofGraphics(GL_VENDOR) + ", " + ofGraphics(GL_RENDERER) + ", " + ofGraphics(GL_SHADING_LANGUAGE_VERSION)}};
}

std::optional<Value> device(std::string_view method, const Value&) {
    if (method == "model") return systemName().machine;
    if (method == "system") return std::string(systemName().sysname) + " " + systemName().release;
    if (method == "language") return deviceLanguage();
    if (method == "carrier") return "";
    if (method == "network") return isConnected() ? "wifi" : "none";
    if (method == "graphics") return graphics();
    if (method == "readsAstc") return ofGraphics(GL_EXTENSIONS).find("texture_compression_astc") != std::string::npos;
    if (method == "freeMemory") return freeMegabytes();
    if (method == "safeArea") return Value{{"top", 0}, {"bottom", 0}};
    return {};
}

std::optional<Value> browser(std::string_view method, const Value& arguments) {
    if (method != "open") return {};
    const std::string url = arguments.value("url", "");
    const bool opened = SDL_OpenURL(url.c_str()) == 0;
    if (!opened) log(LogLevel::Warning, "phone", "no browser for " + url.substr(0, url.find('?')));
    return opened;
}

/// Nobody shows them here: they are kept until their time comes, and logged.
class Notices {
public:
    std::optional<Value> operator()(std::string_view method, const Value& arguments) {
        std::erase_if(pending_, [](const Notice& notice) { return notice.at < wallSeconds(); });
        const std::string key = arguments.value("key", "");
        if (method == "remove" || (method == "add" && arguments.value("replace", false)))
            std::erase_if(pending_, [&](const Notice& notice) { return notice.key == key; });
        if (method == "add") add({key, arguments.value("text", ""), wallSeconds() + arguments.value("seconds", 0.0)});
        else if (method == "clear") pending_.clear();
        else if (method == "pending") return list();
        else if (method != "remove") return {};
        return true;
    }

private:
    struct Notice {
        std::string key, text;
        double at;
    };
    void add(Notice notice) {
        log(LogLevel::Info, "notice", "in " + std::to_string(std::lround(notice.at - wallSeconds())) + " s: " + notice.text);
        pending_.push_back(std::move(notice));
    }
    Value list() const {
        std::vector<Value> all;
        for (const Notice& notice : pending_) all.push_back({{"key", notice.key}, {"text", notice.text}, {"at", notice.at}});
        return Value::list(std::move(all));
    }
    std::vector<Notice> pending_;
};

std::optional<Value> alert(std::string_view method, const Value& arguments) {
    if (method != "show") return {};
    postToLoop([arguments] {
        std::vector<std::string> titles;
        for (const Value& title : arguments["buttons"].items()) titles.push_back(title.text() ? *title.text() : "");
        std::vector<SDL_MessageBoxButtonData> buttons;
        for (size_t i = 0; i < titles.size(); ++i)
            buttons.push_back({i == 0 ? uint32_t(SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT) : 0, int(i), titles[i].c_str()});
        const std::string title = arguments.value("title", ""), text = arguments.value("text", "");
        const SDL_MessageBoxData box{SDL_MESSAGEBOX_INFORMATION, nullptr,        title.c_str(), text.c_str(),
                                     int(buttons.size()),        buttons.data(), nullptr};
        int pressed = 0;
        if (SDL_ShowMessageBox(&box, &pressed) != 0) log(LogLevel::Info, "alert", title + ": " + text);
        callFromPhone("alertClosed", std::to_string(std::max(pressed, 0)));
    });
    return true;
}
}  // namespace

std::map<std::string, Service, std::less<>> desktopServices() {
    const auto notices = std::make_shared<Notices>();
    const auto voice = std::make_shared<VoiceClips>();
    return {{"device", device},
            {"browser", browser},
            {"alert", alert},
            {"notices", [notices](std::string_view method, const Value& arguments) { return (*notices)(method, arguments); }},
            {"voice", [voice](std::string_view method, const Value& arguments) { return voice->answer(method, arguments); }}};
}
}  // namespace engine
