#include "screens/alliance/territory/buildPlacement.h"

#include "base/text/i18n.h"
#include "screens/alliance/allianceManners.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "state/descriptions/msgNotice.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/navigation.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/scenes.h"

namespace buildPlacement {
Param& getParam() {
    static Param param;
    return param;
}

std::optional<Tile> leaderPlace() {
    const auto place = VeskDGetCtrl<allianceMgr>().getLeaderPos();
    return place == Tile{-1, -1} ? std::nullopt : place;
}

std::optional<Tile> nextPlace() {
    if (getParam().buildMovePos) return getParam().buildMovePos;
    const bool seesOwnMap = VeskDCurrentSceneShowView("worldMapView") && worldMapDefine::checkCurrentKingdomIsMyKingdom();
    return seesOwnMap ? std::optional(VeskDGetDisplayCenterWorldMapPoint()) : leaderPlace();
}

void lay(std::optional<Tile> place, int layInstance, const MapTarget::Lay& what) {
    VeskDGotoWorldMapPoint({.tilePoint = place, .layInstance = layInstance, .layInstanceData = what});
    VeskDRemoveAllPanelFromManager();
}

void layBesideLeader(int layInstance, const MapTarget::Lay& what) {
    const auto leader = leaderPlace();
    if (leader) return lay(getParam().buildMovePos ? getParam().buildMovePos : leader, layInstance, what);
    VeskDShowMsgTip(i18n("common_text_2173"));
    VeskDRemoveAllPanelFromManager();
}

void goTo(Tile place) {
    if (VeskDGotoPlaceAtHome(place)) VeskDRemoveAllPanelFromManager();
}

bool isOfMyRank(int64_t bid) { return allianceBuildingltCtrl::canRankMemberCreate(bid, VeskDGetCtrl<memberMgr>().getOwnRank()); }

std::string rankNotice(int64_t bid) {
    const int rank = std::min(allianceBuildingltCtrl::getRankMemberCreate(bid), gAllianceRank::R5);
    return i18n("common_text_3011", {{"rank", "R" + std::to_string(rank)}});
}

bool canBuild(int64_t bid) { return isOfMyRank(bid) && !VeskDGetCtrl<allianceTerritoryAPI>().whyNotBuild(bid); }

bool mayCreate(int64_t bid, engine::Node& button) {
    const ErrCode lacking = VeskDGetCtrl<allianceTerritoryAPI>().whyNotBuild(bid);
    if (!isOfMyRank(bid))
        VeskDShowMsgTip(i18n("common_text_203"), allianceDesRead::getIcon(allianceBuildingltCtrl::getRankMemberCreate(bid)), &button);
    else if (lacking) VeskDShowMsgTip(i18n(msgNotice::getTipCode(lacking)));
    return canBuild(bid);
}

void tellOfMissingPoints() {
    allianceManners::confirm(
        i18n("common_text_273"), [] { VeskDOpenPanel("allianceScienceView"); }, "common_text_1684");
}
}  // namespace buildPlacement
