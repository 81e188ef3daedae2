#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "base/records/mobilization.h"
#include "engine/object/types.h"

/// How an entry of the mobilization's log is worded, wherever it stands.
struct TaskLogLine {
    std::string text;
    engine::Colour colour;
    std::string_view frame;  // of its ground in the paged log
    std::string time;
};
/// None for an operation that nobody knows.
std::optional<TaskLogLine> taskLogLine(const MobilizationLogEntry& entry);
