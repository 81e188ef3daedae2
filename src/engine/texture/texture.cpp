#include "engine/texture/texture.h"

#include <GLES3/gl3.h>

#include "engine/loop/loop.h"

namespace engine {
Texture::Texture(Size pixels, const uint8_t* rgba, bool repeat) : pixels_(pixels) {
    glGenTextures(1, &handle_);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, handle_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    std::vector<uint8_t> clear;
    if (!rgba) clear.resize(size_t(pixels.w) * size_t(pixels.h) * 4);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, int(pixels.w), int(pixels.h), 0, GL_RGBA, GL_UNSIGNED_BYTE, rgba ? rgba : clear.data());
    const int edge = repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, repeat ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    if (repeat) glGenerateMipmap(GL_TEXTURE_2D);
}
Texture::~Texture() { glDeleteTextures(1, &handle_); }

void Texture::write(int x, int y, int width, int height, const uint8_t* rgba) {
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, handle_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
}

namespace {
/// Shelves in large textures: each new picture goes behind the last one, or on a new shelf above.
struct Page {
    Ref<Texture> texture;
    int x = 1, shelf = 1, top = 1;
};
constexpr int pageSize = 2048, gap = 2;
}  // namespace

Picture addToAtlas(int width, int height, const uint8_t* rgba) {
    static std::vector<Page>& pages = *new std::vector<Page>;
    if (width > pageSize - gap || height > pageSize - gap || width <= 0 || height <= 0) return {};
    if (!pages.empty() && pages.back().x + width + gap > pageSize) pages.back().x = 1, pages.back().shelf = pages.back().top;
    if (pages.empty() || pages.back().shelf + height + gap > pageSize) {
        pages.push_back({create<Texture>(Size{pageSize, pageSize})});
        const std::vector<uint8_t> white(4 * 4 * 4, 255);
        pages.back().texture->write(0, 0, 4, 4, white.data());
        pages.back().x = 5, pages.back().top = 5;
    }
    Page& page = pages.back();
    page.texture->write(page.x, page.shelf, width, height, rgba);
    const Picture made{.texture = page.texture, .uv = {float(page.x) / pageSize, float(page.shelf + height) / pageSize, float(width) / pageSize, -float(height) / pageSize},
                       .size = {float(width) / pixelsPerPoint(), float(height) / pixelsPerPoint()}};
    page.x += width + gap;
    page.top = std::max(page.top, page.shelf + height + gap);
    return made;
}
}  // namespace engine
