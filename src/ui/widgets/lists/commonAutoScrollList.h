#pragma once
#include "base/records/ids.h"
#include "ui/baseView.h"
#include "ui/widgets/lists/listRows.h"

struct ListLook {
    int widthNum = 1;            // columns
    float customHeight = 0;      // of the content, when it needs more than its rows: a notice below the last one
    float customWidth = 0;       // of the content, when its columns need more than the view: then it scrolls sideways too
    float offSetY = 0;           // moves all rows up
    std::optional<int> actType;  // the rows slide in: 1 from the left, else from the right
};
struct ListSliderLook {
    engine::Colour color{100, 150, 250};
    float offsetX = 0, opacity = 255;
};

/// The list of most screens: cells of one size from the top down, in columns of reading order. Only those near the view exist.
///     list_.updateScrollView<huntRankSingle>({640, 115}, ranks);                                         // views, by their initData(rank)
///     list_.setSingleCreate([this] { return template_.clone(); });                                       // or copies of a row
///     list_.updateScrollView({640, 115}, ranks, [this](engine::Node& row, const Rank& rank) { ... });
/// Places count from 0.
class commonAutoScrollList : public baseView {
public:
    using Look = ListLook;
    explicit commonAutoScrollList(engine::Body body = engine::Body(engine::create<engine::VirtualList>()));
    engine::VirtualList& list() const { return list_; }  // all that any list can do

    /// How a cell is made. Said once more, it leaves the cells that are there, and the list where it is.
    void setSingleCreate(std::function<engine::Ref<engine::Node>()> make);
    template <class Cell, class Item>
    void updateScrollView(engine::Size singleSize, std::vector<Item> itemList, const Look& look = {}) {
        show(ListRows::of<Cell>(std::move(itemList)), singleSize, look);
    }
    template <class Item, class Fill>
    requires std::invocable<Fill&, engine::Node&, const Item&>
    void updateScrollView(engine::Size singleSize, std::vector<Item> itemList, Fill fill, const Look& look = {}) {
        show(ListRows::filledBy(std::move(itemList), std::move(fill)), singleSize, look);
    }
    /// Fills the cells in view anew.
    void refreshScroll() { list_.refresh(); }
    void recyclingAll();  // no items; the cells wait for the next ones
    void resetScroll();   // no items and no cells

    /// Moves every cell from its place; sets them against the reading direction. Stated before the list is filled.
    void setChildOffset(engine::Vec2 offset);
    void setIsRight(bool isRight);
    /// Cells are held from so many views below the view's lower edge to so many above it.
    void setVisbileShowScale(float bottom = 0.5f, float top = 1.5f) { list_.setReach(top - 1, bottom); }
    void setScrollBottomFun(engine::Fn<> pulled) { bottom_ = std::move(pulled); }
    void setScrollMoveFun(engine::Fn<> moved) { moved_ = std::move(moved); }
    /// A list that fits its place can't be dragged.
    void setEnabledFollowHeight();

    void jumpIndexToTop(int index = 0) { jump(index, 0); }
    void jumpIndexToCenter(int index = 0) { jump(index, 0.5f); }
    void jumpIndexToBottom(int index = 0) { jump(index, 1); }
    /// For a list that lies along: the cells stay as they are.
    void jumpIndexToCenter_X(int index = 0) { list_.showItem(index, 0.5f); }
    int getTopIndex() const { return list_.firstVisible(); }
    float getScrolledPercentVertical() const;

    engine::Node* getChildByIndex(int index) const { return list_.cell(index); }  // null while out of view
    std::vector<engine::Node*> getAllChildren() const { return list_.cells(); }
    /// Marks the cell of that item, by the cells' getItemID() and isShowSelect().
    template <class Cell>
    void updateItemSelect(ItemId itemID) {
        for (engine::Node* cell : getAllChildren()) cell->attach<Cell>().isShowSelect(cell->attach<Cell>().getItemID() == itemID);
    }

    /// An upright picture that shows how far the list is scrolled, and fades when it rests.
    void openSlider(std::string_view frame = "rounded", const ListSliderLook& look = {});

private:
    void show(ListRows rows, engine::Size singleSize, const Look& look);
    void connect();
    void shiftCell(engine::Node& cell) const;
    void slideIn(engine::Node& cell, int index);
    void jump(int index, float place);
    void placeSlider();

    engine::VirtualList& list_;
    ListRows rows_;
    std::function<engine::Ref<engine::Node>()> make_;
    engine::Size singleSize_;
    engine::Vec2 childOffset_{0, 0};
    bool isRight_ = false;
    Look look_;
    engine::Fn<> bottom_, moved_;
    engine::Ref<engine::Image> slider_;
    ListSliderLook sliderLook_;
};
