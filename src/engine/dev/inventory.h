#pragma once
#include <string>
#include <vector>

// What the engine holds, for developers.
namespace engine {
/// Known layouts whose file has gone since they were counted, as with a replacement that was removed.
std::vector<std::string> missingLayouts();
/// A line for each loaded picture and sheet, and one for those that are drawn.
std::vector<std::string> describeTextures();
/// Name, width and height in points of each drawn frame that showed in this step, as in res/art/ahead.csv.
std::vector<std::string> framesShown();
}  // namespace engine
