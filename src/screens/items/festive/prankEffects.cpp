#include "screens/items/festive/prankEffects.h"

#include <set>

#include "base/chance.h"
#include "ui/sound.h"

namespace {
constexpr int butterflySound = 7, pumpkinSound = 8;
constexpr std::string_view butterfly = "et_bffly_01.png", pumpkin = "8027.png";

float whole(double least, double most) { return float(VeskDGetRandNum(1, int64_t(least), int64_t(most)).front()); }
float below(double most) { return float(VeskDGetRandNum(1, most).front()); }

/// Slight turns to either side. The fraction is the same for a whole swarm.
struct Turns {
    float fraction = below(1);
    float next() const { return whole(-20, 20) + fraction; }
};

engine::Ref<engine::Sprite> spriteAt(std::string_view frame, engine::Vec2 at, float scale, float rotation) {
    auto sprite = engine::create<engine::Sprite>(frame);
    sprite->setAnchor({0.5f, 0.5f});
    sprite->setPosition(at);
    sprite->setScale(scale);
    sprite->setRotation(rotation);
    return sprite;
}

/// To there within a second, while it turns twice and grows.
engine::Action flyTo(engine::Vec2 to, const Turns& first, const Turns& second, float scale) {
    return engine::together({engine::moveTo(1, to),
                             engine::sequence({engine::rotateBy(0.5f, first.next()), engine::rotateBy(0.5f, second.next())}),
                             engine::scaleTo(1, scale)});
}

/// They burst out of the middle to everywhere.
std::vector<PrankSprite> swarm(std::string_view frame, int count, float leastScale, float leastEnd) {
    const float height = engine::screenSize().h;
    const Turns start, first, second;
    std::vector<PrankSprite> all;
    for (int i = 0; i < count; ++i) {
        const engine::Vec2 from{whole(160, 480), whole(height / 2 - 160, height / 2 + 160)};
        all.push_back({.node = spriteAt(frame, from, leastScale + below(1), start.next()),
                       .delay = whole(1, 20) / 10,
                       .motion = flyTo({whole(0, 640), whole(0, height)}, first, second, leastEnd + below(2)),
                       .flaps = frame == butterfly});
    }
    return all;
}

// --- Spiders

/// A spider comes down on its thread, which reaches the upper edge, and goes up again.
PrankSprite droppingSpider() {
    constexpr float threadLength = 24;
    const float height = engine::screenSize().h, x = whole(20, 620), stop = whole(0.1 * height, 0.9 * height);
    const auto node = engine::create<engine::Node>();
    node->setPosition({x, height});
    const auto thread = engine::create<engine::Sprite>("frame_Halloween_zhizhusi.png");
    thread->setAnchor({0.5f, 0});
    thread->setPosition({2, 10});
    thread->setScale({1, (height - stop) / threadLength});
    node->add(thread);
    node->add(spriteAt("frame_Halloween_zhizhu.png", {0, 0}, 0.5f + below(2), 0), 1);
    return {.node = node,
            .delay = below(0.5),
            .fadeIn = 0.1f,
            .motion = engine::sequence({engine::moveTo(1.8f, {x, stop}).ease(engine::Ease::BackOut), engine::delay(0.3f),
                                        engine::moveTo(0.9f, {x, height + 100}).ease(engine::Ease::BackIn)}),
            .fadesOut = false};
}

PrankSprite web() {
    const engine::Vec2 at{whole(40, 600), whole(100, 0.7 * engine::screenSize().h)};
    return {.node = spriteAt("frame_Halloween_zhizhuwang.png", at, below(1), whole(-180, 180)),
            .delay = below(0.5),
            .fadeIn = 0.1f,
            .motion = engine::sequence(
                {engine::together({engine::scaleTo(0.2f, whole(1, 4)), engine::moveBy(0.2f, {whole(-40, 40), whole(-40, 40)})}),
                 engine::delay(1.6f)})};
}

std::vector<PrankSprite> spidersAndWebs() {
    constexpr int spiders = 20, webs = 15;
    std::vector<PrankSprite> all;
    for (int i = 0; i < spiders; ++i) all.push_back(droppingSpider());
    for (int i = 0; i < webs; ++i) all.push_back(web());
    return all;
}

// --- Pumpkins

/// It leans to the side to which it is turned, and comes to rest upright.
engine::Action wobble(float turn, float side) {
    return engine::sequence({engine::rotateTo(0.4f, -(turn + 15 * side)), engine::rotateTo(0.3f, turn + 12 * side),
                             engine::rotateTo(0.2f, -(turn + 8 * side)), engine::rotateTo(0.1f, turn + 5 * side),
                             engine::rotateTo(0.1f, -(turn + 3 * side)), engine::rotateTo(0.02f, 0)});
}

/// They fall, and bounce on the ground.
std::vector<PrankSprite> rainingPumpkins(int count) {
    const float height = engine::screenSize().h;
    const Turns turns;
    std::set<int> highJumpers;
    for (const int64_t each : VeskDGetRandNum(3, 1, count)) highJumpers.insert(int(each));
    std::vector<PrankSprite> all;
    for (int i = 1; i <= count; ++i) {
        const float x = whole(40, 600), floor = whole(40, 130), turn = turns.next(), side = turn > 0 ? 1.f : -1.f;
        const float jump = whole(0.2 * height, 0.4 * height), more = highJumpers.contains(i) ? height / 2 : 0;
        const auto sprite = spriteAt(pumpkin, {x, whole(height - 100, height - 40)}, 0.5f + below(1), turn);
        sprite->setAnchor({0.5f, 0.4f});
        const engine::Action bounce = engine::jumpTo(2, {x + whole(-60, 60), floor}, jump + more, int(jump / 100));
        all.push_back({.node = sprite,
                       .delay = whole(1, 10) / 10,
                       .motion = engine::together({engine::sequence({engine::moveTo(0.2f, {x, floor}), bounce}),
                                                   engine::rotateTo(1, turn + 20 * side), wobble(turn, side)})});
    }
    return all;
}
}  // namespace

std::vector<PrankSprite> passingButterflies() {
    constexpr int count = 20;
    const float height = engine::screenSize().h;
    const Turns start, first, second;
    std::vector<PrankSprite> all;
    VeskDPlaySound("uicontrol", butterflySound);
    for (int i = 0; i < count; ++i) {
        const engine::Vec2 from{whole(600, 640), whole(height / 2, height / 2 + 160)},
            to{whole(-40, 0), whole(height / 2 - 160, height / 2)};
        all.push_back({.node = spriteAt(butterfly, from, 0.5f + below(0.5), start.next()),
                       .delay = below(1),
                       .motion = flyTo(to, first, second, 1 + below(2)),
                       .flaps = true});
    }
    return all;
}

std::vector<PrankSprite> spritesOf(PrankEffect effect, int share) {
    constexpr int pumpkins = 60, butterflies = 100;
    if (effect == PrankEffect::Spiders) return spidersAndWebs();
    VeskDPlaySound("uicontrol", effect == PrankEffect::ButterflySwarm ? butterflySound : pumpkinSound);
    if (effect == PrankEffect::PumpkinRain) return rainingPumpkins(pumpkins / share);
    return effect == PrankEffect::ButterflySwarm ? swarm(butterfly, butterflies, 0.5f, 2) : swarm(pumpkin, pumpkins, 0, 0.5f);
}
