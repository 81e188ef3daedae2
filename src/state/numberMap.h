#pragma once
#include <cstdlib>
#include <map>

#include "engine/object/value.h"

/// Numbers by number, as the realm's parts keep them: levels by building, ends by hero.
using NumberMap = std::map<int64_t, int64_t>;

inline NumberMap readNumbers(const engine::Value& record) {
    NumberMap numbers;
    for (const auto& [key, number] : record.fields()) numbers[std::strtoll(key.c_str(), nullptr, 10)] = number.whole().value_or(0);
    return numbers;
}
inline engine::Value writeNumbers(const NumberMap& numbers) {
    engine::Value record;
    for (const auto& [key, number] : numbers) record.set(std::to_string(key), number);
    return record;
}
