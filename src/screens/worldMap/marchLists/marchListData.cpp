/*
 * Does the arithmetic between rows and heights for a list in sections. The sections hold the
 * order, and places_ leads back from an id to its section and position; place, displace and
 * clearPlaces change both together. Heights and cells are worked out when first asked for and kept
 * until resetCache. place and displace don't drop them, so their callers must.
 */
#include "screens/worldMap/marchLists/marchListData.h"

#include <algorithm>
#include <cmath>

bool MarchListData::isHasFiler() const {
    return std::ranges::any_of(sections_, [](const Section& section) { return section.isFilter && !section.rows.empty(); });
}

MarchListData::Height MarchListData::getScrollMaxHeight() const {
    if (height_) return *height_;
    float shown = 0, hidden = 0, header = 0;
    for (const Section& section : sections_) {
        (section.isFilter ? hidden : shown) += section.singleH * float(section.rows.size());
        if (section.isFilter) header = section.offsetY;
    }
    if (hidden > 0) hidden += header;
    const float content = std::max(shown + hidden, scrollH_);
    // With a minimum of 1000, 680 of shown rows and 240 + 50 of hidden ones, the content is 1000
    // and the header's edge 1000 - 680 = 320. The spare 30 points stay at the bottom.
    return height_.emplace(Height{content, hidden > 0 ? content - shown : 0});
}

const std::vector<MarchListData::Cell>& MarchListData::getTableData() const {
    if (cells_) return *cells_;
    cells_.emplace();
    float height = getScrollMaxHeight().content;
    int index = 0;
    bool hasHeader = false;
    for (const Section& section : sections_) {
        if (section.rows.empty()) continue;
        // The header takes room once, before the first section that has an offset and rows. In the
        // example above the cells run from 1000 to 320 and, after 50 for the header, from 270 to
        // 30.
        if (!hasHeader && section.offsetY > 0) height -= section.offsetY, hasHeader = true;
        const int count = int(section.rows.size());
        const float end = height - float(count) * section.singleH;
        cells_->push_back({&section, index, index + count - 1, height, end, section.singleH});
        index += count;
        height = end;
    }
    return *cells_;
}

std::optional<float> MarchListData::getQueuePosByID(int64_t indexID) const {
    const auto found = places_.find(indexID);
    if (found == places_.end()) return {};
    const auto& cells = getTableData();
    // Found by address, as cells point into sections_. A placed id has a cell, provided the cache
    // was reset after the last change of places.
    const auto cell = std::ranges::find(cells, &sections_[found->second.section], &Cell::queue);
    return cell->beginHeight - float(found->second.position) * cell->singleH;
}

int MarchListData::getQueueIndexByPos(float pos, bool begin) const {
    int index = 0;
    for (const Cell& cell : getTableData()) {
        // The upper edge belongs to a cell, the lower one to what follows. With rows of 340 from
        // 1000 down, height 660 gives 340/340, row 1, as a begin, but 339/340, row 0, as an end.
        if (cell.endHeight < pos && pos <= cell.beginHeight)
            return cell.beginIndex + int(std::floor((cell.beginHeight - pos - (begin ? 0 : 1)) / cell.singleH));
        // A height in the header's gap or below the last cell yields the last row above it; an
        // empty list yields 0.
        if (pos <= cell.endHeight) index = cell.endIndex;
    }
    return index;
}

size_t MarchListData::sectionFor(bool isMass, bool isFilter) const {
    const auto found =
        std::ranges::find_if(sections_, [=](const Section& each) { return each.isMass == isMass && each.isFilter == isFilter; });
    // Without a match this is one past the end, which callers use unchecked: each pair of flags in
    // use needs its section from the constructor.
    return size_t(found - sections_.begin());
}
const std::vector<int64_t>& MarchListData::getQueueByType(bool isMass, bool isFilter) const {
    return sections_[sectionFor(isMass, isFilter)].rows;
}

// --- Places

void MarchListData::place(int64_t indexID, bool isMass, bool isFilter, std::optional<size_t> position) {
    const size_t section = sectionFor(isMass, isFilter);
    auto& rows = sections_[section].rows;
    const size_t at = std::min(position.value_or(rows.size()), rows.size());
    rows.insert(rows.begin() + std::ptrdiff_t(at), indexID);
    // Enters the new row in places_ too, besides moving on those behind it.
    renumber(section, at);
}

void MarchListData::displace(int64_t indexID) {
    const auto found = places_.find(indexID);
    if (found == places_.end()) return;
    // Copied, because the erase below destroys the entry.
    const auto [section, position] = found->second;
    places_.erase(found);
    auto& rows = sections_[section].rows;
    rows.erase(rows.begin() + std::ptrdiff_t(position));
    renumber(section, position);
}

void MarchListData::renumber(size_t section, size_t from) {
    const auto& rows = sections_[section].rows;
    for (size_t i = from; i < rows.size(); ++i) places_[rows[i]] = {section, i};
}

void MarchListData::clearPlaces() {
    for (Section& section : sections_) section.rows.clear();
    places_.clear();
    resetCache();
}
