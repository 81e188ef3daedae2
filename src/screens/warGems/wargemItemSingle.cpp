#include "app/game/buildView/wargemView/wargemItemSingle.h"

#include "app/common/helpers/press.h"
#include "app/common/nodes/animations.h"
#include "app/game/bagView/itemFacts.h"
#include "app/game/commonUIWidget/commonItems.h"
#include "app/game/viewClass.h"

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
    if (cell.tag && merge_.children().empty()) merge_.add(VeskDCreatAnimation("aniArrowUp"));
    if (cell.itemData) item_.initData({cell.itemData->id, cell.itemData->count});
}

void wargemItemSingle::addItemUseEffect() { playUseEffect(effect_, btnItem); }
