#include "screens/city/buildings/cityBuildNodeCreator.h"

#include "engine/animation/animation.h"
#include "engine/dev/log.h"
#include "engine/particle/particles.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "ui/nodes/animations.h"

namespace {
/// [r, g, b] or {r, g, b}.
std::optional<engine::Colour> colourOf(const engine::Value& value) {
    if (value.isNothing()) return {};
    if (const auto& list = value.items(); list.size() == 3)
        return engine::Colour{uint8_t(list[0].whole().value_or(0)), uint8_t(list[1].whole().value_or(0)),
                              uint8_t(list[2].whole().value_or(0))};
    return engine::Colour{uint8_t(value.value("r", 0)), uint8_t(value.value("g", 0)), uint8_t(value.value("b", 0))};
}
engine::Vec2 pairOf(const engine::Value& value, const char* first, const char* second) {
    return {float(value.value(first, 0.0)), float(value.value(second, 0.0))};
}

engine::Ref<engine::Node> makeSprite(const ViewItem& item) {
    auto sprite = engine::create<engine::Sprite>(item.nodeImg);
    if (item.nodeType == "sprite") sprite->setGrey(item.more.value("isGray", false));
    return sprite;
}

engine::Ref<engine::Node> makeAnimation(const ViewItem& item) {
    const int first = item.more.value("nodeStart", 1), last = item.more.value("nodeEnd", 8);
    const bool quick = item.nodeImg == "bybubing_%02d.png";
    char frame[64];
    std::snprintf(frame, sizeof frame, item.nodeImg.find("%02d") != std::string::npos ? "%.*s%02d.png" : "%.*s%d.png",
                  int(item.nodeImg.find('%')), item.nodeImg.c_str(), first);
    auto sprite = engine::create<engine::Sprite>(frame);
    const engine::Action frames =
        engine::forever(engine::animate(item.nodeImg, first, last, quick ? 0.1f : float(item.more.value("actTime", 1.0 / 6))));
    sprite->run(engine::sequence({engine::delay(float(item.more.value("delay", 0.0))), frames}));
    return sprite;
}

engine::Ref<engine::Node> makeLayout(const ViewItem& item) {
    auto area = engine::create<engine::Panel>();
    area->setAnchor({0.5f, 0.5f});
    if (const auto colour = colourOf(item.more["color"])) area->setBackground(*colour, float(item.more.value("opacity", 255)));
    return area;
}

engine::Ref<engine::Node> makeText(const ViewItem& item) {
    auto text = engine::create<engine::Text>();
    text->setStyle({.size = float(item.more.value("fontSize", 20)), .align = engine::Align::Centre, .bold = true, .outline = 1.5f});
    text->setText(item.more.value("default", ""));
    return text;
}

engine::Ref<engine::Node> makeParticles(const ViewItem& item) {
    auto particles = engine::Particles::load(item.nodeImg);
    const std::string follow = item.more.value("positionType", "");
    if (follow == "relative") particles->setFollow(engine::Particles::Follow::Relative);
    else if (follow == "free") particles->setFollow(engine::Particles::Follow::Free);
    else if (follow == "grouped") particles->setFollow(engine::Particles::Follow::Grouped);
    return particles;
}

engine::Ref<engine::Node> makeSkeleton(const ViewItem& item) {
    auto figure = engine::Figure::load("spine/" + item.nodeImg);
    figure->play("animation", true);
    return figure;
}
}  // namespace

engine::Ref<engine::Node> cityBuildNodeCreator::createNode(const ViewItem& item) {
    using Maker = engine::Ref<engine::Node> (*)(const ViewItem&);
    static constexpr std::pair<std::string_view, Maker> makers[] = {
        {"sprite", makeSprite},       {"action", makeSprite},
        {"animation", makeAnimation}, {"layout", makeLayout},
        {"text", makeText},           {"particle", makeParticles},
        {"spine", makeSkeleton},      {"csd", [](const ViewItem& item) { return VeskDCreatAnimation(item.nodeImg); }}};
    for (const auto& [type, make] : makers) {
        if (type != item.nodeType) continue;
        engine::Ref<engine::Node> node = make(item);
        if (node) applyBaseAttributeToNode(*node, item);
        return node;
    }
    if (item.nodeType != "ownAction")
        engine::log(engine::LogLevel::Warning, "city", item.nodeName + ": no such piece of a building: " + item.nodeType);
    return {};
}

void cityBuildNodeCreator::applyBaseAttributeToNode(engine::Node& node, const ViewItem& item) {
    const auto given = [&](const char* name, auto apply) {
        if (const engine::Value& value = item.more[name]; !value.isNothing()) apply(value);
    };
    const auto number = [](const engine::Value& value) { return float(value.number().value_or(0)); };
    given("size", [&](auto& value) { node.setSize({pairOf(value, "width", "height").x, pairOf(value, "width", "height").y}); });
    given("scale", [&](auto& value) {
        node.setScale(value.items().size() == 2 ? engine::Vec2(number(value.items()[0]), number(value.items()[1]))
                                                : engine::Vec2(number(value)));
    });
    given("scaleX", [&](auto& value) { node.setScale({number(value), node.scale().y}); });
    given("scaleY", [&](auto& value) { node.setScale({node.scale().x, number(value)}); });
    given("anchor", [&](auto& value) { node.setAnchor(pairOf(value, "x", "y")); });
    given("isFlipX", [&](auto& value) { node.setFlip(value.truth().value_or(false), node.flippedY()); });
    given("isFlipY", [&](auto& value) { node.setFlip(node.flippedX(), value.truth().value_or(false)); });
    given("skewX", [&](auto& value) { node.setSkew({number(value), node.skew().y}); });
    given("skewY", [&](auto& value) { node.setSkew({node.skew().x, number(value)}); });
    given("rotation", [&](auto& value) { node.setRotation(number(value)); });
    given("color", [&](auto& value) { node.setColour(*colourOf(value)); });
    given("opacity", [&](auto& value) { node.setOpacity(number(value)); });
    if (item.offset) node.setPosition(*item.offset);
    if (item.zOrder) node.setZ(*item.zOrder);
    if (item.more.value("glone", false)) node.setBlend(engine::Blend::Additive);
}

std::optional<engine::Action> cityBuildNodeCreator::createAction(std::string_view actionKey) {
    if (actionKey == "topTipEffect") return createAction_topTipEffect();
    if (actionKey == "Glow") return createAction_Glow();
    return {};
}

engine::Action cityBuildNodeCreator::createAction_zAction(engine::Vec2 origin) {
    const auto puff = [origin](float opacity, float turn) {
        return engine::sequence(
            {engine::place(origin), engine::fadeTo(0, 255), engine::rotateTo(0, 0),
             engine::together({engine::moveBy(1.6f, {50, 40}), engine::fadeTo(1.6f, opacity), engine::rotateBy(1.6f, turn)})});
    };
    return engine::forever(engine::sequence(
        {puff(127.5f, 30), engine::delay(0.2f), puff(127.5f, -30), engine::delay(0.2f), puff(0, 30), engine::delay(3.8f)}));
}

engine::Action cityBuildNodeCreator::createAction_topTipEffect() {
    std::vector<engine::Action> steps;
    for (const auto& [degrees, seconds] : {std::pair(15.f, 0.1f), std::pair(8.f, 0.08f), std::pair(5.f, 0.05f)})
        for (const int part : {1, -2, 1}) steps.push_back(engine::rotateBy(seconds * std::abs(part), degrees * part));
    steps.push_back(engine::delay(2.5f));
    return engine::forever(engine::sequence(steps));
}

engine::Action cityBuildNodeCreator::createAction_Glow() {
    return engine::forever(engine::sequence({engine::fadeTo(0.7f, 127.5f), engine::delay(0.4f), engine::fadeTo(0.8f, 255)}));
}
