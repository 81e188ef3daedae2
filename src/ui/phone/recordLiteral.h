#pragma once
#include <optional>
#include <string_view>

#include "engine/object/value.h"

/// Reads {name = value, ...} with numbers, quoted texts, true, false and records within. Nothing when it is anything else.
std::optional<engine::Value> readRecordLiteral(std::string_view text);
