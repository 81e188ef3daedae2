#pragma once
#include "engine/list/virtualList.h"
#include "ui/baseView.h"

/// A grid that asks for nothing but the place of a cell: its owner keeps the records. Places count from 0.
class GridScrollView : public baseView {
public:
    struct Grid {
        int col = 1;
        float left = 0, top = 0;  // free before the first column, above the first row
        float w = 0, h = 0;       // of a cell
    };
    explicit GridScrollView(engine::Body body = engine::Body(engine::create<engine::VirtualList>()));
    engine::VirtualList& list() const { return list_; }

    void init(const Grid& grid, int num, std::function<engine::Ref<engine::Node>()> makeCell, engine::Fn<engine::Node&, int> fillCell);
    void updateNum(int num);
    void jumpToTop() { list_.showItem(0); }
    void scrollToIndex(int index) { list_.showItem(index, 0, 0.3f); }
    /// The cells in view; the tag of each is its place.
    std::vector<engine::Node*> cellList() const { return list_.cells(); }

private:
    engine::VirtualList& list_;
    int num_ = 0;
};
