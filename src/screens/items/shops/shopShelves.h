#pragma once
#include <vector>

#include "base/records/items.h"
#include "engine/list/virtualList.h"

/// The goods of a shop in a list, two on each shelf.
class ShopShelves {
public:
    ShopShelves(engine::VirtualList& list, float shelfHeight, float below = 0);
    /// Sized by the screen: from `top`, in the list's parent, down.
    void hang(float top, float height);
    void show(std::vector<ShopGood> goods);
    bool jumpTo(ItemId itemId);  // its shelf to the top
    engine::VirtualList& list() const { return list_; }

private:
    engine::VirtualList& list_;
    std::vector<ShopGood> goods_;
};
