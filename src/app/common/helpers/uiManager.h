#pragma once
#include <string_view>

#include "engine/object/value.h"

/// Opens the screens of the newer user-interface system, which callers know by other names than ours.
namespace uiManager {
void show(std::string_view name, const engine::Value& record = {});
std::string_view ourNameOf(std::string_view name);
}  // namespace uiManager
