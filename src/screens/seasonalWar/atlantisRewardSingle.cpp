#include "screens/seasonalWar/atlantisRewardSingle.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "ui/nodes/mirroring.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/lists/rewardTiles.h"

static std::string placesText(std::pair<int, int> rank) {
    const auto [from, to] = rank;
    return from == to ? formatnumberthousands(to) : formatnumberthousands(from) + directionMarks::after("-") + formatnumberthousands(to);
}

atlantisRewardSingle::atlantisRewardSingle(engine::Body body) : baseView(std::move(body)) { child("icon_rank").setVisible(false); }

void atlantisRewardSingle::initData(const atlantisActivityRead::RewardRow& row, const Extra& extra) {
    rank_.setVisible(row.rank.has_value());
    title_.setVisible(!row.rank);
    if (row.rank) {
        child<engine::Text>("Text_rank").setText(i18n("common_text_617", {{"num", placesText(*row.rank)}}));
    } else {
        child<engine::Image>("Image_titleIcon").setFrame(row.titleIcon);
        child<engine::Text>("Text_title").setText(i18n(row.titleStr));
    }
    const float middle = float(row.singleH) / 2;
    for (engine::Node* part : {&items_, &rank_, &title_}) part->setPosition({part->position().x, middle});
    showAward(row, extra);
}

void atlantisRewardSingle::showAward(const atlantisActivityRead::RewardRow& row, const Extra& extra) {
    showRewardTiles(items_, row.award, {.pitch = {85.8f, 75.8f}, .scale = extra.itemScale, .fromStart = true, .screen = extra.view});
    for (int place = 1; const auto& cell : items_.children()) {
        auto& award = cell->attach<commonItemAward>();
        award.setTextFont(extra.fontSize);
        if (place++ == row.highlight) award.showCoolSquare();
    }
}

void atlantisRewardSingle::showLine(bool visible) {
    for (const char* line : {"frame_king_road_line_04_8", "Image_1"}) child(line).setVisible(visible);
}
