#pragma once
#include <optional>

#include "base/constants/activityDef.h"
#include "state/activities/activityTimeRead.h"

/// The festivals that have a row in res/tables/activities.csv.
namespace commonEventRead {
struct Info {
    std::string name, des;  // text keys
    std::string icon, image;
};
inline std::optional<Info> getInfoByEID(int64_t id) {
    const activityTimeRead::Row* row = isFestival(id) ? activityTimeRead::find(id) : nullptr;
    return row ? std::optional(Info{row->name, row->des, row->icon, row->bg}) : std::nullopt;
}
}  // namespace commonEventRead
