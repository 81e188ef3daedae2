#include "engine/store/settings.h"

#include <filesystem>

#include "engine/dev/log.h"
#include "engine/store/files.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr std::string_view file = "settings.json";
std::map<Scope, std::string> ids;
Value settings;
std::optional<std::string> readFrom;  // the folder that `settings` belongs to
bool changed = false;

/// Reads the file of the present player's folder. A damaged one is set aside, never written over.
void load() {
    if (readFrom == playerFolder()) return;
    readFrom = playerFolder();
    settings = Value({});
    changed = false;
    const std::string place = *readFrom + "/" + std::string(file);
    if (readFrom->empty() || !std::filesystem::exists(place)) return;
    const auto bytes = readFile(file);
    if (auto parsed = bytes ? Value::parse(*bytes) : std::nullopt; parsed && !parsed->fields().empty()) {
        settings = std::move(*parsed);
    } else if (!bytes || *bytes != "{}") {
        const std::string aside = place + ".damaged-" + std::to_string(std::chrono::system_clock::now().time_since_epoch().count());
        std::error_code failed;
        std::filesystem::rename(place, aside, failed);
        log(LogLevel::Error, "settings",
            place + (parsed || !bytes ? " holds none" : ":" + Value::faultOf(*bytes)) + "; set aside as " + aside);
    }
}

/// The stored name; nothing while the scope's player or account is unknown.
std::optional<std::string> stored(std::string_view key, Scope scope) {
    if (scope == Scope::Device) return std::string(key);
    const std::string& id = ids[scope];
    if (id.empty()) return {};
    return std::string(key) + (scope == Scope::Player ? "@player:" : "@account:") + id;
}
}  // namespace

void setScopeId(Scope scope, std::string id) { ids[scope] = std::move(id); }

std::optional<Value> getSettingValue(std::string_view key, Scope scope) {
    load();
    const auto name = stored(key, scope);
    if (!name) return {};
    const Value& value = settings[*name];
    return value.isNothing() ? std::nullopt : std::optional(value);
}

void setSettingValue(std::string_view key, const Value& value, Scope scope) {
    load();
    const auto name = stored(key, scope);
    if (!name || settings[*name] == value) return;
    settings.set(*name, value);
    changed = true;
}

void writeSettings() {
    if (!changed || readFrom != playerFolder()) return;
    Value kept({});
    for (const auto& [name, value] : settings.fields())
        if (!value.isNothing()) kept.set(name, value);
    changed = !readFrom->empty() && !writeFile(file, kept.json());
}

void keepSettings() {
    constexpr double retryAfter = 5;  // s; the disk may be full
    static double restsUntil = 0;
    if (!changed || steadySeconds() < restsUntil) return;
    writeSettings();
    restsUntil = changed ? steadySeconds() + retryAfter : 0;
}

void closeSettings() {
    writeSettings();
    readFrom.reset();
}
}  // namespace engine
