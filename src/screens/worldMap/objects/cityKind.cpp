// The lords' cities on the map.
#include "base/constants/buildDef.h"
#include "base/constants/gameDefines.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/player/lordView.h"
#include "screens/worldMap/objects/worldMapBuildingPreview.h"
#include "state/city/cityCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/panels.h"

using namespace worldMapDefine;
using Side = kingdomMapCtrl::Side;

namespace {
MapAction enter() {
    return mapAction("enter", [] { VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_CITY, {}}); });
}
MapAction sendResources(Uid ally) {
    return mapAction(
        "resources",
        [ally] {
            VeskDOpenPanel("marketView", {{"uid", ally}});
        },
        isInWar()                                                    ? i18n("map_text_notInWar")
        : !VeskDGetCtrl<cityCtrl>().getBuildCell(BUILDID::MARKET, 0) ? i18n("common_text_498")
                                                                     : "");
}
MapAction reinforce(Uid ally) {
    return mapAction(
        "reinforce",
        [ally] {
            VeskDOpenPanel("reinforcementsMsgBox", {{"uid", ally}, {"dispatchType", worldMapTipButtonType_shibingYuabzhu}});
        },
        mapCtrl().hasArmyHelpQueue2Player(ally) ? i18n("common_text_704") : "");
}

MapMenu menuOf(const MapObject& city) {
    const auto& map = mapCtrl();
    const CityData lord = map.getCityData(city.holder);
    MapMenu menu{formatPlayerName(lord.leagueAbbrName, lord.nickName),
                 lord.isSafe ? i18n("map_text_shielded") : buildDescribeRead::getNameAndLevel(BUILDID::CASTLE, lord.cityLevel),
                 {mapAction("profile", [uid = city.holder] { lordView::ask(uid); })}};
    if (!canMarchTo(city)) return menu;
    const Side side = map.getSideOf(city);
    if (side == Side::Own) menu.actions.push_back(enter());
    else if (side == Side::Allied) menu.actions.insert(menu.actions.end(), {sendResources(city.holder), reinforce(city.holder)});
    else menu.actions.insert(menu.actions.end(), {rallyAction(city), marchAction("attack", city, worldMapTipButtonType_gongji)});
    return menu;
}

const MapKind cities(gMapObjTypeDef::mapObjTypePlayer, menuOf, [] { return engine::create<worldMapBuildingPreview>(); });
}  // namespace
