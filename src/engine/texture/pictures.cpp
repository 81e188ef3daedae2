/*
 * Keeps pictures read from files in one store and hands them out by name. realPicture() tries the
 * frames of leased sheets, then the indexed files, then what loadPicture() stored under that name,
 * and reads a file on the spot when its texture is absent. The store has no lock: the background
 * steps of loadSheets() and loadPicture() only decode into bitmaps, and leave textures and store
 * to the step that follows. Dropping a picture lets go of its texture but keeps its entry, so a
 * later request can read the file again.
 */
#include "engine/texture/pictures.h"

#include "engine/dev/inventory.h"
#include "engine/dev/log.h"
#include "engine/loop/loop.h"
#include "engine/store/files.h"
#include "engine/store/table.h"
#include "engine/texture/art.h"
#include "engine/texture/atlas.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
struct Loaded {
    Picture picture;  // without texture once it was dropped; then its file is read again when it shows
    uint64_t usedAt = 0;
    int square = 0;
};
struct Store {
    std::map<std::string, Loaded, std::less<>> pictures;                 // by the path that asked for them
    std::map<std::string, std::string, std::less<>> files;               // stem -> path in res/
    std::map<std::string, std::pair<Picture, int>, std::less<>> frames;  // of sheets, with the number of leases
    bool filesKnown = false;
};
Store& store() {
    static Store& only = *new Store;
    return only;
}

// v begins at 1 and runs back to 0. The frames in LoadedSheets::add() are flipped the same way, so
// the two must change together.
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
    // Each entry of frames_ gives back one count, so a name added twice is released twice. The
    // last release erases the frame and its hold on the sheet's texture.
    ~LoadedSheets() override {
        for (const std::string& name : frames_)
            if (const auto frame = store().frames.find(name); frame != store().frames.end() && --frame->second.second == 0)
                store().frames.erase(frame);
    }
    // The frames of a sheet share one texture. In a sheet 100 high, a frame at y 20 with height 30
    // starts at v 0.5 and runs by -0.3. A name that is already there keeps its first picture and
    // only gains a count.
    void add(const std::string& sheet, const Bitmap& bitmap) {
        const Picture whole = toPicture(bitmap);
        readTable("../sheets/" + sheet, [&](const Cells& cells, std::string_view name) {
            Rect area;
            cells("x", area.x), cells("y", area.y), cells("width", area.w), cells("height", area.h);
            auto& frame = store().frames[std::string(name)];
            const Size all = whole.size;
            if (frame.second++ == 0)
                frame.first = {.texture = whole.texture,
                               .uv = {area.x / all.w, (area.y + area.h) / all.h, area.w / all.w, -area.h / all.h},
                               .size = {area.w, area.h}};
            frames_.emplace_back(name);
        });
    }

private:
    std::vector<std::string> frames_;
};
}  // namespace

/// The files changed: they are looked for, and read, anew.
static void followFiles(Store& all) {
    // Starts at the generation of the first call, which therefore drops nothing. Later a differing
    // number clears the index; the entries in pictures stay, with their `square`, and lose only
    // their textures.
    static int generation = tableGeneration();
    if (std::exchange(generation, tableGeneration()) == tableGeneration()) return;
    all.files.clear();
    all.filesKnown = false;
    dropPictures(UINT64_MAX);
}

// The result points into a map node: it holds while other pictures are added, but not once its own
// entry is erased, as when the last lease on a frame goes.
const Picture* realPicture(std::string_view name, std::string_view stem) {
    Store& all = store();
    followFiles(all);
    if (const auto frame = all.frames.find(stem); frame != all.frames.end()) return &frame->second.first;
    // Indexed once until the files change. emplace() keeps what is there, so a .png wins over a
    // .jpg of the same stem.
    if (!std::exchange(all.filesKnown, true))
        for (const char* ending : {".png", ".jpg"})
            for (const std::string& file : resourceFiles("pictures", ending)) all.files.emplace(stemOf(file), file);
    const auto file = all.files.find(stem);
    auto known = all.pictures.find(file == all.files.end() ? name : std::string_view(file->second));
    if (known == all.pictures.end()) {
        if (file == all.files.end()) return nullptr;
        known = all.pictures.emplace(file->second, Loaded{}).first;
    }
    Loaded& loaded = known->second;
    if (!loaded.picture.texture) {
        const auto bitmap = readPicture(known->first, loaded.square);
        // A file that fails leaves the index too, or each call would try it again; rebuilding the
        // index brings it back.
        if (bitmap) loaded.picture = toPicture(*bitmap);
        else if (file != all.files.end()) all.files.erase(file);
        if (!bitmap) {
            all.pictures.erase(known);
            return nullptr;
        }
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

std::vector<std::string> describeTextures() {
    std::vector<std::string> lines;
    const auto add = [&](const std::string& name, Size size) {
        lines.push_back(name + " " + std::to_string(int(size.w)) + " x " + std::to_string(int(size.h)));
    };
    for (const auto& [name, loaded] : store().pictures)
        if (loaded.picture.texture) add(name, loaded.picture.size);
    for (const auto& [name, frame] : store().frames) add("frame " + name, frame.first.size);
    lines.push_back("drawn pictures and letters: " + std::to_string(atlasBytes() >> 10) + " KB");
    return lines;
}

// The lease comes back empty and is filled just before `ready` is called. The bitmaps are sorted
// by name, so if two new sheets share a frame name, the alphabetically first gives the picture.
Ref<SheetLease> loadSheets(std::vector<std::string> names, OwnerId owner, Fn<> ready) {
    auto lease = create<LoadedSheets>();
    const auto bitmaps = std::make_shared<std::map<std::string, Bitmap>>();
    // A sheet that is not there has its frames drawn: then there is nothing to wait for.
    std::erase_if(names, [](const std::string& name) { return findFile("sheets/" + name + ".csv").empty(); });
    inBackground(
        owner,
        [names, bitmaps] {
            for (const std::string& name : names)
                if (auto bitmap = readPicture("sheets/" + name + ".png", 0)) bitmaps->emplace(name, std::move(*bitmap));
        },
        [lease, bitmaps, ready] {
            for (const auto& [name, bitmap] : *bitmaps) lease->add(name, bitmap);
            ready();
        });
    return lease;
}

// A path already in the store is not read and reports true even if its texture was dropped, since
// realPicture() reads it again.
void loadPicture(std::string path, OwnerId owner, Fn<bool> done, int square) {
    const auto bitmap = std::make_shared<std::optional<Bitmap>>();
    const bool known = store().pictures.contains(path);
    inBackground(
        owner,
        [path, square, bitmap, known] {
            if (!known) *bitmap = readPicture(path, square);
        },
        [path, square, bitmap, done, known] {
            if (*bitmap) store().pictures[path] = {toPicture(**bitmap), stepCount(), square};
            done(known || *bitmap);
        });
}
}  // namespace engine
