#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
/// One line of a table while it is read. An empty or faulty cell leaves the field as it is; a fault is logged with file and line.
class Cells {
public:
    void operator()(std::string_view column, std::string& field) const;
    void operator()(std::string_view column, bool& field) const;  // yes, no
    void operator()(std::string_view column, int& field) const;
    void operator()(std::string_view column, int64_t& field) const;
    void operator()(std::string_view column, float& field) const;
    void operator()(std::string_view column, double& field) const;
    void operator()(std::string_view column, std::vector<std::string>& field) const;                   // a|b|c
    void operator()(std::string_view column, std::vector<std::pair<int64_t, int64_t>>& field) const;  // id:count|id:count
    /// Logs what is wrong with this line.
    void fault(std::string_view what) const;

private:
    friend void readTable(std::string_view, const std::function<void(const Cells&)>&);
    std::string_view cell(std::string_view column) const;
    template <class T>
    void number(std::string_view column, T& field) const;
    std::string file_;
    int line_ = 0;
    std::vector<std::string> columns_, cells_;
};

/// Calls `each` for every line of res/tables/<name>.csv below the first, which names the columns.
void readTable(std::string_view name, const std::function<void(const Cells&)>& each);

/// The rows of a table. `Row` says how a line fills it: void read(const Cells& cells) { cells("id", id); cells("price", price); }
template <class Row>
std::vector<Row> loadTable(std::string_view name) {
    std::vector<Row> rows;
    readTable(name, [&](const Cells& cells) { rows.emplace_back().read(cells); });
    return rows;
}
}  // namespace engine
