#include "ui/widgets/lists/GridScrollView.h"

#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(GridScrollView)

using engine::Node;

GridScrollView::GridScrollView(engine::Body body) : baseView(std::move(body)), list_(listOn(node())) {}

void GridScrollView::init(const Grid& grid, int num, std::function<engine::Ref<Node>()> makeCell, engine::Fn<Node&, int> fillCell) {
    num_ = num;
    list_.setColumns(grid.col);
    list_.setPadding(grid.top, 0);
    list_.setSource({.count = [this] { return num_; },
                     .measure = [size = engine::Size{grid.w, grid.h}](int) { return size; },
                     .make = [makeCell = std::move(makeCell)](int) { return makeCell(); },
                     .fill = std::move(fillCell),
                     .pose =
                         [indent = VeskDFIsRA() ? -grid.left : grid.left](Node& cell, float) {
                             cell.setPosition(cell.position() + engine::Vec2{indent, 0});
                         }});
    list_.refresh(engine::ScrollView::Hold::Start);
}

void GridScrollView::updateNum(int num) {
    num_ = num;
    list_.refresh();
}
