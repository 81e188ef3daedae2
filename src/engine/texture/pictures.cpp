#include "engine/texture/pictures.h"

#include <png.h>

#include "engine/dev/log.h"
#include "engine/loop/loop.h"
#include "engine/store/files.h"
#include "engine/store/table.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr size_t mostBytes = 8 << 20;
constexpr uint32_t mostPixels = 4096;

struct Loaded {
    Picture picture;  // without texture once it was dropped; then its file is read again when it shows
    uint64_t usedAt = 0;
    int square = 0;
};
struct Store {
    std::map<std::string, Loaded, std::less<>> pictures;           // by the path that asked for them
    std::map<std::string, std::string, std::less<>> files;         // stem -> path in res/
    std::map<std::string, std::pair<Picture, int>, std::less<>> frames;  // of sheets, with the number of leases
    bool filesKnown = false;
};
Store& store() {
    static Store& only = *new Store;
    return only;
}

Picture toPicture(const Bitmap& bitmap) {
    const Size size{float(bitmap.width), float(bitmap.height)};
    return {.texture = create<Texture>(size, bitmap.rgba.data()), .uv = {0, 1, 1, -1}, .size = size};
}
std::optional<Bitmap> readPicture(const std::string& path, int square) {
    std::string why = "missing";
    const auto bytes = readFile(path);
    auto bitmap = bytes ? decodePicture(*bytes, square, why) : std::nullopt;
    const bool ours = findFile(path).starts_with(resourceFolder());  // anything may come from outside
    if (!bitmap) logOnce(ours ? LogLevel::Error : LogLevel::Warning, "picture", path + ": " + why);
    return bitmap;
}

/// Keeps the frames of its sheets known.
class LoadedSheets : public SheetLease {
public:
    ~LoadedSheets() override {
        for (const std::string& name : frames_)
            if (const auto frame = store().frames.find(name); frame != store().frames.end() && --frame->second.second == 0) store().frames.erase(frame);
    }
    void add(const std::string& sheet, const Bitmap& bitmap) {
        const Picture whole = toPicture(bitmap);
        readTable("../sheets/" + sheet, [&](const Cells& cells, std::string_view name) {
            Rect area;
            cells("x", area.x), cells("y", area.y), cells("width", area.w), cells("height", area.h);
            auto& frame = store().frames[std::string(name)];
            const Size all = whole.size;
            if (frame.second++ == 0)
                frame.first = {.texture = whole.texture, .uv = {area.x / all.w, (area.y + area.h) / all.h, area.w / all.w, -area.h / all.h}, .size = {area.w, area.h}};
            frames_.emplace_back(name);
        });
    }

private:
    std::vector<std::string> frames_;
};
}  // namespace

std::optional<Bitmap> decodePicture(std::string_view bytes, int square, std::string& why) {
    png_image image{.version = PNG_IMAGE_VERSION};
    if (bytes.size() > mostBytes) return why = "more than 8 MB", std::nullopt;
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return why = image.message, std::nullopt;
    if (image.width > mostPixels || image.height > mostPixels) {
        png_image_free(&image);
        return why = "more than 4096 pixels a side", std::nullopt;
    }
    image.format = PNG_FORMAT_RGBA;
    Bitmap all{int(image.width), int(image.height), std::vector<uint8_t>(PNG_IMAGE_SIZE(image))};
    if (!png_image_finish_read(&image, nullptr, all.rgba.data(), 0, nullptr)) return why = image.message, std::nullopt;
    for (size_t i = 0; i < all.rgba.size(); i += 4)
        for (size_t c = 0; c < 3; ++c) all.rgba[i + c] = uint8_t((all.rgba[i + c] * all.rgba[i + 3] + 127) / 255);
    if (square <= 0) return all;
    const int side = std::min({square, all.width, all.height}), across = std::min(all.width, all.height);
    Bitmap middle{side, side, std::vector<uint8_t>(size_t(side) * side * 4)};
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {  // by area
            const int x0 = (all.width - across) / 2 + x * across / side, x1 = std::max(x0 + 1, (all.width - across) / 2 + (x + 1) * across / side);
            const int y0 = (all.height - across) / 2 + y * across / side, y1 = std::max(y0 + 1, (all.height - across) / 2 + (y + 1) * across / side);
            std::array<int, 4> sum{};
            for (int j = y0; j < y1; ++j)
                for (int i = x0; i < x1; ++i)
                    for (size_t c = 0; c < 4; ++c) sum[c] += all.rgba[(size_t(j) * all.width + i) * 4 + c];
            for (size_t c = 0; c < 4; ++c) middle.rgba[(size_t(y) * side + x) * 4 + c] = uint8_t(sum[c] / ((x1 - x0) * (y1 - y0)));
        }
    return middle;
}

const Picture* realPicture(std::string_view name, std::string_view stem) {
    Store& all = store();
    if (const auto frame = all.frames.find(stem); frame != all.frames.end()) return &frame->second.first;
    if (!std::exchange(all.filesKnown, true))
        for (const std::string& file : resourceFiles("pictures", ".png")) {
            const size_t from = file.rfind('/') + 1;
            all.files.emplace(file.substr(from, file.size() - from - 4), file);
        }
    const auto file = all.files.find(stem);
    auto known = all.pictures.find(file == all.files.end() ? name : std::string_view(file->second));
    if (known == all.pictures.end()) {
        if (file == all.files.end()) return nullptr;
        known = all.pictures.emplace(file->second, Loaded{}).first;
    }
    Loaded& loaded = known->second;
    if (!loaded.picture.texture) {
        const auto bitmap = readPicture(known->first, loaded.square);
        if (bitmap) loaded.picture = toPicture(*bitmap);
        else if (file != all.files.end()) all.files.erase(file);
        if (!bitmap) return all.pictures.erase(known), nullptr;
    }
    loaded.usedAt = stepCount();
    return &loaded.picture;
}

void dropPictures(uint64_t unusedSince) {
    for (auto& [name, loaded] : store().pictures)
        if (loaded.usedAt < unusedSince) loaded.picture.texture = nullptr;
}

size_t pictureBytes() {
    size_t sum = 0;
    for (const auto& [name, loaded] : store().pictures)
        if (loaded.picture.texture) sum += size_t(loaded.picture.size.w * loaded.picture.size.h) * 4;
    return sum;
}

Ref<SheetLease> loadSheets(std::vector<std::string> names, OwnerId owner, Fn<> ready) {
    auto lease = create<LoadedSheets>();
    const auto bitmaps = std::make_shared<std::map<std::string, Bitmap>>();
    // A sheet that is not there has its frames drawn: then there is nothing to wait for.
    std::erase_if(names, [](const std::string& name) { return findFile("sheets/" + name + ".csv").empty(); });
    inBackground(owner, [names, bitmaps] {
        for (const std::string& name : names)
            if (auto bitmap = readPicture("sheets/" + name + ".png", 0)) bitmaps->emplace(name, std::move(*bitmap));
    }, [lease, bitmaps, ready] {
        for (const auto& [name, bitmap] : *bitmaps) lease->add(name, bitmap);
        ready();
    });
    return lease;
}

void loadPicture(std::string path, OwnerId owner, Fn<bool> done, int square) {
    const auto bitmap = std::make_shared<std::optional<Bitmap>>();
    const bool known = store().pictures.contains(path);
    inBackground(owner, [path, square, bitmap, known] { if (!known) *bitmap = readPicture(path, square); }, [path, square, bitmap, done, known] {
        if (*bitmap) store().pictures[path] = {toPicture(**bitmap), stepCount(), square};
        done(known || *bitmap);
    });
}
}  // namespace engine
