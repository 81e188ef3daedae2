#pragma once
#include <string_view>

#include "base/constants/activityDef.h"
#include "state/activities/activityShowCtrl.h"
#include "state/wars/conquestWarCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/effects.h"

// What kinds of buildings share: questions to features that have nothing else to do with the city, and the glow of a place that a guide
// leads to.

inline bool isActivityOpen(int64_t activity) { return VeskDGetCtrl<activityShowCtrl>().isActivityOpen(activity); }
/// In a war the kingdom's own affairs rest.
inline bool isPeace() { return !worldMapDefine::isInWar() && !VeskDGetCtrl<conquestWarCtrl>().isPlayerConquestWarMigration(); }

inline engine::Ref<engine::Node> makeGuideGlow() {
    return VeskDCreateEffectNode(
        {{.plist = "et_paimaihangyindao_02.plist", .pos = {-67.15f, -23.5f}, .scale = {0.861f, 0.859f}, .rotate = 10.45f},
         {.plist = "et_paimaihangyindao_02.plist", .pos = {91.5f, -20.84f}, .scale = {0.7535f, 0.8426f}, .rotate = -12.38f},
         {.plist = "et_paimaihangyindao_01.plist", .pos = {5.56f, -6.5f}, .scale = engine::Vec2(1.3419f)}});
}
