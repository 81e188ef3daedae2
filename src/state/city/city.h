#pragma once
#include "app/records/city.h"
#include "engine/object/value.h"

/// The buildings of a player's city.
struct City {
    static constexpr std::string_view name = "city";
    void read(const engine::Value& record);
    engine::Value write() const;

    std::vector<BuildCell> cells;
};
