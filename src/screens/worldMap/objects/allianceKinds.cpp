// The menus of the alliances' buildings and of their land.
#include "screens/worldMap/objects/allianceKinds.h"

#include "base/constants/allianceDef.h"
#include "base/constants/allianceTerritoryDef.h"
#include "base/text/coordinates.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/alliance/territory/allianceBuildFlagBuildView.h"
#include "state/alliance/permissionCtrl.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "state/descriptions/publicRead.h"
#include "state/items/possessions.h"
#include "state/items/shopCtrl.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/cityMoves.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/terrain.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"

using namespace gMapObjTypeDef;
using namespace worldMapDefine;

namespace {
bool isOurs(const MapObject& building) { return building.aid && building.aid == mapCtrl().getOwnAid(); }

std::string stateNote(const MapObject& building) {
    if (isUnderConstruction(building)) return i18n("map_text_building");
    if (building.status == gAllianceBuildingStatus::BURNING) return i18n("map_text_burning");
    if (building.status == gAllianceBuildingStatus::RECOVERING) return i18n("map_text_recovering");
    if (building.type != mapObjTypeSuperResource || !isOurs(building)) return "";
    const bool gathers = mapCtrl().getSuperResCollInfo(building.iid, building.x, building.y).num != 0;
    return i18n(gathers ? "common_text_830" : "common_text_2224");
}

MapAction details(std::string screen, engine::Value record) {
    return mapAction("details", [screen, record] { VeskDOpenPanel(screen, record); });
}
MapAction notice(const MapObject& building) {
    return details("allianceBuildNoticeView", {{"buildID", building.classId}, {"aid", building.aid}, {"kid", building.mapId}});
}
/// The crew of one that is being built, else its garrison.
MapAction troopsAt(const MapObject& building) {
    return details(
        isUnderConstruction(building) ? "allianceBuildBuildingView" : "allianceBuildMainArmyView",
        {{"classID", building.classId}, {"id", building.id}, {"x", building.x}, {"y", building.y}, {"kingdomId", building.mapId}});
}
MapAction build(const MapObject& building) { return marchAction("build", building, worldMapTipButtonType_jianzao); }

void askForFlag(Tile tile) {
    const auto dialog = engine::create<allianceBuildFlagBuildView>();
    dialog->setHandle(
        [tile](int costType) { VeskDGetCtrl<allianceTerritoryAPI>().buildAllianceBuilding(gAllianceBuilding::FLAG, tile, costType); });
    dialog->show();
}

/// Who lacks what it takes can buy it at once.
void askToMove(Tile tile) {
    const int64_t held = ownCount(chosenMove);
    const auto good = held ? std::nullopt : VeskDGetCtrl<shopCtrl>().getShopItemByItemID(chosenMove);
    const std::string question = i18n(held ? "map_text_moveAsk" : "map_text_moveBuy",
                                      {{"place", coordinatesText(tile)}, {"item", publicRead::getName(chosenMove)}, {"count", held}});
    const auto move = [tile, buys = good.has_value()](int answer) {
        if (answer == MSGBOX_CALLBACK_YES) mapCtrl().reqMoveCity(tile, buys);
    };
    if (good)
        VeskDShowBuyBox({.msg = question, .gold = good->price, .title = i18n("map_btn_move")}, [=](int answer, bool) { move(answer); });
    else VeskDShowMsgBox(question, i18n("map_btn_move"), i18n("common_text_185"), [=](int answer, commonPromptBox&) { move(answer); });
}

/// The officer chooses there what is to stand on that tile.
void chooseBuildingFor(Tile tile) {
    VeskDOpenPanel("allianceBuildView", {{"x", tile.x}, {"y", tile.y}, {"buildClass", gAllianceBuildUIListType::MAIN_BUILD}});
}

const MapKind buildings(mapObjTypeAllianceBuild, [](const MapObject& building) {
    MapMenu menu{titleOf(building), stateNote(building), {isOurs(building) ? troopsAt(building) : notice(building)}};
    if (!canMarchTo(building)) return menu;
    const bool isAltar = building.subType == gAllianceBuilding::ALTAR;  // it is rallied only by its own alliance, against the beast
    if (!isOurs(building)) {
        if (!isAltar) menu.actions.push_back(rallyAction(building));
        menu.actions.push_back(marchAction("attack", building, worldMapTipButtonType_gongji));
        return menu;
    }
    if (building.iid) menu.actions.push_back(rallyAction(building));
    else
        menu.actions.push_back(isUnderConstruction(building) ? build(building)
                                                             : marchAction("guard", building, worldMapTipButtonType_xiefang));
    return menu;
});

const MapKind mines(mapObjTypeSuperResource, [](const MapObject& mine) {
    if (!isOurs(mine)) return MapMenu{titleOf(mine), stateNote(mine), {notice(mine)}};
    MapMenu menu{titleOf(mine), stateNote(mine), {details("allianceBuildInfoView", {{"bid", mine.classId}, {"iid", mine.iid}})}};
    if (canMarchTo(mine))
        menu.actions.push_back(isUnderConstruction(mine) ? build(mine) : marchAction("gather", mine, worldMapTipButtonType_caiji));
    return menu;
});
/// On an alliance's land it fills that one's warehouse by itself.
const MapKind richSites(mapTypeMine, [](const MapObject& site) {
    const auto* row = allianceBuildingltCtrl::getMineCfg(allianceBuildingltCtrl::firstMineId + site.subType - 1);
    const int64_t owner = mapCtrl().getLand(site.mapId, {site.getTilePoint(), site.getTilePoint()}).ownerOf(site.getTilePoint());
    const std::string amount = formatnumberthousands(row ? row->outputNum : 0);
    if (!owner) return MapMenu{titleOf(site), i18n("map_text_claimSite")};
    return MapMenu{titleOf(site), i18n("map_text_siteYields", {{"tag", mapCtrl().getAllianceAbbr(owner)}, {"amount", amount}})};
});

std::string nameOfGround(MapTerrain::Ground ground) { return i18n("map_name_ground" + std::to_string(int(ground))); }
}  // namespace

MapMenu menuOfBareTile(int64_t mapId, Tile tile) {
    const MapTerrain::Ground ground = MapTerrain(mapId).groundOf(tile);
    MapMenu menu{nameOfGround(ground)};
    if (ground == MapTerrain::Ground::BlackLand) menu.note = i18n("map_text_slow");
    const int64_t owner = mapCtrl().getLand(mapId, {tile, tile}).ownerOf(tile);
    if (owner) menu.note = i18n("map_text_landOf", {{"tag", mapCtrl().getAllianceAbbr(owner)}});

    MapObject flag = newAllianceBuilding(mapCtrl().getOwnAid(), gAllianceBuilding::FLAG);
    flag.mapId = mapId, flag.x = tile.x, flag.y = tile.y;
    if (canMarchTo(flag) && mapCtrl().canBuild(flag)) menu.actions.push_back(mapAction("flag", [tile] { askForFlag(tile); }));
    if (canMarchTo(flag) && owner && owner == flag.aid && VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::SET_BUILDING))
        menu.actions.push_back(mapAction("build", [tile] { chooseBuildingFor(tile); }));
    if (canMarchTo(flag) && mapCtrl().mayMoveCity()) {
        const auto site = mapCtrl().getCitySiteNear(tile);
        if (!site) menu.note = i18n("map_text_noCityHere");
        else if (menu.actions.empty()) menu.site = site;
        menu.actions.push_back(mapAction(
            "move", [site] { askToMove(*site); }, site ? "" : menu.note));
    }
    return menu;
}

Tile tileMeantBy(int64_t mapId, Tile touched) {
    return mapCtrl().getObjectAt(mapId, touched) ? touched : menuOfBareTile(mapId, touched).site.value_or(touched);
}
