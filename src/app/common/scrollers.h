#pragma once
#include "engine/list/virtualList.h"

// Lists of ready nodes. Each stands in the middle of a cell. Places count from 0.

using Items = std::vector<engine::Ref<engine::Node>>;

/// Common to the wheel and the carousel: what stands in the middle is selected, with a click.
class SelectingScroller : public engine::VirtualList {
public:
    void setItemSelectedListener(engine::Fn<int> listener) { listener_ = std::move(listener); }
    void selectedCellIndex(int index, float seconds = 0) { select(index, seconds); }
    void setInertiaValue(float value) { setInertia(value); }
    Items itemArray;

protected:
    void hold(Items items, engine::Size view, engine::Size cell, engine::Fn<engine::Node&, float> pose = {});

private:
    engine::Fn<int> listener_;
};

struct WheelOptions {
    std::optional<float> circleR;       // default: the view's width
    float offsetX = 0;
    bool ignoreOpacity = false;         // else what turns away fades
};
class wheelScrollView : public SelectingScroller {
public:
    void initData(Items items, engine::Size view, float cellHeight, const WheelOptions& options = {});
    /// Turns in from its far end.
    void unfoldAction(float seconds);
};
engine::Ref<wheelScrollView> VeskDCreateWheelScrollView(Items items, engine::Size view, float cellHeight, const WheelOptions& options = {});

struct CarouselOptions {
    std::optional<int> startIndex;      // default: the middle one
    std::optional<float> y;             // of the items' middles; default: that of the view
};
class transverseScrollView : public SelectingScroller {
public:
    void initData(Items items, engine::Size view, float cellWidth, const CarouselOptions& options = {});
};
engine::Ref<transverseScrollView> VeskDCreateTransverseScrollView(Items items, engine::Size view, float cellWidth,
                                                                  const CarouselOptions& options = {});

/// Grids in reading order: of any width, of one row that scrolls sideways, of one column.
struct GridOptions {
    engine::Size view, cellSize;
    int column = 1;
};
engine::Ref<engine::VirtualList> VeskDCreateScrollGrid(const GridOptions& options, Items items = {});
engine::Ref<engine::VirtualList> VeskDCreateHorizontalScrollGrid(GridOptions options, Items items = {});
engine::Ref<engine::VirtualList> VeskDCreateVerticalScrollGrid(GridOptions options, Items items = {});
