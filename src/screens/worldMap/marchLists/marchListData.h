#pragma once
#include <cstdint>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/object/fn.h"

/// Where the rows of a long list of marches stand: in sections of rows of one height, those that the player's filters hide below a header.
/// Heights count upwards from the bottom of the list's content. Rows are known by the keys under which their source has them.
class MarchListData {
public:
    struct Section {
        float singleH = 0;
        float offsetY = 0;  // of the header, which stands above the first section that has rows and an offset
        bool isMass = false, isFilter = false;
        std::vector<int64_t> rows;
    };
    /// A section that has rows. Indexes count over all rows of the list.
    struct Cell {
        const Section* queue;
        int beginIndex, endIndex;
        float beginHeight, endHeight;  // the first row's upper edge, the last row's lower edge
        float singleH;
    };
    struct Height {
        float content = 0;
        float filter = 0;  // of the header's upper edge; 0: there is none
    };

    /// In the order in which they are shown. The content is never lower than `scrollH`.
    MarchListData(std::vector<Section> sections, float scrollH) : sections_(std::move(sections)), scrollH_(scrollH) {}
    MarchListData(const MarchListData&) = delete;

    bool isHasQueue() const { return !places_.empty(); }
    bool isHasFiler() const;
    Height getScrollMaxHeight() const;
    const std::vector<Cell>& getTableData() const;
    std::optional<float> getQueuePosByID(int64_t indexID) const;  // the row's upper edge
    /// The row at a height. On the border between two the lower one is the `begin` of a window, the upper one its end.
    int getQueueIndexByPos(float pos, bool begin) const;
    const std::vector<int64_t>& getQueueByType(bool isMass, bool isFilter) const;
    void updateQueueScrollH(float scrollH) { scrollH_ = scrollH, resetCache(); }

protected:
    /// Into its section, at its end unless a position is given.
    void place(int64_t indexID, bool isMass, bool isFilter, std::optional<size_t> position = {});
    void displace(int64_t indexID);
    void clearPlaces();
    void resetCache() { height_.reset(), cells_.reset(); }

private:
    struct Place {
        size_t section, position;
    };
    size_t sectionFor(bool isMass, bool isFilter) const;
    void renumber(size_t section, size_t from);

    std::vector<Section> sections_;
    float scrollH_;
    std::unordered_map<int64_t, Place> places_;
    mutable std::optional<Height> height_;
    mutable std::optional<std::vector<Cell>> cells_;
};

/// The same with what the rows show.
template <class Data>
class MarchRows : public MarchListData {
public:
    struct Row {
        int64_t indexID = 0;
        Data data;
        bool isFilter = false, isMass = false;
    };
    struct Listener {
        engine::Fn<const Row*, bool> refreshByData;   // rows came, went or moved; true: the cell of this one is no longer right
        engine::Fn<const Row&> refreshSinggleByData;  // only its data changed
    };
    using MarchListData::MarchListData;
    void listen(Listener listener) { listener_ = std::move(listener); }

    const Row* getRow(int64_t indexID) const {
        const auto found = rows_.find(indexID);
        return found == rows_.end() ? nullptr : &found->second;
    }
    void clean() { rows_.clear(), clearPlaces(); }

    void dataLinkDelete(int64_t indexID) {
        const auto removed = rows_.extract(indexID);
        displace(indexID);
        resetCache();
        tellOfRows(removed ? &removed.mapped() : nullptr, true);
    }

protected:
    void add(Row row, std::optional<size_t> position, bool noRefresh) {
        place(row.indexID, row.isMass, row.isFilter, position);
        const Row& added = rows_[row.indexID] = std::move(row);
        resetCache();
        if (!noRefresh) tellOfRows(&added, false);
    }
    /// False for one that it doesn't hold.
    bool update(int64_t indexID, Data data, bool isFilter, bool noRefresh) {
        const auto found = rows_.find(indexID);
        if (found == rows_.end()) return false;
        Row& row = found->second;
        row.data = std::move(data);
        if (row.isFilter == isFilter) {
            if (!noRefresh && listener_.refreshSinggleByData) listener_.refreshSinggleByData(row);
            return true;
        }
        row.isFilter = isFilter;
        displace(indexID);
        place(indexID, row.isMass, isFilter);
        resetCache();
        if (!noRefresh) tellOfRows(&row, true);
        return true;
    }
    std::unordered_map<int64_t, Row>& rows() { return rows_; }
    const std::unordered_map<int64_t, Row>& rows() const { return rows_; }

private:
    void tellOfRows(const Row* row, bool isDelete) {
        if (listener_.refreshByData) listener_.refreshByData(row, isDelete);
    }
    std::unordered_map<int64_t, Row> rows_;
    Listener listener_;
};
