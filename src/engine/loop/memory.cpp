#include "engine/loop/memory.h"

#include <GLES3/gl3.h>
#include <link.h>
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdint>
#include <cstdlib>
#include <span>

#include "engine/render/renderer.h"
#include "engine/text/fontFiles.h"
#include "engine/texture/pictures.h"

namespace engine {
constexpr uintptr_t hoard = 96 << 20, largePage = 2 << 20;

struct Thresholds {
    int ownPages = 32 << 20;  // what is as large has pages of its own, which go back to the system with it
    int trimmed = 2 * hoard;  // so much stays with the heap when it ends in free memory
};
static Thresholds thresholds;
static void obey(const Thresholds& wanted) {
    mallopt(M_MMAP_THRESHOLD, wanted.ownPages);
    mallopt(M_TRIM_THRESHOLD, wanted.trimmed);
}

static void adviseHeap(int advice) {
    static const uintptr_t end = reinterpret_cast<uintptr_t>(sbrk(0)) / largePage * largePage;
    madvise(reinterpret_cast<void*>(end - hoard), hoard, advice);  // only advice: a system without large pages goes on as before
}

void hoardMemory() {
    mallopt(M_ARENA_MAX, 1);
    obey(thresholds);
    mallopt(M_TOP_PAD, hoard + largePage);
    void* volatile grown = std::malloc(largePage);  // volatile: or the compiler leaves both out
    std::free(grown);
    mallopt(M_TOP_PAD, 128 << 10);
    adviseHeap(MADV_HUGEPAGE);
}

namespace {
/// Room for a large texture, or for some smaller ones.
class Block {
public:
    explicit Block(size_t whole) : whole_(whole) {}
    /// False: all of it is touched.
    bool prepare() {
        constexpr size_t atOnce = 256 << 10, page = 4 << 10;
        if (size_ < whole_ / 4 * 3) {
            std::free(from_), std::free(behind_);
            obey({});
            from_ = std::malloc(whole_), size_ = whole_, touched_ = 0;
            behind_ = std::realloc(std::malloc(whole_), page);  // or the heap would join what is cut off with its own free end
            obey(thresholds);
        }
        if (touched_ >= size_) return false;
        auto* const bytes = static_cast<volatile std::byte*>(from_);
        for (const size_t end = std::min(size_, touched_ + atOnce); touched_ < end; touched_ += page) bytes[touched_] = std::byte(0);
        return true;
    }
    size_t size() const { return size_; }
    bool holds(size_t bytes) const { return touched_ >= size_ && size_ > bytes; }
    /// The heap gives what fits best of all that is free: just this piece.
    void cutOff(size_t bytes) { from_ = std::realloc(from_, size_ -= bytes); }

private:
    void *from_ = nullptr, *behind_ = nullptr;
    size_t whole_, size_ = 0, touched_ = 0;
};
constexpr size_t sharedTexture = (4 << 20) + (128 << 10), background = 7 << 20;  // the chat's is taller than its screen
std::array room{Block(sharedTexture), Block(background)};

/// The nodes and words of a screen come from free pieces of the heap: so much of them is touched.
void touchHeap() {
    constexpr size_t piece = 64 << 10, page = 4 << 10;
    std::array<void*, 32> pieces{};
    for (void*& each : pieces) {
        each = std::malloc(piece);
        for (size_t at = 0; at < piece; at += page) static_cast<volatile std::byte*>(each)[at] = std::byte(0);
    }
    std::ranges::for_each(pieces, std::free);
}
}  // namespace

bool keepRoom() {
    if (std::ranges::any_of(room, &Block::prepare)) return true;
    touchHeap();
    return false;
}

KeptRoom::KeptRoom(size_t bytes) {
    std::ranges::sort(room, {}, &Block::size);  // another whole one stays ready
    const auto block = std::ranges::find_if(room, [bytes](const Block& block) { return block.holds(bytes); });
    if (block == room.end()) return;
    obey({});
    block->cutOff(bytes);
}
KeptRoom::~KeptRoom() { obey(thresholds); }

/// A library of this size is seldom needed, and never whole: the renderer's compiler runs when something is drawn in a new way. The
/// tables of names that each program begins with are read only while it starts. Both are read again from their files when needed.
static int returnLibrary(dl_phdr_info* library, size_t, void*) {
    constexpr size_t largeCode = 4 << 20, largeTables = 1 << 20;
    const bool isProgram = !*library->dlpi_name;  // its code may have been changed while it runs: see src/engine/dev/liveCode.h
    const auto page = uintptr_t(sysconf(_SC_PAGESIZE));
    for (const ElfW(Phdr) & part : std::span(library->dlpi_phdr, library->dlpi_phnum)) {
        const bool isCode = part.p_flags == (PF_R | PF_X) && !isProgram, isTable = part.p_flags == PF_R;
        if (part.p_type != PT_LOAD || !(isCode || isTable) || part.p_memsz < (isCode ? largeCode : largeTables)) continue;
        const uintptr_t from = (library->dlpi_addr + part.p_vaddr) / page * page, end = library->dlpi_addr + part.p_vaddr + part.p_memsz;
        madvise(reinterpret_cast<void*>(from), end - from, MADV_DONTNEED);
    }
    return 0;
}

void returnIdleCode() { dl_iterate_phdr(returnLibrary, nullptr); }

void returnFreedMemory() {
    // A picture has pages of its own. What the renderer takes for each frame, 64 KB, has not, or it is touched anew in every frame.
    obey(thresholds = {.ownPages = 96 << 10, .trimmed = 8 << 20});
    adviseHeap(MADV_NOHUGEPAGE);
    tidyPictures();
    restFonts();
    restMasks();
    glReleaseShaderCompiler();  // it takes 6 MB, and as long to make as ten programs: at the start all share one
    malloc_trim(0);
    returnIdleCode();
}
}  // namespace engine
