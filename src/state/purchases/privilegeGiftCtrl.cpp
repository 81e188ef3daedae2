#include "state/purchases/privilegeGiftCtrl.h"

#include <algorithm>

#include "app/constdef/buildDef.h"
#include "app/constdef/errDef.h"
#include "app/constdef/gameIDDef.h"
#include "state/city/cityCtrl.h"
#include "state/items/possessions.h"
#include "state/purchases/privilegeGiftRead.h"

void LevelGifts::read(const engine::Value& record) {
    for (const engine::Value& rid : record.items()) bought.push_back(rid.whole().value_or(0));
}
engine::Value LevelGifts::write() const { return engine::Value::list({bought.begin(), bought.end()}); }

std::vector<int64_t> privilegeGiftCtrl::forSale(int64_t bid) const {
    const int64_t rid = privilegeGiftRead::latestGift(bid, VeskDGetCtrl<cityCtrl>().getBuildMaxLv(bid).lv);
    return rid && !getBoughtNums(rid) ? std::vector{rid} : std::vector<int64_t>{};
}
std::vector<int64_t> privilegeGiftCtrl::getCurCanBuyRechargeID() const { return forSale(BUILDID::CASTLE); }
std::vector<int64_t> privilegeGiftCtrl::getCurWallGiftRechargeID() const { return forSale(BUILDID::WALLS); }
int64_t privilegeGiftCtrl::getBoughtNums(int64_t rid) const { return std::ranges::count(player<LevelGifts>().bought, rid); }

void privilegeGiftCtrl::sendBuyMsg(int64_t rid) {
    request("sendBuyMsg", {rid}, [=](Realm& realm) -> ErrCode {
        const Gift* gift = privilegeGiftRead::getRechargeGiftByID(rid);
        LevelGifts& gifts = realm.player<LevelGifts>();
        if (!gift || std::ranges::count(gifts.bought, rid)) return gErrDef::ERR_ITEM_INVALID;
        gifts.bought.push_back(rid);
        std::vector<ItemStack> goods{{gIDDef::GOLD, gift->gold}};
        for (const Reward& reward : gift->rewards) goods.push_back({reward.id, reward.count});
        gain(realm, goods);
        realm.post(MESSAGE_MAINCITY_CASTLE_GIFT_MSG{true});
        return gErrDef::Err_None;
    });
}
