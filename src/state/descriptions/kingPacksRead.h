#pragma once
#include <cstdint>
#include <string>

/// The gifts that a king hands out.
namespace kingPacksRead {
struct Pack {
    std::string name;  // a text's key
};
inline Pack getItem(int64_t type) { return {"king_pack_" + std::to_string(type)}; }
}  // namespace kingPacksRead
