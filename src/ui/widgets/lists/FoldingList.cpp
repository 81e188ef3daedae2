#include "ui/widgets/lists/FoldingList.h"

#include "ui/nodes/mirroring.h"

FoldingList::FoldingList(engine::VirtualList& list, Cells cells) : list_(list), cells_(std::move(cells)) {
    enum Kind { Head, Row };
    list_.setSource({.count = [this] { return int(lines_.size()); },
                     .kind = [this](int index) -> int { return lines_[size_t(index)].row ? Row : Head; },
                     .measure = [this](int index) { return measure(lines_[size_t(index)]); },
                     .make =
                         [this](int kind) {
                             if (kind == Head) return cells_.makeHead();
                             return cells_.cardsApart ? engine::create<engine::Node>() : cells_.makeRow();
                         },
                     .fill = [this](engine::Node& cell, int index) { fill(cell, lines_[size_t(index)]); }});
}

void FoldingList::show(std::vector<Section> sections) {
    sections_ = std::move(sections);
    lines_.clear();
    for (int place = 0; const Section& section : sections_) {
        lines_.push_back({place});
        for (int row = 0; section.open && row < section.rows; row += section.columns) lines_.push_back({place, row});
        ++place;
    }
    list_.refresh(engine::ScrollView::Hold::Offset);
}

void FoldingList::keepHeadInView(int section) {
    const int head = int(std::ranges::find(lines_, Line{section}) - lines_.begin());
    if (head <= list_.firstVisible()) list_.showItem(head);
}

engine::Node* FoldingList::showRow(int section, int row) {
    const int columns = sections_[size_t(section)].columns;
    const auto line = std::ranges::find(lines_, Line{section, row - row % columns});
    if (line == lines_.end()) return nullptr;
    list_.showItem(int(line - lines_.begin()), 0.5f);
    return list_.cell(int(line - lines_.begin()));
}

engine::Size FoldingList::measure(const Line& line) const {
    return {list_.size().w, line.row ? sections_[size_t(line.section)].rowHeight : cells_.headHeight};
}

void FoldingList::fill(engine::Node& cell, const Line& line) const {
    if (!line.row) cells_.fillHead(cell, line.section);
    else if (cells_.cardsApart) fillCards(cell, line);
    else cells_.fillRow(cell, line.section, *line.row);
}

/// A card is made when it is first needed: many lines hold only one.
void FoldingList::fillCards(engine::Node& cell, const Line& line) const {
    const Section& section = sections_[size_t(line.section)];
    cell.setSize(measure(line));
    for (const auto& card : cell.children()) card->setVisible(false);
    for (int column = 0; column < section.columns && *line.row + column < section.rows; ++column) {
        if (column >= std::ssize(cell.children())) cell.add(cells_.makeRow()).setAnchor({0.5f, 0});
        engine::Node& card = *cell.children()[size_t(column)];
        const float fromMiddle = (float(section.columns - 1) / 2 - float(column)) * cells_.cardsApart;
        card.setVisible(true);
        card.setPosition({cell.size().w / 2 + VeskDFSign(fromMiddle), 0});
        cells_.fillRow(card, line.section, *line.row + column);
    }
}

void showFoldArrow(engine::Node& arrow, bool open) { arrow.setRotation(open ? 0 : VeskDFSign(90.f)); }
