/*
 * Fills the block of one reward tier, which grows with its number of items, and supplies the tiers
 * in the order in which they are to be shown.
 */
#include "screens/league/prizes/PyramidBattlePriceSingle.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/league/prizes/leaguePrizeItems.h"

using allianceWarltCtrl::RewardTier;

std::vector<RewardTier> PyramidBattlePriceSingle::tiersOf(int kind, int seasonType) {
    auto tiers = allianceWarltCtrl::getAlliancewarPersonalReward(kind, seasonType);
    // Sorted by the upper bound of the points; tiers with equal bounds keep the order they came
    // in.
    std::ranges::stable_sort(tiers, std::greater{}, [](const RewardTier& tier) { return tier.point[1]; });
    return tiers;
}

void PyramidBattlePriceSingle::initData(const RewardTier& tier, leaguePrizeTip* tip) {
    // Three items give 86 * 3 + 75 = 333. The items below take the same step of 86: the first lies
    // at y -50, the third at -222.
    const float height = heightOf(tier);
    node().setSize({node().size().w, height});
    ground_.setSize({ground_.size().w, height});
    hanging_.setPosition({hanging_.position().x, height});
    const std::string min = formatnumberthousands(tier.point[0]), max = formatnumberthousands(tier.point[1]);
    child<engine::Text>("Text_title")
        .setText(tier.point[1] == RewardTier::endless ? i18n("common_text_3411", {{"min", min}})
                                                      : i18n("common_text_3410", {{"min", min}, {"max", max}}));
    showPrizeItems(item_, tier.reward,
                   {.place = [x = item_.position().x](int index) { return engine::Vec2(x, -50 - 86 * float(index)); }, .tip = tip});
}
