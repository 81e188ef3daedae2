#include "engine/texture/sketch.h"

#include <GLES3/gl3.h>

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

/// With the gaps around its cell, where an earlier picture may have been.
void hang(const Begun& picture) {
    Texture& texture = *picture.cell.texture;
    const PixelRect& cell = picture.cell.area;
    PixelRect all = picture.painter.area();
    all.x += cell.x, all.y += cell.y;
    const PixelRect shown = all.cut({0, 0, int(texture.pixels().w), int(texture.pixels().h)});
    if (shown.empty()) return;
    if (!texture.shared()) texture.changed();  // of a shared one only free cells are painted: see giveBack()
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture.handle());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, all.w);
    const uint32_t* from = picture.painter.pixels() + (shown.y - all.y) * all.w + (shown.x - all.x);
    glTexSubImage2D(GL_TEXTURE_2D, 0, shown.x, shown.y, shown.w, shown.h, GL_RGBA, GL_UNSIGNED_BYTE, from);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
}
}  // namespace

void beginPicture(Sketch sketch, const Cell& cell, std::shared_ptr<const void> hold) {
    constexpr int pixelsAtOnce = 20'000;
    const Sheet& sheet = sketch.sheet;
    const int low = -1, high = sheet.height + 1, rows = sketch.divides ? std::max(1, pixelsAtOnce / (sheet.width + 2)) : high - low;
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
    for (const auto& part : begun()) hang(*part);
    begun().clear();
}
}  // namespace engine
