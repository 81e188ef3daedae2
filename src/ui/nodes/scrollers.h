#pragma once
#include "engine/list/virtualList.h"

// Lists of ready nodes. Each stands in the middle of a cell. Places count from 0.

using Items = std::vector<engine::Ref<engine::Node>>;

class ItemScroller : public engine::VirtualList {
public:
    Items itemArray;

protected:
    void hold(Items items, engine::Size view, engine::Size cell, engine::Fn<engine::Node&, float> pose = {});
};

/// Common to the wheel and the carousel: what stands in the middle is selected, with a click.
class SelectingScroller : public ItemScroller {
public:
    void setItemSelectedListener(engine::Fn<int> listener) { listener_ = std::move(listener); }
    void selectedCellIndex(int index, float seconds = 0) { select(index, seconds); }
    void setInertiaValue(float value) { setInertia(value); }

protected:
    void selectWithClick();

private:
    engine::Fn<int> listener_;
};

struct WheelOptions {
    std::optional<float> circleR;     // default: the view's width
    std::optional<float> endsInward;  // the circle grows with the view, so that rows at its ends stand no further aside
    float offsetX = 0;
    bool ignoreOpacity = false;  // else what turns away fades
};
class wheelScrollView : public SelectingScroller {
public:
    void initData(Items items, engine::Size view, float cellHeight, const WheelOptions& options = {});
    /// Turns in from its far end.
    void unfoldAction(float seconds);

private:
    void turnTo(engine::Vec2 tapped);
};
/// Such a wheel, filled.
engine::Ref<wheelScrollView> VeskDCreateWheelScrollView(Items items, engine::Size view, float cellHeight, const WheelOptions& options = {});

struct CarouselOptions {
    std::optional<int> startIndex;  // default: the middle one
    std::optional<float> y;         // of the items' middles; default: that of the view
};
class transverseScrollView : public SelectingScroller {
public:
    void initData(Items items, engine::Size view, float cellWidth, const CarouselOptions& options = {});
};
/// Such a row, filled.
engine::Ref<transverseScrollView> VeskDCreateTransverseScrollView(Items items, engine::Size view, float cellWidth,
                                                                  const CarouselOptions& options = {});

enum LocateMode { LOCATE_MODE_NONE = -1, LOCATE_MODE_TOP, LOCATE_MODE_LEFT, LOCATE_MODE_CENTER };
struct GridOptions {
    engine::Size view, cellSize;
    int column = 1;
    std::optional<LocateMode> locateMode;  // where cells come to rest; default: at the edge where reading starts
    int selectedIndex = 0;
    /// How a cell looks half a view away from the middle, when cells rest there.
    float minScrollOpacity = 255, minScrollDark = 255, minScrollScale = 1, minScrollOffset = 0;
};
/// A grid in reading order. In its middle, or at its edge, a whole cell comes to rest, which is the selected one.
class UIScrollGrid : public ItemScroller {
public:
    UIScrollGrid(const GridOptions& options, Flow flow);
    void setItems(Items items);
    /// The answer to a request for more, also with none: until then nobody is asked again.
    void addItems(const Items& items);
    engine::Node& itemAt(int index) const { return *itemArray[size_t(index)]; }
    void updateItemAt(int index, const engine::Ref<engine::Node>& item);
    void scrollToIndex(int index, float seconds = 0) { select(index, seconds); }
    void onItemSelectedCallback(engine::Fn<int> selected) { onSelect(std::move(selected)); }
    /// When the end was pulled far and let go. Two nodes may say so below the last row: pull on, then let go.
    void onRequestMoreCallback(engine::Fn<UIScrollGrid&> request);
    void addRequestMoreTipNodes(const engine::Ref<engine::Node>& pullOn, const engine::Ref<engine::Node>& letGo);

protected:
    std::optional<engine::Vec2> landing(engine::Vec2 naturalEnd) override;

private:
    void pose(engine::Node& cell, float past) const;
    void stepTo(engine::Vec2 tapped);
    void showRequestMoreNode();
    GridOptions options_;
    bool centred_, along_;
    std::array<engine::Ref<engine::Node>, 2> tips_;
    engine::Fn<UIScrollGrid&> request_;
};
engine::Ref<UIScrollGrid> VeskDCreateScrollGrid(const GridOptions& options, Items items = {});  // such a grid, filled
/// A grid of one row, which scrolls sideways.
engine::Ref<UIScrollGrid> VeskDCreateHorizontalScrollGrid(GridOptions options, Items items = {});
engine::Ref<UIScrollGrid> VeskDCreateVerticalScrollGrid(GridOptions options, Items items = {});  // of one column
