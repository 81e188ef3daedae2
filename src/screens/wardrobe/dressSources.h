#pragma once
#include <cstdint>
#include <string>
#include <vector>

/// Where a look that isn't sold comes from.
namespace dressSources {
std::string wordsOf(const std::vector<int64_t>& sources);
/// Leads to the only source, or offers them all.
void lead(const std::vector<int64_t>& sources);
}  // namespace dressSources
