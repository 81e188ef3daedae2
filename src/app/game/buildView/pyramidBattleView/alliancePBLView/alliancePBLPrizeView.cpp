/*
 * Lists prizes behind three tabs: the first shows point tiers, the other two show personal rewards
 * for won and lost battles in the regular and the pinnacle season. Choosing a tab sets the
 * description and the list's height, rebuilds rows_ and refreshes the list, whose callbacks read
 * rows_ by index. A row with heading text is a heading, any other row is a tier, and each kind is
 * cloned from its own hidden template.
 */
#include "app/game/buildView/pyramidBattleView/alliancePBLView/alliancePBLPrizeView.h"

#include "app/common/text/i18n.h"
#include "app/constdef/pyramidWarDef.h"
#include "app/game/commonUIWidget/commonItemAward.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/controls/commonTabBtn.h"
#include "app/game/viewClass.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"

REGISTER_VIEW(alliancePBLPrizeView)

using engine::part;
using engine::Text;

namespace {
constexpr size_t prizesInRow = 5;

// Writes a tier's range, where an upper end above 90000 counts as open: {30, 32} gives "30-32" and
// {36, 99999} gives "36+".
std::string pointsText(const std::array<int64_t, 2>& point) {
    constexpr int64_t open = 90000;
    return std::to_string(point[0]) + (point[1] > open ? "+" : "-" + std::to_string(point[1]));
}

// Tested from the top down on the tier's lower bound: 36 and more take the first frame, 34 and 35
// the second, everything below the third.
const char* medalFor(int64_t points) {
    return points >= 36 ? "frame_JZT_pm1.png" : points >= 34 ? "frame_JZT_pm2.png" : "frame_JZT_pm3.png";
}
}  // namespace

alliancePBLPrizeView::alliancePBLPrizeView() : touchBaseView("alliancePBLPrizeView"), list_(child<engine::VirtualList>("ScrollView_list")) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_2078"));
    child<Text>("Text_points").setText(i18n("pyramid_text_115"));
    child<Text>("Text_prizes").setText(i18n("common_text_2078"));
    template_.setVisible(false);
    heading_.setVisible(false);
    // The kind is 1 for a heading and 0 for a tier, and make hands it on as createSingle's bool.
    // Heights come from the templates, so a row can be measured before it exists. Because the
    // callbacks index straight into rows_, the list has to be refreshed whenever rows_ changes.
    list_.setSource({.count = [this] { return int(rows_.size()); },
                     .kind = [this](int index) { return int(!rows_[size_t(index)].heading.empty()); },
                     .measure = [this](int index) { return (rows_[size_t(index)].heading.empty() ? template_ : heading_).size(); },
                     .make = [this](int kind) { return createSingle(kind); },
                     .fill = [this](engine::Node& node, int index) { fill(node, rows_[size_t(index)]); }});
    initTab();
}

void alliancePBLPrizeView::initTab() {
    auto& tabs = widget<commonTabBtnEX>("CCS_commonTabBtnEX_tab");
    tabs.setContentSize({546, 56});
    tabs.setNewStyle();
    const auto choose = [this](int tag, const std::string&) { OnBtnChangeClick(tag); };
    tabs.initView({.tabsetArray = {{.title = i18n("pyramid_btn_23"), .handle = choose},
                                   {.title = i18n("pyramid_btn_24"), .handle = choose},
                                   {.title = i18n("pyramid_btn_25"), .handle = choose}}});
}

void alliancePBLPrizeView::OnBtnChangeClick(int tag) {
    // Tags count from 1, hence tag - 1 below; a tag other than 1, 2 or 3 would read outside the
    // array. The first tab's list is 45 shorter, and only there do the column headings show.
    constexpr const char* words[] = {"common_text_2211", "pyramid_text_34", "pyramid_text_35"};
    child<Text>("Text_des").setText(i18n(words[tag - 1]));
    child("Node_headings").setVisible(tag == 1);
    list_.setSize({550, tag == 1 ? 555.f : 600.f});
    initData(tag);
}

void alliancePBLPrizeView::initData(int tag) {
    rows_.clear();
    if (tag == 1) {
        constexpr int64_t leastWithMedal = 33;
        for (const auto& tier : allianceWarltCtrl::getAlliancewarPBLPointsRewards())
            rows_.push_back({.tier = tier, .hasMedal = tier.point[0] >= leastWithMedal});
    } else {
        const int seasonType = tag == 2 ? gSeasonType::REGULAR_SEASON : gSeasonType::PINNACLE_SEASON;
        addBattles("pyramid_text_31", gPersonalRewardType::WIN, seasonType);
        addBattles("pyramid_text_32", gPersonalRewardType::LOSE, seasonType);
    }
    // The refresh must follow the rebuilt rows_. The jump to the top comes after it, since an
    // offset from another tab means nothing here.
    list_.refresh();
    list_.scrollTo(engine::ScrollView::Edge::Top);
}

void alliancePBLPrizeView::addBattles(const char* heading, int kind, int seasonType) {
    // The text itself marks the row as a heading, so it must not be empty, or the row would be
    // drawn as a tier.
    rows_.push_back({.heading = i18n(heading)});
    for (const auto& tier : allianceWarltCtrl::getAlliancewarPersonalReward(kind, seasonType)) rows_.push_back({.tier = tier});
}

engine::Ref<engine::Node> alliancePBLPrizeView::createSingle(bool isHeading) {
    const auto row = (isHeading ? heading_ : template_).clone();
    row->setVisible(true);
    if (isHeading) return row;
    // The owner view is set once for each clone; fill later supplies only the data. Cell names
    // count from 1.
    for (size_t i = 1; i <= prizesInRow; ++i)
        part(*row, "CCS_commonItemAward_" + std::to_string(i)).attach<commonItemAward>().setOwnView(node());
    return row;
}

void alliancePBLPrizeView::fill(engine::Node& node, const Row& row) const {
    if (!row.heading.empty()) return part<Text>(node, "Text_heading").setText(row.heading);
    const auto& [point, reward] = row.tier;
    part(node, "Node_medal").setVisible(row.hasMedal);
    part<engine::Sprite>(node, "Sprite_medal").setFrame(medalFor(point[0]));
    part<Text>(node, "BitmapFontLabel_num").setText(std::to_string(point[0]));
    // A row may have shown another tier before, so the range is emptied when a medal takes its
    // place, not just left unset.
    part<Text>(node, "Text_range").setText(row.hasMedal ? "" : pointsText(point));
    // Unused cells are hidden: 3 rewards leave cells 4 and 5 out. Rewards after the fifth are not
    // shown.
    for (size_t i = 0; i < prizesInRow; ++i) {
        engine::Node& cell = part(node, "CCS_commonItemAward_" + std::to_string(i + 1));
        cell.setVisible(i < reward.size());
        if (i < reward.size()) cell.attach<commonItemAward>().initData(reward[i].id, reward[i].count);
    }
}
