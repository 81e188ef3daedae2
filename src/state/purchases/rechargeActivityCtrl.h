#pragma once
#include "base/records/purchases.h"
#include "engine/store/kept.h"
#include "state/numberMap.h"
#include "state/purchases/rechargeCtrl.h"

/// Cards that a player has bought for a week or a month, by offer, and when they end.
struct MonthCards {
    static constexpr std::string_view name = "monthCards";
    NumberMap ends;
    KEPT(ends)
};

/// Where an offer is advertised at present. The realm advertises none until the cheat `advertise` does.
struct Advert {
    enum Page { Offers = 1, Week, Month, Taken };  // Taken: a card whose gold of the day waits

    int64_t rid = 0;
    int page = Offers;
    int model = 0;  // gRechargeActiveModelType
    bool recommend = false, isdayget = false;
    KEPT(rid, page, model, recommend, isdayget)
};
struct Adverts {
    static constexpr std::string_view name = "adverts";
    std::vector<Advert> all;
    KEPT(all)
};

/// Offers for money that come and go.
class rechargeActivityCtrl : public rechargeCtrl {
public:
    // What is advertised, by offer.
    std::map<int64_t, Offer> getNormalAndAllianceRechargeActivityList() const { return advertised(Advert::Offers); }
    std::map<int64_t, Offer> getWeekActivityList() const { return advertised(Advert::Week); }
    std::map<int64_t, Offer> getMonthActivityList() const { return advertised(Advert::Month); }
    std::map<int64_t, Offer> getTakeActivityList() const { return advertised(Advert::Taken); }
    bool hasMonthActivity() const { return !getMonthActivityList().empty(); }
    bool isAdvertised(int64_t rid) const;

    bool checkHasbuyNewWeekcard() const;  // such a card still holds
    bool checkCanbuyNewWeekcard() const;  // one is advertised, and none holds
    /// Goods that are always on sale. `extraData`: how often one may still be bought.
    std::map<int64_t, Offer> getHotActivityList() const;
    int64_t getRechargeLeftTime(int64_t rid) const;  // s that such a card still holds
    /// Tells the realm in which money the player's store counts.
    void sendSelfMonetyType(const std::string& currency);

private:
    std::map<int64_t, Offer> advertised(Advert::Page page) const;
};
