#include "engine/texture/ahead.h"

#include "engine/layout/layoutFile.h"
#include "engine/loop/crew.h"
#include "engine/loop/memory.h"
#include "engine/loop/window.h"
#include "engine/render/fading.h"
#include "engine/store/table.h"
#include "engine/texture/texture.h"
#include "engine/time/clock.h"

namespace engine {
void prepareOpenings(OwnerId owner) {
    struct Frame {
        std::string name;
        Size size;
    };
    std::vector<Frame> frames;
    readTable("../art/ahead", [&](const Cells& cells, std::string_view name) {
        Frame& frame = frames.emplace_back(std::string(name));
        cells("width", frame.size.w), cells("height", frame.size.h);
    });
    if (frames.empty() || worksAlone()) return;  // where nobody waits for them
    scheduler().once(owner, 1, [=] {             // what the scene itself shows comes first
        scheduler().every(owner, 0, [frames, next = size_t(0)](float) mutable {
            if (isPlayerBusy() || (next == 0 && keepRoom())) return;
            if (next == 0) readyFading();
            readNextLayouts();
            if (prepareFrame(frames[next].name, frames[next].size))  // else another thread paints its model until the next round
                findPicture(frames[next].name, frames[next].size);
            next = (next + 1) % frames.size();  // round and round: what nobody asks for is forgotten
        });
    });
}
}  // namespace engine
