#pragma once

namespace engine {
/// A start touches a hundred megabytes for the first time: in large pages, used again when freed, that takes half the time.
void hoardMemory();
/// From here on what is freed goes back to the system, since pictures are painted through large buffers. So does code that
/// ran only once.
void returnFreedMemory();
}  // namespace engine
