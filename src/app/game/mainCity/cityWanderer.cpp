#include <glm/geometric.hpp>

#include "app/common/helpers/timers.h"
#include "app/common/nodes/soldierPictures.h"
#include "app/game/cityBuild/cityBuildHorseFlag.h"
#include "app/game/mainCity/cityParts.h"
#include "app/game/mainCity/mainCityView.h"
#include "engine/action/action.h"
#include "engine/texture/texture.h"

using engine::Vec2;

/// A rider with a flag who roams the streets as long as the city is shown.
class cityWanderer : public baseView {
public:
    explicit cityWanderer(mainCityView& city)
        : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())),
          rider_(city.buildings->add(engine::create<engine::Sprite>())) {
        rider_.name = "wanderer";
        rider_.setScale(0.7f);
    }
    void onEnterOther() override {
        point_ = cityBuildHorseFlag::getBeginPoint();
        rider_.setPosition(cityBuildHorseFlag::getGroundByIndex(point_));
        rideOn();
        VeskdCreateTimer(
            id(), [this](float) { cityParts::keepDepth(rider_); }, true);
    }

private:
    void rideOn() {
        constexpr float speed = 42;  // points a second
        const int next = cityBuildHorseFlag::getEndPoint(point_);
        cityBuildHorseFlag::setPrePoint(std::exchange(point_, next));
        const Vec2 from = rider_.position(), to = cityBuildHorseFlag::getGroundByIndex(next);
        const auto facing = worldMapFunction::getSoliderImgAngel(from, to);
        const std::string frames = "chuanling_yd_" + std::string(facing.name);
        rider_.stopActions();
        rider_.setFrame(frames + "_01.png");
        rider_.setAnchor(engine::frameFoot(frames + "_01"));
        rider_.setFlip(facing.mirrored, false);
        rider_.run(engine::forever(engine::animate(frames + "_0%d.png", 1, 8, 0.1f)));
        rider_.run(engine::sequence({engine::moveTo(glm::distance(from, to) / speed, to), engine::call([this] { rideOn(); })}));
    }

    engine::Sprite& rider_;
    int point_ = 1;
};
REGISTER_CITY_PART(cityWanderer)
