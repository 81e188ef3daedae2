#include "state/city/buildCosts.h"

#include <cmath>

#include "base/constants/buffDef.h"
#include "base/constants/technologyDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/constants/wholeDefineItem.h"
#include "base/prices.h"
#include "state/city/buffCtrl.h"
#include "state/city/buildLogic.h"
#include "state/research/offerCtrls.h"
#include "state/research/technologyCtrl.h"

namespace {
int64_t cheaper(double amount, int perMille) { return int64_t(std::ceil(amount * (1000 - perMille) / 1000 - 1e-6)); }
}  // namespace

Requirement priced(Requirement needs, BuildWork work, const BuildOffers& offers, Edition edition,
                   const std::function<int64_t(ItemId)>& held) {
    const bool construction = work == BuildWork::Build || work == BuildWork::Upgrade;
    const double technology = construction && edition == Edition::Wib ? 0 : offers.technology;
    needs._resToGold = needs._toolToGold = needs._WEToGold = 0;
    for (auto& cost : needs._retCostRes) {
        if (!cost.original) cost.original = cost.rescount;
        cost.rescount = cheaper(double(cheaper(double(cost.original) * (1 - technology), offers.blessing)), offers.resources);
        cost.curcount = held(cost.resid);
        cost.isreach = cost.curcount >= cost.rescount;
        needs._resToGold += serviceFunctions::resConvertToGold(cost.resid, cost.rescount - cost.curcount);
    }
    const auto tools = [&](std::vector<Requirement::Tool>& costs, int64_t& gold) {
        for (auto& cost : costs) {
            if (!cost.original) cost.original = cost.toolcount;
            const int offer = cost.toolid == gBadgeItemID::AMBER_ID ? offers.amber : cost.toolid == starStoneID ? offers.starStone : 0;
            cost.toolcount = cheaper(double(cost.original), offer);
            cost.curcount = held(cost.toolid);
            cost.isreach = cost.curcount >= cost.toolcount;
            gold += serviceFunctions::itemConvertToGold(cost.toolid, cost.toolcount - cost.curcount);
        }
    };
    tools(needs._retCostTools, needs._toolToGold);
    tools(needs._retCostItems, needs._toolToGold);
    tools(needs._retCostWEs, needs._WEToGold);
    const int64_t forTime = needs._costtime > offers.freeTime ? serviceFunctions::timeConvertToGold(double(needs._costtime)) : 0;
    needs._immediatelyGold = forTime + needs._resToGold + needs._toolToGold + needs._WEToGold;
    return needs;
}

BuildOffers offersFor(BuildWork work, bool isStatue) {
    const auto reduction = [](int64_t effect, std::optional<int> source = {}) {
        return int(VeskDGetCtrl<buffCtrl>().getBuffEffect(effect, source).value_or(0));
    };
    const int resources = gBuffEffect::UPGRADE_CASTLE_COST_RES_REDUCE_FOR_POW;
    const auto plainReduction = [&] {  // the decree's share of it is for stars alone
        return reduction(resources) - reduction(resources, gBuffSource::RADIANT_DECREE_RES_REDUCE) -
               reduction(resources, gBuffSource::RADIANT_DECREE_RES_REDUCE_STATUE);
    };
    const auto& blessing = VeskDGetCtrl<luckyBlessCtrl>();
    BuildOffers offers{.freeTime = buildLogic::getFreeSpeedUpTime()};
    offers.technology =
        VeskDGetCtrl<technologyCtrl>().getTechnologyPower(gTechnologyType::RADIANCE_WAR_RADIANCE_STRENGTHEN_COST_REDUCE).value_or(0);
    if (work == BuildWork::Upgrade) {
        offers.blessing = blessing.discountFor(gLuckyBlessActivityEffectType::BUILD_UPGRADE);
        if (offers.blessing || VeskDGetCtrl<wiseTutorCtrl>().isBuffEffect() || VeskDGetCtrl<artisanHouseCtrl>().isBuffEffect())
            offers.resources = plainReduction();
    } else if (work == BuildWork::Star) {
        offers.blessing = blessing.discountFor(gLuckyBlessActivityEffectType::BUILD_STRENGTH);
        if (offers.blessing) offers.resources = plainReduction();
        const auto& decree = VeskDGetCtrl<radiantDecreeCtrl>();
        if (!decree.isBuffEffect()) return offers;
        const auto byDecree = [&](int kind) {
            return reduction(decree.getEffectSouce(kind, isStatue).effect, decree.getEffectSouce(kind, isStatue).source);
        };
        offers.resources = std::max(plainReduction(), byDecree(1));
        offers.amber = byDecree(3);
        offers.starStone = byDecree(4);
    }
    return offers;
}
