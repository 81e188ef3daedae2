#include "app/play/pictures.h"

#include "engine/loop/loop.h"
#include "engine/render/target.h"
#include "engine/texture/art.h"

using engine::Node, engine::Rect;

namespace play {
Painted paint(Node& root, Rect part, engine::Vec4 background) {
    static engine::Layer& layer = *new engine::Layer;  // lasts as long as the graphics driver
    layer.resize(int(engine::windowPixels().w), int(engine::windowPixels().h));
    const engine::PixelRect all{0, 0, std::max(1, int(part.w * engine::pixelsPerPoint())),
                                std::max(1, int(part.h * engine::pixelsPerPoint()))};
    engine::drawTree(root, {layer.framebuffer(), all, part}, background);
    return {all.w, all.h, engine::readPixels(layer.framebuffer(), all)};
}

bool isPainting(const engine::Sprite& picture) {
    if (picture.frame().empty()) return false;
    const engine::Drawing& drawing = engine::findDrawing(engine::stemOf(picture.frame()));
    return drawing.recipe && std::ranges::any_of(drawing.recipe->parts, [&](const engine::Part& part) {
               return part.kind == engine::Part::Model || (part.kind == engine::Part::Symbol && !drawing.symbol.empty());
           });
}

float hiddenShare(Node& screen, engine::Sprite& picture, Rect part) {
    constexpr int solid = 200;  // of 255
    const auto itself = paint(picture, part).pixels, with = paint(screen, part).pixels;
    picture.setVisible(false);
    const auto without = paint(screen, part).pixels;
    picture.setVisible(true);
    int all = 0, hidden = 0;
    for (size_t i = 0; i < itself.size(); i += 4)
        if (itself[i + 3] > solid) ++all, hidden += std::equal(&with[i], &with[i + 3], &without[i]);
    return all > 0 ? float(hidden) / float(all) : 0;
}
}  // namespace play
