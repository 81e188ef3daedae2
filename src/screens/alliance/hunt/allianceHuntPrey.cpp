/*
 * Takes a pooled animal through one crossing of the field: init places it on a road and starts
 * walk, hit wounds or kills it, and recycleSelf hands it back to the battle view. The node itself
 * carries the walk and the fall, while its sprite carries the frames and the fade, so either can
 * be stopped without the other. state_ tells the stage, and the callback at the end of a frame run
 * leads to the next one. Hurt texts and effects are put on the parent, so they neither move nor
 * vanish with the animal.
 */
#include "screens/alliance/hunt/allianceHuntPrey.h"

#include <fmt/format.h>

#include <cmath>

#include "base/chance.h"
#include "base/constants/wholeDefineHunt.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/dev/log.h"
#include "engine/layout/styles.h"
#include "engine/particle/particles.h"
#include "engine/render/render.h"
#include "engine/scene/part.h"
#include "engine/texture/texture.h"
#include "screens/alliance/hunt/allianceHuntBattleView.h"
#include "ui/nodes/animations.h"
#include "ui/sound.h"

using engine::Vec2;
using namespace allianceHuntDesRead;

namespace {
// A higher speed shortens the time: at 150 the way takes 15 / 1.5 = 10 seconds.
constexpr float base_walk_time = 15;  // seconds for the whole way at a speed of 100
constexpr int tag_walk = 300;
constexpr int64_t flyingPrey = 1600;
constexpr float secondsPerFrame = 1.f / 30;

/// It swells, and rises as it fades.
engine::Action hurtTextAction() {
    using namespace engine;
    return sequence({scaleTo(1.f / 12, 1.68f), scaleTo(0.05f, 1), scaleTo(1.f / 12, 1.07f), scaleTo(1.f / 12, 1),
                     together({moveBy(0.3f, {0, 80}), fadeTo(0.3f, 0)}), removeSelf()});
}
// Puts each two-digit number in the place of %02d, so a run from 1 to 12 asks for 01 to 12. A name
// without that mark paints nothing.
void paintAhead(const FrameRun& run) {
    const size_t number = run.imgformat.find("%02d");
    for (int i = run.astart; i <= run.aend && number != run.imgformat.npos; ++i)
        engine::prepareFrame(std::string(run.imgformat).replace(number, 4, fmt::format("{:02}", i)));
}
engine::Rect around(const engine::Rect& box, Vec2 point) { return {box.x + point.x, box.y + point.y, box.w, box.h}; }
}  // namespace

HuntBattleArea::HuntBattleArea(float screenHeight) {
    // Five strips share the height between the safe areas. If the lowest three would reach above
    // maxGroundH they are squeezed to end there, and totalH shrinks with them to stay at five
    // strips.
    totalH = screenHeight - (safeAreaBottom + safeAreaTop);
    singleH = totalH / 5;
    if (safeAreaBottom + singleH * 3 > maxGroundH) {
        singleH = (maxGroundH - safeAreaBottom) / 3;
        totalH = singleH * 5;
    }
    for (int road = 1; road <= 3; ++road) roadH[road] = safeAreaBottom + singleH * float(road - 1);
    // Road 4 leaves out one strip: with a bottom of 100 and strips of 150 the roads lie at 100,
    // 250, 400 and 700.
    roadH[4] = safeAreaBottom + singleH * 4;
}
HuntBattleArea HuntBattleArea::ofScreen() { return HuntBattleArea(engine::screenSize().h); }

allianceHuntPrey::allianceHuntPrey()
    : battleArea_(HuntBattleArea::ofScreen()),
      speedMode_(gAllianceHuntSpeedMode::NORMAL),
      attackType_(ATTACK_TYPE::ATTACK_NONE),
      isDebug_(gAllianceHuntDebug),
      sprite_(add(engine::create<engine::Sprite>())),
      dust_(add(engine::Particles::load("march_dust"), -1)) {
    sprite_.setAnchor({0.5f, 0.5f});
    dust_.setFollow(engine::Particles::Follow::Free);
}

// Node, sprite and dust share one clock so that they keep step. It is also kept for the kill
// effects, which are made later.
void allianceHuntPrey::initSchedulerAndManager(const engine::Ref<engine::Clock>& clock) {
    clock_ = clock;
    useClock(clock);
    sprite_.useClock(clock);
    dust_.useClock(clock);
}

// Just the walk is painted here; init asks for the attack and death pictures, which are not needed
// before a hit.
void allianceHuntPrey::announce(int64_t preyID) { paintAhead(getPreyCfg(preyID).walkImgCfg); }

// Readies a new or used prey. The order matters: the position needs the area, the size needs the
// height and the index, and walk measures the way left from that position.
void allianceHuntPrey::init(const HuntSpawn& entry, const HuntBattleArea& battleArea) {
    isInRecycle_ = false;
    // The fade after an earlier death left it at 0.
    sprite_.setOpacity(255);
    data_ = entry;
    battleArea_ = battleArea;
    preyCfg_ = getPreyCfg(entry.preyInfo.preyID);
    preyTotalTime_ = base_walk_time / (float(preyCfg_.speed) / 100);
    sprite_.setFrame(preyCfg_.defaultImg);
    paintAhead(preyCfg_.attackImgCfg);
    paintAhead(preyCfg_.deadImgCfg);
    // The upper bound stays at 1 even when a strip is thinner than that.
    const float up = float(VeskDGetRandNum(1, 1, std::max(1, int(battleArea_.singleH))).front());
    setPosition({battleArea_.spawnX, battleArea_.roadH[std::clamp(entry.roadIndex, 1, 4)] + up});
    setScale(sizeAt(position().y));
    dust_.setPosition({preyCfg_.hitRect[PreyCfg::Body].x, preyCfg_.hitRect[PreyCfg::Body].y});
    walk();
    // On a screen 1136 high, feet at 300 give 836 and feet at 500 give 636.
    setZ(engine::screenSize().h - (position().y + preyCfg_.hitRect[PreyCfg::Body].y));  // lower ones stand in front
    if (isDebug_) drawOutline();
}

/// Farther ones are smaller, and every third of a kind is young.
float allianceHuntPrey::sizeAt(float height) const {
    // The size falls evenly from 1.12 at road 1 to 0.82 at road 4; road 3 lies halfway and gives
    // 0.97. An index divisible by 3 turns that into about 0.72.
    constexpr float nearest = 1.12f, farther = 0.3f, young = 0.74f;
    const float way = battleArea_.roadH[4] - battleArea_.roadH[1];
    return (nearest - farther * (height - battleArea_.roadH[1]) / way) * (data_.generateIndex % 3 ? 1 : young);
}

void allianceHuntPrey::walk() {
    using namespace engine;
    // A change of speed mode comes here in mid-walk, and without this a second move would run
    // beside the first.
    stopWalk();
    state_ = AnimalState::walk;
    if (data_.preyInfo.preyID != flyingPrey) dust_.restart();
    playFrames(preyCfg_.walkImgCfg, true);
    // The time is cut to the share of the way still ahead: stopped halfway through a crossing of
    // 10 seconds, it needs 5 more and so keeps its pace.
    const float left = battleArea_.endX - position().x, way = battleArea_.endX - battleArea_.spawnX;
    run(sequence({moveTo(preyTotalTime_ * left / way, {battleArea_.endX, position().y}), call([this] { recycleSelf(); })}), tag_walk);
}
void allianceHuntPrey::stopWalk() {
    stop(tag_walk);
    dust_.stop();
}

void allianceHuntPrey::playFrames(const FrameRun& run, bool loop, engine::Fn<> then) {
    // This drops the callback of the earlier run too, so a kill during the wounded frames cancels
    // the waiting resumeWalk.
    sprite_.stopActions();
    const engine::Action frames = engine::animate(run.imgformat, run.astart, run.aend, secondsPerFrame);
    sprite_.run(loop ? engine::forever(frames) : engine::sequence({frames, engine::call(std::move(then))}));
}

int allianceHuntPrey::hitTest(Vec2 worldPoint) const {
    // The boxes are in the prey's own space, so its place and size need no further care once the
    // point is there.
    const Vec2 point = toLocal(worldPoint);
    const auto hits = [&](PreyCfg::Place place, const char* name) {
        if (!preyCfg_.hitRect[place].contains(point)) return false;
        engine::log(engine::LogLevel::Debug, "hunt", fmt::format("{} of {} hit", name, data_.preyInfo.preyID));
        return true;
    };
    // The head is asked first, so it wins where the two boxes overlap.
    if (hits(PreyCfg::Head, "head")) return ATTACK_TYPE::ATTACK_HEAD;
    return hits(PreyCfg::Body, "body") ? ATTACK_TYPE::ATTACK_BODY : ATTACK_TYPE::ATTACK_NONE;
}

// Expects an area that hitTest has found, since anything but a head costs one hp. With 3 hp it
// takes three body hits or one to the head. A dead prey returns 0, so its points are paid once.
int64_t allianceHuntPrey::hit(int attackType) {
    int& hp = data_.preyInfo.hp;
    if (hp <= 0) return 0;
    // Must be set before showHitSign, which picks the sign by it.
    attackType_ = attackType;
    hp = attackType == ATTACK_TYPE::ATTACK_HEAD ? 0 : hp - 1;
    VeskDPlaySound("huntSound", "hunt_CrossBow_impact");
    VeskDPlaySound("huntSound", data_.preyInfo.preyID);
    showHitSign();
    if (hp == 0) {
        die();
        showKillTexts();
        return data_.preyInfo.killPoint;
    }
    state_ = AnimalState::attacked;
    stopWalk();
    // The prey walks on from where it stopped when the frames end; a further body hit starts them
    // anew.
    playFrames(preyCfg_.attackImgCfg, false, [this] { resumeWalk(); });
    return 0;
}

// Plays the death frames, fades for two seconds and then recycles. Until then the prey is still
// shown but has no hp, which isAlive tells.
void allianceHuntPrey::die() {
    constexpr float fall = 1.f / 6, fade = 2;
    state_ = AnimalState::dead;
    stopWalk();
    playFrames(preyCfg_.deadImgCfg, false, [this] {
        sprite_.run(engine::sequence({engine::fadeTo(fade, 0), engine::call([this] { recycleSelf(); })}));
    });
    // A flying prey drops to the upper edge of the third strip while its frames play.
    if (data_.preyInfo.preyID == flyingPrey) run(engine::moveTo(fall, {position().x, battleArea_.roadH[3] + battleArea_.singleH}));
}

// Reached at the end of the walk or of the fade. All actions are stopped before the battle view
// gets the prey, so nothing left from this crossing can act on the next.
void allianceHuntPrey::recycleSelf() {
    state_ = AnimalState::recycle;
    setVisible(false);
    isInRecycle_ = true;
    stopWalk();
    stopActions();
    sprite_.stopActions();
    if (battleView_) battleView_->recyclePrey(*this);
}

void allianceHuntPrey::setSpeedMode(int mode) {
    speedMode_ = mode;
    updateAnimation();
}
void allianceHuntPrey::updateAnimation() {
    // A change of mode must not send a wounded, dead or recycled prey walking; a wounded one goes
    // on by itself when its frames end.
    if (state_ == AnimalState::walk) walk();
}

// --- What a hit shows, beside the prey

void allianceHuntPrey::showHitSign() {
    using namespace engine;
    constexpr Vec2 offset(60, 80);
    if (attackType_ == ATTACK_TYPE::ATTACK_BODY) return addHurtText(i18n("alliance_hunt_text_13"), 24, offset);
    if (!parent()) return;
    const auto effect =
        VeskDCreatAnimationParam({.cssFileName = "et_ah_onekill", .motion = {.loop = false, .speed = 0.7f}, .clock = clock_});
    effect->setPosition(position() + offset);
    parent()->add(effect, zOrder::z_hurt_effect);
    VeskDPlaySound("huntSound", "hunt_hit_once");
    // The sparks are part of the effect, and the action that uses them runs on that effect, so the
    // reference holds as long as it is needed.
    Particles& sparks = part<Particles>(*effect, "et_particle_fade");
    effect->run(sequence({delay(0.2f), call([&sparks] { sparks.restart(); }), delay(0.4f), removeSelf()}));
}

void allianceHuntPrey::addHurtText(std::string_view text, float size, Vec2 offset, float delay) {
    using namespace engine;
    if (!parent()) return;
    const auto label = create<Text>();
    TextStyle style = textStyle("onPicture");
    style.size = size;
    label->setStyle(style);
    label->setFit(Fit::Natural, {});
    label->setText(text);
    label->setAnchor({0.5f, 0.5f});
    label->name = "hurtText";
    // The text moves up by its own size until it overlaps no other hurt text. It joins the parent
    // after the search, so it cannot find itself.
    Vec2 place = position() + offset;
    const auto isTaken = [&](const Ref<Node>& other) {
        const Vec2 apart = glm::abs(other->position() - place);
        return other->name == label->name && apart.x < label->size().w && apart.y < label->size().h;
    };
    while (std::ranges::any_of(parent()->children(), isTaken)) place.y += size;  // those of one shot stand in a column
    label->setPosition(place);
    parent()->add(label, zOrder::z_hurt_text);
    if (delay <= 0) return void(label->run(hurtTextAction()));
    // It is already on the parent while hidden, so it holds its place in the column during the
    // wait.
    label->setVisible(false);
    label->run(sequence({engine::delay(delay), show(), call([label = label.get()] { label->run(hurtTextAction()); })}));
}

void allianceHuntPrey::showKillTexts() {
    const HuntSpawn::Prey& prey = data_.preyInfo;
    VeskDCreateWaveBMP("+" + std::to_string(prey.killPoint));
    // What the hero adds to the plain points: 100 at a rate of 1.15 gives 15. The product can come
    // out a hair below 115, and floor would then give 14 without the small addition.
    const auto bonus = int64_t(std::floor(double(prey.killPoint) * heroScoreRate_ - double(prey.killPoint) + 1e-6));
    if (bonus > 0) addHurtText(i18n("alliance_hunt_text_31", {{"num", bonus}}), 20, {60, 30}, 0.5f);
    if (prey.arrowNum > 0) addHurtText(i18n("alliance_hunt_text_32", {{"num", prey.arrowNum}}), 22, {60, 60}, 0.4f);
}

/// The points leap up and rise.
void allianceHuntPrey::VeskDCreateWaveBMP(std::string_view text) {
    using namespace engine;
    if (!parent()) return;
    const auto holder = create<Node>();
    // The scale also shrinks the label's offset: 80 - 0.7 * 50 and -80 + 0.7 * 172 put the points
    // about 45 beside and 40 above the prey's position.
    holder->setScale(0.7f);
    holder->setPosition(position() + Vec2(80, -80));
    Text& label = holder->add(create<Text>(), 10);
    label.setStyle({.size = 44, .colour = {255, 255, 0}, .align = Align::Centre, .font = "gold"});
    label.setFit(Fit::Natural, {});
    label.setText(text);
    label.setAnchor({0.5f, 0.5f});
    label.setPosition({-50, 172});
    label.setScale(0.1f);
    label.setOpacity(0);
    parent()->add(holder, zOrder::z_hurt_text);
    VeskDSetNodeSchedulerAndManager(*holder, clock_);
    label.run(sequence({delay(1.f / 15), fadeTo(1.f / 60, 0.24f * 255), together({fadeTo(1.f / 15, 255), scaleTo(1.f / 15, 2)}),
                        scaleTo(1.f / 12, 1.68f), scaleTo(0.05f, 1), scaleTo(1.f / 12, 1.07f), scaleTo(1.f / 12, 1),
                        together({moveBy(0.4f, {0, 155}), fadeTo(0.4f, 0)}), call([holder = holder.get()] { holder->remove(); })}));
}

/// Its boxes, their middles, and the point that its place among the others goes by.
void allianceHuntPrey::drawOutline() {
    using namespace engine;
    constexpr Colour colours[] = {{0, 0, 255}, {0, 255, 0}, {0, 255, 255}, {255, 0, 0}};
    constexpr float point = 4, line = 1.5f;
    // Made once and kept, since a pooled prey comes here again with each init; the old lines are
    // cleared below.
    if (!outline_) {
        outline_ = &add(create<Shapes>(), 2);
        outline_->name = "debugNode";
        order_ = &add(create<Text>(), 2);
        order_->setFit(Fit::Natural, {});
        order_->setStyle(textStyle("onPicture"));
    }
    const auto draw = [&](const Rect& box, Colour colour) {
        const Vec2 low(box.x, box.y), high(box.x + box.w, box.y + box.h);
        for (const auto& [from, to] : {std::pair(low, Vec2(high.x, low.y)), std::pair(Vec2(high.x, low.y), high),
                                       std::pair(high, Vec2(low.x, high.y)), std::pair(Vec2(low.x, high.y), low)})
            outline_->line(from, to, line, colour);
        outline_->circle((low + high) / 2.f, point, colour);
    };
    outline_->clear();
    for (size_t i = 0; i < 2; ++i) draw(preyCfg_.hitRect[i], colours[i]);
    // The sprite is anchored in its middle, so its box begins half a size before the origin both
    // ways.
    draw(around({0, 0, sprite_.size().w, sprite_.size().h}, Vec2(sprite_.size().w, sprite_.size().h) / -2.f), colours[3]);
    const Vec2 foot(0, preyCfg_.hitRect[PreyCfg::Body].y);
    outline_->circle(foot, point, colours[1]);
    order_->setText(std::to_string(int(z())));
    // Undoes the prey's own scale: at 0.82 the number is drawn at about 1.22.
    order_->setScale(1 / scale().x);  // as easy to read on small ones
    order_->setPosition(foot);
}
