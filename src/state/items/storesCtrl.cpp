#include "state/items/storesCtrl.h"

#include "app/constdef/buildDef.h"
#include "app/records/serverTime.h"
#include "app/records/trade.h"
#include "state/city/city.h"

static constexpr int64_t period = 8 * 3600;

bool storesCtrl::isStoreOpen() const { return player<City>().levelOf(BUILDID::TRAVEL_MERCHANT) > 0; }
int64_t storesCtrl::getRefreshRemainTime() const { return period - serverTime() % period; }

static int64_t nextVisit(const Realm& realm) { return (realm.present() / period + 1) * period; }

static const Event merchantComes("merchantComes", [](Realm& realm, int64_t) {
    if (VeskDGetCtrl<storesCtrl>().isStoreOpen()) realm.post(MESSAGE_STORES_ALLREFRESH{});
    merchantComes.at(realm, nextVisit(realm));
});
static const AtLogin expectMerchant("merchant", [](Realm& realm) { merchantComes.at(realm, nextVisit(realm)); });
