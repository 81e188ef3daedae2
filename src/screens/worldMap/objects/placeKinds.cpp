// The menus of places: what belongs to its last victor.
#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/worldMap/objects/mapKind.h"
#include "state/activities/ancientTreasureCtrl.h"
#include "state/alliance/strongholds/strongholds.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gMapObjTypeDef;
using namespace worldMapDefine;
using Side = kingdomMapCtrl::Side;

namespace {
MapMenu menuOfPlace(const MapObject& place) {
    MapMenu menu{titleOf(place), holderNote(place)};
    if (!canMarchTo(place)) return menu;
    const Side side = mapCtrl().getSideOf(place);
    if (side == Side::Own || side == Side::Allied) menu.actions = {marchAction("reinforce", place, worldMapTipButtonType_xiefang)};
    else menu.actions = {rallyAction(place), marchAction("occupy", place, worldMapTipButtonType_zhanling)};
    if (menu.note.empty()) menu.note = menu.actions.back().refusal;
    return menu;
}

/// Protected ones are only looked at.
MapMenu menuOfStronghold(const MapObject& place) {
    const StrongholdSetting* setting = findStronghold(place.classId);
    if (!setting) return menuOfPlace(place);
    const auto [status, ends] = stateOfStronghold(setting->level, serverTime());
    MapMenu menu = menuOfPlace(place);
    menu.note = i18n(status == gKingdomWarStatusType::rule ? "alliance_stronghold_text_rest" : "alliance_stronghold_text_open",
                     {{"time", durationInWords(ends - serverTime())}});
    return menu;
}

/// Once for each lord, from the event's second hour on.
MapMenu menuOfTreasure(const MapObject& treasure) {
    const auto& hunt = VeskDGetCtrl<ancientTreasureCtrl>();
    const std::string refusal = !hunt.isTreasureStageOpen() ? i18n("AncienTreasure_text_notYet")
                                : hunt.hasExplored()        ? i18n("AncienTreasure_text_explored")
                                                            : "";
    MapMenu menu{titleOf(treasure), refusal};
    if (canMarchTo(treasure)) menu.actions = {marchAction("explore", treasure, worldMapTipButtonType_tansuo, refusal)};
    return menu;
}

const MapKind places[] = {{mapObjTypeCastale, menuOfPlace},   {mapObjTypeBattery, menuOfPlace},    {mapObjTypeFortress, menuOfPlace},
                          {stronghold, menuOfStronghold},     {mapTypeATBuilding, menuOfTreasure}, {mapObjTypeBattlefieldSite, menuOfPlace},
                          {mapObjTypeRemainsWar, menuOfPlace}};
}  // namespace
