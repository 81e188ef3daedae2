#pragma once
#include <string_view>

#include "app/game/baseView.h"
#include "engine/object/value.h"

/// The screen of that module, made but not shown. Null, with a line in the log, when nobody knows the name.
engine::Ref<baseView> VeskDCreatePanel(std::string_view name);
/// Makes it, fills it with the record and shows it.
engine::Ref<baseView> VeskDOpenPanel(std::string_view name, const engine::Value& record = {});
