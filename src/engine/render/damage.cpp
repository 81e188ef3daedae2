#include "engine/render/damage.h"

#include <cstring>

namespace engine {
namespace {
constexpr int side = 16;        // of a square, in pixels
constexpr int worthAnArea = 4;  // squares: drawing so many in vain costs about as much as the calls for one more area

uint64_t mix(uint64_t signature, uint64_t word) {
    signature = (signature ^ word) * 0x9e3779b97f4a7c15u;
    return signature ^ signature >> 29;
}

template <class T>
uint64_t mixAll(uint64_t signature, const T* items, size_t count = 1) {
    const auto* bytes = reinterpret_cast<const char*>(items);
    size_t left = count * sizeof(T);
    uint64_t word = 0;
    for (; left >= sizeof word; left -= sizeof word, bytes += sizeof word) {
        std::memcpy(&word, bytes, sizeof word);
        signature = mix(signature, word);
    }
    word = 0;
    if (left > 0) std::memcpy(&word, bytes, left);
    return mix(mix(signature, word), count);
}

uint64_t mixTexture(uint64_t signature, const Texture* texture) {
    return texture ? mix(mix(signature, texture->id()), texture->revision()) : mix(signature, 0);
}

uint64_t shapeOf(const Batch& batch, const Batch::Piece& piece) {
    uint64_t signature = mixAll(1, &piece.covered);
    signature = mixAll(signature, batch.vertices.data() + piece.vertices.first, piece.vertices.count);
    return mixAll(signature, batch.indices.data() + piece.indices.first, piece.indices.count);
}

uint64_t lookOf(const Batch& batch, const Batch::Piece& piece) {
    const uint32_t settings[] = {piece.framebuffer, piece.mask ? piece.mask->framebuffer() : 0, piece.program, piece.erases, piece.exact};
    uint64_t signature = mixTexture(mixAll(1, &settings), piece.texture);
    for (const ProgramValue& value : std::span(batch.values).subspan(piece.values.first, piece.values.count))
        signature = mixTexture(mixAll(mix(signature, uint64_t(value.place)), &value.numbers), value.texture);
    return signature;
}

bool same(const Target& a, const Target& b) { return a.framebuffer == b.framebuffer && a.area == b.area && a.view() == b.view(); }

/// Joins those that overlap, and those that leave little between them.
void joinNeighbours(std::vector<PixelRect>& areas) {
    for (bool joined = true; std::exchange(joined, false);)
        for (size_t i = 0; i < areas.size(); ++i)
            for (size_t other = areas.size() - 1; other > i; --other) {
                const PixelRect both = areas[i].with(areas[other]);
                if (areas[i].cut(areas[other]).empty() && both.area() > areas[i].area() + areas[other].area() + worthAnArea) continue;
                areas[i] = both;
                areas.erase(areas.begin() + long(other));
                joined = true;
            }
}
}  // namespace

PixelRect Damage::squaresTouching(const PixelRect& pixels) const {
    const PixelRect inside = pixels.cut(target_.area);
    if (inside.empty()) return {};
    const int x = inside.x - target_.area.x, y = inside.y - target_.area.y;
    return {x / side, y / side, (x + inside.w - 1) / side - x / side + 1, (y + inside.h - 1) / side - y / side + 1};
}

PixelRect Damage::squaresWithin(const PixelRect& pixels) const {
    const PixelRect inside = pixels.cut(target_.area);
    if (inside.empty()) return {};
    const int x = inside.x - target_.area.x, y = inside.y - target_.area.y;
    const int left = (x + side - 1) / side, low = (y + side - 1) / side;
    const int right = x + inside.w == target_.area.w ? columns_ : (x + inside.w) / side;  // the last ones may be narrower
    const int high = y + inside.h == target_.area.h ? rows_ : (y + inside.h) / side;
    return {left, low, right - left, high - low};
}

void Damage::sign(const Batch& batch) {
    squares_.assign(size_t(columns_ * rows_), {});
    for (size_t i = 0; i < batch.pieces.size(); ++i) {
        const Batch::Piece& piece = batch.pieces[i];
        const uint64_t shape = shapeOf(batch, piece), look = lookOf(batch, piece);
        const PixelRect touched = squaresTouching(piece.covered);
        const PixelRect hidden = piece.framebuffer == target_.framebuffer ? squaresWithin(piece.solid) : PixelRect{};
        for (int row = touched.y; row < touched.y + touched.h; ++row)
            for (int column = touched.x; column < touched.x + touched.w; ++column) {
                Square& square = squares_[size_t(row * columns_ + column)];
                if (hidden.holds({column, row, 1, 1})) square = {.floor = int(i)};
                square.shapes = mix(square.shapes, shape), square.looks = mix(square.looks, look);
            }
    }
}

void Damage::compare(const Batch& batch) {
    if (!same(target_, batch.target())) forget();
    target_ = batch.target();
    columns_ = (target_.area.w + side - 1) / side, rows_ = (target_.area.h + side - 1) / side;
    before_.swap(squares_);
    sign(batch);
    std::vector<bool> changed(squares_.size());
    int moved = 0;
    for (size_t i = 0; i < squares_.size(); ++i) {
        const bool reshaped = before_.empty() || squares_[i].shapes != before_[i].shapes;
        changed[i] = reshaped || squares_[i].looks != before_[i].looks;
        moved += reshaped;
    }
    movedShare_ = float(moved) / float(std::max<size_t>(1, squares_.size()));
    gatherAreas(std::move(changed));
}

void Damage::gatherAreas(std::vector<bool> changed) {
    const auto at = [&](int column, int row) { return changed.begin() + row * columns_ + column; };
    areas_.clear();
    for (int row = 0; row < rows_; ++row)
        for (int column = 0; column < columns_; ++column) {
            if (!*at(column, row)) continue;
            const int wide = int(std::find(at(column, row), at(columns_, row), false) - at(column, row));
            int high = 0;
            for (; row + high < rows_ && std::count(at(column, row + high), at(column + wide, row + high), true) == wide; ++high)
                std::fill_n(at(column, row + high), wide, false);
            areas_.push_back({column, row, wide, high});
        }
    joinNeighbours(areas_);
    for (PixelRect& area : areas_)
        area = target_.area.cut({target_.area.x + area.x * side, target_.area.y + area.y * side, area.w * side, area.h * side});
}

bool Damage::shows(size_t piece, const PixelRect& area) const {
    const PixelRect touched = squaresTouching(area);
    for (int row = touched.y; row < touched.y + touched.h; ++row)
        for (int column = touched.x; column < touched.x + touched.w; ++column)
            if (squares_[size_t(row * columns_ + column)].floor <= int(piece)) return true;
    return false;
}

bool Damage::filled(const PixelRect& area) const {
    const PixelRect touched = squaresTouching(area);
    for (int row = touched.y; row < touched.y + touched.h; ++row)
        for (int column = touched.x; column < touched.x + touched.w; ++column)
            if (squares_[size_t(row * columns_ + column)].floor < 0) return false;
    return true;
}
}  // namespace engine
