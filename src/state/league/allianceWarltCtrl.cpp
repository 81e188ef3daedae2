#include "state/league/allianceWarltCtrl.h"

#include <algorithm>

#include "base/constants/pyramidWarDef.h"
#include "base/lists.h"
#include "engine/store/table.h"

namespace allianceWarltCtrl {
namespace {
struct PrizeRow {
    std::string list;
    RewardTier tier{{0, RewardTier::endless}, {}};
    int gifts = 0;
    void read(const engine::Cells& cells) {
        cells(NAMED(list, gifts, tier.reward)), cells("from", tier.point[0]), cells("to", tier.point[1]);
    }
};
const engine::Table<PrizeRow> prizes("leaguePrizes");
const engine::Table<ShopOffer> offers("leagueShop");
const engine::Table<PointSource> sources("leaguePoints");

struct LimitRow {
    int castle = 0;
    int64_t regular = 0, pinnacle = 0;
    COLUMNS(castle, regular, pinnacle)
};
const engine::Table<LimitRow> limits("leaguePointLimits");

std::vector<RewardTier> tiersOf(std::string_view list) {
    std::vector<RewardTier> tiers;
    for (const PrizeRow& row : prizes.rows())
        if (row.list == list) tiers.push_back(row.tier);
    return tiers;
}

template <class Row>
std::vector<Row> ofSeason(const std::vector<Row>& rows, int seasonType) {
    std::vector<Row> found;
    std::ranges::copy_if(rows, std::back_inserter(found), [&](const Row& row) { return row.seasonType == seasonType; });
    return found;
}
}  // namespace

void ShopOffer::read(const engine::Cells& cells) {
    cells(NAMED(shopId, limit, point, item.count)), cells("season", seasonType), cells("item", item.id);
}
void PointSource::read(const engine::Cells& cells) {
    cells("season", seasonType), cells("type", targetType), cells("event", event), cells("desc", getPointDesc);
    cells("amount", getPoint[0]), cells("points", getPoint[1]);
}

std::vector<RewardTier> getAlliancewarPersonalReward(int kind, int seasonType) {
    const bool isPinnacle = seasonType == gSeasonType::PINNACLE_SEASON, won = kind == gPersonalRewardType::WIN;
    if (!won && kind != gPersonalRewardType::LOSE) return {};
    return tiersOf(isPinnacle ? (won ? "pinnacleWin" : "pinnacleLose") : (won ? "regularWin" : "regularLose"));
}
std::vector<RewardTier> getAlliancewarPBLPointsRewards() { return tiersOf("pinnaclePoints"); }
std::vector<RewardTier> getAlliancewarAllianceReward(int kind) {
    return tiersOf(kind == gPostSeasonAllianceReward::ALLIANCE_GIFTBAG ? "gift" : "rank");
}

int getAlliancewarAllianceRewardSendMax(int place) {
    for (const PrizeRow& row : prizes.rows())
        if (row.list == "gift" && row.tier.point[0] == place) return row.gifts;
    return 0;
}

std::vector<ItemStack> rewardFor(const std::vector<RewardTier>& tiers, int64_t value) {
    const auto fits = [&](const RewardTier& tier) { return tier.point[0] <= value && value <= tier.point[1]; };
    const auto* found = findIf(tiers, fits);
    return found ? found->reward : std::vector<ItemStack>{};
}

std::vector<ShopOffer> getShopItemInfo(int seasonType) { return ofSeason(offers.rows(), seasonType); }
const ShopOffer* findShopOffer(int64_t shopId) { return findIn(offers.rows(), shopId, &ShopOffer::shopId); }
std::vector<PointSource> getShopTaskInfo(int seasonType) { return ofSeason(sources.rows(), seasonType); }

int64_t getShopScoreLimit(int seasonType, int castleLevel) {
    int64_t most = 0;
    for (const LimitRow& row : limits.rows())
        if (row.castle <= castleLevel) most = seasonType == gSeasonType::PINNACLE_SEASON ? row.pinnacle : row.regular;
    return most;
}
}  // namespace allianceWarltCtrl
