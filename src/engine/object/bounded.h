#pragma once
#include <algorithm>

namespace engine {
/// Like std::clamp, but for bounds that may cross, as where there is no room or a list is empty: then the lower one holds.
template <class T>
constexpr T bounded(T value, T least, T most) {
    return std::max(least, std::min(value, most));
}
}  // namespace engine
