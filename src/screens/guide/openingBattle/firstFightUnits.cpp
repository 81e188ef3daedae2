#include <glm/geometric.hpp>

#include "base/chance.h"
#include "base/constants/cityBuildConstDef.h"
#include "engine/action/action.h"
#include "screens/city/mainCityView.h"
#include "screens/guide/openingBattle/cityBuildFirstFight.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/soldierPictures.h"

// What each unit of the opening battle does once its time has come. All waits are actions of the unit's own node: who dies stops them all.

using engine::Node;
using engine::Ref;
using engine::Sprite;
using engine::Vec2;
using namespace cityBuildConstDef;

namespace {
constexpr Vec2 battleOffset{200, 197};
constexpr float gateway = 0.48f;  // of the last leg: there the gate stands, and beyond it the wall would be under their feet
constexpr float frameSeconds = 0.125f, slowSeconds = 0.15f;

int draw(int least, int most) { return std::uniform_int_distribution(least, most)(randomSource()); }
float between(float least, float most) { return std::uniform_real_distribution(least, most)(randomSource()); }
float shifted(float seconds) { return std::max(0.f, seconds + between(-0.5f, 0.5f)); }

std::string getFramesNamePattern(int soldierType, int actType, std::string_view imgNameAngle) {
    return worldMapDefine::framesOf(soldierType, actType == MOVE ? "yd" : actType == ACTION_DEAD ? "sw" : "gj", imgNameAngle);
}
/// The enemy's soldiers have frames of their own.
std::string framesOf(const FightUnit& data, int actType, std::string_view angle) {
    constexpr std::string_view enemy = "diren_";
    return std::string(data.image.starts_with(enemy) ? enemy : "") + getFramesNamePattern(data.soldierType, actType, angle);
}
engine::Action frames(const std::string& pattern, float seconds = frameSeconds) { return engine::animate(pattern, 1, 8, seconds); }
void wait(Node& node, float seconds, engine::Fn<> fn) { node.run(engine::sequence({engine::delay(seconds), engine::call(std::move(fn))})); }

constexpr std::string_view fallingWays[] = {"ws", "w", "wn", "s"};
const char* const dustName = "dust";
void raiseDust(Sprite& rider) {
    if (rider.find(dustName)) return;
    const Ref<Node> dust = VeskDCreateEffectNode({{.plist = "et_kaichang_chen.plist", .posType = engine::Particles::Follow::Free}});
    dust->name = dustName;
    dust->setPosition({rider.size().w / 2, rider.size().h * 0.28f});
    rider.add(dust, -1);
}
void settleDust(Sprite& rider) {
    if (Node* dust = rider.find(dustName)) dust->remove();
}

void die(Sprite& soldier, const FightUnit& data, float seconds, bool mirrored) {
    settleDust(soldier);
    soldier.stopActions();
    soldier.setFlip(mirrored, false);
    soldier.setZ(-100);
    soldier.run(frames(framesOf(data, ACTION_DEAD, fallingWays[draw(0, 3)]), seconds));
}
}  // namespace

// --- The field

void cityBuildFirstFight::loadFromFightData() {
    std::set<std::string> soon;
    for (const FightUnit& data : fightDesRead::fightData()) {
        const auto unit = std::make_shared<Unit>(Unit{data, makeNode(data)});
        Node* layer = layerOf(data);
        if (!unit->node || !layer) continue;
        unit->node->setScale(data.scale);
        unit->node->setFlip(data.mirrored, false);
        unit->node->setPosition(data.pos + battleOffset);
        layer->add(unit->node, data.zOrder);
        Units& units = data.stateType == stateType_Build     ? tblBuilds
                       : data.stateType == stateType_Static  ? tblStaticSoldiers
                       : data.stateType == stateType_Dynamic ? tblDynamicSoldiers
                                                             : tblEffects;
        units.push_back(unit);
        if (data.soldierType < soldierType_BuBing || data.soldierType > soldierType_ZhanChe) continue;
        if (data.attack) soon.insert(framesOf(data, ACTION_ATK, data.direction));
        if (data.move) soon.insert(framesOf(data, MOVE, data.direction));
        for (const std::string_view way : fallingWays) soon.insert(framesOf(data, ACTION_DEAD, way));
    }
    for (const std::string& frames : soon) worldMapDefine::prepareFrames(frames);
}

Ref<Node> cityBuildFirstFight::makeNode(const FightUnit& data) const {
    using namespace firstFightEffects;
    if (data.stateType != stateType_Effect) return data.image.empty() ? Ref<Node>() : Ref<Node>(engine::create<Sprite>(data.image));
    const Ref<Node> effect = data.eType == effect_Type1   ? createEffectFireAndFrog()
                             : data.eType == effect_Type2 ? createEffectExplosion()
                                                          : createEffectFireStone();
    effect->setVisible(data.isShow);
    return effect;
}

Node* cityBuildFirstFight::layerOf(const FightUnit& data) const {
    if (data.stateType == stateType_Effect) return city_->effectFightNode;
    if (data.stateType == stateType_Build) return data.imageType == "c" ? city_->batchNodeFightBuilds : city_->batchNodeFightBuildWalls;
    return city_->batchNodeFightSoldiers;
}

/// As it stood at first.
void cityBuildFirstFight::restart(Unit& unit) const {
    unit.node->stopActions();
    settleDust(unit.sprite());
    unit.node->setPosition(unit.data.pos + battleOffset);
    unit.node->setZ(unit.data.zOrder);
    unit.node->setFlip(unit.data.mirrored, false);
    unit.sprite().setFrame(unit.data.image);
}

void cityBuildFirstFight::startAll(int soldierType) {
    for (const auto& soldier : tblDynamicSoldiers) {
        if (soldier->data.soldierType != soldierType) continue;
        restart(*soldier);
        runActionForSoldier(soldier);
    }
}

void cityBuildFirstFight::runActionForSoldier(const std::shared_ptr<Unit>& unit) {
    if (unit->data.attack) runAttackAnimation(unit);
    if (unit->data.dead) runDeadAnimation(unit);
    if (unit->data.move) runMoveAnimation(unit);
}

// --- Fighting

void cityBuildFirstFight::runAttackAnimation(const std::shared_ptr<Unit>& unit) {
    const FightUnit& data = unit->data;
    Sprite& soldier = unit->sprite();
    if (data.soldierType == soldierType_Lord) {
        wait(soldier, shifted(*data.attack), [this, &soldier] {
            soldier.run(engine::sequence({frames("dajiang_0%d.png"), engine::call([this] { playAnimation(); })}));
        });
        return lordStands();
    }
    if (draw(0, 30) <= 15 && data.subType == soldierType_SubType2 && !data.dead)
        wait(soldier, float(draw(2, 7)), [unit] { die(unit->sprite(), unit->data, slowSeconds, draw(0, 1)); });
    wait(soldier, shifted(*data.attack), [this, unit, &soldier] {
        soldier.run(engine::forever(frames(framesOf(unit->data, ACTION_ATK, unit->data.direction))));
        soldier.run(engine::forever(engine::sequence({engine::delay(1), engine::call([this, unit] { shoot(*unit); })})));
    });
}

void cityBuildFirstFight::shoot(const Unit& unit) const {
    if (!city_->batchNodeFightBullet) return;
    constexpr float high = 300;
    const Vec2 from = unit.data.pos + battleOffset,
               way = attackOffset(unit.data.attackOffset) + Vec2(float(draw(-10, 10)), float(draw(-10, 10)));
    auto missile =
        engine::create<Sprite>(unit.data.soldierType == soldierType_ZhanChe ? "icon_battle_stone.png" : "icon_battle_jian_0.png");
    missile->setScale(0.5f);
    city_->batchNodeFightBullet->add(missile, 50);
    worldMapFunction::createThrowAction(*missile, from, from + way, 0, high);
}

void cityBuildFirstFight::runDeadAnimation(const std::shared_ptr<Unit>& unit) {
    const FightUnit& data = unit->data;
    float at = 0;
    if (data.dead) at = *data.dead;
    else if (data.stateType == stateType_Static && data.soldierType == soldierType_QiBing && data.subType == soldierType_SubType2 &&
             draw(0, 30) <= 13)
        at = float(draw(5, 8));
    else return;
    wait(*unit->node, shifted(at), [unit] { die(unit->sprite(), unit->data, frameSeconds, unit->data.mirrored || draw(0, 1)); });
}

// --- Moving

void cityBuildFirstFight::runMoveAnimation(const std::shared_ptr<Unit>& unit) {
    const FightUnit& data = unit->data;
    if (!data.move) return;
    if (data.stateType == stateType_Build) {
        if (data.imageType == "m")
            unit->node->run(engine::sequence({engine::delay(*data.move), engine::animate("et_kaichang_cq_0%d.png", 1, 4, 0.2f)}));
        return;
    }
    if (data.soldierType == soldierType_Scout && data.moveType == moveType3) return scout(*unit);
    std::vector<Vec2> route{data.pos + battleOffset};
    for (const Vec2 point : movePoints(data.moveType))
        route.push_back(
            point + battleOffset +
            Vec2(float(draw(movePointAmplitudeXL, movePointAmplitudeXR)), float(draw(movePointAmplitudeYL, movePointAmplitudeYR))));
    route.push_back(route.back() + vecTarget * gateway);
    wait(*unit->node, *data.move, [this, unit, route] { march(unit, route, 0); });
}

void cityBuildFirstFight::scout(Unit& unit) {
    const Vec2 from = unit.data.pos + battleOffset, to = movePoints(moveType3).front() + battleOffset;
    Sprite& rider = unit.sprite();
    const float seconds = glm::distance(from, to) / unit.data.moveSpeed;
    wait(rider, *unit.data.move, [this, &rider, to, seconds, ride = frames("zhencha_yd_" + unit.data.direction + "_0%d.png")] {
        rider.run(engine::forever(ride));
        follow(rider, seconds);
        rider.run(engine::sequence({engine::moveTo(seconds, to), engine::call([this, &rider] {
                                        rider.stopActions();
                                        rider.setFrame("zhencha_yd_ws_06.png");
                                        report();
                                    })}));
    });
}

/// In the gateway he marches on the spot. A death that was due on one leg never comes when the next one begins.
void cityBuildFirstFight::march(const std::shared_ptr<Unit>& unit, std::vector<Vec2> route, size_t leg) {
    if (leg + 1 >= route.size()) return;
    const Vec2 from = route[leg], to = route[leg + 1];
    const auto facing = worldMapFunction::getSoliderImgAngel(from, to);
    Sprite& soldier = unit->sprite();
    soldier.stopActions();
    soldier.setFlip(facing.mirrored, false);
    soldier.setPosition(from);
    if (unit->data.soldierType == soldierType_QiBing) raiseDust(soldier);
    soldier.run(engine::forever(frames(framesOf(unit->data, MOVE, facing.name))));
    const float seconds = glm::distance(from, to) / unit->data.moveSpeed;
    soldier.run(engine::sequence({engine::moveTo(seconds, to), engine::call([=, this] { march(unit, route, leg + 1); })}));
    if (draw(0, 30) <= 13) wait(soldier, between(1.5f, 3), [unit] { die(unit->sprite(), unit->data, slowSeconds, draw(0, 1)); });
}

// --- Fire

void cityBuildFirstFight::runEffectDelayAnimation(Unit& effect) const {
    if (!effect.node) return;
    effect.node->stopActions();
    effect.node->setPosition(effect.data.pos + battleOffset);
    if (!effect.data.delay) return;
    wait(*effect.node, *effect.data.delay, [node = effect.node.get()] {
        node->setVisible(true);
        VeskDResetEffectNode(*node);
    });
}

void cityBuildFirstFight::runEffectMoveAnimation(const std::shared_ptr<Unit>& effect) const {
    const FightUnit& data = effect->data;
    const Vec2 from = data.pos + battleOffset;
    if (!data.move) return;
    if (!effect->node) {  // the last one was thrown
        effect->node = firstFightEffects::createEffectFireStone();
        effect->node->setPosition(from);
        city_->effectFightNode->add(effect->node, data.zOrder);
    }
    wait(*effect->node, *data.move, [effect, from] {
        const Ref<Node> stone = std::exchange(effect->node, nullptr);
        stone->setVisible(true);
        worldMapFunction::createThrowAction(*stone, from, from + attackOffset(attackOffset_Type5));
    });
}

Ref<Node> firstFightEffects::createEffectFireAndFrog() {
    return VeskDCreateEffectNode({{.plist = "et_kaichang_yan.plist", .zorder = 1}, {.plist = "et_kaichang_huo.plist", .zorder = 2}});
}
Ref<Node> firstFightEffects::createEffectExplosion() {
    return VeskDCreateEffectNode(
        {{.plist = "et_kaichang_explosion_01.plist", .zorder = 1}, {.plist = "et_kaichang_explosion_02.plist", .zorder = 2}});
}
Ref<Node> firstFightEffects::createEffectFireStone() {
    return VeskDCreateEffectNode(
        {{.plist = "et_paoshidan_display_01.plist", .scale = {0.45f, 0.49f}, .rotate = 90, .zorder = 1},
         {.plist = "et_paoshidan_display_02.plist", .scale = {0.34f, 0.4f}, .rotate = 178.4f, .zorder = 2},
         {.plist = "et_paoshidan_display_03.plist", .pos = {-2, -5}, .scale = Vec2(0.71f), .rotate = 90, .zorder = 3},
         {.plist = "et_paoshidan_display_04.plist", .pos = {47, -2}, .scale = {1.4f, 1.54f}, .rotate = 90, .zorder = 4},
         {.plist = "et_paoshidan_display_05.plist", .pos = {100, -2}, .scale = {0.96f, 1}, .rotate = 90, .zorder = 5}});
}
/// A band of fire along the lower edge of the screen.
Ref<Node> firstFightEffects::createEffectWarFire() {
    const Ref<Node> fire =
        VeskDCreateEffectNode({{.plist = "et_gochenghuoyan_display_01.plist", .zorder = 1},
                               {.plist = "et_gochenghuoyan_display_02.plist", .pos = {-148, -115}, .scale = {0.96f, 1}, .zorder = 2},
                               {.plist = "et_gochenghuoyan_display_03.plist", .pos = {-231, -66}, .scale = {1.4f, 1.54f}, .zorder = 3},
                               {.plist = "et_gochenghuoyan_display_04.plist", .pos = {175, -80}, .scale = {1.4f, 1.54f}, .zorder = 4},
                               {.plist = "et_gochenghuoyan_display_05.plist", .pos = {90, -119}, .scale = {0.96f, 1}, .zorder = 5}});
    for (const auto& part : fire->children())
        if (auto* flames = dynamic_cast<engine::Particles*>(part.get())) flames->set("x", 0, 190);
    return fire;
}
