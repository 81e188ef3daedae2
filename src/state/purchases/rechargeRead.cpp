#include "state/purchases/rechargeRead.h"

#include "app/constdef/rechargeDef.h"
#include "engine/store/table.h"
#include "state/purchases/luckyGiftCtrl.h"
#include "state/purchases/rechargeActivityCtrl.h"

std::optional<rechargeRead::PageView> rechargeRead::getPageViewData(int64_t rid) {
    const Realm& realm = Realm::seen();
    if (std::ranges::count(realm.player<LuckyGifts>().waiting, rid, &LuckyGift::luckyGiftID))
        return PageView{gRechargeActiveModelType::LUCKYGIFT};
    const auto& adverts = realm.player<Adverts>().all;
    const auto advert = std::ranges::find(adverts, rid, &Advert::rid);
    return advert == adverts.end() ? std::nullopt : std::optional(PageView{advert->model});
}

static const engine::Table<rechargeRead::PromoIcon> promoIcons("promoIcons");
void rechargeRead::PromoIcon::read(const engine::Cells& cells) { cells("id", id), cells("icon", icon); }
const rechargeRead::PromoIcon* rechargeRead::getPromoIcon(int64_t id) { return promoIcons.find(id); }
