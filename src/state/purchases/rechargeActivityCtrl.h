#pragma once
#include "app/records/purchases.h"
#include "engine/store/kept.h"
#include "state/numberMap.h"
#include "state/purchases/rechargeCtrl.h"

/// Cards that a player has bought for a week or a month, by offer, and when they end.
struct MonthCards {
    static constexpr std::string_view name = "monthCards";
    NumberMap ends;
    KEPT(ends)
};

/// Offers for money that come and go. None is advertised.
class rechargeActivityCtrl : public rechargeCtrl {
public:
    bool hasMonthActivity() const { return false; }
    bool checkHasbuyNewWeekcard() const;                    // such a card still holds
    std::map<int64_t, Offer> getMonthActivityList() const;  // the monthly cards, bought or not
    /// Goods that are always on sale. `extraData`: how often one may still be bought.
    std::map<int64_t, Offer> getHotActivityList() const;
    int64_t getRechargeLeftTime(int64_t rid) const;  // s that such a card still holds
    /// Tells the realm in which money the player's store counts.
    void sendSelfMonetyType(const std::string& currency);
};
