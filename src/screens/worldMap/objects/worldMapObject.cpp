#include "screens/worldMap/objects/worldMapObject.h"

#include "base/constants/allianceTerritoryDef.h"
#include "engine/texture/texture.h"
#include "engine/widget/widgets.h"
#include "screens/worldMap/mapColours.h"
#include "screens/worldMap/mapProjection.h"
#include "state/alliance/strongholds/strongholds.h"
#include "state/descriptions/palaceInfoRead.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/mapTables.h"
#include "ui/nodes/buildingFire.h"

using Side = kingdomMapCtrl::Side;

namespace {
constexpr float footDrop = 0.27f;  // of its tiles' height: where level and name stand below its middle

/// In the kingdom that won the seasonal war the king's castle is a palace, which bears the name of its leading alliance.
std::optional<std::string> championAt(const MapObject& object) {
    if (object.type != gMapObjTypeDef::mapObjTypeCastale) return {};
    return VeskDGetCtrl<atlantisActivityCtrl>().getChampionAlliance(object.mapId);
}

std::string frameOf(const MapObject& object) {
    if (championAt(object)) return palaceInfoRead::getImg(palaceInfoRead::championsPalace);
    const MapObjectKind& kind = kindOf(object);
    if (object.type == gMapObjTypeDef::mapObjTypeAllianceBuild && object.iid) return kind.frame + std::to_string(object.iid);  // its beast
    if (object.type == gMapObjTypeDef::stronghold) return strongholdPicture(object.classId);
    return frameAtLevel(kind, object.level);
}

std::string_view flagOf(Side side) {
    return side == Side::Own ? "map_held_own" : side == Side::Allied ? "map_held_allied" : "map_held_other";
}
}  // namespace

std::string frameAtLevel(const MapObjectKind& kind, int level) {
    constexpr int levelsPerLook = 3;
    return kind.frame.ends_with('_') ? kind.frame + std::to_string(1 + level / levelsPerLook) : kind.frame;
}

void standOnGround(engine::Sprite& sprite, std::string_view frame) {
    if (sprite.frame() == frame) return;
    sprite.setFrame(frame);
    sprite.setAnchor(engine::frameFoot(frame));
}

void writeOnPlate(engine::Text& text, engine::Node& plate, std::string_view name, engine::Colour colour) {
    constexpr float margin = 14;
    text.setText(name);
    text.setColour(colour);
    plate.setSize({std::ceil(text.drawnSize().w) + 2 * margin, plate.size().h});
}

worldMapObject::worldMapObject()
    : mapObjectView("worldMapObject"),
      levelStar_(child<engine::Image>("Image_level")),
      level_(child<engine::Text>("Text_level")),
      namePlate_(child<engine::Image>("Image_name")),
      name_(child<engine::Text>("Text_name")),
      holderFlag_(child<engine::Image>("Image_holder")) {
    scaffold_.setAnchor(engine::frameFoot(scaffold_.frame()));
}

void worldMapObject::show(const MapObject& object) {
    standOnGround(picture_, frameOf(object));
    scaffold_.setVisible(isUnderConstruction(object));
    scaffold_.setScale(float(object.size) / 2);
    foot_.setPosition({0, -footDrop * mapProjection::tileHeight * float(object.size)});
    showLevel(object);
    showOwner(object);
    setBurning(picture_, object.status == gAllianceBuildingStatus::BURNING);
}

engine::Node* worldMapObject::tent() const { return holderFlag_.visible() ? &holderFlag_ : nullptr; }

void worldMapObject::showLevel(const MapObject& object) {
    levelStar_.setVisible(object.level > 0);
    if (!object.level) return;
    const bool isTooStrong = object.type == gMapObjTypeDef::mapObjTypeNpc && object.level > mapCtrl().getMaxCanKillLevel();
    levelStar_.setFrame(isTooStrong || object.type == gMapObjTypeDef::mapObjTypeBoss ? "map_level_danger" : "map_level");
    level_.setText(std::to_string(object.level));
}

void worldMapObject::showOwner(const MapObject& object) {
    const Side side = mapCtrl().getSideOf(object);
    const bool isNamed = !object.level && (object.size > 1 || object.aid);
    namePlate_.setVisible(isNamed);
    name_.setVisible(isNamed);
    if (isNamed) writeOnPlate(name_, namePlate_, championAt(object).value_or(titleOf(object)), colourOfSide(side));
    holderFlag_.setVisible(object.holder && !isNamed);
    if (object.holder) holderFlag_.setFrame(flagOf(side));
}
