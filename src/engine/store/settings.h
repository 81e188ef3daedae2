#pragma once
#include "engine/object/value.h"

namespace engine {
enum class Scope { Device, Player, Account };
void setScopeId(Scope scope, std::string id);  // "" = nobody is known

/// Absent differs from false. Without an id, settings of that scope read absent and are not written.
std::optional<Value> getSettingValue(std::string_view key, Scope scope);
void setSettingValue(std::string_view key, const Value& value, Scope scope);  // nothing: removes it
void writeSettings();                                                         // what has changed; if that fails, the next call tries again
void keepSettings();                                                          // the same, now and then: the loop does it in each step
void closeSettings();  // writes and forgets them: the next question reads the file again

template <class T>
std::optional<T> getSetting(std::string_view key, Scope scope = Scope::Device) {
    const std::optional<Value> value = getSettingValue(key, scope);
    if (!value) return {};
    if constexpr (std::is_same_v<T, Value>) return *value;
    else if constexpr (std::is_same_v<T, bool>) return value->truth();
    else if constexpr (std::is_integral_v<T>) {
        auto whole = value->whole();
        return whole ? std::optional<T>(T(*whole)) : std::nullopt;
    } else if constexpr (std::is_floating_point_v<T>) {
        auto real = value->number();
        return real ? std::optional<T>(T(*real)) : std::nullopt;
    } else {
        auto* text = value->text();
        return text ? std::optional<T>(*text) : std::nullopt;
    }
}
template <class T>
void setSetting(std::string_view key, const T& value, Scope scope = Scope::Device) {
    if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) setSettingValue(key, Value(int64_t(value)), scope);
    else if constexpr (std::is_floating_point_v<T>) setSettingValue(key, Value(double(value)), scope);
    else setSettingValue(key, Value(value), scope);
}
}  // namespace engine
