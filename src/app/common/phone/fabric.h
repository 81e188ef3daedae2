#pragma once
#include <string>
#include <string_view>

/// Tells the crash reporter of errors, while userSDKManager::isFabricEnable(): each in full once, then only how often it came.
namespace fabric {
void allSet(const std::string& errorMsg, const std::string& errorStack, std::string_view stpMsg = {});
void log(std::string_view line);
}
