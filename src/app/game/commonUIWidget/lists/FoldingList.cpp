#include "app/game/commonUIWidget/lists/FoldingList.h"

#include "app/common/nodes/mirroring.h"

FoldingList::FoldingList(engine::VirtualList& list, Cells cells) : list_(list), cells_(std::move(cells)) {
    enum Kind { Head, Row };
    list_.setSource({.count = [this] { return int(lines_.size()); },
                     .kind = [this](int index) -> int { return lines_[size_t(index)].row ? Row : Head; },
                     .measure = [this](int index) { return measure(lines_[size_t(index)]); },
                     .make = [this](int kind) { return kind == Head ? cells_.makeHead() : cells_.makeRow(); },
                     .fill = [this](engine::Node& cell, int index) { fill(cell, lines_[size_t(index)]); }});
}

void FoldingList::show(std::vector<Section> sections) {
    sections_ = std::move(sections);
    lines_.clear();
    for (int place = 0; const Section& section : sections_) {
        lines_.push_back({place});
        for (int row = 0; section.open && row < section.rows; ++row) lines_.push_back({place, row});
        ++place;
    }
    list_.refresh(engine::ScrollView::Hold::Offset);
}

void FoldingList::keepHeadInView(int section) {
    const int head = int(std::ranges::find(lines_, Line{section}) - lines_.begin());
    if (head <= list_.firstVisible()) list_.showItem(head);
}

void FoldingList::showRow(int section, int row) {
    const auto line = std::ranges::find(lines_, Line{section, row});
    if (line != lines_.end()) list_.showItem(int(line - lines_.begin()), 0.5f);
}

engine::Size FoldingList::measure(const Line& line) const {
    return {list_.size().w, line.row ? sections_[size_t(line.section)].rowHeight : cells_.headHeight};
}

void FoldingList::fill(engine::Node& cell, const Line& line) const {
    if (line.row) cells_.fillRow(cell, line.section, *line.row);
    else cells_.fillHead(cell, line.section);
}

void showFoldArrow(engine::Node& arrow, bool open) { arrow.setRotation(open ? 0 : VeskDFSign(90.f)); }
