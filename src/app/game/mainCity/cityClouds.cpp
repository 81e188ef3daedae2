#include "app/game/mainCity/cityParts.h"
#include "app/game/mainCity/mainCityView.h"
#include "engine/action/action.h"

using engine::Vec2;

/// A few clouds drift over land and sea, and leave the city itself free.
class cityClouds : public baseView {
public:
    explicit cityClouds(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())) {
        struct Cloud {
            Vec2 from;
            float way, seconds, scale;
        };
        static constexpr Cloud clouds[] = {
            {{-260, 330}, 900, 150, 1.1f}, {{-200, 1420}, 1300, 190, 0.9f}, {{1750, 1440}, 1250, 170, 1}, {{1900, 180}, 1100, 160, 1.2f}};
        for (const auto& [from, way, seconds, scale] : clouds) {
            auto& cloud = city.viewNodes["default"]->add(engine::create<engine::Sprite>("city_drift.png"), -1);
            cloud.setScale(scale);
            const float fade = seconds / 6;
            cloud.run(engine::forever(engine::sequence(
                {engine::call([&cloud, from] { cloud.setPosition(from), cloud.setOpacity(0); }),
                 engine::together(
                     {engine::moveBy(seconds, {way, way * 0.06f}),
                      engine::sequence({engine::fadeTo(fade, 190), engine::delay(seconds - 2 * fade), engine::fadeTo(fade, 0)})})})));
        }
    }
};
REGISTER_CITY_PART(cityClouds)
