#pragma once
#include <cstdint>
#include <optional>

/// How an offer's page looks.
namespace rechargeRead {
struct PageView {
    int activeModelType = 0;  // gRechargeActiveModelType
};
/// None for what no page shows: packs of gold, and what isn't sold at all.
std::optional<PageView> getPageViewData(int64_t rid);
}  // namespace rechargeRead
