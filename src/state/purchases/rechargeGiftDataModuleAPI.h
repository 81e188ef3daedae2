#pragma once
#include "state/ctrl.h"

/// Gifts that a new player may buy in his first seven days. The realm offers none until the cheat `sevenDays` does.
struct SevenDaysGifts {
    static constexpr std::string_view name = "sevenDaysGifts";
    std::vector<int64_t> offered;
    KEPT(offered)
};

class rechargeGiftDataModuleAPI : public Ctrl {
public:
    bool isSevenDaysOpen() const { return !getGiftListOf7d().empty(); }
    const std::vector<int64_t>& getGiftListOf7d() const { return player<SevenDaysGifts>().offered; }  // their rids
    bool get7DGiftCanBuy(int64_t rid) const { return std::ranges::count(getGiftListOf7d(), rid) > 0; }
    bool get7DGiftAlreadyBuy(int64_t) const { return false; }  // one that is bought isn't offered any more
};
