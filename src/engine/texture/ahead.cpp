#include "engine/texture/ahead.h"

#include "engine/loop/memory.h"
#include "engine/loop/window.h"
#include "engine/store/table.h"
#include "engine/texture/texture.h"
#include "engine/time/clock.h"

namespace engine {
void prepareOpenings(OwnerId owner) {
    struct Frame {
        std::string name;
        Size size;
    };
    const auto frames = std::make_shared<std::deque<Frame>>();
    readTable("../art/ahead", [&](const Cells& cells, std::string_view name) {
        Frame& frame = frames->emplace_back(std::string(name));
        cells("width", frame.size.w), cells("height", frame.size.h);
    });
    scheduler().once(owner, 1, [=] {  // what the scene itself shows comes first
        scheduler().every(owner, 0, [frames, hasRoom = false](float) mutable {
            if (isPlayerBusy()) return;
            if ((!hasRoom || frames->empty()) && keepRoom()) return;
            hasRoom = true;
            if (frames->empty()) return;
            findPicture(frames->front().name, frames->front().size);
            frames->pop_front();
        });
    });
}
}  // namespace engine
