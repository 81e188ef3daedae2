#include "state/seasonalWar/atlantisActivityRead.h"

#include <algorithm>

#include "base/lists.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"

namespace atlantisActivityRead {
namespace {
const engine::Table<Title> titles("atlantiswar_title_config");
const engine::Table<BattleBuff> battleBuffs("atlantiswar_buff");
const engine::Table<BuildPoints> buildingPoints("atlantiswar_build_points");
const engine::Table<RewardRow> rewards("atlantiswar_reward");
const engine::Table<Explanation> explanations("atlantiswar_explain_config");
const engine::Table<Privilege> privileges("atlantiswar_team");
const engine::Table<SeasonGift> gifts("atlantiswar_recharge_gift");

/// Five awards stand side by side.
int heightOf(const RewardRow& row) {
    constexpr int heading = 46, firstKingdom = 240, reward = 92, furtherLine = 76, perLine = 5;
    if (row.isTitle) return heading;
    if (row.isKingdomNO1) return firstKingdom;
    return reward + (std::max<int>(1, int(row.award.size())) - 1) / perLine * furtherLine;
}
}  // namespace

const std::vector<Title>& getTitleConfig() { return titles.rows(); }
const Title* titleOf(int titleType) { return titles.find(titleType); }

const BattleBuff* findBattleBuff(int64_t effect) { return battleBuffs.find(effect); }

BuildPoints pointsOfBuilding(int64_t siteClassID) {
    const auto& rows = buildingPoints.rows();
    const auto* row = findIf(rows, [=](auto& each) { return each.siteClassID <= siteClassID && siteClassID <= each.last; });
    return row ? *row : BuildPoints{siteClassID};
}

std::vector<PointRule> getBuildPointRule() {
    std::vector<PointRule> rules;
    for (const BuildPoints& building : buildingPoints.rows()) {
        rules.push_back({.isTitle = true, .titleStr = i18n(building.name)});
        if (building.taking) rules.push_back({.isBgVisit = true, .paramStr = i18n("atlantiswar_text_taking"), .value = building.taking});
        rules.push_back({.isBgVisit = !building.taking, .paramStr = i18n("atlantiswar_text_holding"), .value = building.eachMinute});
    }
    return rules;
}

void RewardRow::read(const engine::Cells& cells) {
    int from = 0, to = 0;
    std::string kind;
    cells(NAMED(type, kind, from, to, titleStr, titleIcon, award, highlight, isKNO1));
    isTitle = kind == "heading";
    isKingdomNO1 = kind == "firstKingdom";
    if (kind == "rank") rank.emplace(from, std::max(from, to));
    if (kind == "title") titleOfReward = from;
    singleH = heightOf(*this);
}
std::vector<RewardRow> getRewardList(int rewardType) {
    std::vector<RewardRow> list = rewards.rows();
    std::erase_if(list, [=](const RewardRow& row) { return row.type != rewardType; });
    return list;
}
int getScrollHeight(int rewardType) {
    int height = 0;
    for (const RewardRow& row : rewards.rows())
        if (row.type == rewardType) height += row.singleH;
    return height;
}
std::vector<ItemStack> awardFor(int rewardType, int placeOrTitle) {
    const auto earns = [=](const RewardRow& row) {
        const bool isPlace = row.rank && row.rank->first <= placeOrTitle && placeOrTitle <= row.rank->second;
        return row.type == rewardType && placeOrTitle > 0 && (isPlace || row.titleOfReward == placeOrTitle);
    };
    const auto* row = findIf(rewards.rows(), earns);
    return row ? row->award : std::vector<ItemStack>{};
}

const std::vector<Explanation>& getExplanations() { return explanations.rows(); }

const std::vector<Privilege>& getPrivileges() { return privileges.rows(); }

const SeasonGift& getSeasonGift() {
    static const SeasonGift none;
    return gifts.rows().empty() ? none : gifts.rows().front();
}
}  // namespace atlantisActivityRead
