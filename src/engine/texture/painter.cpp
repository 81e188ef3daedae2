#include "engine/texture/painter.h"

#include <GLES3/gl3.h>

namespace engine {
namespace {
constexpr const char* vertexCode = R"(#version 300 es
uniform vec4 p[12];
out vec2 place;
void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    vec2 at = mix(p[10].xy, p[10].zw, corner);
    place = at;
    vec2 share = (at + p[9].x) / p[9].yz;
    gl_Position = vec4(share.x * 2. - 1., 1. - share.y * 2., 0, 1);
})";
constexpr const char* fragmentCode = R"(#version 300 es
precision highp float;
uniform vec4 p[12];
uniform sampler2D stamp;
in vec2 place;
out vec4 result;
float box(vec2 q, vec2 h) {
    float r = q.x > 0. ? (q.y > 0. ? p[1].z : p[1].y) : (q.y > 0. ? p[1].w : p[1].x);
    vec2 d = abs(q) - h + r;
    return length(max(d, 0.)) + min(max(d.x, d.y), 0.) - r;
}
float star(vec2 q, float r) {
    q = abs(q);
    return min(max(q.x, q.y), (q.x + q.y) * .70711) - r;
}
float stars(vec2 q) {  // with eight points, joined by them
    float size = p[6].w;
    vec2 one = mod(q + size * .5, size) - size * .5, other = mod(q, size) - size * .5;
    return clamp(1. - min(abs(star(one, size * .27)), abs(star(other, size * .27))) / p[6].z * .7, 0., 1.);
}
#ifdef INSIDE
void main() {  // of a box, away from its edges
    vec2 h = p[0].zw * .5, q = place - p[0].xy - h;
    float t = p[7].w == 1. ? (q.x + h.x) / (2. * h.x) : (q.y + h.y) / (2. * h.y);
    vec4 c = mix(p[2], p[3], t);
#ifdef LATTICE
    c.a *= stars(q);
#endif
    result = vec4(c.rgb * c.a, c.a);
}
#else
void main() {
    vec2 h = p[0].zw * .5, q = place - p[0].xy - h;
    q = vec2(p[7].x * q.x + p[7].y * q.y, p[7].x * q.y - p[7].y * q.x);
    float soft = p[6].x, edge = p[6].y, pixel = p[6].z, lattice = p[6].w, d = -1e3, cover = 1.;
    int kind = int(p[7].z), run = int(p[7].w);
    if (kind == 0) d = box(q, h);
    else if (kind == 1) { float k = length(q / h); d = k * (k - 1.) / max(length(q / (h * h)), 1e-4); }
    else if (kind == 2) d = star(q, h.x * .78);
    else if (kind == 3) { vec2 a = abs(q); d = max(max(a.x - h.x, a.y - h.y), (a.x + a.y - h.x - h.y + p[1].x) * .70711); }
    else if (kind == 4) { vec2 a = abs(q); d = (a.x * h.y + a.y * h.x - h.x * h.y) / length(h); }
    vec4 sample_ = vec4(1);
    if (kind > 4) sample_ = texelFetch(stamp, ivec2(gl_FragCoord.xy - p[8].yz), 0);
    if (kind == 6) { result = sample_ * p[2].a * vec4(p[2].rgb, 1); return; }
    if (kind == 1 && soft > 0.) {  // from an ellipse further in to one further out, so that flat ones end where they should
        float outer = length(q / (h + soft)), inner = min(h.x, h.y) > soft ? outer / max(length(q / (h - soft)), 1e-4) : 0.;
        d = soft - 2. * soft * clamp((1. - outer) / (1. - inner), 0., 1.);
    }
    cover = (soft > 0. ? smoothstep(soft, -soft, d) : clamp(.5 - d / pixel, 0., 1.)) * sample_.a;
    float t = run == 2 ? length(q / h) / 1.25 : run == 1 ? (q.x + h.x) / (2. * h.x) : (q.y + h.y) / (2. * h.y);
    vec4 c = mix(p[2], p[3], clamp(t, 0., 1.));
    if (lattice > 0.) c.a *= stars(q);
    if (edge > 0.) c = mix(mix(p[4], p[5], clamp((q.y + h.y) / (2. * h.y), 0., 1.)), c, clamp(.5 - (d + edge) / pixel, 0., 1.));
    c.a *= cover;
    result = vec4(c.rgb * c.a, c.a * p[8].w);
}
#endif
)";

/// Most pixels lie inside of boxes: those have short programs of their own.
struct Program {
    uint32_t id;
    int place;
    explicit Program(std::string_view defines) {
        constexpr std::string_view version = "#version 300 es\n";
        id = compileProgram(vertexCode, std::string(fragmentCode).insert(version.size(), defines).c_str());
        place = glGetUniformLocation(id, "p");
    }
};
const Program& program(const Brush& brush, bool inside) {
    if (inside && brush.lattice > 0) {
        static const Program lattice("#define INSIDE\n#define LATTICE\n");
        return lattice;
    }
    if (inside) {
        static const Program plain("#define INSIDE\n");
        return plain;
    }
    static const Program all("");
    return all;
}
}  // namespace

Painter::Painter(Texture& texture, PixelRect cell, Size size, float bleed, float density)
    : texture_(texture), cell_(cell), size_(size), bleed_(bleed), density_(density) {
    if (!texture.shared()) texture.changed();  // of a shared one only free cells are painted: see giveBack()
    static const uint32_t arrays = [] {
        uint32_t made = 0;
        glGenVertexArrays(1, &made);
        return made;
    }();
    static const uint32_t framebuffer = [] {
        uint32_t made = 0;
        glGenFramebuffers(1, &made);
        return made;
    }();
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.handle(), 0);
    glViewport(cell.x, cell.y, cell.w, cell.h);
    glEnable(GL_SCISSOR_TEST);
    glScissor(cell.x - 1, cell.y - 1, cell.w + 2, cell.h + 2);  // with the gaps around it, where an earlier picture may have been
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glScissor(cell.x, cell.y, cell.w, cell.h);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glBindVertexArray(arrays);
}

void Painter::paint(const Brush& brush, Rect hidden) {
    const float more = brush.reach() + 1 / density_;
    const Edges all{std::max(-bleed_, brush.area.x - more), std::max(-bleed_, brush.area.y - more),
                    std::min(size_.w + bleed_, brush.area.x + brush.area.w + more),
                    std::min(size_.h + bleed_, brush.area.y + brush.area.h + more)};
    const bool plain = brush.shape == Brush::Box && brush.run != Brush::Outward && brush.soft == 0 && brush.turn == 0 && !brush.glow;
    if (hidden.w > 0 && hidden.h > 0) return around(brush, all, hidden);
    if (!plain) return draw(brush, all, {});
    const float edge = std::max({brush.radii.x, brush.radii.y, brush.radii.z, brush.radii.w}) * 0.3f + brush.line + 1;
    // On whole pixels, so that no pixel belongs to both parts or to neither.
    const auto pixel = [&](float at) { return std::round((at + bleed_) * density_) / density_ - bleed_; };
    const float left = pixel(brush.area.x + edge), top = pixel(brush.area.y + edge);
    const Rect inside{left, top, pixel(brush.area.x + brush.area.w - edge) - left, pixel(brush.area.y + brush.area.h - edge) - top};
    if (inside.w <= 0 || inside.h <= 0) return draw(brush, all, {});
    around(brush, all, inside);
    draw(brush, {inside.x, inside.y, inside.x + inside.w, inside.y + inside.h}, {}, true);
}

void Painter::around(const Brush& brush, const Edges& all, Rect hole) {
    const float x0 = std::clamp(hole.x, all.left, all.right), x1 = std::clamp(hole.x + hole.w, all.left, all.right);
    const float y0 = std::clamp(hole.y, all.top, all.low), y1 = std::clamp(hole.y + hole.h, all.top, all.low);
    if (x1 <= x0 || y1 <= y0) return draw(brush, all, {});
    for (const Edges side : {Edges{all.left, all.top, all.right, y0}, Edges{all.left, y1, all.right, all.low}, Edges{all.left, y0, x0, y1},
                             Edges{x1, y0, all.right, y1}})
        if (side.right > side.left && side.low > side.top) draw(brush, side, {});
}

void Painter::stamp(const Brush& brush, int x, int y, int width, int height, const uint8_t* rgba) {
    if (width <= 0 || height <= 0) return;
    const bool inside = x >= 0 && y >= 0 && x + width <= cell_.w && y + height <= cell_.h;
    if (clear_ && inside && brush.shape == Brush::Image && brush.from == Vec4(1)) {  // nothing to mix: copied as it is
        clear_ = false;
        silhouette_ = silhouetteOf(rgba, {x, y, width, height}, {float(cell_.w), float(cell_.h)});
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, texture_.handle());
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glTexSubImage2D(GL_TEXTURE_2D, 0, cell_.x + x, cell_.y + y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
        return;
    }
    static const uint32_t scratch = [] {
        uint32_t made = 0;
        glGenTextures(1, &made);
        return made;
    }();
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, scratch);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
    const float left = x / density_ - bleed_, low = (cell_.h - y) / density_ - bleed_;
    draw(brush, {left, low - height / density_, left + width / density_, low}, {float(cell_.x + x), float(cell_.y + y)});
}

void Painter::draw(const Brush& brush, const Edges& part, Vec2 origin, bool inside) {
    clear_ = false;
    silhouette_ = {};
    const float angle = brush.turn * 0.0174533f;
    const Vec4 values[12] = {{brush.area.x, brush.area.y, brush.area.w, brush.area.h},
                             brush.radii,
                             brush.from,
                             brush.to,
                             brush.lineFrom,
                             brush.lineTo,
                             {brush.soft, brush.line, 1 / density_, brush.lattice},
                             {std::cos(angle), std::sin(angle), float(brush.shape), float(brush.run)},
                             {0, origin.x, origin.y, brush.glow ? 0 : 1},
                             {bleed_, cell_.w / density_, cell_.h / density_, 0},
                             {part.left, part.top, part.right, part.low},
                             {}};
    const Program& used = program(brush, inside);
    glUseProgram(used.id);
    glUniform4fv(used.place, 12, &values[0][0]);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
}
}  // namespace engine
