#include "screens/worldMap/worldMapFunction.h"

#include "base/text/i18n.h"
#include "screens/worldMap/dispatch/worldDispatchArmyView.h"
#include "screens/worldMap/dispatch/worldRallyTermsView.h"
#include "screens/worldMap/marches/marchActions.h"
#include "screens/worldMap/worldMapView.h"
#include "state/descriptions/msgNotice.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"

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
