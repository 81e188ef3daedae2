#include "state/items/storesCtrl.h"

#include "app/constdef/buildDef.h"
#include "app/records/serverTime.h"
#include "app/records/trade.h"
#include "state/city/city.h"

static constexpr int64_t period = 8 * 3600;

bool storesCtrl::isStoreOpen() const { return player<City>().levelOf(BUILDID::TRAVEL_MERCHANT) > 0; }
int64_t storesCtrl::getRefreshRemainTime() const { return period - serverTime() % period; }

static const RealmRule renew([](Realm& realm, int64_t now) {
    if (now % period == 0 && realm.player<City>().levelOf(BUILDID::TRAVEL_MERCHANT) > 0) realm.post(MESSAGE_STORES_ALLREFRESH{});
});
