#include "app/game/seasonalWar/atlantisRewardSingle.h"

#include "app/common/nodes/arrange.h"
#include "app/common/nodes/mirroring.h"
#include "app/common/text/i18n.h"
#include "app/game/commonUIWidget/commonItemAward.h"

static std::string placesText(std::pair<int, int> rank) {
    const auto [from, to] = rank;
    return from == to ? std::to_string(to) : std::to_string(from) + "-" + std::to_string(to);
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
    constexpr engine::Size cellSize{85.8f, 75.8f};
    constexpr int perLine = 5;
    while (cells_.size() < row.award.size()) {
        cells_.push_back(engine::create<commonItemAward>());
        cells_.back()->node().setAnchor({0.5f, 0.5f});
        items_.add(cells_.back());
    }
    for (size_t i = 0; i < cells_.size(); ++i) {
        commonItemAward& cell = *cells_[i];
        cell.node().setVisible(i < row.award.size());
        if (i >= row.award.size()) continue;
        cell.cleanNode();
        cell.setTextFont(extra.fontSize);
        cell.setScale(extra.itemScale);
        if (extra.view) cell.setOwnView(*extra.view);
        cell.initData(row.award[i].id, row.award[i].count);
        if (int(i) + 1 == row.highlight) cell.showCoolSquare();
    }
    VeskDautoSortPos(items_, perLine, VeskDFIsRA() ? GridAlign::FromRight : GridAlign::FromLeft, cellSize);
}

void atlantisRewardSingle::showLine(bool visible) {
    for (const char* line : {"frame_king_road_line_04_8", "Image_1"}) child(line).setVisible(visible);
}
