#pragma once
#include <string_view>

#include "base/records/itemStack.h"
#include "engine/object/value.h"

/// Opens the screens of the newer user-interface system, which callers know by other names than ours.
namespace uiManager {
void show(std::string_view name, const engine::Value& record = {});
std::string_view ourNameOf(std::string_view name);
/// Asks "CommonQuicklyadd" to fill what is missing from the bag. False: it declines, and the caller offers gold.
bool offerQuickAdd(const std::vector<ItemStack>& missing);
}  // namespace uiManager
