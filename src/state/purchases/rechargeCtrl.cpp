#include "state/purchases/rechargeCtrl.h"

#include "base/constants/gameIDDef.h"
#include "base/constants/rechargeDef.h"
#include "state/items/possessions.h"
#include "state/purchases/rechargeExtraltCtrl.h"
#include "state/purchases/rechargeTables.h"
#include "state/realm/existing.h"

static const OfferGoods gold(gBuyType::RECHARGE, [](Realm& realm, int64_t rid) {
    gain(realm, realm.uid(), {{gIDDef::GOLD, existing(offerOf(rid)).gold}});
});
