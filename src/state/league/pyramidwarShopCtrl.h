#pragma once
#include "base/records/league.h"
#include "state/ctrl.h"

/// The shop for the league's points. MESSAGE_PYRAMID_SHOP_COMMON_REFRESH when anything in it changes.
class pyramidwarShopCtrl : public Ctrl {
public:
    /// Offers that he can afford and wants to hear of.
    struct Waiting {
        bool isRed = false;
        int total = 0, regular = 0, peak = 0;
    };
    Waiting getReceiveStatusAndNum(int64_t activity = 0) const;  // gActivityCenterUIEnum
    int64_t getRemainTime() const;                               // s until points and purchases begin anew
    int64_t getRegularScore() const;
    int64_t getPeakScore() const;
    /// Points of a season's kind that he got this month, and the most that he can get.
    struct Earned {
        int64_t got = 0, most = 0;
    };
    Earned getEarnedThisMonth(int seasonType) const;
    int getExchangedTimes(int seasonType, int64_t shopId) const;
    bool getNoticeByShopId(int64_t shopId) const;

    /// MESSAGE_PYRAMID_SHOP_EXCHANGE_REFRESH.
    void reqShopBuy(int64_t shopId, int count);
    /// MESSAGE_PYRAMID_SHOP_NOTICE_REFRESH.
    void reqSetNotice(int64_t shopId, bool on);
};
