#include "screens/city/cityParts.h"
#include "screens/city/mainCityView.h"
#include "ui/timers.h"

using engine::Vec2;

/// A few clouds drift over land and sea, and leave the city itself free.
class cityClouds : public baseView {
public:
    explicit cityClouds(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())) {
        for (Cloud& cloud : clouds_) {
            cloud.picture = &city.viewNodes["default"]->add(engine::create<engine::Sprite>("city_drift.png"), -1);
            cloud.picture->setScale(cloud.scale);
        }
        drift(0);
    }
    void onEnterOther() override {
        constexpr float pace = 0.2f;  // s: they are large and slow, and each step is drawn anew
        VeskDCreateTimerEx(
            id(), [this](float dt) { drift(dt); }, pace);
    }

private:
    struct Cloud {
        Vec2 from;
        float way, seconds, scale;
        engine::Sprite* picture = nullptr;
    };
    void drift(float dt) {
        drifted_ += dt;
        for (const Cloud& cloud : clouds_) {
            constexpr float most = 190, fade = 1 / 6.f;
            const float share = std::fmod(drifted_ / cloud.seconds, 1.f);
            cloud.picture->setPosition(cloud.from + Vec2(cloud.way, cloud.way * 0.06f) * share);
            cloud.picture->setOpacity(most * std::min({1.f, share / fade, (1 - share) / fade}));
        }
    }

    Cloud clouds_[4] = {
        {{-260, 330}, 900, 150, 1.1f}, {{-200, 1420}, 1300, 190, 0.9f}, {{1750, 1440}, 1250, 170, 1}, {{1900, 180}, 1100, 160, 1.2f}};
    float drifted_ = 0;
};
REGISTER_CITY_PART(cityClouds)
