#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/object/value.h"

namespace engine {
/// The cells of a comma-separated text, line by line; quoted ones may hold commas, line ends and doubled quotes.
struct CsvLine {
    int number = 0;  // in the file, from 1
    std::vector<std::string> cells;
};
std::vector<CsvLine> parseCsv(std::string_view text);

// How a cell becomes a field. False: it can't be read as one. An empty cell leaves the field as it is.
bool readCell(std::string_view cell, bool& field);
bool readCell(std::string_view cell, int& field);
bool readCell(std::string_view cell, int64_t& field);
bool readCell(std::string_view cell, float& field);
bool readCell(std::string_view cell, double& field);
bool readCell(std::string_view cell, std::string& field);
bool readCell(std::string_view cell, Value& field);                                          // JSON
bool readCell(std::string_view cell, std::vector<int64_t>& field);                           // 1|2|3
bool readCell(std::string_view cell, std::vector<std::string>& field);                       // a|b|c
bool readCell(std::string_view cell, std::vector<std::pair<int64_t, int64_t>>& field);       // id:count|id:count

/// Which column fills which field of a row.
template <class Row>
class Columns {
public:
    template <class Field>
    Columns& operator()(std::string_view name, Field Row::*field) {
        readers_.emplace_back(name, [field](void* row, std::string_view cell) { return readCell(cell, static_cast<Row*>(row)->*field); });
        return *this;
    }

private:
    template <class>
    friend class Table;
    std::vector<std::pair<std::string_view, std::function<bool(void*, std::string_view)>>> readers_;
};

using ColumnReaders = std::vector<std::pair<std::string_view, std::function<bool(void*, std::string_view)>>>;
/// Names file and line of every fault in the log and goes on with the next cell. `add` makes a row to fill.
void readTable(std::string_view name, const ColumnReaders& readers, const std::function<void*(std::string_view key)>& add);
/// Counts how often tables had to be read again, because their files changed.
int tableGeneration();
void reloadTables();

/// res/tables/NAME.csv: a row for each line, read when it is first asked for. The first column is the key. Row states its columns:
///     static void columns(Columns<Row>& c) { c("id", &Row::id)("price", &Row::price); }
template <class Row>
class Table {
public:
    explicit Table(std::string name) : name_(std::move(name)) {}
    const std::vector<Row>& rows() const {
        if (read_ != tableGeneration()) read();
        return rows_;
    }
    /// The first row with that key; null when there is none.
    const Row* find(std::string_view key) const {
        rows();
        const auto found = places_.find(std::string(key));
        return found == places_.end() ? nullptr : &rows_[found->second];
    }
    const Row* find(int64_t key) const { return find(std::to_string(key)); }

private:
    void read() const {
        rows_.clear();
        places_.clear();
        read_ = tableGeneration();
        Columns<Row> columns;
        Row::columns(columns);
        readTable(name_, columns.readers_, [this](std::string_view key) -> void* {
            places_.emplace(key, rows_.size());
            return &rows_.emplace_back();
        });
    }
    std::string name_;
    mutable std::vector<Row> rows_;
    mutable std::unordered_map<std::string, size_t> places_;
    mutable int read_ = -1;
};
}  // namespace engine
