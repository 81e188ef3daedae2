#pragma once

/// Names, once, the fields of a struct that are saved; reading and writing follow from it (keeping.h). They may be numbers, truth values,
/// enums, texts, engine::Value, structs with a KEPT of their own, and lists, arrays, sets, maps, pairs and optionals of all these.
/// It stands in the public part, and names inherited fields too. A trailing underscore is no part of the saved name.
#define KEPT(...)                          \
    template <class Keeper>                \
    void keep(Keeper& keeper) {            \
        keeper(#__VA_ARGS__, __VA_ARGS__); \
    }
