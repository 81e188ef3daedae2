#include "app/play/contrast.h"

#include "app/play/sight.h"
#include "app/text/legible.h"
#include "engine/loop/loop.h"
#include "engine/render/target.h"

using engine::Colour, engine::Rect, engine::Vec2;

namespace play {
float contrast(Colour one, Colour other) {
    constexpr float glare = 0.05f;  // of any screen
    const auto [darker, lighter] = std::minmax({brightness(one), brightness(other)});
    return (lighter + glare) / (darker + glare);
}

Ground::Ground(engine::Text& text, Rect part)
    : origin_(part.x, part.y),
      width_(std::max(1, int(part.w * engine::pixelsPerPoint()))),
      height_(std::max(1, int(part.h * engine::pixelsPerPoint()))) {
    static engine::Layer& layer = *new engine::Layer;  // lasts as long as the graphics driver
    layer.resize(int(engine::windowPixels().w), int(engine::windowPixels().h));
    const auto draw = [&] {
        const engine::PixelRect all{0, 0, width_, height_};
        engine::drawTree(screenOf(text), {layer.framebuffer(), all, part}, {0, 0, 0, 1});
        return engine::readPixels(layer.framebuffer(), all);
    };
    const std::vector<uint8_t> withText = draw();
    text.setVisible(false);
    pixels_ = draw();
    text.setVisible(true);
    for (size_t i = 0; i < pixels_.size(); i += 4) pixels_[i + 3] = std::equal(&pixels_[i], &pixels_[i + 3], &withText[i]) ? 0 : 255;
}

std::optional<float> Ground::contrast(Colour letters, const std::vector<Rect>& areas) const {
    constexpr float touched = 0.33f;  // share of such an area that a letter touches at least, if nothing lies over it
    int all = 0;
    std::vector<float> contrasts;
    for (const Rect& area : areas) {
        const float scale = engine::pixelsPerPoint();
        const Vec2 low = (Vec2(area.x, area.y) - origin_) * scale, high = low + Vec2(area.w, area.h) * scale;
        for (int y = std::max(0, int(low.y)); y < std::min(height_, int(std::ceil(high.y))); ++y)
            for (int x = std::max(0, int(low.x)); x < std::min(width_, int(std::ceil(high.x))); ++x) {
                const uint8_t* pixel = &pixels_[(size_t(height_ - 1 - y) * size_t(width_) + size_t(x)) * 4];  // its rows run down
                ++all;
                if (pixel[3] > 0) contrasts.push_back(play::contrast(letters, {pixel[0], pixel[1], pixel[2]}));
            }
    }
    if (contrasts.empty() || float(contrasts.size()) < float(all) * touched) return {};
    const auto middle = contrasts.begin() + ptrdiff_t(contrasts.size() / 2);
    std::ranges::nth_element(contrasts, middle);
    return *middle;
}
}  // namespace play
