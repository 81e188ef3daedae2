#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/settings.h"

namespace Config {
inline constexpr Setting<std::string> GameLanguageView_language{"System:GameLanguageView:language~string"};
}  // namespace Config

// The edition, the languages that it is sold in, and the device it runs on.

/// "YUL", "WIB", or "WIB_KO" for the Korean build.
std::string_view VeskDGetGameName();

/// What players of a sales channel may choose, its own language first; nothing where the device decides.
std::span<const std::string_view> languagesOfChannel(std::string_view channel);
/// The language of a channel's client: the chosen one, the device's when "default" is chosen, or the channel's own.
std::string chooseLanguage(std::string_view channel, const std::optional<std::string>& chosen, std::string_view device);
/// Decides it anew from channel, setting and device, and switches to it.
std::string VeskDGetDefaultLanguage();
/// Its texts, and the account service is told.
void VeskDSetDefaultLanguage();
/// For developers: other texts on the same screens, by the name of their file: "arab", "en", "zh_cn".
void VeskDSetGameLanguage(std::string_view language);

// What the device says of itself; empty where it says nothing.

std::string VeskDGetDeviceModel();    // as its maker calls it
std::string VeskDGetSystemVersion();  // with the name of the system
std::string VeskDGetCarrier();        // whose network the phone is in
std::string VeskDGetSystemFreeMem();  // in MB
std::string VeskDGetPackageName();    // under which the client is installed
bool VeskDIsIPhoneNotchScreen();      // whether a notch cuts into the screen
/// "android", "ios" or "mac", as the services know them.
std::string_view platformName();
struct DeviceInfo {
    std::string model, platform, systemVersion, deviceId, store, packageName;
};
DeviceInfo VeskDGetDeviceInfo();  // all of it at once
