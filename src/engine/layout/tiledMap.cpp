/*
 * Reads a TMX map into a grid of tile numbers with a picture path for each number, and draws the
 * part in view. All checks are made in load(), so that draw() can index without any. An empty grid
 * is the valid state of a refused or blank map.
 */
#include "engine/layout/tiledMap.h"

#include <glm/common.hpp>
#include <pugixml.hpp>
#include <sstream>

#include "engine/dev/log.h"
#include "engine/render/canvas.h"
#include "engine/store/files.h"

namespace engine {
Ref<TiledMap> TiledMap::load(std::string_view file) {
    constexpr int mostTiles = 1'000'000;
    const auto map = create<TiledMap>();
    const auto refuse = [&](std::string_view why) {
        log(LogLevel::Error, "tiledMap", std::string(file).append(": ").append(why));
        // A new map, since the first may be half filled by now.
        return create<TiledMap>();
    };
    const std::string text = readFile(file).value_or("");
    pugi::xml_document document;
    if (!document.load_buffer(text.data(), text.size())) return refuse("no map");
    const pugi::xml_node root = document.child("map"), data = root.child("layer").child("data");
    map->tile_ = {root.attribute("tilewidth").as_float(), root.attribute("tileheight").as_float()};
    map->columns_ = root.attribute("width").as_int();
    const int rows = root.attribute("height").as_int();
    // Dividing the limit avoids an overflow of columns times rows; the test for columns below 1
    // has to come before it. With 1000 columns, 1000 rows are the most.
    if (map->columns_ < 1 || rows < 1 || rows > mostTiles / map->columns_ || map->tile_.w <= 0 || map->tile_.h <= 0)
        return refuse("no size");
    if (std::string_view(data.attribute("encoding").as_string()) != "csv") return refuse("only comma-separated numbers can be read");

    const pugi::xml_node set = root.child("tileset");
    const int first = set.attribute("firstgid").as_int(1);
    for (const pugi::xml_node& tile : set.children("tile")) {
        // With the first number 1, id 0 becomes tile 1, and 0 stays free for "none". A missing id
        // gives 0 there and is refused.
        const int number = first + tile.attribute("id").as_int(-1);
        if (number < 1 || number > mostTiles) return refuse("a tile has no number");
        if (size_t(number) >= map->pictures_.size()) map->pictures_.resize(size_t(number) + 1);
        map->pictures_[size_t(number)] = tile.child("image").attribute("source").as_string();
    }
    std::istringstream numbers(data.text().as_string());
    // atoi skips the line breaks that stand before a number; a text that is no number becomes 0,
    // an empty tile.
    for (std::string number; std::getline(numbers, number, ',');) map->tiles_.push_back(std::atoi(number.c_str()));
    // draw() derives the rows from the number of tiles, so the grid must be complete.
    if (map->tiles_.size() != size_t(map->columns_) * size_t(rows)) return refuse("its layer has another size");
    for (const int tile : map->tiles_)
        if (tile < 0 || (tile > 0 && size_t(tile) >= map->pictures_.size())) return refuse("there is no tile " + std::to_string(tile));
    map->setSize({map->tile_.w * float(map->columns_), map->tile_.h * float(rows)});
    return map;
}

/// Only what the screen shows.
void TiledMap::draw(Canvas& canvas) {
    // Also keeps the division by `columns_` below from meeting a zero.
    if (tiles_.empty()) return;
    Vec2 low(size().w, size().h), high(0);
    // All four corners are needed, as a turned map can have its extremes at any of them.
    for (const Vec2 corner : {Vec2(0, 0), Vec2(screenSize().w, 0), Vec2(0, screenSize().h), Vec2(screenSize().w, screenSize().h)}) {
        const Vec2 at = toLocal(corner);
        low = glm::min(low, at), high = glm::max(high, at);
    }
    const int rows = int(tiles_.size()) / columns_;
    // Tiles 64 wide with 130 to 300 in view give columns 2 to 4.
    const int left = std::max(0, int(low.x / tile_.w)), right = std::min(columns_ - 1, int(high.x / tile_.w));
    // Rows count downwards while y grows upwards, so the upper edge in view gives the first row.
    // In a map 640 high with tiles of 64, y from 200 to 600 gives rows 0 to 6.
    const int top = std::max(0, int((size().h - high.y) / tile_.h)), bottom = std::min(rows - 1, int((size().h - low.y) / tile_.h));
    for (int row = top; row <= bottom; ++row)
        for (int column = left; column <= right; ++column)
            if (const int tile = tiles_[size_t(row * columns_ + column)])
                canvas.draw(*this, pictures_[size_t(tile)],
                            {float(column) * tile_.w, size().h - float(row + 1) * tile_.h, tile_.w, tile_.h});
}

Ref<Node> TiledMap::blank() const { return create<TiledMap>(); }
void TiledMap::copyFrom(const Node& other) {
    Node::copyFrom(other);
    // Needs a TiledMap on both sides; blank() provides one for the copy.
    const auto& from = static_cast<const TiledMap&>(other);
    tile_ = from.tile_, columns_ = from.columns_, pictures_ = from.pictures_, tiles_ = from.tiles_;
}
}  // namespace engine
