#pragma once
#include <string>

namespace play {
/// For a copy of the process, with a screen open: lets a day and a week pass, and names, a line each, what the screen still offers though
/// it is `refused` by then, and each `orphan` that outlives the page from which it was opened.
std::string whatOutlivesItsTime();
}  // namespace play
