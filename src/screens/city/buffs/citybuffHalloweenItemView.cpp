/*
 * Shows the boost that one item gives, together with that item; open takes it from the record, or
 * the first of eventBuffItems when none is named.
 */
#include "screens/city/buffs/citybuffHalloweenItemView.h"

#include "engine/object/value.h"
#include "state/city/buffCtrl.h"
#include "state/descriptions/publicRead.h"
#include "ui/viewClass.h"

REGISTER_VIEW(citybuffHalloweenItemView)

void citybuffHalloweenItemView::open(const engine::Value& record) {
    const ItemId item = record.value("itemID", eventBuffItems[0]);
    initData({.bid = buffltCtrl::getEffectOfItem(item), .buffname = publicRead::getName(item), .itemID = item});
}

void citybuffHalloweenItemView::update() {
    const auto running = VeskDGetCtrl<buffCtrl>().queryHalloweenBuff(tableBuff_.bid);
    showBoost(running, {tableBuff_.itemID});
    // A running boost keeps the panel open even when no item is left to show; it closes only when
    // both are gone.
    if (!running && items_.getSingleToShow().empty()) closePanel();
}
