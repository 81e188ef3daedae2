#pragma once
#include "base/records/trade.h"

/// The order of an auction board's rows: by group, then by age. What he sees keeps its place until he comes back, so that no bid moves a
/// row away from under his thumb.
class ListingOrder {
public:
    template <class GroupOf>
    void sort(std::vector<Listing>& listings, GroupOf groupOf) {
        const auto place = [this](const Listing& each) { return std::ranges::find(shown_, each.shopID) - shown_.begin(); };
        std::ranges::sort(listings, {}, [&](const Listing& each) { return std::tuple(place(each), groupOf(each), each.shopID); });
        shown_.clear();
        for (const Listing& each : listings) shown_.push_back(each.shopID);
    }
    void forget() { shown_.clear(); }

private:
    std::vector<int64_t> shown_;
};
