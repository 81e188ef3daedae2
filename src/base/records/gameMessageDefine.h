#pragma once
#include <span>
#include <string_view>

/// The names of all messages, each once. A message's id is 1000 + its place, counted from 1.
std::span<const std::string_view> gameMessageDefine();
