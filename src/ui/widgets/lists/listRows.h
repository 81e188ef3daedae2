#pragma once
#include <typeindex>

#include "engine/list/virtualList.h"

/// A cell for a recycling list whose cells are such views.
template <class View>
engine::Ref<engine::Node> makeCell(int /*kind*/ = 0) {
    return &engine::create<View>()->node();
}

/// What a list shows: typed where a screen states it, plain inside the list.
struct ListRows {
    int count = 0;
    std::type_index cell = typeid(void);  // its class: cells of another one are made anew
    std::function<engine::Ref<engine::Node>()> make;
    engine::Fn<engine::Node&, int> fill;
    engine::Fn<engine::Node&, int> enter;                   // the cell's own way to come in
    std::function<engine::Size(int)> measure;               // for cells that differ in size
    std::function<std::optional<engine::Vec2>(int)> place;  // of items that say themselves where they stand

    /// A view for each item, with initData(item). It may have refreshAction(index), to come in by itself, and a static
    /// measureSize(item).
    template <class Cell, class Item>
    static ListRows of(std::vector<Item> items) {
        std::function<engine::Size(int)> measure;
        if constexpr (requires(const Item& item) { Cell::measureSize(item); }) {
            std::vector<engine::Size> sizes;
            for (const Item& item : items) sizes.push_back(Cell::measureSize(item));
            measure = [sizes = std::move(sizes)](int index) { return sizes[size_t(index)]; };
        }
        ListRows rows = filledBy(std::move(items), [](engine::Node& cell, const Item& item) { cell.attach<Cell>().initData(item); });
        rows.measure = std::move(measure);
        rows.cell = typeid(Cell);
        rows.make = [] { return makeCell<Cell>(); };
        if constexpr (requires(Cell & cell) { cell.refreshAction(0); })
            rows.enter = [](engine::Node& cell, int index) { cell.attach<Cell>().refreshAction(index); };
        return rows;
    }
    /// fill(cell, item). An item with a point `pos` stands there, by its lower left corner, and not in its row.
    template <class Item, class Fill>
    static ListRows filledBy(std::vector<Item> items, Fill fill) {
        ListRows rows{.count = int(items.size())};
        if constexpr (requires(const Item& item) { std::optional<engine::Vec2>(item.pos); }) {
            std::vector<std::optional<engine::Vec2>> places;
            for (const Item& item : items) places.push_back(item.pos);
            rows.place = [places = std::move(places)](int index) { return places[size_t(index)]; };
        }
        rows.fill = [items = std::move(items), fill](engine::Node& cell, int index) { fill(cell, items[size_t(index)]); };
        return rows;
    }
};

/// The list that a layout has there, or a new one in that place.
engine::VirtualList& listOn(engine::Node& node);
