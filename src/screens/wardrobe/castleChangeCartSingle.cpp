/*
 * Fills one row of the cart and tells its owner, through the handler, what the row adds to the
 * total. The box reports the price or 0, and the delete button reports nothing at all before it
 * asks for the removal.
 */
#include "screens/wardrobe/castleChangeCartSingle.h"

#include "base/constants/dressDef.h"
#include "base/text/format.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/shopCtrl.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressltCtrl.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(castleChangeCartSingle)

castleChangeCartSingle::castleChangeCartSingle(engine::Body body) : baseView(std::move(body)) {
    check_.onChange([this](bool ticked) {
        if (handle_) handle_(data_.shopItemID, ticked ? data_.gold : 0);
    });
    onPress(child<engine::Button>("Button_delete"), [this] {
        if (handle_) handle_(data_.shopItemID, std::nullopt);
        VeskDGetCtrl<shopCtrl>().removeFromShoppingCart(data_.shopItemID);
    });
}

void castleChangeCartSingle::open(const engine::Value&) { initData({.shopItemID = 9002101, .gold = 2500, .dressID = 9002101}, true); }

void castleChangeCartSingle::initData(const CartEntry& data, bool isCheck) {
    // Stored before the box is set, so that a change reported by setChecked would already speak of
    // the new entry.
    data_ = data;
    const bool isPlate = dressltCtrl::getDressType(data.dressID) == gDressType::CASTLE_NAMEPLATE;  // wide: it keeps its size
    icon_.setNatural(isPlate);
    icon_.setFrame(castleSkinRead::getIcon(data.dressID));
    // Other dresses are brought to 120 by 120, which the scale of 0.8 below shows as 96 by 96.
    if (!isPlate) icon_.setSize({120, 120});
    icon_.setScale(isPlate ? 0.65f : 0.8f);
    check_.setChecked(isCheck);
    name_.setText(itemDesRead::getName(backpackltCtrl::getDressItemID(data.dressID)));
    gold_.setText(formatnumberthousands(data.gold));
}
