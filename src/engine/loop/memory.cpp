#include "engine/loop/memory.h"

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdint>
#include <cstdlib>

namespace engine {
constexpr uintptr_t hoard = 96 << 20, largePage = 2 << 20;

static void adviseHeap(int advice) {
    static const uintptr_t end = reinterpret_cast<uintptr_t>(sbrk(0)) / largePage * largePage;
    madvise(reinterpret_cast<void*>(end - hoard), hoard, advice);  // only advice: a system without large pages goes on as before
}

void hoardMemory() {
    mallopt(M_ARENA_MAX, 1);
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 2 * hoard);
    mallopt(M_TOP_PAD, hoard + largePage);
    void* volatile grown = std::malloc(largePage);  // volatile: or the compiler leaves both out
    std::free(grown);
    mallopt(M_TOP_PAD, 128 << 10);
    adviseHeap(MADV_HUGEPAGE);
}

void returnFreedMemory() {
    mallopt(M_MMAP_THRESHOLD, 96 << 10);  // a picture has pages of its own; what the renderer takes for each frame, 64 KB, has not
    mallopt(M_TRIM_THRESHOLD, 8 << 20);   // or what it takes is given back and touched anew in every frame
    adviseHeap(MADV_NOHUGEPAGE);
    malloc_trim(0);
}
}  // namespace engine
