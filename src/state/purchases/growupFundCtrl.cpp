/*
 * Works out from the castle level and the levels already paid which payments of the fund are due.
 */
#include "state/purchases/growupFundCtrl.h"

#include "state/city/cityCtrl.h"

static constexpr int payingLevels[] = {5, 10, 15, 20, 25, 30};

// Compares sizes only, so `received` must hold nothing but paying levels.
bool growupFundCtrl::getAllReceive() const { return player<GrowthFund>().received.size() == std::size(payingLevels); }
growupFundCtrl::Waiting growupFundCtrl::getReceiveStatusAndNum() const {
    const GrowthFund& fund = player<GrowthFund>();
    const int castle = VeskDGetCtrl<cityCtrl>().getCastleLevel();
    // With the fund bought, castle level 17 and 5 received, levels 10 and 15 wait: the count is 2.
    const auto waits = [&](int level) { return fund.isBought && level <= castle && !fund.received.contains(level); };
    const int count = int(std::ranges::count_if(payingLevels, waits));
    return {count > 0, count};
}
