#include <glm/geometric.hpp>

#include "engine/action/action.h"
#include "engine/texture/texture.h"
#include "screens/city/cityParts.h"
#include "screens/city/mainCityView.h"
#include "screens/city/people/cityBuildHorseFlag.h"
#include "ui/nodes/soldierPictures.h"
#include "ui/timers.h"

using engine::Vec2;

/// A rider with a flag, who roams the streets as long as the city is shown.
class cityWanderer : public baseView {
public:
    explicit cityWanderer(mainCityView& city)
        : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())),
          city_(city),
          rider_(city.buildings->add(engine::create<engine::Sprite>())) {
        rider_.name = "wanderer";
        rider_.setScale(0.7f);
    }
    void onEnterOther() override {
        point_ = cityBuildHorseFlag::getBeginPoint();
        next_ = chooseNext();
        rider_.setPosition(cityBuildHorseFlag::getGroundByIndex(point_));
        rideOn();
        VeskdCreateTimer(
            id(),
            [this](float) {
                rider_.setVisible(!city_.isFoughtFor);
                cityParts::keepDepth(rider_);
            },
            true);
    }

private:
    int chooseNext() const {
        cityBuildHorseFlag::setPrePoint(before_);
        return cityBuildHorseFlag::getEndPoint(point_);
    }
    static std::string framesOf(worldMapFunction::Facing facing) { return "chuanling_yd_" + std::string(facing.name); }
    /// How he faces on that way. He is painted so from now on.
    static worldMapFunction::Facing prepareWay(Vec2 from, Vec2 to) {
        const auto facing = worldMapFunction::getSoliderImgAngel(from, to);
        worldMapDefine::prepareFrames(framesOf(facing) + "_0%d.png");
        return facing;
    }

    void rideOn() {
        constexpr float speed = 42;  // points a second
        before_ = std::exchange(point_, next_);
        next_ = chooseNext();
        const Vec2 from = rider_.position(), to = cityBuildHorseFlag::getGroundByIndex(point_);
        const auto facing = prepareWay(from, to);
        const std::string frames = framesOf(facing);
        rider_.stopActions();
        rider_.setFrame(frames + "_01.png");
        rider_.setAnchor(engine::frameFoot(frames + "_01"));
        rider_.setFlip(facing.mirrored, false);
        rider_.run(engine::forever(engine::animate(frames + "_0%d.png", 1, 8, 0.1f)));
        rider_.run(engine::sequence({engine::moveTo(glm::distance(from, to) / speed, to), engine::call([this] { rideOn(); })}));
        // The next way takes as long to paint as this one: when the city opens, it can wait.
        const auto prepareNext = [this, to] { prepareWay(to, cityBuildHorseFlag::getGroundByIndex(next_)); };
        rider_.run(engine::sequence({engine::delay(1), engine::call(prepareNext)}));
    }

    mainCityView& city_;
    engine::Sprite& rider_;
    int point_ = 1, next_ = 1;  // where he goes, and then
    std::optional<int> before_;
};
REGISTER_CITY_PART(cityWanderer)
