/*
 * Turns the description of one piece of a building into a node, and makes the looping actions that
 * such pieces use. createNode picks a maker by the item's type; the maker reads the fields
 * peculiar to that type, and applyBaseAttributeToNode then sets what all types share, so shared
 * attributes override a maker's defaults. The actions are only built here: the caller has to run
 * them on a node. No state is kept between calls.
 */
#include "app/game/cityBuild/cityBuildNodeCreator.h"

#include "app/common/nodes/animations.h"
#include "engine/animation/animation.h"
#include "engine/dev/log.h"
#include "engine/particle/particles.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"

using namespace engine;

namespace {
/// [r, g, b] or {r, g, b}.
std::optional<Colour> colourOf(const Value& value) {
    // No value means no colour, which leaves a layout without a background.
    if (value.isNothing()) return {};
    // Three entries are read by position, anything else by key, with missing channels as 0.
    // Channels have to lie within 0 to 255, because the cast wraps: 256 becomes 0.
    if (const auto& list = value.items(); list.size() == 3)
        return Colour{uint8_t(list[0].whole().value_or(0)), uint8_t(list[1].whole().value_or(0)), uint8_t(list[2].whole().value_or(0))};
    return Colour{uint8_t(value.value("r", 0)), uint8_t(value.value("g", 0)), uint8_t(value.value("b", 0))};
}
Vec2 pairOf(const Value& value, const char* first, const char* second) {
    return {float(value.value(first, 0.0)), float(value.value(second, 0.0))};
}

Ref<Node> makeSprite(const ViewItem& item) {
    auto sprite = create<Sprite>(item.nodeImg);
    // Pieces of type "action" are made here too, but only "sprite" takes notice of isGray.
    if (item.nodeType == "sprite") sprite->setGrey(item.more.value("isGray", false));
    return sprite;
}

Ref<Node> makeAnimation(const ViewItem& item) {
    const int first = item.more.value("nodeStart", 1), last = item.more.value("nodeEnd", 8);
    const bool quick = item.nodeImg == "bybubing_%02d.png";
    char frame[64];
    // Works out the file of the first frame, to be shown until the animation starts: the text
    // before the '%', the number, then ".png". With nodeStart 1, "smoke_%02d.png" gives
    // "smoke_01.png" and "smoke_%d.png" gives "smoke_1.png".
    std::snprintf(frame, sizeof frame, item.nodeImg.find("%02d") != std::string::npos ? "%.*s%02d.png" : "%.*s%d.png",
                  int(item.nodeImg.find('%')), item.nodeImg.c_str(), first);
    auto sprite = create<Sprite>(frame);
    const Action frames = forever(animate(item.nodeImg, first, last, quick ? 0.1f : float(item.more.value("actTime", 1.0 / 6))));
    // The delay stands outside the endless loop, so it is waited for once and not before each
    // round.
    sprite->run(sequence({engine::delay(float(item.more.value("delay", 0.0))), frames}));
    return sprite;
}

Ref<Node> makeLayout(const ViewItem& item) {
    auto area = create<Panel>();
    // Set before the shared attributes, so an "anchor" in the item still wins.
    area->setAnchor({0.5f, 0.5f});
    if (const auto colour = colourOf(item.more["color"])) area->setBackground(*colour, float(item.more.value("opacity", 255)));
    return area;
}

Ref<Node> makeText(const ViewItem& item) {
    auto text = create<Text>();
    text->setStyle({.size = float(item.more.value("fontSize", 20)), .align = Align::Centre, .bold = true, .outline = 1.5f});
    text->setText(item.more.value("default", ""));
    return text;
}

Ref<Node> makeParticles(const ViewItem& item) {
    auto particles = Particles::load(item.nodeImg);
    const std::string follow = item.more.value("positionType", "");
    // A missing or unknown positionType leaves the mode that the particles were loaded with.
    if (follow == "relative") particles->setFollow(Particles::Follow::Relative);
    else if (follow == "free") particles->setFollow(Particles::Follow::Free);
    else if (follow == "grouped") particles->setFollow(Particles::Follow::Grouped);
    return particles;
}

Ref<Node> makeSkeleton(const ViewItem& item) {
    auto figure = Figure::load("spine/" + item.nodeImg);
    figure->play("animation", true);
    return figure;
}
}  // namespace

Ref<Node> cityBuildNodeCreator::createNode(const ViewItem& item) {
    using Maker = Ref<Node> (*)(const ViewItem&);
    // Plain function pointers, so a maker cannot capture anything; all it knows comes from the
    // item.
    static constexpr std::pair<std::string_view, Maker> makers[] = {
        {"sprite", makeSprite},       {"action", makeSprite},
        {"animation", makeAnimation}, {"layout", makeLayout},
        {"text", makeText},           {"particle", makeParticles},
        {"spine", makeSkeleton},      {"csd", [](const ViewItem& item) { return VeskDCreatAnimation(item.nodeImg); }}};
    for (const auto& [type, make] : makers) {
        if (type != item.nodeType) continue;
        Ref<Node> node = make(item);
        if (node) applyBaseAttributeToNode(*node, item);
        return node;
    }
    // "ownAction" is a known type without a node and passes silently, while other unmatched types
    // are logged. Both give an empty reference, as does a maker that fails, so callers must check
    // the result.
    if (item.nodeType != "ownAction") log(LogLevel::Warning, "city", item.nodeName + ": no such piece of a building: " + item.nodeType);
    return {};
}

void cityBuildNodeCreator::applyBaseAttributeToNode(Node& node, const ViewItem& item) {
    // Applies an attribute only if the item has it; otherwise the node keeps what its maker gave
    // it.
    const auto given = [&](const char* name, auto apply) {
        if (const Value& value = item.more[name]; !value.isNothing()) apply(value);
    };
    const auto number = [](const Value& value) { return float(value.number().value_or(0)); };
    given("size", [&](auto& value) { node.setSize({pairOf(value, "width", "height").x, pairOf(value, "width", "height").y}); });
    given("scale", [&](auto& value) {
        // Two entries scale x and y separately, a single number scales both.
        node.setScale(value.items().size() == 2 ? Vec2(number(value.items()[0]), number(value.items()[1])) : Vec2(number(value)));
    });
    // Has to follow "scale", as it replaces one axis and keeps the other: scale 2 with scaleX 3
    // ends as (3, 2).
    given("scaleX", [&](auto& value) { node.setScale({number(value), node.scale().y}); });
    given("scaleY", [&](auto& value) { node.setScale({node.scale().x, number(value)}); });
    given("anchor", [&](auto& value) { node.setAnchor(pairOf(value, "x", "y")); });
    given("isFlipX", [&](auto& value) { node.setFlip(value.truth().value_or(false), node.flippedY()); });
    given("isFlipY", [&](auto& value) { node.setFlip(node.flippedX(), value.truth().value_or(false)); });
    given("skewX", [&](auto& value) { node.setSkew({number(value), node.skew().y}); });
    given("skewY", [&](auto& value) { node.setSkew({node.skew().x, number(value)}); });
    given("rotation", [&](auto& value) { node.setRotation(number(value)); });
    // colourOf returns nothing only for a missing value, and `given` has already left that out, so
    // there is a colour to take.
    given("color", [&](auto& value) { node.setColour(*colourOf(value)); });
    given("opacity", [&](auto& value) { node.setOpacity(number(value)); });
    if (item.offset) node.setPosition(*item.offset);
    if (item.zOrder) node.setZ(*item.zOrder);
    if (item.more.value("glone", false)) node.setBlend(Blend::Additive);
}

// An unknown key gives no action. createAction_zAction has no key here because it needs the place
// to start from.
std::optional<Action> cityBuildNodeCreator::createAction(std::string_view actionKey) {
    if (actionKey == "topTipEffect") return createAction_topTipEffect();
    if (actionKey == "Glow") return createAction_Glow();
    return {};
}

Action cityBuildNodeCreator::createAction_zAction(Vec2 origin) {
    // Each puff first returns to the origin at full opacity and without rotation, all in no time.
    // Without that the relative moves would add up, and every puff would start 50 right and 40 up
    // from the last.
    const auto puff = [origin](float opacity, float turn) {
        return sequence({place(origin), fadeTo(0, 255), rotateTo(0, 0),
                         together({moveBy(1.6f, {50, 40}), fadeTo(1.6f, opacity), rotateBy(1.6f, turn)})});
    };
    // Three puffs of 1.6 seconds and pauses of 0.2, 0.2 and 3.8 make a round of 9 seconds. The
    // last puff fades to 0, so nothing is seen during the long pause.
    return forever(sequence({puff(127.5f, 30), delay(0.2f), puff(127.5f, -30), delay(0.2f), puff(0, 30), delay(3.8f)}));
}

Action cityBuildNodeCreator::createAction_topTipEffect() {
    std::vector<Action> steps;
    // Each swing goes out, twice as far back, and out again: +15, -30, +15 degrees in 0.1, 0.2 and
    // 0.1 seconds. The parts add up to 0, so the node ends upright as it began and does not drift
    // over many rounds. The three swings take 0.92 seconds, which makes 3.42 with the pause.
    for (const auto& [degrees, seconds] : {std::pair(15.f, 0.1f), std::pair(8.f, 0.08f), std::pair(5.f, 0.05f)})
        for (const int part : {1, -2, 1}) steps.push_back(rotateBy(seconds * std::abs(part), degrees * part));
    steps.push_back(delay(2.5f));
    return forever(sequence(steps));
}

// Half opacity and back, 1.9 seconds a round; the first round starts from whatever opacity the
// node has.
Action cityBuildNodeCreator::createAction_Glow() { return forever(sequence({fadeTo(0.7f, 127.5f), delay(0.4f), fadeTo(0.8f, 255)})); }
