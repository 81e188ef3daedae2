#pragma once
#include "base/records/ids.h"
#include "state/realm/realm.h"

// Points of the league and its shop. Points earned and purchases count for a month.

ItemId leaguePointsOf(int seasonType);                                     // the currency
int64_t leaguePointsEarned(const Realm& realm, Uid lord, int seasonType);  // this month
int64_t leaguePointsLimit(const Realm& realm, Uid lord, int seasonType);   // the most that a month brings, by his castle
/// As far as the month's limit allows; gives what he got.
int64_t earnLeaguePoints(Realm& realm, Uid lord, int seasonType, int64_t points);
int boughtInLeagueShop(const Realm& realm, Uid lord, int64_t shopId);
ErrCode buyInLeagueShop(Realm& realm, Uid lord, int64_t shopId, int count);
int64_t leagueShopRenewal(const Realm& realm);  // when it begins anew
