#include "app/game/commonUIWidget/commonItemUse.h"

#include "app/common/nodes/arrange.h"
#include "app/common/nodes/mirroring.h"
#include "app/game/viewClass.h"
#include "app/text/format.h"
#include "state/items/backpackCtrl.h"
#include "state/texts/itemDesRead.h"

REGISTER_VIEW(commonItemUse)

commonItemUse::commonItemUse(engine::Body body) : baseView(furnished(std::move(body), "commonItemUse")) {}

engine::Button& commonItemUse::findButton() {
    auto* self = dynamic_cast<engine::Button*>(&node());
    return self ? *self : child<engine::Button>("Button_use");
}

bool commonItemUse::initData(ItemId itemID, int64_t gold) {
    const bool owned = VeskDGetCtrl<backpackCtrl>().getItemCount(itemID) > 0;
    icon_.setFrame(owned ? itemDesRead::getIcon(itemID) : "icon_small_gold.png");
    amount_.setText(formatnumberthousands(owned ? 1 : gold));
    VeskDToCenter(row_, 8, VeskDFIsRA());
    return owned;
}
