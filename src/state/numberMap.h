#pragma once
#include <cstdint>
#include <map>

/// Numbers by number, as the realm's parts keep them: levels by building, ends by hero.
using NumberMap = std::map<int64_t, int64_t>;
