/*
 * Gives nodes to the rows near the view and moves them between shown_ and a pool of spare ones for
 * each kind. refresh sets the content's size and then has initWarOnScroll choose the rows; a
 * scroll far enough calls the latter alone unless a change is waiting. Changes pass the throttle,
 * and those put off are caught up with by openTimeUp or by such a scroll. Without setData, refresh
 * does nothing.
 */
#include "screens/worldMap/marchLists/marchListWindow.h"

#include <map>

#include "base/lists.h"

static constexpr float contentWidth = 640;

MarchListWindow::MarchListWindow(engine::ScrollView& scroll, Look look, Rows rows)
    : scroll_(scroll), look_(look), rows_(std::move(rows)), throttle_(look.freeSeconds) {
    look_.margin = std::max(look_.margin, relayoutDistance);
    scroll_.onMoved([this] { scrollEventCallBack(); });
}

void MarchListWindow::setData(const MarchListData& data) {
    // An id may occur in both lists, and a row that kept its node would go on showing the old
    // data.
    clearScrollData();
    data_ = &data;
}

// --- Layout

void MarchListWindow::refresh(bool toTop) {
    if (!data_) return;
    // Noted before size and offset change: a scroll callback that found the throttle still waiting
    // would call refresh again.
    throttle_.refreshed();
    lastOffset_.reset();
    updateScrollSize();
    if (toTop || !data_->isHasQueue()) scroll_.scrollTo(engine::ScrollView::Edge::Top);
    initWarOnScroll();
}

void MarchListWindow::updateScrollSize() {
    const auto [height, filterHeight] = data_->getScrollMaxHeight();
    scroll_.setContentSize({contentWidth, height}, engine::ScrollView::Hold::Top);
    if (look_.emptyNotice) look_.emptyNotice->setVisible(!data_->isHasQueue());
    if (!look_.filterHeader) return;
    look_.filterHeader->setVisible(filterHeight > 0);
    look_.filterHeader->setPosition({look_.filterHeader->position().x, filterHeight});
}

/// Gives nodes to the rows near the view, and takes them from the others.
void MarchListWindow::initWarOnScroll() {
    // Offsets are negative, heights count from the bottom: a view of 800 at offset -1200 shows
    // heights 1200 to 2000.
    const float bottom = -scroll_.offset().y, top = bottom + scroll_.size().h;
    lastOffset_ = bottom;
    // Indexes grow downwards, so the upper end of the window gives the first row.
    const int first = data_->getQueueIndexByPos(std::min(scroll_.contentSize().h, top + look_.margin), true);
    const int last = data_->getQueueIndexByPos(std::max(0.f, bottom - look_.margin), false);

    std::map<int64_t, float> due;
    for (const MarchListData::Cell& cell : data_->getTableData())
        for (int index = std::max(first, cell.beginIndex); index <= std::min(last, cell.endIndex); ++index) {
            // Indexes run through the whole list, rows through one section: in a cell that begins
            // at index 5, index 7 is row 2.
            const int row = index - cell.beginIndex;
            due[cell.queue->rows[size_t(row)]] = cell.beginHeight - float(row) * cell.singleH;
        }
    // Gathered first, because recycle removes entries from the map being walked.
    std::vector<int64_t> gone;
    for (const auto& [indexID, cell] : shown_)
        if (!due.contains(indexID)) gone.push_back(indexID);
    // Before take, so that arriving rows can use the nodes just given back. Rows that stay are
    // placed again too, as their heights may have changed.
    for (const int64_t indexID : gone) recycle(indexID);
    for (const auto& [indexID, height] : due) take(indexID).setPosition({contentWidth / 2, height});
}

engine::Node& MarchListWindow::take(int64_t indexID) {
    // A row that has its node isn't filled again; whoever wants new contents must recycle it
    // first.
    if (engine::Node* node = getRow(indexID)) return *node;
    const std::string_view kind = rows_.kind(indexID);
    // The kind is kept as a view in both maps, so its text has to outlive them.
    auto& spare = spare_[kind];
    engine::Ref<engine::Node> node;
    if (spare.empty()) {
        node = rows_.make(kind);
        node->setAnchor({0.5f, 1});
        scroll_.content().add(node);
    } else {
        node = std::move(spare.back());
        spare.pop_back();
        node->setVisible(true);
    }
    // Entered before it is filled, so that getRow finds the node during fill.
    shown_[indexID] = {node, kind};
    rows_.fill(*node, indexID);
    return *node;
}

void MarchListWindow::recycle(int64_t indexID) {
    auto left = shown_.extract(indexID);
    if (!left) return;
    const auto& [node, kind] = left.mapped();
    // It stays a hidden child of the content, which is why take adds only new nodes there.
    node->setVisible(false);
    if (rows_.release) rows_.release(*node);
    spare_[kind].push_back(node);
}

void MarchListWindow::clearScrollData() {
    while (!shown_.empty()) recycle(shown_.begin()->first);
}

engine::Node* MarchListWindow::getRow(int64_t indexID) const { return valueIn(shown_, indexID).node.get(); }

void MarchListWindow::jumpTo(int64_t indexID, float aboveMiddle) {
    const auto height = data_ ? data_->getQueuePosByID(indexID) : std::nullopt;
    if (!height) return;
    const float view = scroll_.size().h;
    // Content 2000, view 800, edge 1000 and 100 above the middle give 1000 - 100 - 400 = 500, so
    // offset -500. The limits keep the view between 0 and 2000 - 800 = 1200, and at 0 if the
    // content is lower than the view.
    scroll_.setOffset({0, std::min(0.f, -std::min(scroll_.contentSize().h - view, *height - aboveMiddle - view / 2))});
    // Called directly, since the scroll callback passes over short moves.
    initWarOnScroll();
}

void MarchListWindow::scrollEventCallBack() {
    // lastOffset_ has the opposite sign of the offset, so the sum is the distance: 1200 and -1000
    // make 200, too little for a new pass.
    if (!data_ || (lastOffset_ && std::abs(*lastOffset_ + scroll_.offset().y) < relayoutDistance)) return;
    if (!throttle_.isWaiting()) return initWarOnScroll();
    clearScrollData();
    refresh();
}

// --- Changes

void MarchListWindow::rowsChanged(std::optional<int64_t> stale) {
    // A stale row put off here isn't remembered. The later catch-up therefore clears the whole
    // window instead of single rows.
    if (!throttle_.needRefresh()) return;
    if (stale) recycle(*stale);
    refresh();
}

void MarchListWindow::openTimeUp(float dt) {
    if (!throttle_.isDue(dt)) return;
    clearScrollData();
    refresh();
}
