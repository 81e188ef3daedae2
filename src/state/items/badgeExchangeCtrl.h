#pragma once
#include "base/records/itemStack.h"
#include "state/ctrl.h"

/// Gold stands in for missing war badges, so many of each kind a day. A kind is a gBadgeExchangeType.
class badgeExchangeCtrl : public Ctrl {
public:
    int getOpenLv() const;  // of the castle
    int64_t getMostLimit(int kind) const;
    int64_t getLeftCanBuyNum(int kind) const;
    int64_t getCostGoldByCount(int64_t count, ItemId badge) const;
};

/// Whether gold may still stand in for so many today; never for what is no war badge.
bool canExchangeBadges(const Realm& realm, Uid lord, ItemStack missing);
/// Counts them against the day's limit; the gold is the caller's to take. MESSAGE_SERVER_BADGE_EXCHANGE_BACK.
void exchangeBadges(Realm& realm, Uid lord, ItemStack missing);
