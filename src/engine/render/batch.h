#pragma once
#include <glm/mat4x4.hpp>

#include "engine/object/types.h"
#include "engine/render/effectPart.h"
#include "engine/texture/texture.h"

namespace engine {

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
    int area() const { return empty() ? 0 : w * h; }
};

/// Something to draw to: a framebuffer, and how the world's points fall on its pixels.
struct Target {
    uint32_t framebuffer = 0;
    PixelRect area;                                // where the world's `part` lands
    Rect part;                                     // of the world, in points
    float eye() const { return part.h * 0.866f; }  // as far away as gives an opening of 60 degrees
    glm::mat4 view() const;
    PixelRect pixels(Rect world) const;  // what a box covers, edges included
};

class Layer;

/// What is to be drawn, piece by piece in drawing order. It is all written down before a pixel is touched, and nothing but what stands
/// here reaches the screen: so two frames can be compared, and what is hidden can be left out.
class Batch {
public:
    struct Vertex {
        Vec3 at;
        Vec2 uv;
        std::array<uint8_t, 4> colour;  // premultiplied
        std::array<uint8_t, 4> look;    // share of grey, of alpha that covers what is below, of alpha that counts twice
    };
    static constexpr std::array<uint8_t, 4> plainLook{0, 255, 0, 0};

    struct State {
        Target target;
        PixelRect clip;               // nothing shows outside
        const Layer* mask = nullptr;  // pixel on pixel with the target: its alpha says how much shows
        bool erases = false;          // takes away what is there
    };
    /// What a piece looks like, its triangles apart.
    struct Surface {
        const Texture* texture = nullptr;  // null: plain colour
        const EffectPart* effect = nullptr;
        PixelRect covered;    // it draws nothing outside
        PixelRect solid;      // here nothing below shines through
        bool exact = false;   // the texture's pixels fall on those of the target, one on one
        bool opaque = false;  // wherever it draws
    };
    struct Range {
        uint32_t first = 0, count = 0;
    };
    /// Without triangles it clears what it covers.
    struct Piece {
        uint32_t framebuffer = 0;
        const Layer* mask = nullptr;
        const Texture* texture = nullptr;
        uint32_t program = 0;  // 0: the plain one
        PixelRect covered, solid;
        bool cut = false;  // by its clip: its triangles reach beyond `covered`
        bool erases = false, exact = false, opaque = false;
        Range vertices, indices, values;
    };

    /// Forgets the pieces and begins anew.
    void begin(const Target& target);
    const Target& target() const { return state.target; }
    void add(const Surface& surface, std::span<const Vertex> vertices, std::span<const uint16_t> indices);
    void addClearing();  // of all within the clip

    State state;
    PixelRect covered;  // by all that was added since this was last cleared

    std::vector<Piece> pieces;
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;  // counted from the first vertex of their piece
    std::vector<ProgramValue> values;
};

uint32_t compileProgram(const char* vertex, const char* fragment,
                        std::string_view name = "drawing");  // 0 and a line in the log when it fails

/// A texture that can be drawn to.
class Layer {
public:
    Layer() = default;
    Layer(const Layer&) = delete;
    ~Layer();
    void resize(int width, int height);
    const Ref<Texture>& texture() const { return texture_; }
    uint32_t framebuffer() const { return framebuffer_; }

private:
    Ref<Texture> texture_;
    uint32_t framebuffer_ = 0;
};
}  // namespace engine
