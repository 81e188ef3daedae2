#include "engine/texture/texture.h"

namespace engine {
Texture::Texture(Size pixels, const uint8_t*, bool) : pixels_(pixels) {}
Texture::~Texture() = default;
void Texture::write(int, int, int, int, const uint8_t*) {}
Picture findPicture(std::string_view, Size shown) { return {.size = shown}; }
bool hasFrame(std::string_view) { return false; }
Size frameSize(std::string_view) { return {80, 80}; }
Ref<SheetLease> loadSheets(std::vector<std::string>, OwnerId, Fn<>) { return nullptr; }
void loadPicture(std::string, OwnerId, Fn<bool>, int) {}
Picture addToAtlas(int, int, const uint8_t*) { return {}; }
}  // namespace engine
