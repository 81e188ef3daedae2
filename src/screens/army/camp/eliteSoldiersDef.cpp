/*
 * Finds the animated figure of a soldier. getSpineOf turns the id into a model type and a level,
 * and getSpineByModelType looks both up in a fixed table. A pair without a row gives an empty
 * Spine, so callers must test the figure before they use it.
 */
#include "screens/army/camp/eliteSoldiersDef.h"

#include "base/constants/armyDef.h"
#include "state/army/armyLogic.h"
#include "state/army/armyltCtrl.h"

using namespace eliteSoldiersDef;

namespace {
struct Model {
    int type, lv;
    std::string_view skeleton;
    float scale;
    engine::Vec2 offset;
};
// clang-format off
constexpr Model models[] = {
    {worldMapDefine::soldierType_JingYing, 6,  "spine/soldiersV4/jingling01.skel",    1,     {0, 0}},
    {worldMapDefine::soldierType_JingYing, 7,  "spine/soldiersV4/jingling02.skel",    0.7f,  {0, -25}},
    {worldMapDefine::soldierType_JingYing, 8,  "spine/soldiersV4/jingling03.skel",    1,     {70, -40}},
    {worldMapDefine::soldierType_JingYing, 9,  "spine/soldiersV4/jingling04.skel",    1,     {0, -20}},
    {worldMapDefine::soldierType_JingYing, 10, "spine/soldiersV4/jingling05.skel",    0.82f, {0, -20}},
    {soldierType_StarBuBing,               13, "spine/soldiersV4/heibaobubing.skel",  0.9f,  {-30, 20}},
    {soldierType_StarQiBing,               13, "spine/soldiersV4/heibaoqibing.skel",  1,     {0, 10}},
    {soldierType_StarNuBing,               13, "spine/soldiersV4/heibaonubing.skel",  0.9f,  {-30, 30}},
};
// clang-format on
}  // namespace

// Star soldiers share their class with ordinary ones, so a warframe id is moved to our own number
// for that class: infantry gives 101. Other ids, and warframes of another class, keep their plain
// type.
int eliteSoldiersDef::getModelType(ItemId armyid) {
    const int type = armyltCtrl::getSoldierType(armyid);
    if (!armyltCtrl::isWarframeArmyID(armyid)) return type;
    switch (type) {
        case gSoldierType::SOLDIER_TYPE_BUBING:
            return soldierType_StarBuBing;
        case gSoldierType::SOLDIER_TYPE_QIBING:
            return soldierType_StarQiBing;
        case gSoldierType::SOLDIER_TYPE_GONGBING:
            return soldierType_StarNuBing;
        default:
            return type;
    }
}

Spine eliteSoldiersDef::getSpineByModelType(int modelType, int lv) {
    // Both type and level must match exactly. The star types have a row for level 13 alone, so 101
    // at level 12 finds nothing.
    for (const Model& model : models)
        if (model.type == modelType && model.lv == lv) {
            const auto figure = engine::Figure::load(model.skeleton);
            // The offset is applied here, but the scale is handed back for the caller to put on
            // the holder.
            figure->setPosition(model.offset);
            return {figure, model.scale};
        }
    return {};
}

Spine eliteSoldiersDef::getSpineOf(ItemId armyid) { return getSpineByModelType(getModelType(armyid), armyLogic::getArmyLV(armyid)); }
