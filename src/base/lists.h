#pragma once
#include <algorithm>
#include <functional>
#include <initializer_list>
#include <map>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "engine/object/value.h"
#include "engine/object/valueIn.h"

// Rules for lists and for records whose fields are only known to a table.

using engine::valueIn;

/// The first element that equals it, or whose member does; null without one.
template <std::ranges::range List, class T, class Member = std::identity>
auto* findIn(List&& list, const T& wanted, Member member = {}) {
    static_assert(std::is_lvalue_reference_v<List> || std::ranges::borrowed_range<List>, "what it points to would be gone");
    const auto found = std::ranges::find(list, wanted, member);
    return found == std::ranges::end(list) ? nullptr : &*found;
}
/// The first element for which the condition holds; null without one.
template <std::ranges::range List, class Condition, class Member = std::identity>
auto* findIf(List&& list, Condition condition, Member member = {}) {
    static_assert(std::is_lvalue_reference_v<List> || std::ranges::borrowed_range<List>, "what it points to would be gone");
    const auto found = std::ranges::find_if(list, condition, member);
    return found == std::ranges::end(list) ? nullptr : &*found;
}
/// Whether the list holds it.
template <class T>
bool VeskDisInList(const T& data, const std::vector<T>& dataList) {
    return std::ranges::find(dataList, data) != dataList.end();
}
/// Whether it holds all members of another list.
template <class T>
bool VeskDisInList(const std::vector<T>& data, const std::vector<T>& dataList) {
    return std::ranges::all_of(data, [&](const T& each) { return VeskDisInList(each, dataList); });
}
/// The list without the element at that place, from 0; without a place, without the last one.
template <class T>
std::vector<T> VeskDRemoveTableEx(std::vector<T> list, std::optional<size_t> place = {}) {
    const size_t gone = place.value_or(list.size() - 1);
    if (gone < list.size()) list.erase(list.begin() + std::ptrdiff_t(gone));
    return list;
}
/// What a map holds, in the order of its keys.
template <class Map>
std::vector<typename Map::mapped_type> VeskDSortMessTable(const Map& map) {
    std::vector<typename Map::mapped_type> values;
    for (const auto& [key, value] : std::map(map.begin(), map.end())) values.push_back(value);
    return values;
}
/// key1, value1, key2, value2 as pairs; nothing when a value is missing.
template <class T>
std::optional<std::vector<std::pair<T, T>>> VeskDchangeToMap(const std::vector<T>& list) {
    if (list.size() % 2) return {};
    std::vector<std::pair<T, T>> pairs;
    for (size_t i = 0; i < list.size(); i += 2) pairs.emplace_back(list[i], list[i + 1]);
    return pairs;
}

namespace serviceFunctions {
/// An order of records: '>' puts the larger first. The first field in which two differ decides; a missing one is 0.
struct SortCondition {
    std::string_view key;
    char sign = '<';
};
using SortConditions = std::span<const SortCondition>;
/// Whether `a` goes before `b`.
bool tableComp(const engine::Value& a, const engine::Value& b, SortConditions conditions);
void sort(std::vector<engine::Value>& list, SortConditions conditions);  // puts the list into that order
/// The place of the one that goes before all others; nothing in an empty list.
std::optional<size_t> tableMax(const std::vector<engine::Value>& list, SortConditions conditions);
/// What a map holds, sorted by itself or by a comparison.
template <class Map, class Before = std::ranges::less>
std::vector<typename Map::mapped_type> mapConvertArrayAndSort(const Map& map, Before before = {}) {
    std::vector<typename Map::mapped_type> values;
    for (const auto& [key, value] : map) values.push_back(value);
    std::ranges::sort(values, before);
    return values;
}

/// {101, 5, 102, 7} with the keys id and count as two records. Nothing, and a line in the log, when the last one is cut short.
std::optional<std::vector<engine::Value>> tableFormat(const std::vector<engine::Value>& flat, std::initializer_list<std::string_view> keys);
/// The same for pairs of a key and its value.
std::optional<std::map<int64_t, int64_t>> tableFormatToMap(std::span<const int64_t> flat);
/// Puts the fields of one record into another, maps field by field. A map never takes the place of something else.
void deepMerge(engine::Value& destination, const engine::Value& source);
}  // namespace serviceFunctions
