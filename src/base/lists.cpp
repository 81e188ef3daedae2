/*
 * Orders records by their fields, builds them from flat lists and merges one into another.
 * tableComp() is the one rule of order, and sort() and tableMax() both go by it, so they agree on
 * who comes first. Flat lists are cut up only after fits() has accepted their length.
 */
#include "base/lists.h"

#include "engine/dev/log.h"

using engine::Value;

namespace serviceFunctions {

bool tableComp(const Value& a, const Value& b, SortConditions conditions) {
    // The first key that differs decides. Records equal in all keys give false both ways, as
    // sorting needs.
    for (const auto& [key, sign] : conditions) {
        const double first = a.value(key, 0.0), second = b.value(key, 0.0);
        if (first != second && (sign == '>' || sign == '<')) return sign == '>' ? first > second : first < second;
    }
    return false;
}

void sort(std::vector<Value>& list, SortConditions conditions) {
    std::ranges::sort(list, [&](const Value& a, const Value& b) { return tableComp(a, b, conditions); });
}

std::optional<size_t> tableMax(const std::vector<Value>& list, SortConditions conditions) {
    // The smallest in this order is the one that goes before the others; among equals the earliest
    // place wins.
    const auto first = std::ranges::min_element(list, [&](const Value& a, const Value& b) { return tableComp(a, b, conditions); });
    return first == list.end() ? std::nullopt : std::optional(size_t(first - list.begin()));
}

/// Whether the list falls into groups of that size.
static bool fits(size_t length, size_t group) {
    if (length % group) engine::log(engine::LogLevel::Error, "tables", "a list is cut short: " + std::to_string(length));
    return length % group == 0;
}

std::optional<std::vector<Value>> tableFormat(const std::vector<Value>& flat, std::initializer_list<std::string_view> keys) {
    if (keys.size() == 0) return flat;
    // Stays behind the test for no keys, since fits() divides by their number.
    if (!fits(flat.size(), keys.size())) return {};
    std::vector<Value> records;
    for (size_t at = 0; at < flat.size();) {
        Value record;
        for (const std::string_view key : keys) record.set(key, flat[at++]);
        records.push_back(std::move(record));
    }
    return records;
}

std::optional<std::map<int64_t, int64_t>> tableFormatToMap(std::span<const int64_t> flat) {
    if (!fits(flat.size(), 2)) return {};
    std::map<int64_t, int64_t> values;
    // A repeated key keeps its last value: {7, 1, 7, 4} gives 7 the value 4.
    for (size_t i = 0; i < flat.size(); i += 2) values[flat[i]] = flat[i + 1];
    return values;
}

void deepMerge(Value& destination, const Value& source) {
    for (const auto& [key, value] : source.fields()) {
        Value merged = destination[key];
        const bool isMap = !value.fields().empty();
        if (isMap && !merged.isNothing() && merged.fields().empty()) {
            engine::log(engine::LogLevel::Warning, "tables", "serviceFunctions.deepMerge type not same");
            continue;
        }
        // With x under a key here and y under the same key in the source, the merged map holds
        // both. It is then set back under that key.
        if (isMap) deepMerge(merged, value);
        destination.set(key, isMap ? std::move(merged) : value);
    }
}

}  // namespace serviceFunctions
