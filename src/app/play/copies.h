#pragma once
#include <optional>

namespace play {
/// Makes a copy of the process, which goes on from here with nothing and saves nothing any more. Once it has ended, this one goes on with
/// its status: 0 if it came to its _exit(0) in time. Only a process that works alone can be copied.
std::optional<int> awaitCopy(int mostSeconds);
}  // namespace play
