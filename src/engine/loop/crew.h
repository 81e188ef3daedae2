#pragma once
#include <functional>

namespace engine {
/// Work that the next frame waits for: all cores share it, from now on.
void shareWork(std::function<void()> work);
/// Helps until all of it is done.
void finishSharedWork();
}  // namespace engine
