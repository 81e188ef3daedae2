#pragma once
#include "base/records/items.h"
#include "ui/baseView.h"

class commonItemTips;
class shopSingleView;
namespace engine {
class ScrollView;
}

/// A shelf with two goods, and what one of them is while it is held.
class shopFloor : public baseView {
public:
    explicit shopFloor(engine::Body body = "shopFloor");
    /// One or two goods; the first stands where reading starts.
    void initData(const std::vector<ShopGood>& goods, engine::ScrollView& list);
    void openItemInfo(const shopSingleView& held);
    void closeItemInfo();

private:
    shopSingleView &first_, &second_;
    engine::Ref<commonItemTips> tips_;
};
