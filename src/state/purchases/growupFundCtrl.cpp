#include "state/purchases/growupFundCtrl.h"

#include "state/city/cityCtrl.h"

using engine::Value;

void GrowthFund::read(const Value& record) {
    isBought = record.value("bought", isBought);
    for (const Value& level : record["received"].items()) received.insert(int(level.whole().value_or(0)));
}
Value GrowthFund::write() const { return {{"bought", isBought}, {"received", Value::list({received.begin(), received.end()})}}; }

static constexpr int payments[] = {5, 10, 15, 20, 25, 30};

bool growupFundCtrl::getAllReceive() const { return player<GrowthFund>().received.size() == std::size(payments); }
growupFundCtrl::Waiting growupFundCtrl::getReceiveStatusAndNum() const {
    const GrowthFund& fund = player<GrowthFund>();
    const int castle = VeskDGetCtrl<cityCtrl>().getCastleLevel();
    const auto waits = [&](int level) { return fund.isBought && level <= castle && !fund.received.contains(level); };
    const int count = int(std::ranges::count_if(payments, waits));
    return {count > 0, count};
}
