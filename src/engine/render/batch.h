#pragma once
#include <glm/mat4x4.hpp>

#include "engine/object/types.h"
#include "engine/texture/texture.h"

namespace engine {
struct EffectPart;

/// Whole pixels, from the lower left of what is drawn to.
struct PixelRect {
    int x = 0, y = 0, w = 0, h = 0;
    bool operator==(const PixelRect&) const = default;
    bool holds(const PixelRect& other) const {
        return other.x >= x && other.y >= y && other.x + other.w <= x + w && other.y + other.h <= y + h;
    }
    PixelRect cut(const PixelRect& other) const;
    bool empty() const { return w <= 0 || h <= 0; }
};

/// Something to draw to: a framebuffer, and how the world's points fall on its pixels.
struct Target {
    uint32_t framebuffer = 0;
    PixelRect area;       // where the world's `part` lands
    Rect part;            // of the world, in points
    glm::mat4 view() const;
    PixelRect pixels(Rect world) const;  // what a box covers, edges included
};

/// Triangles in drawing order, gathered into as few calls as possible.
class Batch {
public:
    struct Vertex {
        Vec3 at;
        Vec2 uv;
        std::array<uint8_t, 4> colour;  // premultiplied
        std::array<uint8_t, 4> look;    // share of grey, of alpha that covers what is below, of alpha that counts twice
    };

    void open(const Target& target);
    const Target& target() const { return target_; }
    void add(const Texture& texture, const std::shared_ptr<EffectPart>& effect, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
             const PixelRect& covered);
    void flush();

    PixelRect clip;                  // nothing shows outside
    const Texture* mask = nullptr;   // as large as the target: its alpha says how much shows
    enum class Mode { Over, Erase } mode = Mode::Over;
    int calls = 0;                   // since the frame began

private:
    void prepare();
    Target target_;
    glm::mat4 view_{1};
    std::vector<Vertex> vertices_;
    std::vector<uint16_t> indices_;
    const Texture* texture_ = nullptr;
    std::shared_ptr<EffectPart> effect_;
    PixelRect scissor_;
    uint32_t arrays_ = 0, buffers_[2] = {};
    uint32_t programs_[2] = {};
};
Batch& batch();

uint32_t compileProgram(const char* vertex, const char* fragment);  // 0 and a line in the log when it fails

/// A texture that can be drawn to.
class Layer {
public:
    ~Layer();
    void resize(int width, int height);
    void wrap(Ref<Texture> texture);
    const Ref<Texture>& texture() const { return texture_; }
    uint32_t framebuffer() const { return framebuffer_; }

private:
    Ref<Texture> texture_;
    uint32_t framebuffer_ = 0;
};
}  // namespace engine
