#include "screens/league/pinnacle/leaguePrizeRows.h"

#include "base/constants/pyramidWarDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "ui/nodes/mirroring.h"
#include "ui/widgets/commonItemAward.h"

using engine::part;
using engine::Text;

namespace {
constexpr size_t prizesInRow = 5;

std::string pointsText(const std::array<int64_t, 2>& point) {
    constexpr int64_t open = 90000;
    return formatnumberthousands(point[0]) + (point[1] > open ? "+" : directionMarks::after("-") + formatnumberthousands(point[1]));
}

const char* medalFor(int64_t points) {
    return points >= 36 ? "frame_JZT_pm1.png" : points >= 34 ? "frame_JZT_pm2.png" : "frame_JZT_pm3.png";
}
}  // namespace

LeaguePrizeRows::LeaguePrizeRows(baseView& screen, engine::VirtualList& list, engine::Node& row, engine::Node& heading)
    : screen_(screen), list_(list), template_(row), heading_(heading) {
    template_.setVisible(false);
    heading_.setVisible(false);
    list_.setSource({.count = [this] { return int(rows_.size()); },
                     .kind = [this](int index) { return int(!rows_[size_t(index)].heading.empty()); },
                     .measure = [this](int index) { return (rows_[size_t(index)].heading.empty() ? template_ : heading_).size(); },
                     .make = [this](int kind) { return make(kind); },
                     .fill = [this](engine::Node& node, int index) { fill(node, rows_[size_t(index)]); }});
}

void LeaguePrizeRows::add(const std::vector<allianceWarltCtrl::RewardTier>& tiers, bool hasMedals) {
    constexpr int64_t leastWithMedal = 33;
    for (const auto& tier : tiers) rows_.push_back({.tier = tier, .hasMedal = hasMedals && tier.point[0] >= leastWithMedal});
}

void LeaguePrizeRows::addBattles(int seasonType) {
    addHeading(i18n("pyramid_text_31"));
    add(allianceWarltCtrl::getAlliancewarPersonalReward(gPersonalRewardType::WIN, seasonType));
    addHeading(i18n("pyramid_text_32"));
    add(allianceWarltCtrl::getAlliancewarPersonalReward(gPersonalRewardType::LOSE, seasonType));
}

void LeaguePrizeRows::show() {
    list_.refresh();
    list_.scrollTo(engine::ScrollView::Edge::Top);
}

engine::Ref<engine::Node> LeaguePrizeRows::make(bool isHeading) const {
    const auto row = (isHeading ? heading_ : template_).clone();
    row->setVisible(true);
    if (isHeading) return row;
    for (size_t i = 1; i <= prizesInRow; ++i)
        part(*row, "CCS_commonItemAward_" + std::to_string(i)).attach<commonItemAward>().setOwnView(screen_.node());
    return row;
}

void LeaguePrizeRows::fill(engine::Node& node, const Row& row) const {
    if (!row.heading.empty()) return part<Text>(node, "Text_heading").setText(row.heading);
    const auto& [point, reward] = row.tier;
    part(node, "Node_medal").setVisible(row.hasMedal);
    part<engine::Sprite>(node, "Sprite_medal").setFrame(medalFor(point[0]));
    part<Text>(node, "BitmapFontLabel_num").setText(formatnumberthousands(point[0]));
    part<Text>(node, "Text_range").setText(row.hasMedal ? "" : pointsText(point));
    for (size_t i = 0; i < prizesInRow; ++i) {
        engine::Node& cell = part(node, "CCS_commonItemAward_" + std::to_string(i + 1));
        cell.setVisible(i < reward.size());
        if (i < reward.size()) cell.attach<commonItemAward>().initData(reward[i].id, reward[i].count);
    }
}
