#pragma once

namespace engine {
/// A start touches a hundred megabytes for the first time: in large pages, used again when freed, that takes half the time.
void hoardMemory();
/// From here on what is freed goes back to the system, since pictures are painted through large buffers. So does idle code.
void returnFreedMemory();
/// Large libraries that run only now and then, such as the renderer's compiler: cheap, and read again as soon as they run.
void returnIdleCode();
}  // namespace engine
