/*
 * Feeds a list from one vector of goods, with the list asking back for the number, size and
 * content of its shelves.
 */
#include "screens/items/shops/shopShelves.h"

#include "screens/items/shops/shopFloor.h"
#include "ui/widgets/lists/listRows.h"

ShopShelves::ShopShelves(engine::VirtualList& list, float shelfHeight, float below) : list_(list) {
    list_.setPadding(0, below);
    // The callbacks hold this, so the object must stay where it is while the list uses them. Five
    // goods make (5 + 1) / 2 = 3 shelves, the last with one good.
    list_.setSource({
        .count = [this] { return int(goods_.size() + 1) / 2; },
        .measure =
            [shelfHeight](int) {
                return engine::Size{640, shelfHeight};
            },
        .make = makeCell<shopFloor>,
        .fill =
            [this](engine::Node& shelf, int index) {
                const auto first = goods_.begin() + 2 * index;
                shelf.attached<shopFloor>()->initData({first, std::min(first + 2, goods_.end())}, list_);
            },
    });
}

void ShopShelves::hang(float top, float height) {
    list_.setSize({list_.size().w, height});
    // The position is the list's lower edge: top 900 and height 700 put it at 200.
    list_.setPosition({list_.position().x, top - height});
}

void ShopShelves::show(std::vector<ShopGood> goods) {
    goods_ = std::move(goods);
    list_.refresh(engine::ScrollView::Hold::Offset);
}

bool ShopShelves::jumpTo(ItemId itemId) {
    const auto found = std::ranges::find(goods_, itemId, &ShopGood::itemId);
    if (found == goods_.end()) return false;
    list_.content().stopActions();  // it may still be sliding to the top
    // The sixth good, at 5, stands on shelf 5 / 2 = 2.
    list_.showItem(int(found - goods_.begin()) / 2);
    return true;
}
