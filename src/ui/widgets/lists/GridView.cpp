#include "ui/widgets/lists/GridView.h"

#include <cassert>

#include "engine/input/touch.h"

using engine::Vec2;

GridView::GridView(Params params) : params_(std::move(params)) {
    auto& [width, height] = params_.size;
    engine::Size& cell = params_.cellSize;
    const bool counted = params_.column > 0 && params_.row > 0;
    assert((width > 0 || height > 0) && "[GridView] invalid params.size ");
    assert((cell.w > 0 || counted) && "[GridView] invalid (params.column, params.row) or params.cellSize ");
    assert(params_.onCreateItemCell && "a grid can't make cells by itself");
    if (cell.w <= 0) cell = {width / float(params_.column), height / float(params_.row)}, params_.sizeMode = SIZE_MODE_LIMIT;
    else if (!counted) params_.column = int(width / cell.w), params_.row = int(height / cell.h);
    setSize(params_.size);
    util::bindNodeTouchEvent(*this, {.clickListener = [this](engine::Node&, Vec2 world) { click(world); },
                                     .swallows = params_.swallows,
                                     .interval = params_.interval,
                                     .intervalDelay = params_.intervalDelay});
}

/// What the container cuts off can't be clicked.
void GridView::click(Vec2 world) {
    const bool isSeen = !container_ || container_->contains(world);
    const int index = clicks_ && isSeen ? indexAt(toLocal(world)) : -1;
    if (index < 0) return;
    highlight(index);
    params_.onClick(index);
}

void GridView::setItems(int count, int highlightIndex) {
    cells_.assign(size_t(count), nullptr);
    highlighted_ = -1;
    refresh(highlightIndex);
}

void GridView::refresh(int highlightIndex) {
    removeChildren();
    std::ranges::fill(cells_, nullptr);
    params_.onBeforeRefresh(false);
    resize();
    if (cells_.empty()) return;
    wake();
    if (!params_.lazyLoad && !params_.frameLoad) fillCells();
    if (highlightIndex >= 0) highlight(highlightIndex);
    params_.onAfterRefresh(false);
}

void GridView::addItems(int count) {
    cells_.resize(cells_.size() + size_t(count));
    params_.onBeforeRefresh(true);
    resize();
    for (int i = 0; i < int(cells_.size()); ++i)
        if (engine::Node* cell = cellAt(i)) cell->setPosition(middleOf(i));
    wake();
    if (!params_.frameLoad) fillCells();
    params_.onAfterRefresh(true);
}

void GridView::resize() {
    auto& [width, height] = params_.size;
    const auto& [cellWidth, cellHeight] = params_.cellSize;
    const int count = int(cells_.size());
    const auto linesOf = [count](int perLine) { return (count + perLine - 1) / perLine; };
    if (params_.sizeMode == SIZE_MODE_WIDTH_LIMIT) {
        params_.column = std::max(1, int(width / cellWidth));
        params_.row = linesOf(params_.column);
        height = cellHeight * float(params_.row);
    } else if (params_.sizeMode == SIZE_MODE_HEIGHT_LIMIT) {
        params_.row = std::max(1, int(height / cellHeight));
        params_.column = linesOf(params_.row);
        width = cellWidth * float(params_.column);
    }
    setSize(params_.size);
}

Vec2 GridView::middleOf(int index) const {
    const bool down = params_.fillOrder == FILL_TOP_DOWN;
    const int perLine = std::max(1, down ? params_.row : params_.column);
    int column = down ? index / perLine : index % perLine;
    const int row = down ? index % perLine : index / perLine;
    if (params_.fillOrder == FILL_RIGHT_LEFT) column = params_.column - 1 - column;
    return {(float(column) + 0.5f) * params_.cellSize.w, params_.size.h - (float(row) + 0.5f) * params_.cellSize.h};
}

int GridView::indexAt(Vec2 point) const {
    if (point.x < 0 || point.y < 0 || point.x > params_.size.w || point.y > params_.size.h) return -1;
    const int row = params_.row - std::max(1, int(std::ceil(point.y / params_.cellSize.h)));
    int column = std::max(1, int(std::ceil(point.x / params_.cellSize.w))) - 1;
    if (params_.fillOrder == FILL_RIGHT_LEFT) column = params_.column - 1 - column;
    if (row < 0 || column < 0 || column >= params_.column) return -1;
    const int index = params_.fillOrder == FILL_TOP_DOWN ? column * params_.row + row : row * params_.column + column;
    return index < int(cells_.size()) ? index : -1;
}

/// The part of the grid whose cells are due.
engine::Rect GridView::duePart() const {
    if (!params_.lazyLoad) return {0, 0, params_.size.w, params_.size.h};
    if (!container_) return {};
    const engine::Size view = container_->size();
    const Vec2 ahead = Vec2(view.w, view.h) * params_.preloadPage;
    const Vec2 low = toLocal(container_->toWorld({0, 0})) - ahead, high = toLocal(container_->toWorld({view.w, view.h})) + ahead;
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool GridView::fillCells() {
    constexpr int inOneStep = 4;
    const engine::Rect due = duePart();
    const auto& [cellWidth, cellHeight] = params_.cellSize;
    int made = 0;
    for (int i = 0; i < int(cells_.size()); ++i) {
        const Vec2 low = middleOf(i) - Vec2(cellWidth, cellHeight) / 2.f;
        const bool isDue = low.x < due.x + due.w && low.y < due.y + due.h && low.x + cellWidth > due.x && low.y + cellHeight > due.y;
        if (cells_[size_t(i)] || !isDue) continue;
        if (params_.frameLoad && made++ == inOneStep) return true;
        makeCell(i);
    }
    return std::ranges::count(cells_, nullptr) > 0;
}

bool GridView::tick(float) { return fillCells(); }

void GridView::makeCell(int index) {
    auto& cell = cells_[size_t(index)];
    if (cell) cell->remove();
    cell = params_.onCreateItemCell(index, index == highlighted_);
    if (!cell) cell = engine::create<engine::Node>();  // an empty place, made like the others
    cell->setAnchor({0.5f, 0.5f});
    cell->setPosition(middleOf(index));
    add(cell);
    params_.onModifyItemCell(*cell, index, index == highlighted_);
}

void GridView::updateCell(int index) {
    if (index < 0 || index >= int(cells_.size())) return;
    if (cellAt(index) && params_.onModifyItemCell) params_.onModifyItemCell(*cellAt(index), index, index == highlighted_);
    else makeCell(index);
}

void GridView::highlight(int index, bool force) {
    if (!params_.highlight || (index == highlighted_ && !force)) return;
    const auto mark = [this](int at, const engine::Fn<int>& change) {
        if (at < 0 || at >= int(cells_.size())) return;
        if (change) change(at);
        else updateCell(at);
    };
    const int before = std::exchange(highlighted_, index);
    mark(before, params_.onUnhighlight);
    mark(index, params_.onHighlight);
}
