#pragma once
#include <cstdint>

/// Conditions that come as a kind and a value.
namespace condParser {
/// Whether one of those that the chat asks about holds for the player (gCondType).
bool verify(int condtype, int64_t condvalue);
}  // namespace condParser
