/*
 * Tabular checks for definitions that vary by edition: the macros build rows, and expectValues
 * compares each with its column.
 */
#pragma once
#include <gtest/gtest.h>

#include <initializer_list>

#include "base/constants/edition.h"

/// A definition, and what it should be in each edition.
struct EditionCase {
    const char* name;
    int64_t actual, yul, wib;
};
// The macro also turns the name into text, which identifies a failing row.
#define BOTH(name, value) \
    EditionCase { #name, name, value, value }
#define EACH(name, yul, wib) \
    EditionCase { #name, name, yul, wib }
inline constexpr auto none = EditionValue::absent;

inline void expectValues(std::initializer_list<EditionCase> cases) {
    for (const auto& row : cases) EXPECT_EQ(row.actual, IsArClient() ? row.yul : row.wib) << row.name;
}
