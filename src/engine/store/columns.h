#pragma once

namespace engine {
class Cells;
}

/// Names, once, the fields that a table's columns of the same names fill (table.h). Inherited ones count too, and of `award.first` the
/// column is "first".
#define COLUMNS(...)                      \
    template <class Cells>                \
    void read(const Cells& cells) {       \
        cells(#__VA_ARGS__, __VA_ARGS__); \
    }
/// The same within a `read` that does more than that: cells(NAMED(id, price));
#define NAMED(...) #__VA_ARGS__, __VA_ARGS__
