#pragma once
#include <string>

namespace engine {
class Node;
/// What can be read on it, but for numbers, which run by themselves.
std::string wordsIn(const Node& node);
}  // namespace engine
