#pragma once
#include <optional>
#include <string>

#include "engine/scene/node.h"

/// One of two legions that meet, or met: its name, members, flag, and on request its score or its end of the field.
struct LegionShown {
    std::string abbr, name;
    int64_t kid = 0, flag = 0;
    int members = 0;
    std::optional<int64_t> score;
    int camp = 0;  // gAllianceWarCampType
};
/// Fills a copy of the layout "legionSide".
void showLegionSide(engine::Node& side, const LegionShown& legion, bool isOwn);
