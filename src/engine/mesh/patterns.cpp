#include "engine/dev/log.h"
#include "engine/loop/loop.h"
#include "engine/mesh/mesh.h"
#include "engine/store/files.h"
#include "engine/store/table.h"
#include "engine/texture/pictures.h"

namespace engine {
namespace {
constexpr int side = 256;

float rise(float from, float to, float x) {
    const float t = std::clamp((x - from) / (to - from), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}
float dice(int x, int y, uint32_t seed) {
    uint32_t hash = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + seed * 2246822519u;
    hash = (hash ^ hash >> 13) * 1274126177u;
    return float((hash ^ hash >> 16) & 0xffffff) / float(0xffffff);
}
int wrap(int value, int length) { return (value % length + length) % length; }

/// Smooth from 0 to 1, `x` by `y` hills, the right edge going on at the left one.
float hills(Vec2 p, int x, int y, uint32_t seed) {
    const Vec2 at = p * Vec2(x, y);
    const int left = int(std::floor(at.x)), low = int(std::floor(at.y));
    const float u = rise(0, 1, at.x - float(left)), v = rise(0, 1, at.y - float(low));
    const auto corner = [&](int dx, int dy) { return dice(wrap(left + dx, x), wrap(low + dy, y), seed); };
    return glm::mix(glm::mix(corner(0, 0), corner(1, 0), u), glm::mix(corner(0, 1), corner(1, 1), u), v);
}
float clouds(Vec2 p, int x, int y, uint32_t seed) {
    float sum = 0, weight = 0.5f;
    for (int octave = 0; octave < 4; ++octave, x *= 2, y *= 2, weight /= 2) sum += weight * hills(p, x, y, seed + uint32_t(octave));
    return rise(0.2f, 0.75f, sum);
}
/// Bright lines between cells, like light on the ground of a pool.
float cells(Vec2 p, int count, uint32_t seed) {
    const Vec2 at = p * float(count);
    float nearest = 9, second = 9;
    for (int dy = -1; dy <= 1; ++dy)
        for (int dx = -1; dx <= 1; ++dx) {
            const int x = int(std::floor(at.x)) + dx, y = int(std::floor(at.y)) + dy;
            const Vec2 centre(float(x) + dice(wrap(x, count), wrap(y, count), seed),
                              float(y) + dice(wrap(x, count), wrap(y, count), seed + 7));
            const float distance = glm::distance(at, centre);
            if (distance < nearest) second = std::exchange(nearest, distance);
            else second = std::min(second, distance);
        }
    return 1 - rise(0, 0.32f, second - nearest);
}

/// What a channel of a pattern may hold; p runs from 0 to 1 over the picture, y down; n is the number behind the word.
using Channel = float (*)(Vec2 p, int n, uint32_t seed);
constexpr std::pair<std::string_view, Channel> channels[] = {
    {"none", [](Vec2, int, uint32_t) { return 0.f; }},
    {"full", [](Vec2, int, uint32_t) { return 1.f; }},
    {"clouds", [](Vec2 p, int n, uint32_t seed) { return clouds(p, n, n, seed); }},
    {"cells", [](Vec2 p, int n, uint32_t seed) { return cells(p, n, seed); }},
    {"streaks", [](Vec2 p, int n, uint32_t seed) { return rise(0.25f, 0.9f, clouds(p, n, std::max(1, n / 6), seed)); }},
    {"flames",
     [](Vec2 p, int n, uint32_t seed) {
         return rise(0.3f, 0.95f, clouds(p, n, std::max(1, n / 2), seed) * 0.75f + 0.35f * hills(p, n * 3, n, seed + 9));
     }},
    {"belt", [](Vec2 p, int, uint32_t) { return rise(0.62f, 0.9f, p.y) * (1 - rise(0.93f, 1, p.y)); }},  // near the lower edge
    {"fall", [](Vec2 p, int, uint32_t) { return p.y; }},
    {"rise", [](Vec2 p, int, uint32_t) { return 1 - p.y; }},
    {"pool", [](Vec2 p, int, uint32_t) { return 1 - rise(0.3f, 0.5f, glm::distance(p, Vec2(0.5f))); }},
    {"basin",
     [](Vec2 p, int, uint32_t) {
         return 1 - rise(0.8f, 1, glm::length((p - Vec2(0.5f, 0.55f)) / Vec2(0.44f, 0.21f)));
     }},                                                                                                // a wide one below the middle
    {"glints", [](Vec2 p, int n, uint32_t seed) { return 0.35f * std::pow(cells(p, n, seed), 3.f); }},  // thin and faint
    {"dimPool", [](Vec2 p, int, uint32_t) { return 0.22f * (1 - rise(0.42f, 0.5f, glm::distance(p, Vec2(0.5f)))); }},
};

struct Pattern {
    std::string red = "clouds:4", green = "clouds:6", blue = "clouds:8";
    COLUMNS(red, green, blue)
};

/// On any thread.
void paint(const Pattern& pattern, uint32_t seed, std::vector<uint8_t>& pixels) {
    size_t place = 0;
    for (const std::string& wanted : {pattern.red, pattern.green, pattern.blue}) {
        const size_t colon = std::min(wanted.find(':'), wanted.size());
        const auto channel = std::find_if(std::begin(channels), std::end(channels),
                                          [&](const auto& one) { return one.first == std::string_view(wanted).substr(0, colon); });
        const int count = colon < wanted.size() ? std::max(1, std::atoi(wanted.c_str() + colon + 1)) : 4;
        for (int i = 0; (channel != std::end(channels) || wanted == "same") && i < side * side; ++i) {
            if (wanted == "same") {
                pixels[size_t(i) * 4 + place] = pixels[size_t(i) * 4];
                continue;
            }
            const Vec2 at((float(i % side) + 0.5f) / side, (float(i / side) + 0.5f) / side);
            pixels[size_t(i) * 4 + place] = uint8_t(255 * std::clamp(channel->second(at, count, seed + uint32_t(place)), 0.f, 1.f));
        }
        ++place;
    }
}

/// Dark at first; the pattern comes a few steps later.
Ref<Texture> make(const std::string& name) {
    static const Table<Pattern> patterns("patterns");
    const Pattern* known = patterns.find(name);
    const auto pixels = std::make_shared<std::vector<uint8_t>>(side * side * 4);
    for (size_t i = 3; i < pixels->size(); i += 4) (*pixels)[i] = 255;
    const Ref<Texture> texture = create<Texture>(Size{side, side}, pixels->data(), true);
    inBackground(
        texture->id(),
        [pixels, pattern = known ? *known : Pattern(), seed = uint32_t(std::hash<std::string>()(name))] { paint(pattern, seed, *pixels); },
        [pixels, texture] { texture->write(0, 0, side, side, pixels->data()); });
    return texture;
}
}  // namespace

Ref<Texture> findPattern(std::string_view path) {
    static std::map<std::string, Ref<Texture>>& known = *new std::map<std::string, Ref<Texture>>;
    path.remove_prefix(path.rfind('/') + 1);
    const std::string name(path.substr(0, path.rfind('.')));
    Ref<Texture>& texture = known[name];
    if (texture) return texture;
    if (const auto bytes = readFile("shaders/" + name + ".png")) {
        std::string why;
        if (const auto picture = decodePicture(*bytes, 0, why))
            return texture = create<Texture>(Size{float(picture->width), float(picture->height)}, picture->rgba.data(), true);
        log(LogLevel::Error, "pattern", name + ": " + why);
    }
    return texture = make(name);
}
}  // namespace engine
