#include "engine/render/batch.h"

#include <GLES3/gl3.h>

#include "engine/dev/log.h"
#include "engine/render/canvas.h"
#include "engine/texture/atlas.h"

namespace engine {
namespace {
constexpr const char* vertexCode = R"(#version 300 es
layout(location = 0) in vec3 at;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 colour;
layout(location = 3) in vec4 look;
uniform mat4 view;
out vec2 place;
out vec4 tint;
flat out vec4 kind;
void main() {
    place = uv, tint = colour, kind = look;
    gl_Position = view * vec4(at, 1);
})";
constexpr const char* fragmentCode = R"(#version 300 es
precision mediump float;
uniform sampler2D picture;
#ifdef MASK
uniform sampler2D mask;
#endif
in highp vec2 place;
in vec4 tint;
flat in vec4 kind;
out vec4 result;
void main() {
    vec4 c = texture(picture, place) * tint;
#ifdef LOOKS
    c.rgb = mix(c.rgb, min(dot(c.rgb, vec3(.299, .587, .114)) * vec3(.9, .97, 1.16), vec3(c.a)), kind.x);
    c.rgb *= mix(1., c.a, kind.z);
#endif
#ifdef MASK
    c *= texelFetch(mask, ivec2(gl_FragCoord.xy), 0).a;
#endif
#ifdef LOOKS
    c.a *= kind.y;
#endif
    result = c;
})";
constexpr size_t mostVertices = 65000;  // indices have 16 bits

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
    const float eye = part.h * 0.866f;  // as far away as gives an opening of 60 degrees
    glm::mat4 view(0);
    view[0][0] = 2 / part.w, view[3][0] = -1 - 2 * part.x / part.w;
    view[1][1] = 2 / part.h, view[3][1] = -1 - 2 * part.y / part.h;
    view[2][3] = -1 / eye, view[3][3] = 1;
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
    glReleaseShaderCompiler();  // it keeps 6 MB, and is needed a few times in all
    return program;
}

Batch& batch() {
    static Batch& only = *new Batch;
    return only;
}

void Batch::prepare() {
    if (arrays_) return;
    glGenSamplers(1, &nearest_);
    glSamplerParameteri(nearest_, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glSamplerParameteri(nearest_, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    glGenVertexArrays(1, &arrays_);
    glGenBuffers(2, buffers_);
    glBindVertexArray(arrays_);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
    const auto attribute = [](int place, int count, uint32_t type, size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex), reinterpret_cast<void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, offsetof(Vertex, at));
    attribute(1, 2, GL_FLOAT, offsetof(Vertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, colour));
    attribute(3, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, look));
}

uint32_t Batch::program() {
    const size_t which = (simple_ ? 0 : 1) + (state_.mask ? 2 : 0);
    if (!programs_[which]) {
        constexpr std::string_view version = "#version 300 es\n";
        const std::string defines = std::string(simple_ ? "" : "#define LOOKS\n") + (state_.mask ? "#define MASK\n" : "");
        programs_[which] = compileProgram(vertexCode, std::string(fragmentCode).insert(version.size(), defines).c_str());
    }
    return programs_[which];
}

void Batch::enter(const State& state) {
    flush();
    prepare();
    state_ = state;
    view_ = state.target.view();
}

void Batch::add(const Texture* texture, const std::shared_ptr<EffectPart>& effect, std::span<const Vertex> vertices,
                std::span<const uint16_t> indices, const PixelRect& area, bool exact) {
    const PixelRect& clip = state_.clip;
    if (area.cut(clip).empty()) return;
    covered = covered.with(area.cut(clip));
    // What lies wholly inside its clip needs none of its own, and plain colour can be taken from any shared texture.
    const bool inside = clip.holds(area), fits = clip == scissor_ || (inside && scissor_.holds(area));
    if (!texture) texture = texture_ && texture_->shared() ? texture_ : sharedTexture();
    if (texture != texture_ || effect != effect_ || !fits || vertices_.size() + vertices.size() > mostVertices) flush();
    if (vertices_.empty()) texture_ = texture, effect_ = effect, scissor_ = inside ? state_.target.area : clip;
    constexpr std::array<uint8_t, 4> simple{0, 255, 0, 0};
    exact_ &= exact, simple_ &= vertices.empty() || vertices[0].look == simple;
    const auto first = uint16_t(vertices_.size());
    vertices_.insert(vertices_.end(), vertices.begin(), vertices.end());
    for (const uint16_t index : indices) indices_.push_back(first + index);
}

void Batch::flush() {
    if (vertices_.empty()) return;
    glBindFramebuffer(GL_FRAMEBUFFER, state_.target.framebuffer);
    glViewport(state_.target.area.x, state_.target.area.y, state_.target.area.w, state_.target.area.h);
    glEnable(GL_SCISSOR_TEST);
    glScissor(scissor_.x, scissor_.y, scissor_.w, scissor_.h);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(state_.erases ? GL_ZERO : GL_ONE, GL_ONE_MINUS_SRC_ALPHA);

    const bool special = effect_ && effect_->program;
    const uint32_t program = special ? effect_->program : this->program();
    glUseProgram(program);
    glUniformMatrix4fv(glGetUniformLocation(program, "view"), 1, GL_FALSE, &view_[0][0]);
    glUniform1i(glGetUniformLocation(program, "picture"), 0);
    glActiveTexture(GL_TEXTURE1);
    if (state_.mask) {
        glUniform1i(glGetUniformLocation(program, "mask"), 1);
        glBindTexture(GL_TEXTURE_2D, state_.mask->handle());
    }
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture_->handle());
    glBindSampler(0, exact_ && !special ? nearest_ : 0);
    if (special && effect_->bind) effect_->bind(program);

    glBindVertexArray(arrays_);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glBufferData(GL_ARRAY_BUFFER, vertices_.size() * sizeof(Vertex), vertices_.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices_.size() * sizeof(uint16_t), indices_.data(), GL_STREAM_DRAW);
    glDrawElements(GL_TRIANGLES, int(indices_.size()), GL_UNSIGNED_SHORT, nullptr);
    glBindSampler(0, 0);
    ++calls;
    exact_ = simple_ = true;
    vertices_.clear();
    indices_.clear();
    effect_.reset();
    if (!texture_->shared()) texture_ = nullptr;  // it may be gone before the next one comes
}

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

void Layer::clear(const PixelRect& area, Vec4 colour) {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glEnable(GL_SCISSOR_TEST);
    glScissor(area.x, area.y, std::max(0, area.w), std::max(0, area.h));
    glClearColor(colour.r, colour.g, colour.b, colour.a);
    glClear(GL_COLOR_BUFFER_BIT);
}
}  // namespace engine
