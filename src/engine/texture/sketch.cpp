#include "engine/texture/sketch.h"

#include "engine/loop/crew.h"
#include "engine/texture/pictures.h"

namespace engine {
namespace {
/// Some rows of a picture.
struct Begun {
    std::shared_ptr<const Sketch> sketch;
    Cell cell;
    std::shared_ptr<const void> hold;  // its cell is given to nobody else
    Painter painter;
};
std::vector<std::shared_ptr<Begun>>& begun() {
    static auto& all = *new std::vector<std::shared_ptr<Begun>>;
    return all;
}
}  // namespace

void beginPicture(Sketch sketch, const Cell& cell, std::shared_ptr<const void> hold) {
    constexpr int pixelsAtOnce = 20'000;
    const Sheet& sheet = sketch.sheet;
    const int low = -1, high = sheet.height + 1, rows = std::max(1, pixelsAtOnce / (sheet.width + 2));
    const auto shared = std::make_shared<const Sketch>(std::move(sketch));
    for (int from = low; from < high; from += rows) {
        const auto part = std::make_shared<Begun>(shared, cell, hold, Painter(shared->sheet, from, std::min(high, from + rows)));
        begun().push_back(part);
        shareWork([part] {
            part->painter.begin();
            for (const auto& stroke : part->sketch->strokes) stroke(part->painter);
        });
    }
}

void finishPictures() {
    if (begun().empty()) return;
    finishSharedWork();
    for (const auto& part : begun()) {
        Texture& texture = *part->cell.texture;
        if (!texture.shared()) texture.changed();  // of a shared one only free cells are painted: see giveBack()
        fillCell(part->cell, part->painter.area(), part->painter.pixels());
    }
    begun().clear();
}
}  // namespace engine
