#include "engine/loop/loop.h"
#include "engine/texture/art.h"
#include "engine/texture/texture.h"

namespace engine {
namespace {
/// Names come with "#", folders and endings.
std::string_view stemOf(std::string_view name) {
    if (const size_t folder = name.find_last_of('/'); folder != name.npos) name.remove_prefix(folder + 1);
    if (name.starts_with('#')) name.remove_prefix(1);
    if (const size_t ending = name.find_last_of('.'); ending != name.npos && name.size() - ending <= 5) name = name.substr(0, ending);
    return name;
}

struct PaintedKey {
    const Drawing* drawing;
    int width, height, density;
    auto operator<=>(const PaintedKey&) const = default;
};
}  // namespace

Size frameSize(std::string_view name) { return findDrawing(stemOf(name)).size; }
bool hasFrame(std::string_view name) { return findDrawing(stemOf(name)).named; }

Picture findPicture(std::string_view name, Size shown) {
    static std::map<PaintedKey, Picture>& painted = *new std::map<PaintedKey, Picture>;
    const Drawing& drawing = findDrawing(stemOf(name));
    const float density = pixelsPerPoint();
    const Size size = paintedSize(drawing, shown, density);
    const PaintedKey key{&drawing, int(std::lround(size.w * density)), int(std::lround(size.h * density)), int(density * 64)};
    const auto known = painted.find(key);
    if (known != painted.end()) return known->second;
    return painted.emplace(key, paintDrawing(drawing, size, density)).first->second;
}

Ref<SheetLease> loadSheets(std::vector<std::string>, OwnerId, Fn<>) { return nullptr; }
void loadPicture(std::string, OwnerId, Fn<bool>, int) {}
}  // namespace engine
