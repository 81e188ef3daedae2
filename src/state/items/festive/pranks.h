#pragma once
#include "base/records/items.h"
#include "engine/store/columns.h"
#include "engine/store/table.h"
#include "state/realm/realm.h"

// Pranks that players play on each other. Whoever is away sees them when he is back.

/// What an item needs to play one: res/tables/pranks.csv.
struct PrankItem {
    ItemId id = 0;
    int castle = 0;    // the lowest level of those on whom it may be played; 0: any
    bool own = false;  // also on oneself
    int most = 0;      // players at once; 0: as many as there are items
    COLUMNS(id, castle, own, most)
};
/// Null for any other item.
const PrankItem* findPrankItem(ItemId id);

/// Others don't notice: only players look at a screen.
void playPrank(Realm& realm, Uid from, Uid on);
