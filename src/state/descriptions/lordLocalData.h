#pragma once
#include <algorithm>
#include <cstdint>
#include <string>

/// The built-in pictures of lords, as names of frames. Every id has some: they repeat.
namespace lordLocalData {
inline constexpr int64_t looks = 12;
inline int64_t numberOfLook(int64_t imageId) { return (std::max<int64_t>(imageId, 1) - 1) % looks + 1; }
inline std::string lookOf(int64_t imageId) { return std::to_string(numberOfLook(imageId)); }
inline bool isWoman(int64_t imageId) {
    constexpr int64_t women[] = {2, 4, 7, 10, 11};
    return std::ranges::count(women, numberOfLook(imageId)) > 0;
}

inline std::string getHead(int64_t imageId) { return "head_" + lookOf(imageId); }
inline std::string getBust(int64_t imageId) { return "bust_" + lookOf(imageId); }  // the same without a ground
}  // namespace lordLocalData
