#include "engine/texture/atlas.h"

#include "engine/loop/loop.h"

namespace engine {
namespace {
constexpr int pageWidth = 4096, pageHeight = 2048, gap = 1, largest = 700, step = 8;  // shelves are a multiple of `step` high

/// Pictures of about the same height stand side by side on a shelf.
struct Shelf {
    int y, height, end;
    std::vector<std::pair<int, int>> free;  // places given back: where they begin, how wide they are
};
struct Page {
    Ref<Texture> texture;
    std::deque<Shelf> shelves;
    int top = 0;
};

std::deque<Page>& pages() {
    static std::deque<Page>& all = *new std::deque<Page>;
    return all;
}

Page& openPage() {
    static const std::vector<uint8_t> white(4 * 4 * 4, 255);
    Page& page = pages().emplace_back();
    page.texture = create<Texture>(Size{pageWidth, pageHeight});
    page.texture->setShared();
    page.texture->write(0, 0, 4, 4, white.data());  // what is drawn without a picture
    page.shelves.push_back({0, step, 4 + gap, {}});
    page.top = step;
    return page;
}

std::optional<int> placeOn(Shelf& shelf, int width) {
    const auto hole = std::find_if(shelf.free.begin(), shelf.free.end(), [&](const auto& place) { return place.second >= width; });
    if (hole != shelf.free.end()) {
        const int x = hole->first;
        hole->first += width, hole->second -= width;
        if (hole->second == 0) shelf.free.erase(hole);
        return x;
    }
    if (shelf.end + width > pageWidth) return {};
    return std::exchange(shelf.end, shelf.end + width);
}

std::optional<Cell> placeIn(Page& page, int width, int height) {
    const int wanted = (height + gap + step - 1) / step * step;
    for (Shelf& shelf : page.shelves)
        if (shelf.height >= wanted && shelf.height <= wanted * 5 / 4)
            if (const auto x = placeOn(shelf, width + gap)) return Cell{page.texture, {*x, shelf.y, width, height}};
    if (page.top + wanted > pageHeight) return {};
    page.shelves.push_back({page.top, wanted, width + gap, {}});
    page.top += wanted;
    return Cell{page.texture, {0, page.top - wanted, width, height}};
}
}  // namespace

Rect Cell::uv() const {
    const Size whole = texture->pixels();
    return {float(area.x) / whole.w, float(area.y) / whole.h, float(area.w) / whole.w, float(area.h) / whole.h};
}

const Texture* sharedTexture() { return (pages().empty() ? openPage() : pages().front()).texture.get(); }
size_t atlasBytes() { return pages().size() * pageWidth * pageHeight * 4; }

std::optional<Cell> takeCell(int width, int height, bool grow) {
    if (width > largest || height > largest) return Cell{create<Texture>(Size{float(width), float(height)}), {0, 0, width, height}};
    for (Page& page : pages())
        if (const auto cell = placeIn(page, width, height)) return cell;
    return grow || pages().empty() ? placeIn(openPage(), width, height) : std::nullopt;
}

void giveBack(const Cell& cell) {
    for (Page& page : pages())
        if (page.texture == cell.texture)
            for (Shelf& shelf : page.shelves)
                if (shelf.y == cell.area.y) shelf.free.emplace_back(cell.area.x, cell.area.w + gap);
}

Picture addToAtlas(int width, int height, const uint8_t* rgba) {
    if (width <= 0 || height <= 0) return {};
    // A clear edge all around, so that neighbours never shine through.
    std::vector<uint8_t> framed(size_t(width + 2) * (height + 2) * 4);
    for (int y = 0; y < height; ++y) std::copy_n(rgba + size_t(y) * width * 4, size_t(width) * 4, &framed[(size_t(y + 1) * (width + 2) + 1) * 4]);
    Cell cell = *takeCell(width + 2, height + 2);
    cell.texture->write(cell.area.x, cell.area.y, width + 2, height + 2, framed.data());
    cell.area = {cell.area.x + 1, cell.area.y + 1, width, height};
    const Rect uv = cell.uv();
    const float scale = pixelsPerPoint();
    return {.texture = cell.texture, .uv = {uv.x, uv.y + uv.h, uv.w, -uv.h}, .size = {width / scale, height / scale}};
}
}  // namespace engine
