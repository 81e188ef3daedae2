// The menus of what grows wild or is found: fields, monsters, bosses, ruins, dig sites.
#include "base/text/i18n.h"
#include "screens/worldMap/objects/mapKind.h"
#include "state/player/gametop.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gMapObjTypeDef;
using namespace worldMapDefine;
using Side = kingdomMapCtrl::Side;

namespace {

MapMenu offering(const MapObject& object, std::string note, MapAction action) {
    MapMenu menu{titleOf(object), std::move(note)};
    if (canMarchTo(object)) menu.actions.push_back(std::move(action));
    return menu;
}

/// What a battle costs, and whether an earlier one has left it weaker.
std::string preyNote(const MapObject& object) {
    const MapMonster* monster = monsterOf(object);
    if (!monster) return {};
    const std::string stamina = i18n("map_text_stamina", {{"stamina", monster->stamina}});
    return object.amount ? stamina + " · " + healthNote(object, wholeLifeOf(*monster)) : stamina;
}

/// Strangers who gather there can be driven off.
const MapKind fields(mapObjTypeResource, [](const MapObject& field) {
    const Side side = mapCtrl().getSideOf(field);
    if (side == Side::Own || side == Side::Allied) return MapMenu{titleOf(field), holderNote(field)};
    if (field.holder) return offering(field, holderNote(field), marchAction("attack", field, worldMapTipButtonType_gongji));
    return offering(field, i18n("map_text_left", {{"amount", field.amount}}), marchAction("gather", field, worldMapTipButtonType_caiji));
});

const MapKind monsters(mapObjTypeNpc, [](const MapObject& monster) {
    const int most = mapCtrl().getMaxCanKillLevel();
    const std::string refusal = monster.level > most ? i18n("map_text_tooStrong", {{"level", most}}) : "";
    return offering(monster, refusal.empty() ? preyNote(monster) : refusal,
                    marchAction("attack", monster, worldMapTipButtonType_gongji, refusal));
});

const MapKind bosses(mapObjTypeBoss, [](const MapObject& boss) {
    const bool rewards = mapCtrl().canGetBossAttackRewards(boss.subType) || mapCtrl().canGetBossKillRewards(boss.subType);
    const std::string note = isWatching() ? "" : rewards ? preyNote(boss) : i18n("map_text_noRewards");
    return offering(boss, note, rallyAction(boss));
});

const MapKind ruins(mapObjTypeRelics, [](const MapObject& ruin) {
    return offering(ruin, holderNote(ruin), marchAction("explore", ruin, worldMapTipButtonType_tansuo, holderNote(ruin)));
});

const MapKind digSites(mapObjTypeTreasure, [](const MapObject& site) {
    const std::string refusal = site.onlyFor && site.onlyFor != gametop::getPlayerID() ? i18n("map_text_forAnother") : holderNote(site);
    return offering(site, refusal, marchAction("dig", site, worldMapTipButtonType_wajue, refusal));
});
}  // namespace
