#pragma once
#include "app/records/worldmap.h"
#include "state/activities/activityAnswers.h"
#include "state/worldmap/worldMapDefine.h"

/// What the Atlantis war forbids. None is fought.
namespace atlantisWarUtil {
/// He may send troops to that city or building of his side. `tells`: and hears why not.
inline bool checkCanJoinMass(const MapEnd& /*place*/, bool tells) {
    const bool may = activityAnswers::holds("atlantisWarUtil.checkCanJoinMass", true);
    if (!may && tells) worldMapDefine::showWarTips();
    return may;
}
}  // namespace atlantisWarUtil
