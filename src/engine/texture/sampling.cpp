/*
 * Sets a texture's filters and wrapping, writing only values that differ from those GL holds, and
 * leaves the texture bound to unit 0.
 */
#include "engine/texture/sampling.h"

#include <GLES3/gl3.h>

#include <bit>

#include "engine/dev/log.h"

namespace engine {
void setSampling(Texture& texture, const Sampling& sampling) {
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture.handle());
    const auto set = [&](unsigned name, int wanted) {
        int value = 0;
        glGetTexParameteriv(GL_TEXTURE_2D, name, &value);
        if (value == wanted) return false;
        glTexParameteri(GL_TEXTURE_2D, name, wanted);
        texture.changed();
        return true;
    };
    // Mipmaps are built only when this filter was not yet set, so repeating the call alone does
    // not build them again.
    if (sampling.hasMipmap && set(GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR)) glGenerateMipmap(GL_TEXTURE_2D);
    if (sampling.texParam.size() != 4) return;
    const Size size = texture.pixels();
    // Unless forced, only squares with a power of two as side go on: 256 x 256 does, 256 x 128
    // does not.
    if (!sampling.texForce && !(size.w == size.h && std::has_single_bit(unsigned(size.w))))
        return log(LogLevel::Debug, "shader", "skip setTextParam");
    constexpr unsigned names[] = {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER, GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T};
    for (size_t i = 0; i < std::size(names); ++i) set(names[i], sampling.texParam[i]);
}
}  // namespace engine
