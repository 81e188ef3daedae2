#include "ui/nodes/soldierPictures.h"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "base/constants/cityBuildConstDef.h"
#include "engine/action/action.h"
#include "engine/texture/texture.h"

using engine::Vec2;

std::string_view worldMapDefine::getSoliderImageNameByType(int soldierType) {
    switch (soldierType) {
        case soldierType_QiBing:
            return "qibing";
        case soldierType_GongjianBing:
            return "gongjianbing";
        case soldierType_ZhanChe:
            return "zhanche";
        case soldierType_JingYing:
            return "jingying";
        case cityBuildConstDef::soldierType_Scout:
            return "zhencha";
        default:
            return "bubing";
    }
}

engine::Size worldMapDefine::getSoliderSize(int soldierType) {
    const float width = armySize[std::clamp<size_t>(size_t(soldierType), 0, std::size(armySize) - 1)];
    return {width, width * 1.5f};
}

std::string worldMapDefine::framesOf(int soldierType, std::string_view action, std::string_view facing) {
    std::string pattern(getSoliderImageNameByType(soldierType));
    return pattern.append("_").append(action).append("_").append(facing).append("_0%d.png");
}

void worldMapDefine::prepareFrames(const std::string& pattern) {
    const size_t number = pattern.find("%d");
    for (const char digit : {'1', '2', '3', '4', '5', '6', '7', '8'})
        engine::prepareFrame(std::string(pattern).replace(number, 2, 1, digit));
}

void worldMapDefine::showOncePainted(engine::Sprite& picture, const std::string& frame, float share) {
    constexpr int waiting = 7301;
    constexpr float again = 0.05f;
    const auto showIfPainted = [&picture] {
        picture.setVisible(engine::prepareFrame(picture.frame(), picture.size()));
        if (picture.visible()) picture.stop(waiting);
    };
    const engine::Size whole = engine::frameSize(frame);
    picture.stop(waiting);
    picture.setFrame(frame);
    picture.setSize({whole.w * share, whole.h * share});
    picture.run(engine::forever(engine::sequence({engine::delay(again), engine::call(showIfPainted)})), waiting);
    showIfPainted();
}

worldMapFunction::Facing worldMapFunction::getSoliderImgAngel(Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    return getSoliderImgAngelByRotation(90 - glm::degrees(std::atan2(way.y * 2, way.x)));  // depths look half as long
}
worldMapFunction::Facing worldMapFunction::getSoliderImgAngelByRotation(float degrees) {
    static constexpr Facing around[] = {{"n"}, {"wn", true}, {"w", true}, {"ws", true}, {"s"}, {"ws"}, {"w"}, {"wn"}};
    return around[(std::lround(degrees / 45) % 8 + 8) % 8];
}

void worldMapFunction::createThrowAction(engine::Node& node, Vec2 from, Vec2 to, float delay, float height) {
    constexpr float speed = 620;
    const float seconds = std::max(0.5f, glm::distance(from, to) / speed);
    const auto slope = [way = to - from, height](float share) {
        return -glm::degrees(std::atan2(way.y + 4 * height * (1 - 2 * share), way.x));
    };
    node.setPosition(from);
    node.setRotation(slope(0));
    const engine::Fn<float> turn = [&node, slope](float share) { node.setRotation(slope(share)); };
    node.run(
        engine::sequence({engine::delay(delay), engine::together({engine::jumpTo(seconds, to, height), engine::tween(seconds, 0, 1, turn)}),
                          engine::removeSelf()}));
}
