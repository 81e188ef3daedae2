#include "engine/texture/keptPixels.h"

#include <zlib.h>

#include <atomic>
#include <cstdio>
#include <cstring>

#include "engine/store/files.h"
#include "engine/texture/texture.h"

namespace engine {
static std::atomic<bool> keepsPictures = false;
void keepPictures(bool keep) { keepsPictures = keep; }

void Fingerprint::mix(const void* from, size_t bytes) {
    for (size_t i = 0; i + 4 <= bytes; i += 4) {
        uint32_t word;
        std::memcpy(&word, static_cast<const char*>(from) + i, 4);
        hash_ = (hash_ ^ word) * 1099511628211u;
    }
}

std::string Fingerprint::text() const {
    char text[17];
    std::snprintf(text, sizeof text, "%016llx", static_cast<unsigned long long>(hash_));
    return text;
}

static std::string fileOf(const Fingerprint& about) { return "pictures/" + about.text(); }

std::vector<uint8_t> keptPixels(const Fingerprint& about, size_t bytes, const std::function<std::vector<uint8_t>()>& paint) {
    if (!keepsPictures) return paint();
    const std::string file = fileOf(about);
    std::vector<uint8_t> pixels(bytes);
    if (const auto kept = readFile(file)) {
        uLongf size = bytes;
        if (uncompress(pixels.data(), &size, reinterpret_cast<const Bytef*>(kept->data()), kept->size()) == Z_OK && size == bytes) return pixels;
    }
    pixels = paint();
    std::string packed(compressBound(pixels.size()), 0);
    uLongf size = packed.size();
    if (compress2(reinterpret_cast<Bytef*>(packed.data()), &size, pixels.data(), pixels.size(), 1) != Z_OK) return pixels;
    packed.resize(size);
    writeFile(file, packed);
    return pixels;
}

void keepPixels(const Fingerprint& about, size_t bytes, const std::function<std::vector<uint8_t>()>& paint) {
    if (keepsPictures && findFile(fileOf(about)).empty()) keptPixels(about, bytes, paint);
}
}  // namespace engine
