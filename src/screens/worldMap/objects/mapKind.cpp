#include "screens/worldMap/objects/mapKind.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/worldMap/marches/marchActions.h"
#include "screens/worldMap/objects/worldMapObject.h"
#include "screens/worldMap/worldMapFunction.h"
#include "state/descriptions/msgNotice.h"
#include "state/worldMap/cityLook.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/marches/marchRecord.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/navigation.h"

namespace {
struct Registered {
    MapKind::Menu menu;
    MapKind::MakeView makeView;
};
std::map<int, Registered>& kinds() {
    static std::map<int, Registered> byType;
    return byType;
}

/// Where the player's troops are at work, he looks at them or recalls them instead of sending more.
void offerTroopsThere(MapMenu& menu, const MarchRecord& march) {
    constexpr std::string_view sending[] = {"Button_gather", "Button_explore", "Button_dig",
                                            "Button_guard",  "Button_build",   "Button_reinforce"};
    std::erase_if(menu.actions, [&](const MapAction& action) { return std::ranges::count(sending, action.name) > 0; });
    menu.actions.push_back(mapAction("troops", [id = march.id] { VeskDGotoWorldMoveLine(id); }));
    std::ranges::copy(actionsFor(march), std::back_inserter(menu.actions));
}
}  // namespace

MapKind::MapKind(int type, Menu menu, MakeView makeView) { kinds()[type] = {std::move(menu), std::move(makeView)}; }

engine::Ref<mapObjectView> MapKind::viewFor(int type) {
    const auto kind = kinds().find(type);
    if (kind != kinds().end() && kind->second.makeView) return kind->second.makeView();
    return engine::create<worldMapObject>();
}

MapMenu MapKind::menuFor(const MapObject& object) {
    const auto kind = kinds().find(object.type);
    MapMenu menu = kind == kinds().end() ? MapMenu{titleOf(object)} : kind->second.menu(object);
    if (const MarchRecord* own = mapCtrl().getOwnMarchAt(object.id)) offerTroopsThere(menu, *own);
    return menu;
}

std::string titleOf(const MapObject& object) {
    const std::string name = mapObjUtil::getBuildName(object.type, object.subType, object.classId);
    if (object.level) return i18n("map_text_level", {{"name", name}, {"level", object.level}});
    return formatPlayerName(mapCtrl().getAllianceAbbr(object.aid), name);
}

std::string holderNote(const MapObject& object) {
    if (!object.holder) return {};
    const CityData holder = mapCtrl().getCityData(object.holder);
    return i18n("map_text_heldBy", {{"name", formatPlayerName(holder.leagueAbbrName, holder.nickName)}});
}

std::string healthNote(const MapObject& beast, int64_t wholeLife) {
    return i18n("map_text_lifeLeft", {{"percent", numberText((1000 - lifeLost(beast.amount, wholeLife)) / 10.)}});
}

MapAction mapAction(std::string_view what, engine::Fn<> run, std::string refusal) {
    const std::string word(what);
    return {"Button_" + word, "map_op_" + word, "map_btn_" + word, std::move(run), std::move(refusal)};
}

MapAction marchAction(std::string_view what, const MapObject& goal, int dispatchType, std::string refusal) {
    const DispatchOrder order{
        .toPoint = goal.getTilePoint(), .dispatchType = dispatchType, .instanceID = goal.id, .instanceType = goal.type};
    if (refusal.empty())
        if (const ErrCode reason = mapCtrl().getMarchPlan(mapCtrl().getOrderFor(order)).refusal)
            refusal = i18n(msgNotice::getTipCode(reason));
    return mapAction(
        what, [order] { worldMapFunction::gotoDispatch(order); }, std::move(refusal));
}

MapAction rallyAction(const MapObject& goal, std::string refusal) {
    if (!mapCtrl().getOwnAid()) refusal = i18n("map_text_needAlliance");
    return marchAction("rally", goal, worldMapDefine::worldMapTipButtonType_jijie, std::move(refusal));
}

bool canMarchTo(const MapObject& goal) { return goal.mapId == worldMapDefine::ownMapId(); }
