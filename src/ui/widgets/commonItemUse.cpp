/*
 * Shows on a button what a use costs: one owned item, or else an amount of gold. initData judges
 * by the bag at the moment of the call, so a change in the bag needs another call.
 */
#include "ui/widgets/commonItemUse.h"

#include "base/text/format.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackCtrl.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonItemUse)

commonItemUse::commonItemUse(engine::Body body) : baseView(furnished(std::move(body), "commonItemUse")) {}

engine::Button& commonItemUse::findButton() {
    // The root of the layout may itself be the button; otherwise a child is looked up.
    auto* self = dynamic_cast<engine::Button*>(&node());
    return self ? *self : child<engine::Button>("Button_use");
}

bool commonItemUse::initData(ItemId itemID, int64_t gold) {
    const bool owned = VeskDGetCtrl<backpackCtrl>().getItemCount(itemID) > 0;
    icon_.setFrame(owned ? itemDesRead::getIcon(itemID) : "icon_small_gold.png");
    amount_.setText(formatnumberthousands(owned ? 1 : gold));
    // Centred last, once the icon and the amount are the new ones.
    VeskDToCenter(row_, 8, VeskDFIsRA());
    return owned;
}
