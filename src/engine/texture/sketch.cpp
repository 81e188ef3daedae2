#include "engine/texture/sketch.h"

#include <GLES3/gl3.h>

#include "engine/loop/crew.h"
#include "engine/texture/pictures.h"

namespace engine {
namespace {
struct Begun {
    Sketch sketch;
    Cell cell;
    std::shared_ptr<const void> hold;  // its cell is given to nobody else
    std::optional<Painter> painter;
};
std::vector<std::shared_ptr<Begun>>& begun() {
    static auto& all = *new std::vector<std::shared_ptr<Begun>>;
    return all;
}

/// With the gaps around its cell, where an earlier picture may have been.
void hang(const Begun& picture) {
    Texture& texture = *picture.cell.texture;
    const PixelRect& cell = picture.cell.area;
    constexpr int edge = Painter::edge;
    const PixelRect framed{cell.x - edge, cell.y - edge, cell.w + 2 * edge, cell.h + 2 * edge};
    const PixelRect shown = framed.cut({0, 0, int(texture.pixels().w), int(texture.pixels().h)});
    if (!texture.shared()) texture.changed();  // of a shared one only free cells are painted: see giveBack()
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture.handle());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, framed.w);
    const uint32_t* from = picture.painter->pixels() + (shown.y - framed.y) * framed.w + (shown.x - framed.x);
    glTexSubImage2D(GL_TEXTURE_2D, 0, shown.x, shown.y, shown.w, shown.h, GL_RGBA, GL_UNSIGNED_BYTE, from);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
}
}  // namespace

void beginPicture(Sketch sketch, const Cell& cell, std::shared_ptr<const void> hold) {
    const auto picture = std::make_shared<Begun>(std::move(sketch), cell, std::move(hold));
    begun().push_back(picture);
    shareWork([picture] {
        picture->painter.emplace(picture->sketch.sheet);
        for (const auto& stroke : picture->sketch.strokes) stroke(*picture->painter);
    });
}

void finishPictures() {
    if (begun().empty()) return;
    finishSharedWork();
    for (const auto& picture : begun()) hang(*picture);
    begun().clear();
}
}  // namespace engine
