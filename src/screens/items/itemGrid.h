#pragma once
#include "engine/list/virtualList.h"

class itemSingleInfo;
class itemSingleView;

/// A grid of items under which a tapped one opens its information, in a gap below its row. The next tap anywhere closes it again.
class itemGrid {
public:
    static constexpr int columns = 4;
    struct Rules {
        std::function<int()> count;             // of items; empty places follow, unless the list has a notice for none
        engine::Fn<itemSingleView&, int> fill;  // a cell; also an empty one
        engine::Fn<int> describe;               // fills the information
        std::function<int(int)> tapped;         // before anything opens or closes; gives the item's place, should it have moved
    };
    itemGrid(engine::VirtualList& list, itemSingleInfo& info, Rules rules);
    itemGrid(const itemGrid&) = delete;

    /// The items changed: closes what was open.
    void refresh();
    void tap(int index);
    void closeSelection();
    int selected() const { return selected_; }  // -1: none
    itemSingleView* cellOf(int index) const;    // null while out of view

private:
    void fill(engine::Node& cell, int index);
    void select(int index);
    bool holds(int index) const { return 0 <= index && index < rules_.count(); }

    engine::VirtualList& list_;
    itemSingleInfo& info_;
    Rules rules_;
    int selected_ = -1;
    engine::Ref<engine::Node> border_;
};
