#pragma once
#include "ui/baseView.h"

class mainCityView;

/// What stands in the city beside its ground and its buildings: walls, locked areas, lamps, falls. Each registers itself with
/// REGISTER_CITY_PART(cityWalls) in its source, and the city makes them all.
namespace cityParts {
using Make = engine::Ref<baseView> (*)(mainCityView&);
struct Part {
    explicit Part(Make make);
};
void makeAll(mainCityView& city);
/// For who walks among the buildings, in each frame: what stands before him hides him.
void keepDepth(engine::Node& walker);
}  // namespace cityParts

#define REGISTER_CITY_PART(name) \
    static const cityParts::Part part_##name([](mainCityView& city) -> engine::Ref<baseView> { return engine::create<name>(city); });
