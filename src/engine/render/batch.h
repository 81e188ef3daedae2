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
    PixelRect with(const PixelRect& other) const;  // around both
    bool empty() const { return w <= 0 || h <= 0; }
};

/// Something to draw to: a framebuffer, and how the world's points fall on its pixels.
struct Target {
    uint32_t framebuffer = 0;
    PixelRect area;  // where the world's `part` lands
    Rect part;       // of the world, in points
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
    struct State {
        Target target;
        PixelRect clip;                 // nothing shows outside
        const Texture* mask = nullptr;  // pixel on pixel with the target: its alpha says how much shows
        bool erases = false;            // takes away what is there
    };

    void enter(const State& state);  // what was added before is drawn first
    const State& state() const { return state_; }
    const Target& target() const { return state_.target; }
    void setClip(const PixelRect& clip) { state_.clip = clip; }

    /// `texture` null: plain colour. `exact`: its pixels fall on those of the target, one on one.
    void add(const Texture* texture, const std::shared_ptr<EffectPart>& effect, std::span<const Vertex> vertices,
             std::span<const uint16_t> indices, const PixelRect& covered, bool exact = false);
    void flush();

    int calls = 0;      // since the frame began
    PixelRect covered;  // by all that was added since this was last cleared

private:
    void prepare();
    uint32_t program();
    State state_;
    glm::mat4 view_{1};
    std::vector<Vertex> vertices_;
    std::vector<uint16_t> indices_;
    const Texture* texture_ = nullptr;
    std::shared_ptr<EffectPart> effect_;
    PixelRect scissor_;
    bool exact_ = true, simple_ = true;  // all that was added: then a cheaper sampler and a shorter program do
    uint32_t arrays_ = 0, buffers_[2] = {}, nearest_ = 0;
    std::array<uint32_t, 4> programs_{};  // for looks, and with a mask
};
Batch& batch();

uint32_t compileProgram(const char* vertex, const char* fragment,
                        std::string_view name = "drawing");  // 0 and a line in the log when it fails

/// A texture that can be drawn to.
class Layer {
public:
    Layer() = default;
    Layer(const Layer&) = delete;
    ~Layer();
    void resize(int width, int height);
    void clear(const PixelRect& area, Vec4 colour);
    const Ref<Texture>& texture() const { return texture_; }
    uint32_t framebuffer() const { return framebuffer_; }

private:
    Ref<Texture> texture_;
    uint32_t framebuffer_ = 0;
};
}  // namespace engine
