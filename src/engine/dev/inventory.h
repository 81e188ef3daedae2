#pragma once
#include <string>
#include <vector>

// What the engine holds, for developers.
namespace engine {
/// Known layouts whose file has gone since they were counted, as with a replacement that was removed.
std::vector<std::string> missingLayouts();
/// A line for each loaded picture and sheet, and one for those that are drawn.
std::vector<std::string> describeTextures();
}  // namespace engine
