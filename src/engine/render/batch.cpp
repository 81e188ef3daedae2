#include "engine/render/batch.h"

#include <GLES3/gl3.h>

#include "engine/dev/log.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
uint32_t compile(uint32_t kind, const char* code, std::string_view name) {
    const uint32_t shader = glCreateShader(kind);
    glShaderSource(shader, 1, &code, nullptr);
    glCompileShader(shader);
    int done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (done) return shader;
    char why[1000] = "";
    glGetShaderInfoLog(shader, sizeof why, nullptr, why);
    log(LogLevel::Error, "shader", std::string(name) + ": " + why);
    glDeleteShader(shader);
    return 0;
}
}  // namespace

PixelRect PixelRect::cut(const PixelRect& other) const {
    const int left = std::max(x, other.x), low = std::max(y, other.y);
    return {left, low, std::min(x + w, other.x + other.w) - left, std::min(y + h, other.y + other.h) - low};
}

PixelRect PixelRect::with(const PixelRect& other) const {
    if (empty() || other.empty()) return empty() ? other : *this;
    const int left = std::min(x, other.x), low = std::min(y, other.y);
    return {left, low, std::max(x + w, other.x + other.w) - left, std::max(y + h, other.y + other.h) - low};
}

glm::mat4 Target::view() const {
    glm::mat4 view(0);
    view[0][0] = 2 / part.w, view[3][0] = -1 - 2 * part.x / part.w;
    view[1][1] = 2 / part.h, view[3][1] = -1 - 2 * part.y / part.h;
    view[2][3] = -1 / eye(), view[3][3] = 1;
    return view;
}

PixelRect Target::pixels(Rect world) const {
    const float x = area.w / part.w, y = area.h / part.h;
    const int left = int(std::floor(area.x + (world.x - part.x) * x + 0.01f)),
              low = int(std::floor(area.y + (world.y - part.y) * y + 0.01f));
    const int right = int(std::ceil(area.x + (world.x + world.w - part.x) * x - 0.01f)),
              high = int(std::ceil(area.y + (world.y + world.h - part.y) * y - 0.01f));
    return {left, low, right - left, high - low};
}

uint32_t compileProgram(const char* vertex, const char* fragment, std::string_view name) {
    const uint32_t parts[] = {compile(GL_VERTEX_SHADER, vertex, name), compile(GL_FRAGMENT_SHADER, fragment, name)};
    uint32_t program = 0;
    if (parts[0] && parts[1]) {
        program = glCreateProgram();
        for (const uint32_t part : parts) glAttachShader(program, part);
        uint32_t place = 0;  // the places that every batch uses
        for (const char* attribute : {"at", "uv", "colour", "look"}) glBindAttribLocation(program, place++, attribute);
        glLinkProgram(program);
        int done = 0;
        glGetProgramiv(program, GL_LINK_STATUS, &done);
        if (!done) {
            char why[1000] = "";
            glGetProgramInfoLog(program, sizeof why, nullptr, why);
            log(LogLevel::Error, "shader", std::string(name) + ": " + why);
            glDeleteProgram(program);
            program = 0;
        }
    }
    for (const uint32_t part : parts)
        if (part) glDeleteShader(part);
    constexpr uint64_t start = 60;                       // steps, in which many are made: returnFreedMemory() ends them
    if (stepCount() > start) glReleaseShaderCompiler();  // it keeps 6 MB
    return program;
}

void Batch::begin(const Target& target) {
    state = {target, target.area};
    covered = {};
    pieces.clear(), vertices.clear(), indices.clear(), values.clear();
}

void Batch::add(const Surface& surface, std::span<const Vertex> corners, std::span<const uint16_t> triangles) {
    const PixelRect shown = surface.covered.cut(state.clip);
    if (shown.empty() || triangles.empty()) return;
    covered = covered.with(shown);
    const uint32_t program = surface.effect ? surface.effect->program : 0;
    const auto firstValue = uint32_t(values.size());
    if (program) surface.effect->tellValues(values);
    const bool hides = !program && !state.mask && !state.erases;
    pieces.push_back({.framebuffer = state.target.framebuffer,
                      .mask = state.mask,
                      .texture = surface.texture,
                      .program = program,
                      .covered = shown,
                      .solid = hides ? surface.solid.cut(shown) : PixelRect{},
                      .cut = shown != surface.covered.cut(state.target.area),
                      .erases = state.erases,
                      .exact = surface.exact && !program,
                      .opaque = surface.opaque && hides,
                      .vertices = {uint32_t(vertices.size()), uint32_t(corners.size())},
                      .indices = {uint32_t(indices.size()), uint32_t(triangles.size())},
                      .values = {firstValue, uint32_t(values.size()) - firstValue}});
    vertices.insert(vertices.end(), corners.begin(), corners.end());
    indices.insert(indices.end(), triangles.begin(), triangles.end());
}

void Batch::addClearing() { pieces.push_back({.framebuffer = state.target.framebuffer, .covered = state.clip}); }

Layer::~Layer() {
    if (framebuffer_) glDeleteFramebuffers(1, &framebuffer_);
}

void Layer::resize(int width, int height) {
    const Size wanted{float(width), float(height)};
    if (texture_ && texture_->pixels() == wanted) return;
    if (!framebuffer_) glGenFramebuffers(1, &framebuffer_);
    texture_ = create<Texture>(wanted);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_->handle(), 0);
}
}  // namespace engine
