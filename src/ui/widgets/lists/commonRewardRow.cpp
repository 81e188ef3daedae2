/*
 * Shows rewards in a list of square cells, as wide as the node is high. initData() keeps the
 * rewards, since the list asks for them by index whenever it fills a cell. makeCell() builds a
 * cell with a tile inside, and the fill callback finds that tile again by its name.
 */
#include "ui/widgets/lists/commonRewardRow.h"

#include "engine/scene/part.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"

REGISTER_VIEW(commonRewardRow)

namespace {
constexpr float tileShare = 0.88f;  // of its cell; the rest is for the gap and the shadow
constexpr std::string_view tileName = "tile";
}  // namespace

commonRewardRow::commonRewardRow(engine::Body body) : baseView(furnished(std::move(body), "commonRewardRow")) {
    list_.setSource({.count = [this] { return int(rewards_.size()); },
                     .measure = [this](int) { return cellSize(); },
                     .make = [this](int) { return makeCell(); },
                     .fill =
                         [this](engine::Node& cell, int index) {
                             const ItemStack& reward = rewards_[size_t(index)];
                             engine::part(cell, tileName).attach<commonItemAward>().initData(reward.id, reward.count);
                         }});
}

void commonRewardRow::initData(std::vector<ItemStack> rewards, engine::Align align) {
    rewards_ = std::move(rewards);
    const engine::Size room = node().size();
    const float needed = cellSize().w * float(rewards_.size());
    const bool scrolls = needed > room.w;
    list_.setBounce(scrolls);
    // A list that fits is made as narrow as its rewards to centre them: in a node 500 by 100, 3
    // rewards give a width of 300, while 7 need 700 and get the full 500 to scroll in.
    list_.setSize({scrolls || align != engine::Align::Centre ? room.w : needed, room.h});
    list_.setPosition({room.w / 2, room.h / 2});
    list_.refresh(engine::ScrollView::Hold::Start);
}

engine::Size commonRewardRow::cellSize() const { return {node().size().h, node().size().h}; }

engine::Ref<engine::Node> commonRewardRow::makeCell() const {
    const auto cell = engine::create<engine::Node>();
    cell->setSize(cellSize());
    const auto award = engine::create<commonItemAward>();
    engine::Node& tile = award->node();
    tile.name = tileName;
    tile.setAnchor({0.5f, 0.5f});
    tile.setPosition({cellSize().w / 2, cellSize().h / 2});
    // In a cell 100 high, a tile 110 high is scaled by 100 * 0.88 / 110 = 0.8.
    tile.setScale(cellSize().h * tileShare / tile.size().h);
    cell->add(award);
    return cell;
}
