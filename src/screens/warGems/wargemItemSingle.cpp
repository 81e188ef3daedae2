/*
 * Fills one cell of the gem bag and passes its taps to the owner, along with the cell itself.
 * initData can be called again with other contents.
 */
#include "screens/warGems/wargemItemSingle.h"

#include "screens/items/itemFacts.h"
#include "ui/nodes/animations.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"

REGISTER_VIEW(wargemItemSingle)

wargemItemSingle::wargemItemSingle(engine::Body body)
    : baseView(furnished(std::move(body), "wargemItemSingle")), item_(widget<commonItems>("CCS_commonItems_item")) {
    onPress(btnItem, [this] {
        if (tapped_) tapped_(*this);
    });
}

void wargemItemSingle::initData(const Cell& cell) {
    item_.node().setVisible(cell.itemData.has_value());
    new_.setVisible(cell.isNew);
    merge_.setVisible(cell.tag);
    // The arrow is made at the first mergeable gem and then kept; later calls just show or hide
    // its parent.
    if (cell.tag && merge_.children().empty()) merge_.add(VeskDCreatAnimation("aniArrowUp"));
    // An empty cell keeps its old picture, but the item's node was hidden above.
    if (cell.itemData) item_.initData({cell.itemData->id, cell.itemData->count});
}

void wargemItemSingle::addItemUseEffect() { playUseEffect(effect_, btnItem); }
