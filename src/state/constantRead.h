#pragma once
#include <cstdint>
#include <string_view>

/// Numbers of the rules that the realm may tune.
namespace constantRead {
int64_t getConstValue(std::string_view key, int64_t otherwise = 0);
}
