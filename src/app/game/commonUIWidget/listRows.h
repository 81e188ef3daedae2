#pragma once
#include <typeindex>

#include "engine/list/virtualList.h"

/// What a list shows: typed where a screen states it, plain inside the list.
struct ListRows {
    int count = 0;
    std::type_index cell = typeid(void);               // its class: cells of another one are made anew
    std::function<engine::Ref<engine::Node>()> make;
    engine::Fn<engine::Node&, int> fill;
    engine::Fn<engine::Node&, int> enter;              // the cell's own way to come in
    std::function<engine::Size(int)> measure;          // for cells that differ in size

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
        rows.make = [] { return engine::Ref<engine::Node>(&engine::create<Cell>()->node()); };
        if constexpr (requires(Cell& cell) { cell.refreshAction(0); })
            rows.enter = [](engine::Node& cell, int index) { cell.attach<Cell>().refreshAction(index); };
        return rows;
    }
    /// fill(cell, item)
    template <class Item, class Fill>
    static ListRows filledBy(std::vector<Item> items, Fill fill) {
        const int count = int(items.size());
        return {.count = count, .fill = [items = std::move(items), fill](engine::Node& cell, int index) { fill(cell, items[size_t(index)]); }};
    }
};

/// The list that a layout has there, or a new one in that place.
engine::VirtualList& listOn(engine::Node& node);
