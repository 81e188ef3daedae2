#include "app/game/worldMap/worldMapFunction.h"

#include "app/common/helpers/costs.h"
#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/panelManager.h"
#include "app/game/worldMap/dispatch/worldDispatchArmyView.h"
#include "app/game/worldMap/dispatch/worldRallyTermsView.h"
#include "app/game/worldMap/marches/marchActions.h"
#include "app/game/worldMap/worldMapView.h"
#include "app/text/i18n.h"
#include "state/texts/msgNotice.h"
#include "state/worldmap/kingdomMapCtrl.h"
#include "state/worldmap/worldMapDefine.h"

void worldMapFunction::gotoDispatch(const DispatchOrder& order, bool) {
    const MarchOrder march = mapCtrl().getOrderFor(order);
    if (const ErrCode refusal = mapCtrl().getMarchPlan(march).refusal) return VeskDShowMsgTip(i18n(msgNotice::getTipCode(refusal)));
    if (!VeskDEnoughTroops()) return;
    if (order.dispatchType == worldMapDefine::worldMapTipButtonType_ziyuanYuanzhu) return mapCtrl().reqDispatch(march);
    if (order.dispatchType == worldMapDefine::worldMapTipButtonType_jijie) return worldRallyTermsView::ask(order);
    worldDispatchArmyView::ask(order);
}

void worldMapFunction::GotoTrialMass(Tile point, int64_t instanceID) {
    VeskDRemoveAllPanelFromManager();
    onOwnMap([=] {
        worldMapView::shown()->gotoTilePointNew({.toTilePos = point});
        gotoDispatch({.toPoint = point,
                      .dispatchType = worldMapDefine::worldMapTipButtonType_jijie,
                      .instanceID = instanceID,
                      .instanceType = gMapObjTypeDef::mapObjTypeAllianceBuild});
    });
}
