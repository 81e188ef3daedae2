#include "app/game/worldMap/worldMapFunction.h"

#include "app/common/helpers/costs.h"
#include "app/common/helpers/panels.h"

void worldMapFunction::gotoDispatch(const DispatchOrder& order) {
    if (!VeskDEnoughTroops()) return;
    VeskDOpenPanel("worldDispatchArmyView", {{"x", order.toPoint.x},
                                             {"y", order.toPoint.y},
                                             {"dispatchType", order.dispatchType},
                                             {"instanceID", order.instanceID},
                                             {"instanceType", order.instanceType}});
}
