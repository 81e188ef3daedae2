#pragma once
#include <cstddef>

namespace engine {
/// A start touches a hundred megabytes for the first time: in large pages, used again when freed, that takes half the time.
void hoardMemory();
/// From here on what is freed goes back to the system, since pictures are painted through large buffers. So does idle code.
void returnFreedMemory();
/// To touch memory for the first time takes longer than painting in it: the 4 MB of a shared texture cost 8 ms. So what a new screen's
/// textures, nodes and words take is touched ahead, a little in each call. False: it is complete.
bool keepRoom();
/// While it lives, a buffer of that size that somebody else takes, as the renderer for a texture, comes from there.
class KeptRoom {
public:
    explicit KeptRoom(size_t bytes);
    ~KeptRoom();
    KeptRoom(const KeptRoom&) = delete;
};
/// Large libraries that run only now and then, such as the renderer's compiler: cheap, and read again as soon as they run.
void returnIdleCode();
}  // namespace engine
