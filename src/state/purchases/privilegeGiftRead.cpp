/*
 * Looks up the gifts of building levels in a table, by their id or by building and level. The
 * searches by building go through all rows and give 0 when nothing fits.
 */
#include "state/purchases/privilegeGiftRead.h"

#include "engine/store/table.h"

namespace {
struct GiftRow : Gift {
    int64_t rid = 0, bid = 0;
    int lv = 0;
    void read(const engine::Cells& cells) {
        int64_t limit = 0;
        int promo = 0;  // one of promoIcons
        cells(NAMED(rid, bid, lv, gold, price, rewards, limit, promo));
        cells("resources", totalResource), cells("speed", totalSpeed), cells("before", originalPrice);
        // Left unset without a limit, which getLeftNums takes as one purchase.
        if (limit) extraData = limit;
        // Without a promo the discount is in percent: a price of 5 instead of 20 gives 75.
        discount = promo ? Discount{2, double(promo)} : Discount{1, 100 * (1 - price / originalPrice)};
    }
};
const engine::Table<GiftRow> table("levelGifts");
}  // namespace

const Gift* privilegeGiftRead::getRechargeGiftByID(int64_t rid) { return table.find(rid); }

int64_t privilegeGiftRead::giftFor(int64_t bid, int lv) {
    for (const GiftRow& row : table.rows())
        if (row.bid == bid && row.lv == lv) return row.rid;
    return 0;
}

bool privilegeGiftRead::isFor(int64_t rid, int64_t bid, int lv) {
    const GiftRow* gift = table.find(rid);
    return gift && gift->bid == bid && gift->lv <= lv;
}

// Needs no order of rows; of two gifts for the same level the first stays.
int64_t privilegeGiftRead::latestGift(int64_t bid, int lv) {
    const GiftRow* latest = nullptr;
    for (const GiftRow& row : table.rows())
        if (row.bid == bid && row.lv <= lv && (!latest || row.lv > latest->lv)) latest = &row;
    return latest ? latest->rid : 0;
}
