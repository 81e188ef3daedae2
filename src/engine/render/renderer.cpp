#include "engine/render/renderer.h"

#include <GLES3/gl3.h>

#include "engine/texture/atlas.h"

namespace engine {
namespace {
using Piece = Batch::Piece;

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

enum Unit { PictureUnit, MaskUnit, FirstFreeUnit };

uint32_t plainProgram(bool looks, bool mask) {
    static std::array<uint32_t, 4> programs{};
    uint32_t& program = programs[looks + 2 * mask];
    if (!program) {
        constexpr std::string_view version = "#version 300 es\n";
        const std::string defines = std::string(looks ? "#define LOOKS\n" : "") + (mask ? "#define MASK\n" : "");
        program = compileProgram(vertexCode, std::string(fragmentCode).insert(version.size(), defines).c_str());
    }
    return program;
}

/// What the graphics driver keeps for all batches.
struct Buffers {
    uint32_t arrays = 0, vertices = 0, indices = 0, nearest = 0;
    Buffers() {
        glGenSamplers(1, &nearest);
        glSamplerParameteri(nearest, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glSamplerParameteri(nearest, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
        glGenVertexArrays(1, &arrays);
        glGenBuffers(1, &vertices);
        glGenBuffers(1, &indices);
        glBindVertexArray(arrays);
        glBindBuffer(GL_ARRAY_BUFFER, vertices);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
        const auto attribute = [](int place, int count, uint32_t type, size_t offset) {
            glEnableVertexAttribArray(place);
            glVertexAttribPointer(place, count, type, type == GL_UNSIGNED_BYTE, sizeof(Batch::Vertex), reinterpret_cast<void*>(offset));
        };
        attribute(0, 3, GL_FLOAT, offsetof(Batch::Vertex, at));
        attribute(1, 2, GL_FLOAT, offsetof(Batch::Vertex, uv));
        attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Batch::Vertex, colour));
        attribute(3, 4, GL_UNSIGNED_BYTE, offsetof(Batch::Vertex, look));
    }
};
const Buffers& buffers() {
    static const Buffers only;
    return only;
}

/// A software renderer holds 64 KB for each call that it has yet to draw: 30 MB for a crowded map.
constexpr int mostWaitingCalls = 96;
bool drawsInSoftware() {
    static const bool does = std::string_view(reinterpret_cast<const char*>(glGetString(GL_RENDERER))).starts_with("llvmpipe");
    return does;
}

/// A software renderer begins another picture while threads still paint the last one. Each that it ever had under way at once then keeps
/// its last textures, deleted or not: 40 MB after many screens. So one is finished before the next begins.
/// glFinish() isn't enough. The last thread may still hold the lock under which it has said that all is done, and the next picture frees
/// that lock: on a busy machine the game would die of it now and then. glWaitSync() takes the lock itself.
void finishPicture() {
    if (!drawsInSoftware()) return;
    const GLsync all = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    glWaitSync(all, 0, GL_TIMEOUT_IGNORED);
    glDeleteSync(all);
}

std::optional<uint32_t> drawnTo;  // nothing between two pictures, which may share a framebuffer
/// Whatever is drawn goes through here.
void drawTo(uint32_t framebuffer) {
    if (std::exchange(drawnTo, framebuffer) != framebuffer) finishPicture();
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
}

void bindTexture(int unit, const Texture& texture) {
    glActiveTexture(GL_TEXTURE0 + uint32_t(unit));
    glBindTexture(GL_TEXTURE_2D, texture.handle());
}

void setValues(std::span<const ProgramValue> values) {
    int unit = FirstFreeUnit;
    for (const auto& [place, kind, numbers, texture] : values) {
        if (kind == ProgramValue::Float) glUniform1f(place, numbers.x);
        else if (kind == ProgramValue::Float2) glUniform2fv(place, 1, &numbers.x);
        else if (kind == ProgramValue::Float3) glUniform3fv(place, 1, &numbers.x);
        else if (kind == ProgramValue::Float4) glUniform4fv(place, 1, &numbers.x);
        else if (kind == ProgramValue::Whole) glUniform1i(place, int(numbers.x));
        else bindTexture(unit, *texture), glUniform1i(place, unit++);
    }
}

/// Neighbours in a batch that are drawn with the same settings.
struct Run {
    const Piece* first = nullptr;
    const Texture* texture = nullptr;  // null as long as all are plain: any shared one has a white corner for those
    PixelRect covered;
    bool cut = false;                  // one of them reaches beyond `covered`, which can't grow then
    bool exact = true, looks = false;  // of all of them: a cheaper sampler, a longer program
    std::vector<size_t> pieces;
};
/// The triangles of a run that reach into one damaged area.
struct Call {
    const Run* run;
    PixelRect scissor;
    Batch::Range indices;
};

class Renderer {
public:
    Renderer(const Batch& batch, const Damage& damage) : batch_(batch), damage_(damage) {
        for (size_t i = 0; i < batch.pieces.size(); ++i)
            if (std::ranges::any_of(damage.areas(), [&](const PixelRect& area) { return shows(i, area); })) addToRun(i);
        for (const Run& run : runs_)
            for (const PixelRect& area : damage.areas()) addCall(run, area);
    }

    int draw() const {
        upload();
        const Run* inForce = nullptr;
        int calls = 0;
        for (const auto& [run, scissor, indices] : calls_) {
            if (clears(*run->first)) {
                clear(run->first->framebuffer, scissor, Vec4(0));
                continue;
            }
            if (std::exchange(inForce, run) != run) enter(*run);
            glScissor(scissor.x, scissor.y, scissor.w, scissor.h);
            glDrawElements(GL_TRIANGLES, int(indices.count), GL_UNSIGNED_INT, reinterpret_cast<void*>(indices.first * sizeof(uint32_t)));
            if (++calls % mostWaitingCalls == 0) finishPicture();
        }
        glBindSampler(PictureUnit, 0);
        drawnTo.reset();
        return calls;
    }

private:
    static bool clears(const Piece& piece) { return piece.indices.count == 0; }
    bool shows(size_t piece, const PixelRect& area) const { return damage_.shows(piece, batch_.pieces[piece].covered.cut(area)); }
    std::span<const ProgramValue> valuesOf(const Piece& piece) const {
        return std::span(batch_.values).subspan(piece.values.first, piece.values.count);
    }

    bool joins(const Run& run, const Piece& piece) const {
        const Piece& first = *run.first;
        if (clears(first) || clears(piece) || piece.framebuffer != first.framebuffer || piece.mask != first.mask ||
            piece.erases != first.erases || piece.opaque != first.opaque || piece.program != first.program)
            return false;
        const Texture* either = run.texture ? run.texture : piece.texture;
        const bool onePicture = piece.texture == run.texture || ((!run.texture || !piece.texture) && either->shared());
        const PixelRect both = run.covered.with(piece.covered);
        const bool oneScissor = (!run.cut || both == run.covered) && (!piece.cut || both == piece.covered);
        return onePicture && oneScissor && std::ranges::equal(valuesOf(piece), valuesOf(first));
    }

    void addToRun(size_t index) {
        const Piece& piece = batch_.pieces[index];
        if (runs_.empty() || !joins(runs_.back(), piece)) runs_.push_back({.first = &piece});
        Run& run = runs_.back();
        if (piece.texture) run.texture = piece.texture;
        run.covered = run.covered.with(piece.covered);
        run.cut |= piece.cut, run.exact &= piece.exact;
        run.looks |= !clears(piece) && batch_.vertices[piece.vertices.first].look != Batch::plainLook;
        run.pieces.push_back(index);
    }

    void addCall(const Run& run, const PixelRect& area) {
        const PixelRect scissor = run.covered.cut(area);
        if (scissor.empty()) return;
        const auto first = uint32_t(indices_.size());
        for (const size_t index : run.pieces) {
            if (!shows(index, area)) continue;
            const Piece& piece = batch_.pieces[index];
            for (const uint16_t corner : std::span(batch_.indices).subspan(piece.indices.first, piece.indices.count))
                indices_.push_back(piece.vertices.first + corner);
        }
        const uint32_t count = uint32_t(indices_.size()) - first;
        if (count > 0 || clears(*run.first)) calls_.push_back({&run, scissor, {first, count}});
    }

    void upload() const {
        sharedTexture();  // making it would disturb what is bound
        glBindVertexArray(buffers().arrays);
        glBindBuffer(GL_ARRAY_BUFFER, buffers().vertices);
        glBufferData(GL_ARRAY_BUFFER, batch_.vertices.size() * sizeof(Batch::Vertex), batch_.vertices.data(), GL_STREAM_DRAW);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices_.size() * sizeof(uint32_t), indices_.data(), GL_STREAM_DRAW);
        const PixelRect& area = batch_.target().area;
        glViewport(area.x, area.y, area.w, area.h);
        glEnable(GL_SCISSOR_TEST);
        glDisable(GL_DEPTH_TEST);
        glDisable(GL_CULL_FACE);
    }

    void enter(const Run& run) const {
        const Piece& first = *run.first;
        drawTo(first.framebuffer);
        if (first.opaque) glDisable(GL_BLEND);
        else glEnable(GL_BLEND);
        glBlendFunc(first.erases ? GL_ZERO : GL_ONE, GL_ONE_MINUS_SRC_ALPHA);

        const uint32_t program = first.program ? first.program : plainProgram(run.looks, first.mask);
        const glm::mat4 view = batch_.target().view();
        glUseProgram(program);
        glUniformMatrix4fv(glGetUniformLocation(program, "view"), 1, GL_FALSE, &view[0][0]);
        glUniform1i(glGetUniformLocation(program, "mask"), MaskUnit);
        if (first.program) enterEffect(first);
        if (first.mask) bindTexture(MaskUnit, *first.mask->texture());
        bindTexture(PictureUnit, run.texture ? *run.texture : *sharedTexture());
        glBindSampler(PictureUnit, run.exact ? buffers().nearest : 0);
    }

    void enterEffect(const Piece& piece) const {
        const Size mask = piece.mask ? piece.mask->texture()->pixels() : Size{1, 1};
        const PixelRect& area = batch_.target().area;
        glUniform3f(glGetUniformLocation(piece.program, "maskSize"), 1 / mask.w, 1 / mask.h, piece.mask ? 1 : 0);
        glUniform4f(glGetUniformLocation(piece.program, "area"), float(area.x), float(area.y), float(area.w), float(area.h));
        setValues(valuesOf(piece));
    }

    const Batch& batch_;
    const Damage& damage_;
    std::vector<Run> runs_;
    std::vector<Call> calls_;
    std::vector<uint32_t> indices_;
};
}  // namespace

void clear(uint32_t framebuffer, const PixelRect& area, Vec4 colour) {
    drawTo(framebuffer);
    glEnable(GL_SCISSOR_TEST);
    glScissor(area.x, area.y, area.w, area.h);
    glClearColor(colour.r, colour.g, colour.b, colour.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

void copy(uint32_t from, const PixelRect& area, uint32_t to, const PixelRect& into) {
    drawTo(to);
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    glBlitFramebuffer(area.x, area.y, area.x + area.w, area.y + area.h, into.x, into.y, into.x + into.w, into.y + into.h,
                      GL_COLOR_BUFFER_BIT, area.w == into.w ? GL_NEAREST : GL_LINEAR);
    drawnTo.reset();
}

int render(const Batch& batch, const Damage& damage, Vec4 background) {
    if (damage.areas().empty()) return 0;
    for (const PixelRect& area : damage.areas())
        if (!damage.filled(area)) clear(batch.target().framebuffer, area, background);
    return Renderer(batch, damage).draw();
}
}  // namespace engine
