/*
 * Offers gifts for castle and wall levels and sells them. What is for sale depends on the
 * building's level, the table of gifts and the purchases recorded in LevelGifts. A purchase either
 * becomes an order, whose goods come once its receipt is verified, or is given at once on the
 * desktop; both ways end in the same give function.
 */
#include "state/purchases/privilegeGiftCtrl.h"

#include <algorithm>
#include <ranges>

#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/rechargeDef.h"
#include "engine/phone/phone.h"
#include "state/city/cityCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/purchases/orders.h"
#include "state/purchases/privilegeGiftRead.h"
#include "state/realm/existing.h"

std::vector<int64_t> privilegeGiftCtrl::forSale(int64_t bid) const {
    const int level = VeskDGetCtrl<cityCtrl>().getBuildMaxLv(bid).lv;
    // This is 0 when no level so far has a gift; the filter below drops it, as an unknown gift has
    // none left.
    std::vector<int64_t> gifts{privilegeGiftRead::latestGift(bid, level)};
    if (engine::platform() == engine::Platform::Desktop)
        for (const int64_t rid : player<LevelGifts>().left | std::views::reverse)
            if (privilegeGiftRead::isFor(rid, bid, level)) gifts.push_back(rid);
    std::erase_if(gifts, [this](int64_t rid) { return getLeftNums(rid) <= 0; });
    return gifts;
}
std::vector<int64_t> privilegeGiftCtrl::getCurCanBuyRechargeID() const { return forSale(BUILDID::CASTLE); }
std::vector<int64_t> privilegeGiftCtrl::getCurWallGiftRechargeID() const { return forSale(BUILDID::WALLS); }
// A gift without a limit of its own can be bought once. With a limit of 3 and one purchase, 2 are
// left.
int64_t privilegeGiftCtrl::getLeftNums(int64_t rid) const {
    const Gift* gift = privilegeGiftRead::getRechargeGiftByID(rid);
    return gift ? gift->extraData.value_or(1) - getBoughtNums(rid) : 0;
}
int64_t privilegeGiftCtrl::getBoughtNums(int64_t rid) const { return std::ranges::count(player<LevelGifts>().bought, rid); }

// Each purchase adds its rid to `bought` again, because getBoughtNums counts the repeats.
static void give(Realm& realm, int64_t rid) {
    const Gift& gift = existing(privilegeGiftRead::getRechargeGiftByID(rid));
    realm.player<LevelGifts>().bought.push_back(rid);
    std::vector<ItemStack> goods{{gIDDef::GOLD, gift.gold}};
    for (const Reward& reward : gift.rewards) goods.push_back({reward.id, reward.count});
    gainShown(realm, realm.uid(), goods);
    realm.post(MESSAGE_MAINCITY_CASTLE_GIFT_MSG{true, goods});
}
// Without this entry placeOrder would refuse these gifts, and verifyReceipt would find no way to
// give them.
static const OfferGoods levelGifts(gBuyType::PRIVILEGE_GIFT, give);

void privilegeGiftCtrl::sendBuyMsg(int64_t rid) {
    // The platform is read when the request is made, and the handler uses that captured value.
    request("sendBuyMsg", {rid}, [=, hasStore = engine::platform() != engine::Platform::Desktop](Realm& realm) -> ErrCode {
        // Checked again in the realm, as the rid comes from the caller and needn't be one that
        // forSale listed.
        const auto isEarnedBy = [&](int64_t bid) { return privilegeGiftRead::isFor(rid, bid, buildingLevelOf(realm, realm.uid(), bid)); };
        if (!isEarnedBy(BUILDID::CASTLE) && !isEarnedBy(BUILDID::WALLS)) return gErrDef::Err_PRECOND_NOT_REACH;
        if (VeskDGetCtrl<privilegeGiftCtrl>().getLeftNums(rid) <= 0) return gErrDef::ERR_ITEM_INVALID;
        if (hasStore) return placeOrder(realm, rid);
        give(realm, rid);
        return gErrDef::Err_None;
    });
}
