/*
 * Turns missing resources, items and time into whole amounts of gold, or time into a number of
 * items. Resources and most work get a discount that grows with the amount down to a fixed floor,
 * and fractions are rounded up.
 */
#include "base/prices.h"

#include <algorithm>
#include <cmath>

#include "base/constants/wholeDefineItem.h"

static int weight(ItemId resource) {
    switch (resource) {
        case gIDDef::IRON:
            return 6;
        case gIDDef::MITHRIL:
            return 25;
        case gIDDef::CRYSTAL:
        case gIDDef::METEOR_CRYSTAL:
            return 100;
        default:
            return 1;
    }
}

namespace serviceFunctions {

// Buttons show these amounts and the realm takes them: the order of the steps is part of the price.

int64_t resConvertToGold(ItemId resource, int64_t count) {
    if (count <= 0) return 0;
    // The discount goes by the count alone, before the weight. 1000 IRON: 4 * 0.998 * 6 + 1 is
    // about 24.96, so 25.
    const double amount = static_cast<double>(count), discount = std::max(1 - amount / (amount + 610000), 0.55);
    return static_cast<int64_t>(std::ceil(amount / 250 * discount * weight(resource) + 1));
}

int64_t itemConvertToGold(ItemId item, int64_t count) {
    const int64_t price = item == gBadgeItemID::COMMON_BADGE_ID ? 30 : item == gBadgeItemID::ADVANCED_BADGE_ID ? 90 : 0;
    return std::max<int64_t>(0, count) * price;
}

int64_t timeConvertToGold(double seconds, GoldWork work) {
    if (seconds <= 0) return 0;
    if (work == GoldWork::MaterialFactory) return refineryTimeCovertToGold(seconds);
    const double discount = std::max(1 - seconds / (seconds + 1750000), 0.67);
    // Short work would fall below zero by the 13 taken off, hence the least price of 1.
    double gold = std::max(std::ceil(seconds / 22 * discount - (work == GoldWork::Army ? 0 : 13)), 1.0);
    if (work == GoldWork::AllianceTech) gold = std::ceil(gold * 0.25);
    // The cap follows the quarter for AllianceTech: 7200 s give 313, then 79, under the cap of
    // 300. Capping first would give 75.
    if (work != GoldWork::Army) gold = std::min(gold, std::ceil(seconds / 3600 * 150));
    return static_cast<int64_t>(gold);
}

int64_t refineryTimeCovertToGold(double seconds) {
    const auto minutes = static_cast<int64_t>(std::ceil(seconds / 60));
    // Adding 1 rounds the half up: 150 s are 3 minutes and cost 2.
    return (minutes + 1) / 2;
}

int64_t timeConvertToRadianceQuarry(double seconds, double secondsOfOne) {
    return seconds <= 0 ? 0 : static_cast<int64_t>(std::ceil(seconds / secondsOfOne));
}

}  // namespace serviceFunctions
