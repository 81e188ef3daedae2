#pragma once
#include "app/records/tile.h"

/// Where a march is to go, and why.
struct DispatchOrder {
    Tile toPoint;
    int dispatchType = 0;    // worldMapDefine::worldMapTipButtonType_...
    int64_t instanceID = 0;  // MapObject::id
    int instanceType = 0;    // gMapObjTypeDef
};

namespace worldMapFunction {
/// Lets the player choose troops for it.
void gotoDispatch(const DispatchOrder& order);
}  // namespace worldMapFunction
