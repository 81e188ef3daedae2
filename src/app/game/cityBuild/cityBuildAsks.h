#pragma once
#include <string_view>

#include "app/common/byName.h"
#include "app/constdef/activityDef.h"

// What kinds of buildings ask of features that have nothing else to do with the city.

inline bool isActivityOpen(int64_t activity) { return VeskDAsk("clientEventMgr", "judgeIsOpen", false, {{"id", activity}}); }
inline bool isGuideDue(std::string_view module) { return VeskDAsk("guideCtrl", "isGuideNotCompleted", false, {{"module", std::string(module)}}); }
inline void startGuide(std::string_view module) { engine::ask("guideCtrl", "updateGuideModule", {{"module", std::string(module)}, {"start", true}}); }
