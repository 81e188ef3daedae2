/*
 * Packs small pictures side by side into shared textures, the pages, and gives larger ones a
 * texture of their own. takeCell() finds room, fillCell() or a plain write puts the pixels there,
 * and pictureIn() wraps the place in a Picture whose last copy calls giveBack(). All work on one
 * list of pages without a lock and upload through GL, so they belong on the thread that holds its
 * context.
 */
#include "engine/texture/atlas.h"

#include <GLES3/gl3.h>

#include "engine/loop/loop.h"

namespace engine {
namespace {
constexpr int pageWidth = 1024, pageHeight = 1024, gap = 1, largest = 256, step = 8;  // shelves are a multiple of `step` high

struct Span {
    int from, length;
};
/// Pictures of about the same height stand side by side on a shelf.
struct Shelf {
    int y, height;
    std::vector<Span> free{{0, pageWidth}};
    // Holds only because giveBack() joins spans that touch; two free halves side by side wouldn't
    // count as empty.
    bool empty() const { return free.size() == 1 && free[0].length == pageWidth; }
};
struct Page {
    Ref<Texture> texture;
    std::vector<Shelf> shelves{{0, pageHeight}};  // from the lowest up, without a gap
    int cells = 0;                                // in use, the white corner apart
    bool closed = false;                          // what it holds is moving out
};

// A deque, so a Page keeps its address when another is added at the end. The list is never
// destroyed, so pictures given back while the program ends still find it.
std::deque<Page>& pages() {
    static std::deque<Page>& all = *new std::deque<Page>;
    return all;
}

std::optional<int> placeOn(Shelf& shelf, int width) {
    const auto hole = std::find_if(shelf.free.begin(), shelf.free.end(), [&](const Span& span) { return span.length >= width; });
    if (hole == shelf.free.end()) return {};
    const int x = hole->from;
    hole->from += width, hole->length -= width;
    if (hole->length == 0) shelf.free.erase(hole);
    return x;
}

std::optional<Cell> placeIn(Page& page, int width, int height) {
    // Rounded up with the gap: 30 high needs 31 and gets 32, while 32 needs 33 and gets 40. A
    // shelf in use may be up to a quarter higher, so 32 also goes on one of 40.
    const int wanted = (height + gap + step - 1) / step * step;
    for (Shelf& shelf : page.shelves)
        if (!shelf.empty() && shelf.height >= wanted && shelf.height <= wanted * 5 / 4)
            if (const auto x = placeOn(shelf, width + gap)) return Cell{page.texture, {*x, shelf.y, width, height}};
    // A new shelf, made of empty ones that lie above each other.
    for (auto first = page.shelves.begin(); first != page.shelves.end(); ++first) {
        int room = 0;
        auto end = first;
        while (end != page.shelves.end() && end->empty() && room < wanted) room += (end++)->height;
        if (room < wanted) continue;
        const int y = first->y;
        // Shelves stay in order and without a gap: to get 40 out of empty ones of 32 and 16, both
        // go, and a 40 and the remaining 8 take their place. placeOn() then finds room, as
        // takeCell() sends nothing wider than 256 here.
        first = page.shelves.erase(first, end);
        if (room > wanted) first = page.shelves.insert(first, {y + wanted, room - wanted});
        first = page.shelves.insert(first, {y, wanted});
        return Cell{page.texture, {*placeOn(*first, width + gap), y, width, height}};
    }
    return {};
}

Page& openPage() {
    static const std::vector<uint8_t> white(4 * 4 * 4, 255);
    Page& page = pages().emplace_back();
    page.texture = create<Texture>(Size{pageWidth, pageHeight});
    page.texture->setShared();
    // First on the empty page, so it lies at 0, 0. It isn't counted in `cells` and is never given
    // back.
    placeIn(page, 4, 4);
    page.texture->write(0, 0, 4, 4, white.data());  // what is drawn without a picture
    return page;
}
}  // namespace

Rect Cell::uv() const {
    const Size whole = texture->pixels();
    return {float(area.x) / whole.w, float(area.y) / whole.h, float(area.w) / whole.w, float(area.h) / whole.h};
}

const Texture* sharedTexture() { return (pages().empty() ? openPage() : pages().front()).texture.get(); }
size_t atlasBytes() { return pages().size() * pageWidth * pageHeight * 4; }

bool fitsShared(int width, int height) { return width <= largest && height <= largest; }

std::optional<Cell> takeCell(int width, int height, bool grow) {
    if (!fitsShared(width, height)) return Cell{create<Texture>(Size{float(width), float(height)}), {0, 0, width, height}};
    for (Page& page : pages())
        if (const auto cell = page.closed ? std::nullopt : placeIn(page, width, height)) return ++page.cells, cell;
    if (!grow && !pages().empty()) return {};
    Page& fresh = openPage();
    ++fresh.cells;
    return placeIn(fresh, width, height);
}

void giveBack(const Cell& cell) {
    for (Page& page : pages()) {
        if (page.texture != cell.texture) continue;
        page.texture->changed();  // the same place may show another picture from now on
        // Its lower edge is enough to find the shelf: placeIn() rebuilds only empty shelves, so
        // one with a cell on it stays where it is.
        const auto shelf =
            std::find_if(page.shelves.begin(), page.shelves.end(), [&](const Shelf& shelf) { return shelf.y == cell.area.y; });
        // The gap was taken with the cell and comes back with it. Between free spans {0, 100} and
        // {133, 891}, a cell at 100 of width 32 becomes {100, 33}, joins both and makes {0, 1024}:
        // the shelf is empty again.
        Span span{cell.area.x, cell.area.w + gap};
        std::erase_if(shelf->free, [&](const Span& other) {  // joins its neighbours
            const bool before = other.from + other.length == span.from, touches = before || span.from + span.length == other.from;
            if (touches) span = {std::min(span.from, other.from), span.length + other.length};
            return touches;
        });
        const auto next = std::find_if(shelf->free.begin(), shelf->free.end(), [&](const Span& other) { return other.from > span.from; });
        shelf->free.insert(next, span);  // the leftmost is filled first
        --page.cells;
    }
    const auto second = pages().empty() ? pages().end() : pages().begin() + 1;  // the first is the one that lends its white corner
    pages().erase(std::remove_if(second, pages().end(), [](const Page& page) { return page.cells == 0; }), pages().end());
}

void fillCell(const Cell& cell, const PixelRect& part, const uint32_t* pixels) {
    const Size whole = cell.texture->pixels();
    // A part at -1 in a cell at the texture's border begins outside. That column is cut off and
    // `from` skips it, while the row length still steps over whole source rows.
    const PixelRect all{cell.area.x + part.x, cell.area.y + part.y, part.w, part.h}, shown = all.cut({0, 0, int(whole.w), int(whole.h)});
    if (shown.empty()) return;
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, cell.texture->handle());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, all.w);
    const uint32_t* from = pixels + (shown.y - all.y) * all.w + (shown.x - all.x);
    glTexSubImage2D(GL_TEXTURE_2D, 0, shown.x, shown.y, shown.w, shown.h, GL_RGBA, GL_UNSIGNED_BYTE, from);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
}

static void copyCell(const Cell& from, const Cell& to) {
    static std::vector<uint32_t> pixels;
    const PixelRect& area = from.area;
    // One clear pixel more on each side wipes what an earlier picture left there. On a page these
    // pixels are gaps or unused, so no neighbour loses any.
    const PixelRect framed{-gap, -gap, area.w + 2 * gap, area.h + 2 * gap};
    pixels.assign(size_t(framed.area()), 0);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, from.texture->handle(), 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glPixelStorei(GL_PACK_ROW_LENGTH, framed.w);
    glReadPixels(area.x, area.y, area.w, area.h, GL_RGBA, GL_UNSIGNED_BYTE, &pixels[size_t(gap * framed.w + gap)]);
    glPixelStorei(GL_PACK_ROW_LENGTH, 0);
    fillCell(to, framed, pixels.data());
}

void packCells(std::vector<Cell*> cells) {
    std::ranges::sort(cells, std::greater(), [](const Cell* cell) { return cell->area.h; });  // shelves of one height are full ones
    for (Page& page : pages()) page.closed = true;
    uint32_t reading = 0;
    glGenFramebuffers(1, &reading);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, reading);
    for (Cell* cell : cells) {
        const Cell before = std::exchange(*cell, *takeCell(cell->area.w, cell->area.h));
        copyCell(before, *cell);
        giveBack(before);
    }
    glDeleteFramebuffers(1, &reading);
    for (Page& page : pages()) page.closed = false;
    // giveBack() never removes the first page, so an emptied one goes here. The next in line has a
    // white corner too.
    if (pages().size() > 1 && pages().front().cells == 0) pages().pop_front();
}

Picture pictureIn(const Cell& cell) {
    const PixelRect& all = cell.area;
    // Cells hold a clear pixel on each side, so a cell of 34 shows a picture of 32.
    const Rect uv = Cell{cell.texture, {all.x + 1, all.y + 1, all.w - 2, all.h - 2}}.uv();
    const float scale = pixelsPerPoint();
    // `hold` points to nothing, yet a shared_ptr made with a deleter runs it when the last copy
    // goes, and that frees the cell.
    return {.texture = cell.texture,
            .uv = {uv.x, uv.y + uv.h, uv.w, -uv.h},
            .size = {float(all.w - 2) / scale, float(all.h - 2) / scale},
            .hold = std::shared_ptr<const void>(nullptr, [cell](std::nullptr_t) { giveBack(cell); })};
}

Picture addToAtlas(int width, int height, const uint8_t* rgba) {
    if (width <= 0 || height <= 0) return {};
    // A clear edge all around, so that neighbours never shine through.
    std::vector<uint8_t> framed(size_t(width + 2) * (height + 2) * 4);
    // With a width of 3, framed rows are 5 pixels long and the first picture pixel goes to index
    // 6.
    for (int y = 0; y < height; ++y)
        std::copy_n(rgba + size_t(y) * width * 4, size_t(width) * 4, &framed[(size_t(y + 1) * (width + 2) + 1) * 4]);
    const Cell cell = *takeCell(width + 2, height + 2);
    cell.texture->write(cell.area.x, cell.area.y, width + 2, height + 2, framed.data());
    return pictureIn(cell);
}
}  // namespace engine
