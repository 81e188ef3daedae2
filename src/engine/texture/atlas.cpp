#include "engine/texture/atlas.h"

#include "engine/loop/loop.h"

namespace engine {
namespace {
constexpr int pageSize = 4096, gap = 1, largest = 700, step = 8;  // shelves are a multiple of `step` high

struct Shelf {
    int y, height, x;
};
struct Page {
    Ref<Texture> texture;
    std::vector<Shelf> shelves;
    int top = 0;
};

Page& openPage(std::deque<Page>& pages) {
    static const std::vector<uint8_t> white(4 * 4 * 4, 255);
    Page& page = pages.emplace_back();
    page.texture = create<Texture>(Size{pageSize, pageSize}, nullptr);
    page.texture->setShared();
    page.texture->write(0, 0, 4, 4, white.data());  // what is drawn without a picture
    page.shelves.push_back({0, step, 4 + gap});
    page.top = step;
    return page;
}

Shelf* findShelf(Page& page, int width, int height) {
    const int wanted = (height + gap + step - 1) / step * step;
    Shelf* best = nullptr;
    for (Shelf& shelf : page.shelves)
        if (shelf.height >= wanted && shelf.height <= wanted * 5 / 4 + step && shelf.x + width + gap <= pageSize && (!best || shelf.height < best->height))
            best = &shelf;
    if (best || page.top + wanted > pageSize) return best;
    page.top += wanted;
    return &page.shelves.emplace_back(Shelf{page.top - wanted, wanted, 0});
}

std::deque<Page>& allPages() {
    static std::deque<Page>& pages = *new std::deque<Page>;
    if (pages.empty()) openPage(pages);
    return pages;
}
}  // namespace

Rect Cell::uv() const {
    const Size whole = texture->pixels();
    return {float(area.x) / whole.w, float(area.y) / whole.h, float(area.w) / whole.w, float(area.h) / whole.h};
}

const Texture* sharedTexture() { return allPages().back().texture.get(); }

Cell takeCell(int width, int height) {
    std::deque<Page>& pages = allPages();
    if (width > largest || height > largest) return {create<Texture>(Size{float(width), float(height)}), {0, 0, width, height}};
    Shelf* shelf = findShelf(pages.back(), width, height);
    if (!shelf) shelf = findShelf(openPage(pages), width, height);
    const Cell cell{pages.back().texture, {shelf->x, shelf->y, width, height}};
    shelf->x += width + gap;
    return cell;
}

Picture addToAtlas(int width, int height, const uint8_t* rgba) {
    if (width <= 0 || height <= 0) return {};
    // A clear edge all around, so that neighbours never shine through.
    std::vector<uint8_t> framed(size_t(width + 2) * (height + 2) * 4);
    for (int y = 0; y < height; ++y) std::copy_n(rgba + size_t(y) * width * 4, size_t(width) * 4, &framed[(size_t(y + 1) * (width + 2) + 1) * 4]);
    Cell cell = takeCell(width + 2, height + 2);
    cell.texture->write(cell.area.x, cell.area.y, width + 2, height + 2, framed.data());
    cell.area = {cell.area.x + 1, cell.area.y + 1, width, height};
    const Rect uv = cell.uv();
    const float scale = pixelsPerPoint();
    return {.texture = cell.texture, .uv = {uv.x, uv.y + uv.h, uv.w, -uv.h}, .size = {width / scale, height / scale}};
}
}  // namespace engine
