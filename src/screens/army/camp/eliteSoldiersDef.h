#pragma once
#include "base/records/ids.h"
#include "engine/animation/animation.h"
#include "ui/nodes/soldierPictures.h"

/// The soldiers who move: the elite, and the star soldiers of each class.
namespace eliteSoldiersDef {
inline constexpr int soldierType_StarBuBing = 101, soldierType_StarQiBing = 102, soldierType_StarNuBing = 103;  // our own numbers
/// What is looked up here for a soldier: one of these, or a worldMapDefine::soldierType_.
int getModelType(ItemId armyid);

/// Standing at its offset. Null for who only has a portrait; the scale is that of its holder.
struct Spine {
    engine::Ref<engine::Figure> figure;
    float scale = 1;
};
Spine getSpineByModelType(int modelType, int lv);
inline Spine getSpineByLv(int lv) { return getSpineByModelType(worldMapDefine::soldierType_JingYing, lv); }
/// The same by the soldier's id.
Spine getSpineOf(ItemId armyid);
}  // namespace eliteSoldiersDef
