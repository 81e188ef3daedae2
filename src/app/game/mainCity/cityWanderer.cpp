#include <glm/geometric.hpp>

#include "app/common/helpers/timers.h"
#include "app/common/nodes/soldierPictures.h"
#include "app/game/cityBuild/cityBuildHorseFlag.h"
#include "app/game/mainCity/cityParts.h"
#include "app/game/mainCity/mainCityView.h"
#include "engine/action/action.h"
#include "engine/texture/texture.h"

using engine::Vec2;

/// Somebody who roams the streets as long as the city is shown.
class cityWalker : public baseView {
public:
    void onEnterOther() override {
        point_ = cityBuildHorseFlag::getBeginPoint();
        next_ = chooseNext();
        walker_.setPosition(cityBuildHorseFlag::getGroundByIndex(point_));
        walkOn();
        VeskdCreateTimer(
            id(), [this](float) { cityParts::keepDepth(walker_); }, true);
    }

protected:
    struct Look {
        const char *name, *frames;
        float speed, scale;  // points a second
    };
    cityWalker(mainCityView& city, const Look& look)
        : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())),
          look_(look),
          walker_(city.buildings->add(engine::create<engine::Sprite>())) {
        walker_.name = look.name;
        walker_.setScale(look.scale);
    }

private:
    int chooseNext() const {
        cityBuildHorseFlag::setPrePoint(before_);
        return cityBuildHorseFlag::getEndPoint(point_);
    }
    /// How he faces on that way. He is painted so from now on.
    worldMapFunction::Facing prepareWay(Vec2 from, Vec2 to) const {
        const auto facing = worldMapFunction::getSoliderImgAngel(from, to);
        worldMapDefine::prepareFrames(framesOf(facing) + "_0%d.png");
        return facing;
    }
    std::string framesOf(worldMapFunction::Facing facing) const { return std::string(look_.frames) + "_yd_" + std::string(facing.name); }

    void walkOn() {
        before_ = std::exchange(point_, next_);
        next_ = chooseNext();
        const Vec2 from = walker_.position(), to = cityBuildHorseFlag::getGroundByIndex(point_);
        const auto facing = prepareWay(from, to);
        const std::string frames = framesOf(facing);
        walker_.stopActions();
        walker_.setFrame(frames + "_01.png");
        walker_.setAnchor(engine::frameFoot(frames + "_01"));
        walker_.setFlip(facing.mirrored, false);
        walker_.run(engine::forever(engine::animate(frames + "_0%d.png", 1, 8, 0.1f)));
        walker_.run(engine::sequence({engine::moveTo(glm::distance(from, to) / look_.speed, to), engine::call([this] { walkOn(); })}));
        // The next way takes as long to paint as this one: when the city opens, it can wait.
        const auto prepareNext = [this, to] { prepareWay(to, cityBuildHorseFlag::getGroundByIndex(next_)); };
        walker_.run(engine::sequence({engine::delay(1), engine::call(prepareNext)}));
    }

    const Look look_;
    engine::Sprite& walker_;
    int point_ = 1, next_ = 1;  // where he goes, and then
    std::optional<int> before_;
};

/// A rider with a flag.
struct cityWanderer : cityWalker {
    explicit cityWanderer(mainCityView& city) : cityWalker(city, {"wanderer", "chuanling", 42, 0.7f}) {}
};
REGISTER_CITY_PART(cityWanderer)

/// The watch, on foot. The second one speaks now and then.
struct cityGuard1 : cityWalker {
    explicit cityGuard1(mainCityView& city) : cityWalker(city, {"soldier_guard_1", "bubing", 24, 0.8f}) {}
};
struct cityGuard2 : cityWalker {
    explicit cityGuard2(mainCityView& city) : cityWalker(city, {"soldier_guard_2", "bubing", 24, 0.8f}) {}
};
REGISTER_CITY_PART(cityGuard1)
REGISTER_CITY_PART(cityGuard2)
