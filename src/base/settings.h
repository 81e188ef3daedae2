#pragma once
#include "engine/store/settings.h"

/// What the client remembers on the device, from an option to a hint that was seen. The key ends in its type.
template <class T>
struct Setting {
    std::string_view key;
    engine::Scope scope;
    consteval Setting(const char* key, engine::Scope scope = engine::Scope::Device) : key(key), scope(scope) {
        if (!this->key.ends_with(type())) throw "the key names another type";
    }
    static consteval std::string_view type() {
        if (std::is_same_v<T, bool>) return "~bool";
        if (std::is_integral_v<T>) return "~integer";
        if (std::is_floating_point_v<T>) return "~float";
        return std::is_same_v<T, std::string> ? "~string" : "~table";
    }
};
/// The same for each of many things: their number stands between the two parts of the key.
template <class T>
struct SettingForEach {
    std::string_view before, after;
    engine::Scope scope = engine::Scope::Player;
    std::string key(int64_t id) const { return std::string(before).append(std::to_string(id)).append(after); }
};

/// Nothing when it was never set, or when nobody is known whom it could belong to.
template <class T>
std::optional<T> VeskDConfigGet(const Setting<T>& setting) {
    return engine::getSetting<T>(setting.key, setting.scope);
}
/// The one that belongs to that id.
template <class T>
std::optional<T> VeskDConfigGet(const SettingForEach<T>& setting, int64_t id) {
    return engine::getSetting<T>(setting.key(id), setting.scope);
}
/// Keeps it, also for the next start.
template <class T>
void VeskDConfigSet(const Setting<T>& setting, const std::type_identity_t<T>& value) {
    engine::setSetting(setting.key, value, setting.scope);
}
/// The one that belongs to that id.
template <class T>
void VeskDConfigSet(const SettingForEach<T>& setting, int64_t id, const std::type_identity_t<T>& value) {
    engine::setSetting(setting.key(id), value, setting.scope);
}
