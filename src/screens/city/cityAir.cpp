#include "engine/particle/particles.h"
#include "screens/city/cityParts.h"
#include "screens/city/mainCityView.h"
#include "ui/timers.h"

using engine::Vec2;

/// Doves circle around the castle, behind its dome and before it.
class cityDoves : public baseView {
public:
    explicit cityDoves(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())) {
        for (engine::Sprite*& dove : doves_) dove = &city.buildings->add(engine::create<engine::Sprite>("city_dove_1.png"));
    }
    void onEnterOther() override {
        VeskDCreateTimerEx(
            id(), [this](float dt) { fly(dt); }, pace);
    }

private:
    static constexpr float pace = 0.05f;

    void fly(float dt) {
        constexpr Vec2 middle{1350, 1400}, reach{215, 58};
        constexpr float round = 15, apart = 0.32f, flaps = 9;  // s, radians, pictures a second
        constexpr float behind = 1330, before = 1060;          // where they would stand
        flown_ += dt;
        float number = 0;
        for (engine::Sprite* const dove : doves_) {
            const float angle = flown_ / round * 2 * float(M_PI) - number * apart, rank = 1 + 0.13f * number;
            const Vec2 way{std::cos(angle), std::sin(angle)};
            dove->setPosition(middle + way * reach * rank + Vec2(0, 9 * std::sin(flown_ * 0.9f + 2 * number)));
            dove->setFlip(way.y > 0, false);
            dove->setZ(mainCityDefine::depthAt(way.y > 0 ? behind : before));
            dove->setFrame("city_dove_" + std::to_string(1 + int(flown_ * flaps + 1.7f * number) % 4) + ".png");
            ++number;
        }
    }
    std::array<engine::Sprite*, 3> doves_{};
    float flown_ = 0;
};
REGISTER_CITY_PART(cityDoves)

/// The fountains of the gardens play.
struct cityFountains : baseView {
    explicit cityFountains(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())) {
        constexpr float bowl = 17;
        for (const auto& thing : std::vector(city.buildings->children())) {
            const auto* garden = dynamic_cast<engine::Sprite*>(thing.get());
            if (!garden || !garden->frame().starts_with("garden_")) continue;
            auto& water = city.buildings->add(engine::Particles::load("fountain"), garden->z() + 0.5f);
            water.setPosition(garden->position() + Vec2(0, bowl));
        }
    }
};
REGISTER_CITY_PART(cityFountains)
