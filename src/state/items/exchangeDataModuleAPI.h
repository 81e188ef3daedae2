#pragma once
#include <optional>
#include <vector>

#include "base/records/itemStack.h"
#include "state/ctrl.h"

namespace engine {
class Cells;
}

/// Things that a token of a feast is traded for: res/tables/exchanges.csv.
struct Exchange {
    int64_t exchangeID = 0;
    int64_t index = 0;             // under which those that were made are counted
    std::optional<int64_t> limit;  // so many a week
    std::vector<ItemStack> useItem, result;
    void read(const engine::Cells& cells);
};

class exchangeDataModuleAPI : public Ctrl {
public:
    std::vector<Exchange> getExchangeList(ItemId token) const;
    /// MESSAGE_ITEM_EXCHANGE_REFRESH, also when it is refused.
    void exchange(int64_t exchangeID, int64_t count);
};
