#pragma once
#include <functional>

namespace engine {
/// From now on, all that would go to other threads is done at once on this one: the process can then be copied as it stands. Called
/// before the engine starts.
void workAlone();
bool worksAlone();
/// Whoever starts threads says so: a copy of the process has none of them, and would wait for them, or wake them, without end.
void letCopiesWorkAlone();
/// False on every thread that works beside the loop's own.
bool isOnLoop();

/// Work that the next frame waits for: all cores share it, from now on.
void shareWork(std::function<void()> work);
/// Helps until all of it is done.
void finishSharedWork();
/// No frame follows: drops what hasn't begun, and awaits the rest.
void endSharedWork();
/// Calls `each` with 0 to count - 1 and returns when all have come back. The cores share them if a frame waits: on the loop's own thread
/// and in shared work.
void shareCalls(int count, const std::function<void(int)>& each);
}  // namespace engine
