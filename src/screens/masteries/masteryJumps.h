#pragma once
#include <cstdint>
#include <optional>

// The ways between the city and the screens of a mastery.
namespace mainCityFunctions {
/// Without `iid` the highest building of the kind. `needBack`: the list returns when the detail is closed.
void masteryJumpToDetailView(int64_t bid, std::optional<int64_t> iid, bool needBack);
void masteryJumpToBuildUpgrade(int64_t bid, int64_t iid);
/// For a building that doesn't stand yet: points at a site for it.
void masteryJumpToSite(int64_t bid);
}  // namespace mainCityFunctions

/// The help centre's section on masteries.
void showMasteryHelp();
