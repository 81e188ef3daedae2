#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "base/records/itemStack.h"

namespace engine {
class Cells;
}

/// What the tables say of the league's prizes and of its shop.
namespace allianceWarltCtrl {
/// Points from and to, or the first and last place. Without an end it goes to `endless`.
struct RewardTier {
    static constexpr int64_t endless = 999999999;
    std::array<int64_t, 2> point{};
    std::vector<ItemStack> reward;
};
/// `kind`: gPersonalRewardType. The highest first.
std::vector<RewardTier> getAlliancewarPersonalReward(int kind, int seasonType);
std::vector<RewardTier> getAlliancewarPBLPointsRewards();
/// `kind`: gPostSeasonAllianceReward; the best first. A gift's place is its first point.
std::vector<RewardTier> getAlliancewarAllianceReward(int kind);
int getAlliancewarAllianceRewardSendMax(int place);  // gifts that its alliance may give
/// What so many points or that place earn; nothing beyond all tiers.
std::vector<ItemStack> rewardFor(const std::vector<RewardTier>& tiers, int64_t value);

/// An offer on the shop's tab for a gSeasonType.
struct ShopOffer {
    int seasonType = 0;
    int64_t shopId = 0;
    ItemStack item;  // of one purchase
    int limit = 0;
    int64_t point = 0;  // its price
    void read(const engine::Cells& cells);
};
std::vector<ShopOffer> getShopItemInfo(int seasonType);
const ShopOffer* findShopOffer(int64_t shopId);  // null: none
/// What the battle gives points for.
struct PointSource {
    int seasonType = 0;
    int targetType = 0;                 // gPyramidwarShopPointAddType
    int64_t event = 0;                  // a building's id, or a value to show
    std::string getPointDesc;           // a text's key
    std::array<int64_t, 2> getPoint{};  // for so much (s for a building), so many points
    void read(const engine::Cells& cells);
};
std::vector<PointSource> getShopTaskInfo(int seasonType);
int64_t getShopScoreLimit(int seasonType, int castleLevel);  // that can be earned until the points begin anew
}  // namespace allianceWarltCtrl
