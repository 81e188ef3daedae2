#pragma once
#include <cstdint>
#include <optional>

#include "base/constants/wholeDefineInterface.h"
#include "engine/text/text.h"
#include "engine/widget/widgets.h"

// Small things that many screens set in: flags, chests, badges, names.

/// An alliance's flag in the wind.
engine::Ref<engine::Node> VeskDGetAllianceFlagByFid(int64_t fid = 1, bool isGray = false);

/// A reward chest of one of 8 styles. One that can be opened (gBtnTargetStatusDef::GET) shakes and shines.
engine::Ref<engine::Sprite> VeskDGetCommonBox(int style = 1, int status = gBtnTargetStatusDef::GO);
void VeskDGetCommonBox(int style, int status, engine::Sprite& target);  // makes a chest of a picture that stands already

/// Light around a VIP badge from level 4 on, in place of what is there. Below, nothing changes.
void VeskDGetVIPEffectByLv(engine::Node& target, int vipLv);

/// The name of a building, shown while a finger is on the ground and the building is idle. However near the city is looked at, its
/// letters have one size.
struct NamePlateOptions {
    std::string name;
    std::function<engine::Vec2()> place = [] { return engine::Vec2(0); };  // in the building
    float scale = 1;
    engine::Node* layer = nullptr;  // holds the plates of all buildings, none over another; else it stands on the building
    std::function<bool()> isBusy = [] { return false; };
};
void VeskDShowNameOnTouchEvent(engine::Node& building, NamePlateOptions options);  // a second call changes nothing

/// A red dot with a dark rim, drawn without a picture. Its parts are "Point_bg" and "Point_body".
engine::Ref<engine::Node> drawRedPoint(float radius);
void clearDrawNode(engine::Node& dot);  // it shows nothing, and keeps its parts
