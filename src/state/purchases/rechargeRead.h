#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/store/columns.h"

/// How an offer's page looks.
namespace rechargeRead {
struct PageView {
    int activeModelType = 0;  // gRechargeActiveModelType
};
/// None for what no page shows: packs of gold, and what isn't sold at all.
std::optional<PageView> getPageViewData(int64_t rid);

/// A picture that praises an offer in place of its percentage: res/tables/promoIcons.csv.
struct PromoIcon {
    int64_t id = 0;
    std::string icon;
    COLUMNS(id, icon)
};
const PromoIcon* getPromoIcon(int64_t id);  // null for an unknown one
}  // namespace rechargeRead
