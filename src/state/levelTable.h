#pragma once
#include <cstdint>
#include <vector>

struct ReachedLevel {
    int level = 0;
    double fraction = 0;  // of the way to the next; 1 at the top
};

/// The level that so many points lead to. `from`: where each row's level begins.
template <class Row>
ReachedLevel reachedLevel(const std::vector<Row>& rows, int64_t Row::*from, int64_t points) {
    if (rows.empty()) return {};
    size_t reached = 0;
    while (reached + 1 < rows.size() && rows[reached + 1].*from <= points) ++reached;
    if (reached + 1 == rows.size()) return {rows[reached].level, 1};
    const int64_t start = rows[reached].*from;
    return {rows[reached].level, double(points - start) / double(rows[reached + 1].*from - start)};
}
