#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/value.h"

/// Tells the crash reporter of errors, while userSDKManager::isFabricEnable(): each in full once, then only how often it came.
namespace fabric {
void allSet(const std::string& errorMsg, const std::string& errorStack, std::string_view stpMsg = {});
void log(std::string_view line);
void postEvent2Fabric(std::string_view eventName, std::string_view key, const engine::Value& value);  // a number or a text

/// A call in the stack of an error. Lines are as they stand there, empty when unknown.
struct StackFrame {
    std::string file = "?", func = "?", funcline, line;
};
std::vector<StackFrame> arrangeStrackInfo(std::string_view stack);
}  // namespace fabric
