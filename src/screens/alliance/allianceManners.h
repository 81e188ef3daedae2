#pragma once
#include <string>
#include <string_view>

#include "engine/object/fn.h"

/// How the alliance's screens refuse, ask and lead on.
namespace allianceManners {
/// A box that only says no.
void refuse(const std::string& why);
/// A box whose one button does something grave. `agreed` outlives whoever asked.
void confirm(const std::string& question, engine::Fn<> agreed, std::string_view buttonKey = "common_text_054");

/// Leads to where an alliance's task is done that lacks so much; every panel goes but the one that this opens. Without a way there all
/// stays.
void leadToTask(const std::string& guideId, int64_t lacking = 0);
}  // namespace allianceManners
