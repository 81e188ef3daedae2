/*
 * Fills a scrolling list with item cells and opens one information strip in a gap below the tapped
 * row. The owner supplies the number, contents and descriptions through Rules, and the list calls
 * back for what it needs to build and fill its cells. selected_, the gap and the border belong
 * together: select sets them and closeSelection clears them.
 */
#include "screens/items/itemGrid.h"

#include "engine/list/emptyNotice.h"
#include "screens/items/itemSingleInfo.h"
#include "screens/items/itemSingleView.h"

static constexpr int leastPlaces = 40;
static constexpr float cellSide = 155, infoHeight = 230, topMargin = 15;

static engine::Ref<engine::Node> checkedBorder() {
    const auto border = engine::create<engine::Image>();
    border->name = "lineLight";
    border->setFrame("frame_item_checked");
    border->setSize({150, 150});
    border->setAnchor({0.5f, 0.5f});
    border->setPosition({69, 69});  // the middle of a cell's button
    return border;
}

itemGrid::itemGrid(engine::VirtualList& list, itemSingleInfo& info, Rules rules)
    : list_(list), info_(info), rules_(std::move(rules)), border_(checkedBorder()) {
    info_.node().detach();
    list_.setColumns(columns);
    list_.setPadding(topMargin, 0);
    list_.setSource({
        .count =
            [this] {
                // Places make up whole rows, at least 40 of them: 3 items give 40 places, 41 give
                // 44. With no items, a list that has a notice gets 0.
                const int held = rules_.count(), places = std::max(leastPlaces, (held + columns - 1) / columns * columns);
                return held || !engine::emptyNoticeOf(list_) ? places : 0;
            },
        .measure =
            [](int) {
                return engine::Size{cellSide, cellSide};
            },
        .make =
            [this](int) {
                const auto cell = engine::create<itemSingleView>();
                cell->setScroll(list_);
                cell->setItemDelegate([this](itemSingleView& tapped) { tap(tapped.node().tag); });
                return engine::Ref<engine::Node>(&cell->node());
            },
        .fill = [this](engine::Node& cell, int index) { fill(cell, index); },
    });
}

void itemGrid::refresh() {
    // The selected index refers to the old items, so it goes before the list is filled anew.
    closeSelection();
    list_.refresh(engine::ScrollView::Hold::Offset);
}

void itemGrid::fill(engine::Node& node, int index) {
    auto& cell = *node.attached<itemSingleView>();
    rules_.fill(cell, index);
    // A cell may be filled for another index than before. If it still carries the border from
    // then, it gives it up here.
    if (index == selected_ && holds(index)) cell.btnItem.add(border_, -1);
    else if (border_->parent() == &cell.btnItem) border_->detach();
}

itemSingleView* itemGrid::cellOf(int index) const {
    const engine::Node* cell = list_.cell(index);
    return cell ? cell->attached<itemSingleView>() : nullptr;
}

void itemGrid::tap(int index) {
    if (rules_.tapped) index = rules_.tapped(index);
    if (selected_ >= 0) closeSelection();
    else select(index);
}

void itemGrid::select(int index) {
    // Empty places can be tapped too, but open nothing.
    if (!holds(index)) return;
    selected_ = index;
    rules_.describe(index);
    list_.setGap(index, infoHeight, &info_.node());
    list_.changed(index);
    // The strip's lower edge is known once setGap has placed it. With the edge at 300 and the
    // offset at -400, 100 are cut off below, so the offset becomes -300.
    const float foot = info_.node().position().y - info_.node().anchor().y * info_.node().size().h;
    if (foot < -list_.offset().y) list_.setOffset({0, -foot});
}

void itemGrid::closeSelection() {
    const int before = std::exchange(selected_, -1);
    if (before < 0) return;
    if (itemSingleView* cell = cellOf(before)) cell->addItemUseEffect(true);
    border_->detach();
    list_.setGap(0, 0, nullptr);
}
