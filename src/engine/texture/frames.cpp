#include "engine/dev/inventory.h"
#include "engine/dev/log.h"
#include "engine/loop/loop.h"
#include "engine/particle/shapes.h"
#include "engine/store/table.h"
#include "engine/text/fontFiles.h"
#include "engine/texture/ahead.h"
#include "engine/texture/art.h"
#include "engine/texture/atlas.h"
#include "engine/texture/model.h"
#include "engine/texture/pictures.h"
#include "engine/time/clock.h"

namespace engine {
std::string_view stemOf(std::string_view name) {
    if (const size_t folder = name.find_last_of('/'); folder != name.npos) name.remove_prefix(folder + 1);
    if (name.starts_with('#')) name.remove_prefix(1);
    if (const size_t ending = name.find_last_of('.'); ending != name.npos && name.size() - ending <= 5) name = name.substr(0, ending);
    return name;
}

namespace {
constexpr size_t mostBytes = 48 << 20, mostAtRest = 28 << 20;  // the full city shows 22 MB
constexpr size_t shownLetters = 2 << 20;
constexpr uint64_t forgottenAfter = 10 * 60, inNeedAfter = 60;  // steps
constexpr uint64_t unneededAfter = 5 * 60;  // what was prepared and not shown: 9 MB around a city, soon read again from its files

uint64_t stepsAgo(uint64_t steps) { return stepCount() - std::min(stepCount(), steps); }

bool finePictures = false;
/// Pixels in a point.
float densityOf(const Drawing& drawing, float scale = 1) {
    if (drawing.coarse > 0 && !finePictures) return std::min(1 / drawing.coarse, pixelsPerPoint());
    return pixelsPerPoint() * (scale < 0.6f ? 0.5f : scale < 1.15f ? 1 : scale < 1.6f ? 1.5f : 2);
}

/// Drawn frames as they were painted, each size for itself.
class Painted {
public:
    bool has(const Drawing& drawing, Size size, float density) const { return entries_.contains(keyOf(drawing, size, density)); }
    const Picture& find(const Drawing& drawing, Size size, float density) {
        const Key key = keyOf(drawing, size, density);
        const auto known = entries_.find(key);
        Entry& entry = known != entries_.end() ? known->second : entries_[key];
        entry.usedAt = stepCount();
        if (!entry.picture.texture)
            entry.picture = paintDrawing(drawing, size, density, [&](int width, int height) { return entry.cell = room(width, height); });
        return entry.picture;
    }
    void clear() {
        finishPictures();
        for (const auto& [key, entry] : entries_) giveBack(entry.cell);
        entries_.clear();
    }

    /// Gives back what was not shown for a while and nobody has a copy of.
    void forget(uint64_t after = forgottenAfter) {
        const uint64_t since = stepsAgo(after);
        dropPictures(since);
        dropPreparedModels(since);
        std::erase_if(entries_, [since](auto& entry) {
            const bool old = entry.second.picture.texture && entry.second.usedAt < since && entry.second.picture.hold.use_count() == 1;
            if (old) giveBack(entry.second.cell);
            return old;
        });
    }

    /// Until all together take no more. Whoever hurries through the screens leaves more behind than ten seconds may hold.
    void tidy(size_t most) {
        for (const uint64_t after : {forgottenAfter, inNeedAfter})
            if (atlasBytes() + pictureBytes() + bytes(false) > most) forget(after);
    }

    std::vector<std::string> shownNow() const {
        std::vector<std::string> lines;
        for (const auto& [key, entry] : entries_) {
            const Size size = entry.picture.size;
            if (entry.usedAt == stepCount() && key.density == std::lround(densityOf(*key.drawing) * 64))
                lines.push_back(key.drawing->name + "," + std::to_string(std::lround(size.w)) + "," + std::to_string(std::lround(size.h)));
        }
        return lines;
    }

    /// Moves those in shared textures together.
    void pack() {
        std::vector<Entry*> moving;
        std::vector<Cell*> cells;
        for (auto& [key, entry] : entries_) {
            const bool canMove = entry.cell.texture && entry.cell.texture->shared() && entry.picture.hold.use_count() == 1;
            if (canMove) moving.push_back(&entry), cells.push_back(&entry.cell);
        }
        packCells(cells);
        for (Entry* entry : moving) entry->picture.texture = entry->cell.texture, entry->picture.uv = entry->cell.uv();
    }

    /// What they take, in shared textures or in their own.
    size_t bytes(bool shared) const {
        size_t sum = 0;
        for (const auto& [key, entry] : entries_)
            if (entry.cell.texture && entry.cell.texture->shared() == shared) sum += size_t(entry.cell.area.w) * entry.cell.area.h * 4;
        return sum;
    }

private:
    struct Key {
        const Drawing* drawing;
        int width, height, density;
        bool operator==(const Key&) const = default;
    };
    static Key keyOf(const Drawing& drawing, Size size, float density) {
        return {&drawing, int(std::lround(size.w * density)), int(std::lround(size.h * density)), int(std::lround(density * 64))};
    }
    struct KeyHash {
        size_t operator()(const Key& key) const {
            return reinterpret_cast<size_t>(key.drawing) / 16 * 31 + size_t(key.width) * 7919 + size_t(key.height) * 104729 +
                   size_t(key.density);
        }
    };
    struct Entry {
        Picture picture;
        Cell cell;
        uint64_t usedAt = 0;
    };

    Cell room(int width, int height) {
        if (std::exchange(tidiedAt_, stepCount()) != stepCount()) tidy(mostBytes - size_t(width) * height * 4);
        if (const auto cell = takeCell(width, height, false)) return *cell;
        forget();
        return *takeCell(width, height);
    }
    std::unordered_map<Key, Entry, KeyHash> entries_;
    uint64_t tidiedAt_ = 0;
};
}  // namespace

/// Mostly a slip in some table; it shows a clear point.
static bool isNameless(std::string_view stem) {
    if (stem.empty()) logOnce(LogLevel::Warning, "picture", "somebody shows a picture without a name");
    return stem.empty();
}

Size frameSize(std::string_view name) {
    const std::string_view stem = stemOf(name);
    if (isNameless(stem)) return {1, 1};
    const Picture* real = realPicture(name, stem);
    return real ? real->size : findDrawing(stem).size;
}
Vec2 frameFoot(std::string_view name) {
    const Drawing& drawing = findDrawing(stemOf(name));
    const Model* model = drawing.recipe && !drawing.recipe->parts.empty() && drawing.recipe->parts.front().kind == Part::Model
                             ? findModel(drawing.recipe->parts.front().text)
                             : nullptr;
    return model ? model->foot / Vec2(model->size.w, model->size.h) : Vec2(0.5f);
}
bool hasFrame(std::string_view name) { return realPicture(name, stemOf(name)) || findDrawing(stemOf(name)).named; }

static Painted& paintedFrames() {
    static Painted& painted = *new Painted;
    static int generation = tableGeneration();
    if (std::exchange(generation, tableGeneration()) != tableGeneration()) painted.clear();
    return painted;
}

void setFinePictures(bool fine) { finePictures = fine; }
std::vector<std::string> framesShown() { return paintedFrames().shownNow(); }
void forgetPictures() { paintedFrames().forget(); }

/// After many screens a few pictures and letters hold shared textures that could take ten times as many. The letters on the screen are
/// painted anew then.
static void packPictures() {
    constexpr uint64_t inVain = 10 * 60;  // then the next try comes so many steps later, or twice as late as the last
    static uint64_t triedAt = 0, pause = 0;
    static size_t before = 0;  // the last try
    const size_t held = atlasBytes(), needed = paintedFrames().bytes(true) * 5 / 4 + shownLetters;
    if (const size_t then = std::exchange(before, 0)) pause = held < then ? 0 : std::max(2 * pause, inVain);
    if (needed + atlasPageBytes > held || stepCount() < triedAt + pause) return;
    before = held, triedAt = stepCount();
    finishGlyphs();
    finishPictures();
    forgetGlyphs();
    forgetShapes();
    paintedFrames().pack();
}

void tidyPictures() {
    paintedFrames().tidy(mostAtRest);
    dropPreparedModels(stepsAgo(unneededAfter));
    restModels();
    packPictures();
}

bool prepareFrame(std::string_view name, Size shown, float scale) {
    const std::string_view stem = stemOf(name);
    if (realPicture(name, stem)) return true;
    const Drawing& drawing = findDrawing(stem);
    const float density = densityOf(drawing, scale);
    const Size size = paintedSize(drawing, shown, density);
    return paintedFrames().has(drawing, size, density) || readyToPaint(drawing, size, density);
}

static bool figuresFollow = false;
FiguresFollow::FiguresFollow() { figuresFollow = true; }
FiguresFollow::~FiguresFollow() { figuresFollow = false; }

Picture findPicture(const Drawing& drawing, float density) {
    return drawing.recipe ? paintedFrames().find(drawing, drawing.size, density) : Picture();
}

Picture findPicture(std::string_view name, Size shown, float scale) {
    static uint64_t lastResized = 0;
    Painted& painted = paintedFrames();
    const std::string_view stem = stemOf(name);
    if (isNameless(stem)) return {};
    if (const Picture* real = realPicture(name, stem)) return *real;
    const Drawing& drawing = findDrawing(stem);
    if (drawing.isBlank) reportMissingRow("../art/frames", stem);
    const float density = densityOf(drawing, scale);
    const Size size = paintedSize(drawing, shown, density);
    if (density != densityOf(drawing) &&
        !painted.has(drawing, size, density)) {  // one in a step: while a whole city is zoomed, the others wait
        if (lastResized == stepCount() || !readyToPaint(drawing, size, density)) return findPicture(name, shown);
        lastResized = stepCount();
    }
    if (figuresFollow && !painted.has(drawing, size, density) && !readyToPaint(drawing, size, density)) return {.size = size};
    return painted.find(drawing, size, density);
}
}  // namespace engine
