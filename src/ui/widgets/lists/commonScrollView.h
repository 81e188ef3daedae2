#pragma once
#include "base/constants/wholeDefineInterface.h"
#include "ui/baseView.h"
#include "ui/widgets/lists/listRows.h"

struct ScrollInit {
    int nodeDirection = gScrollViewNodeDirection::top;  // where the first cell stands; sideways it is where reading starts
    int scrollViewType = gScrollViewType::default_;
    engine::Size nodeSize;  // of cells that do not measure themselves
    float paddingBefore = 0, paddingAfter = 0;
    std::function<engine::Ref<engine::Node>()> createNodeHandler;  // in place of new cells: copies of one in the layout
    engine::Fn<> requestHandler;                                   // the far end was pulled: the next page

    engine::Fn<int> selWheelNodeHandler;       // another cell came to rest in the middle
    engine::Fn<engine::Node&, float> handler;  // each cell on every movement, and how far it stands past the middle
    engine::Fn<> traverseHandler;              // at rest
};

/// A list of cells that differ in size, with pages, or a wheel whose middle cell is the selected one. Indexes count from 0.
class commonScrollView : public baseView {
public:
    explicit commonScrollView(engine::Body body = engine::Body(engine::create<engine::VirtualList>()));
    engine::VirtualList& list() const { return list_; }

    void init(const ScrollInit& options);
    /// All items, the earlier pages too. What is in view stays there.
    template <class Cell, class Item>
    void refreshList(std::vector<Item> listData) {
        show(ListRows::of<Cell>(std::move(listData)));
    }
    void setHasMore(bool hasMore);
    void setScrollMoveFun(engine::Fn<> moved) { list_.onMoved(std::move(moved)); }

    void navigateToIndex(int index) { list_.showItem(index, 0, 0.3f); }
    void jumpToTop() { list_.showItem(0); }
    void scrollToWheelIndex(int index) { list_.select(index, 0.3f); }  // reports before it returns
    int getNearestIndex() const { return list_.selected(); }

private:
    void show(ListRows rows);
    engine::VirtualList& list_;
    ListRows rows_;
    ScrollInit options_;
    engine::Ref<engine::Text> notice_;
};
