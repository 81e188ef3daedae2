/*
 * Collects the makers of the city's parts as they register, and adds one part from each to a city.
 */
#include "screens/city/cityParts.h"

#include "screens/city/mainCityDefine.h"
#include "screens/city/mainCityView.h"

// Static within the function, so the list exists for the first Part, whichever source is
// initialised first.
static std::vector<cityParts::Make>& parts() {
    static std::vector<cityParts::Make> all;
    return all;
}

cityParts::Part::Part(Make make) { parts().push_back(make); }
void cityParts::makeAll(mainCityView& city) {
    for (const Make make : parts()) city.containerView->add(make(city));
}

void cityParts::keepDepth(engine::Node& walker) {
    const float depth = mainCityDefine::depthAt(walker.position().y);
    // Differences of up to 2 are let pass, so the depth isn't set anew for each small step.
    if (std::abs(depth - walker.z()) > 2) walker.setZ(depth);
}
