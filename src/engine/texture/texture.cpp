#include "engine/texture/texture.h"

#include <GLES3/gl3.h>

#include "engine/loop/memory.h"

namespace engine {
static bool allOpaque(const uint8_t* rgba, size_t pixels) {
    for (size_t i = 0; i < pixels; ++i)
        if (rgba[i * 4 + 3] != 255) return false;
    return true;
}

/// Down to a single pixel, each half as large as the one before. The graphics driver could make them too, but one that draws in software
/// compiles programs for that, which takes longer than a frame may.
static void writeSmallerCopies(int width, int height, const uint8_t* rgba) {
    std::vector<uint8_t> larger(rgba, rgba + size_t(width) * height * 4), smaller;
    for (int level = 1; width > 1 || height > 1; ++level) {
        const int w = std::max(1, width / 2), h = std::max(1, height / 2);
        smaller.resize(size_t(w) * h * 4);
        const auto at = [&](int x, int y, int c) -> int {
            return larger[(size_t(std::min(y, height - 1)) * width + std::min(x, width - 1)) * 4 + c];
        };
        for (int y = 0; y < h; ++y)
            for (int x = 0; x < w; ++x)
                for (int c = 0; c < 4; ++c)
                    smaller[(size_t(y) * w + x) * 4 + c] = uint8_t(
                        (at(2 * x, 2 * y, c) + at(2 * x + 1, 2 * y, c) + at(2 * x, 2 * y + 1, c) + at(2 * x + 1, 2 * y + 1, c) + 2) / 4);
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, w, h, 0, GL_RGBA, GL_UNSIGNED_BYTE, smaller.data());
        larger.swap(smaller);
        width = w, height = h;
    }
}

Texture::Texture(Size pixels, const uint8_t* rgba, bool repeat)
    : pixels_(pixels), opaque_(rgba && allOpaque(rgba, size_t(pixels.w) * size_t(pixels.h))) {
    constexpr float large = 128 * 128;
    glGenTextures(1, &handle_);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, handle_);
    const int edge = repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, repeat ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // Only now: while its filter asks for smaller copies, a driver makes room for them, a third more.
    std::optional<KeptRoom> room;  // with what it may add to rows and columns
    if (pixels.w * pixels.h >= large) room.emplace(size_t((pixels.w + 16) * (pixels.h + 4)) * 4);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, int(pixels.w), int(pixels.h), 0, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
    if (repeat && rgba) writeSmallerCopies(int(pixels.w), int(pixels.h), rgba);
}
Texture::~Texture() { glDeleteTextures(1, &handle_); }

void Texture::write(int x, int y, int width, int height, const uint8_t* rgba) {
    if (!shared_) changed();  // of a shared one only free cells are written: see giveBack()
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, handle_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
    int filter = 0;
    glGetTexParameteriv(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, &filter);
    if (filter == GL_LINEAR_MIPMAP_LINEAR) writeSmallerCopies(width, height, rgba);  // what repeats is written as a whole
}

}  // namespace engine
