#include "engine/loop/loop.h"
#include "engine/texture/texture.h"

namespace engine {
namespace {
/// For now: a rounded box in the colour that the name speaks of.
Colour colourOf(std::string_view name) {
    static constexpr std::pair<std::string_view, uint32_t> words[] = {{"green", 0x3fae3c}, {"amber", 0xf0851c}, {"blue", 0x2f7be6}, {"red", 0xe03b45},
        {"close", 0xe03b45}, {"grey", 0x7c89ad}, {"panel", 0x27337a}, {"card", 0xf4dcb0}, {"title", 0xa0284c}, {"gold", 0xf4b845}, {"purple", 0x9a52e6}};
    for (const auto& [word, colour] : words)
        if (name.find(word) != name.npos) return Colour::hex(colour);
    uint32_t hash = 2166136261u;
    for (const char letter : name) hash = (hash ^ uint8_t(letter)) * 16777619u;
    return {uint8_t(70 + hash % 150), uint8_t(70 + (hash >> 8) % 150), uint8_t(90 + (hash >> 16) % 150)};
}
}  // namespace

Size frameSize(std::string_view name) {
    if (name.starts_with("btn")) return {200, 72};
    if (name.starts_with("frame")) return {100, 100};
    if (name.starts_with("bg")) return {640, 960};
    return {80, 80};
}

Picture findPicture(std::string_view name, Size shown) {
    static std::map<std::string, Picture, std::less<>>& made = *new std::map<std::string, Picture, std::less<>>;
    const auto known = made.find(name);
    if (known != made.end()) return known->second;
    const Size size = shown.w > 0 ? shown : frameSize(name);
    const float scale = pixelsPerPoint();
    const int side = int(40 * scale);
    const float radius = 12 * scale;
    const Colour colour = colourOf(name);
    std::vector<uint8_t> pixels(size_t(side) * side * 4);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const Vec2 beyond = glm::max(glm::abs(Vec2(x + 0.5f, y + 0.5f) - side / 2.f) - side / 2.f + radius, Vec2(0));
            const float cover = std::clamp(radius - glm::length(beyond) + 0.5f, 0.f, 1.f), light = 1.15f - 0.3f * float(y) / float(side);
            uint8_t* pixel = &pixels[(size_t(y) * side + x) * 4];
            pixel[0] = uint8_t(std::min(255.f, colour.r * light) * cover), pixel[1] = uint8_t(std::min(255.f, colour.g * light) * cover);
            pixel[2] = uint8_t(std::min(255.f, colour.b * light) * cover), pixel[3] = uint8_t(255 * cover);
        }
    Picture picture = addToAtlas(side, side, pixels.data());
    picture.centre = {14, 14, 12, 12};
    (void)size;
    return made.emplace(name, picture).first->second;
}
bool hasFrame(std::string_view) { return false; }
Ref<SheetLease> loadSheets(std::vector<std::string>, OwnerId, Fn<>) { return nullptr; }
void loadPicture(std::string, OwnerId, Fn<bool>, int) {}
}  // namespace engine
