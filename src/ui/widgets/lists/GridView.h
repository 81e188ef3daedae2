#pragma once
#include "ui/nodes/util_ex.h"

/// Items as equal cells on a plain node, of which one may be highlighted. It knows of items only how many there are; long lists scroll
/// better in a commonAutoScrollList. Indexes count from 0.
class GridView : public engine::Node {
public:
    enum FillOrder { FILL_LEFT_RIGHT = 1, FILL_TOP_DOWN, FILL_RIGHT_LEFT };
    /// Fixed rows and columns; the width is fixed and the height grows with the items; the other way round.
    enum SizeMode { SIZE_MODE_LIMIT = 1, SIZE_MODE_WIDTH_LIMIT, SIZE_MODE_HEIGHT_LIMIT };
    struct Params {
        engine::Size size, cellSize;  // the cells' may follow from columns and rows instead
        int column = 0, row = 0;
        SizeMode sizeMode = SIZE_MODE_LIMIT;
        FillOrder fillOrder = FILL_LEFT_RIGHT;
        bool highlight = false;  // a tapped item is marked
        bool lazyLoad = false;   // makes a cell only when it comes into the container's view
        bool frameLoad = false;  // makes a few cells in each step
        float preloadPage = 0;   // how many views further lazy cells are made ahead
        // How it takes clicks, as in util::TouchEvents.
        bool swallows = true;
        float interval = 0, intervalDelay = 0.5f;
        util::ViewParams view = {};  // where the grid stands
        std::function<engine::Ref<engine::Node>(int index, bool highlighted)> onCreateItemCell;
        engine::Fn<engine::Node&, int, bool> onModifyItemCell;  // right after it was made too; without it cells are made anew
        engine::Fn<int> onHighlight, onUnhighlight, onClick;
        engine::Fn<bool> onBeforeRefresh, onAfterRefresh;  // true: items were only added
    };

    explicit GridView(Params params);
    void setItems(int count, int highlightIndex = -1);
    void addItems(int count);  // what stands there stays
    void refresh(int highlightIndex = -1);
    /// Makes the cells that are due; false when none is missing any more. A lazy grid does it by itself.
    bool fillCells();
    void updateCell(int index);

    void highlight(int index, bool force = false);
    int getHighlightIndex() const { return highlighted_; }
    void setContainer(const engine::Node& container) { container_ = &container; }
    void enableClick(bool enable = true) { clicks_ = enable; }

    engine::Node* cellAt(int index) const { return index >= 0 && index < int(cells_.size()) ? cells_[size_t(index)].get() : nullptr; }
    int indexAt(engine::Vec2 point) const;  // in the grid's space; -1 where no item is
    engine::Vec2 middleOf(int index) const;
    engine::Size getCellSize() const { return params_.cellSize; }
    int getRows() const { return params_.row; }
    int getColumns() const { return params_.column; }

private:
    void onCreate() override { util::initView(this, params_.view); }
    bool tick(float dt) override;
    void click(engine::Vec2 world);
    void resize();
    void makeCell(int index);
    engine::Rect duePart() const;

    Params params_;
    std::vector<engine::Ref<engine::Node>> cells_;  // null until it is made
    const engine::Node* container_ = nullptr;
    int highlighted_ = -1;
    bool clicks_ = true;
};
