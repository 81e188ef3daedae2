#include "engine/texture/texture.h"

#include <GLES3/gl3.h>

namespace engine {
static bool allOpaque(const uint8_t* rgba, size_t pixels) {
    for (size_t i = 0; i < pixels; ++i)
        if (rgba[i * 4 + 3] != 255) return false;
    return true;
}

Texture::Texture(Size pixels, const uint8_t* rgba, bool repeat)
    : pixels_(pixels), opaque_(rgba && allOpaque(rgba, size_t(pixels.w) * size_t(pixels.h))) {
    glGenTextures(1, &handle_);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, handle_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, int(pixels.w), int(pixels.h), 0, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
    const int edge = repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, repeat ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    if (repeat) glGenerateMipmap(GL_TEXTURE_2D);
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
    if (filter == GL_LINEAR_MIPMAP_LINEAR) glGenerateMipmap(GL_TEXTURE_2D);
}

}  // namespace engine
