#pragma once
#include "engine/list/virtualList.h"

/// Sections one under the other, each a head and, while it is open, its rows, or cards side by side. All are recycled. Places count from 0.
class FoldingList {
public:
    struct Section {
        bool open = false;
        int rows = 0;  // or cards
        float rowHeight = 0;
        int columns = 1;  // of cards
    };
    struct Cells {
        float headHeight = 0;
        std::function<engine::Ref<engine::Node>()> makeHead, makeRow;
        engine::Fn<engine::Node&, int> fillHead;      // the section
        engine::Fn<engine::Node&, int, int> fillRow;  // the section, the row in it
        float cardsApart = 0;                         // 0: rows; else cards, from one's middle to the next
    };

    FoldingList(engine::VirtualList& list, Cells cells);
    FoldingList(const FoldingList&) = delete;

    /// The list stays as far from its top as it is.
    void show(std::vector<Section> sections);
    /// Scrolls back to a head that has left the view at the top.
    void keepHeadInView(int section);
    /// Brings a row of an open section into the middle. Its cell, if there is one.
    engine::Node* showRow(int section, int row);

private:
    struct Line {
        int section = 0;
        std::optional<int> row;  // or its first card; none: the head
        bool operator==(const Line&) const = default;
    };
    engine::Size measure(const Line& line) const;
    void fill(engine::Node& cell, const Line& line) const;
    void fillCards(engine::Node& cell, const Line& line) const;

    engine::VirtualList& list_;
    Cells cells_;
    std::vector<Section> sections_;
    std::vector<Line> lines_;
};

/// Turns a head's arrow, which points down while its section is open, and else the way one reads.
void showFoldArrow(engine::Node& arrow, bool open);
