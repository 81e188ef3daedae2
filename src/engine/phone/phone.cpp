#include "engine/phone/phone.h"

#include <SDL.h>

#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/phone/desktop.h"

namespace engine {
namespace {
struct Phone {
    Platform platform = Platform::Desktop;
    Build build = Build::Developer;
    std::map<std::string, Service, std::less<>> services = desktopServices();
    std::map<std::string, Fn<const std::string&>> handlers;
    bool inFront = true;
};
Phone& phone() {
    static Phone& phone = *new Phone;
    return phone;
}

bool isWebAddress(std::string_view url) {
    std::string start(url.substr(0, 8));
    std::transform(start.begin(), start.end(), start.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    const bool plain = std::all_of(url.begin(), url.end(), [](unsigned char c) { return c > ' ' && c != 127; });
    return plain && (start.starts_with("http://") || start == "https://") && url.size() > 8;
}
}  // namespace

Platform platform() { return phone().platform; }
Build build() { return phone().build; }
void setPlatform(Platform platform) { phone().platform = platform; }
void setBuild(Build build) { phone().build = build; }

void setClipboard(std::string_view text) {
    if (SDL_SetClipboardText(std::string(text).c_str()) != 0) log(LogLevel::Warning, "phone", std::string("not copied: ") + SDL_GetError());
}

void openLink(std::string_view url) {
    if (isWebAddress(url)) ask("browser", "open", {{"url", url}});
    else log(LogLevel::Warning, "phone", "refused, no web address: " + std::string(url.substr(0, std::min<size_t>(url.find('?'), 80))));
}

void provide(std::string service, Service fn) { phone().services[std::move(service)] = std::move(fn); }

std::optional<Value> ask(std::string_view service, std::string_view method, const Value& arguments) {
    const auto found = phone().services.find(service);
    if (found == phone().services.end() || !found->second) {
        logOnce(LogLevel::Warning, "questions", "nobody answers " + std::string(service) + "." + std::string(method));
        return {};
    }
    const Service running = found->second;  // it may be replaced meanwhile
    return running(method, arguments);
}

void onPhone(std::string name, Fn<const std::string&> fn) { phone().handlers[std::move(name)] = std::move(fn); }

void callFromPhone(const std::string& name, const std::string& text) {
    const auto found = phone().handlers.find(name);
    if (found != phone().handlers.end()) found->second(text);
}

void setInFront(bool inFront) {
    if (phone().inFront == inFront) return;
    phone().inFront = inFront;
    if (inFront) input::notePresence();
    callFromPhone(inFront ? "front" : "background", "");
}
bool inFront() { return phone().inFront; }
}  // namespace engine
