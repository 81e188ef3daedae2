#include "state/purchases/rechargeRead.h"

#include "base/constants/rechargeDef.h"
#include "base/lists.h"
#include "engine/store/table.h"
#include "state/purchases/luckyGiftCtrl.h"
#include "state/purchases/rechargeActivityCtrl.h"

std::optional<rechargeRead::PageView> rechargeRead::getPageViewData(int64_t rid) {
    const Realm& realm = Realm::seen();
    if (std::ranges::count(realm.player<LuckyGifts>().waiting, rid, &LuckyGift::luckyGiftID))
        return PageView{gRechargeActiveModelType::LUCKYGIFT};
    const auto& adverts = realm.player<Adverts>().all;
    const auto* advert = findIn(adverts, rid, &Advert::rid);
    return advert ? std::optional(PageView{advert->model}) : std::nullopt;
}

static const engine::Table<rechargeRead::PromoIcon> promoIcons("promoIcons");
const rechargeRead::PromoIcon* rechargeRead::getPromoIcon(int64_t id) { return promoIcons.find(id); }
