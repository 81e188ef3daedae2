#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/object/value.h"
#include "engine/store/columns.h"

namespace engine {
/// One line of comma-separated text. Quoted cells may hold commas, line ends and doubled quotes.
struct CsvLine {
    int number = 1;  // in the file
    std::vector<std::string> cells;
};
std::vector<CsvLine> parseCsv(std::string_view text);

/// One line of a table while it is read. An empty or faulty cell leaves the field as it is; a fault is logged with file and line.
class Cells {
public:
    void operator()(std::string_view column, std::string& field) const;
    void operator()(std::string_view column, bool& field) const;  // yes, no
    void operator()(std::string_view column, int& field) const;
    void operator()(std::string_view column, int64_t& field) const;
    void operator()(std::string_view column, float& field) const;
    void operator()(std::string_view column, double& field) const;
    void operator()(std::string_view column, Value& field) const;                                     // JSON
    void operator()(std::string_view column, std::vector<std::string>& field) const;                  // a|b|c
    void operator()(std::string_view column, std::vector<int64_t>& field) const;                      // 1|2|3
    void operator()(std::string_view column, std::vector<std::pair<int64_t, int64_t>>& field) const;  // id:count|id:count
    /// The same for any struct that begins with an id and a count.
    template <class Stack>
    void operator()(std::string_view column, std::vector<Stack>& field) const {
        std::vector<std::pair<int64_t, int64_t>> stacks;
        (*this)(column, stacks);
        if (!stacks.empty()) field.clear();
        for (const auto& [id, count] : stacks) field.push_back({id, count});
    }
    /// Several columns, named as "id, price" (COLUMNS, NAMED).
    template <class First, class Second, class... More>
    void operator()(std::string_view columns, First& first, Second& second, More&... more) const {
        (*this)(columns.substr(0, columns.find(',')), first);
        (*this)(columns.substr(columns.find(',') + 2), second, more...);
    }
    /// Logs what is wrong with this line.
    void fault(std::string_view what) const;

private:
    friend void readTable(std::string_view, const std::function<void(const Cells&, std::string_view)>&);
    std::string_view cell(std::string_view column) const;
    template <class T>
    void number(std::string_view column, T& field) const;
    std::string file_;
    std::vector<std::string> columns_;
    mutable size_t next_ = 0;  // columns are mostly asked for in the order in which they stand
    CsvLine line_;
};

/// Calls `each` for every line of res/tables/NAME.csv below the first, which names the columns, with its first cell as its key.
void readTable(std::string_view name, const std::function<void(const Cells&, std::string_view key)>& each);

/// The number in a key that is written as a number would be.
std::optional<int64_t> numberIn(std::string_view key);

/// Counts how often tables had to be read again, because their files changed.
int tableGeneration();
void reloadTables();
void reportMissingRow(std::string_view table, std::string_view key);

/// res/tables/NAME.csv, read when it is first asked for. `Row` names what a line fills: COLUMNS(id, price)
template <class Row>
class Table {
public:
    explicit Table(std::string name) : name_(std::move(name)) {}
    const std::vector<Row>& rows() const {
        if (read_ != tableGeneration()) read();
        return rows_;
    }
    /// The first row with that key, which is the first column; null when there is none.
    const Row* find(std::string_view key) const {
        rows();
        const auto found = places_.find(std::string(key));
        return found == places_.end() ? nullptr : &rows_[found->second];
    }
    const Row* find(int64_t key) const {
        rows();
        const auto found = placesByNumber_.find(key);
        return found == placesByNumber_.end() ? nullptr : &rows_[found->second];
    }
    /// For a row that has to be there: a missing one is named in the log, and an empty one takes its place.
    const Row& at(std::string_view key) const {
        static const Row empty{};
        const Row* row = find(key);
        if (!row) reportMissingRow(name_, key);
        return row ? *row : empty;
    }
    const Row& at(int64_t key) const {
        const Row* row = find(key);
        return row ? *row : at(std::to_string(key));
    }

private:
    void read() const {
        rows_.clear();
        places_.clear();
        placesByNumber_.clear();
        read_ = tableGeneration();
        readTable(name_, [this](const Cells& cells, std::string_view key) {
            places_.emplace(key, rows_.size());
            if (const auto number = numberIn(key)) placesByNumber_.emplace(*number, rows_.size());
            rows_.emplace_back().read(cells);
        });
    }
    std::string name_;
    mutable std::vector<Row> rows_;
    mutable std::unordered_map<std::string, size_t> places_;
    mutable std::unordered_map<int64_t, size_t> placesByNumber_;
    mutable int read_ = -1;
};
}  // namespace engine
