#pragma once
#include "engine/store/table.h"

namespace engine {
/// A table's rows for callers who needn't know how each is read: `Cells` derives from `Row`.
template <class Row, class Cells>
class PlainRows {
public:
    explicit PlainRows(const Table<Cells>& table) : table_(table) {}
    const std::vector<Row>& operator()() const {
        if (std::exchange(read_, tableGeneration()) != tableGeneration()) rows_.assign(table_.rows().begin(), table_.rows().end());
        return rows_;
    }

private:
    const Table<Cells>& table_;
    mutable std::vector<Row> rows_;
    mutable int read_ = -1;
};
}  // namespace engine
