#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/types.h"
#include "engine/object/value.h"

/// One visible piece of a building, or of a bubble over one.
struct ViewItem {
    std::string nodeType;  // sprite, animation, action, layout, text, ownAction, particle, spine, csd
    std::string nodeName;  // under which its owner keeps it
    std::string nodeImg;   // frame, particle file or layout, as the type needs
    bool alone = false;    // a child of its owner, although it could join a group of the city
    std::string batchKey;  // the group; "default" without one
    std::optional<engine::Vec2> offset;
    std::optional<float> zOrder;
    /// The rarer attributes by their names: size, scale, scaleX, scaleY, anchor, isFlipX, isFlipY, skewX, skewY, rotation, color, opacity,
    /// glone, isGray, nodeStart, nodeEnd, actTime, delay, default, fontSize, actionKey, positionType.
    engine::Value more;
};

/// How a building or bubble is drawn: what it always shows, and what is added by name when its state asks for it.
struct ViewCfg {
    std::vector<ViewItem> baseView, otherView;
    const ViewItem* find(std::string_view nodeName) const;  // the added ones first
};

/// How the city is drawn: pieces, looks by level, places of marks. res/tables/cityViews.csv holds the pieces.
namespace cityBuildViewDef {
/// By building id, or 100000 + the type of a bubble; null when nothing says how it looks.
const ViewCfg* getBuildViewCfg(int64_t key);
const ViewCfg* getBuildTopCfg(int topType);
constexpr bool isCanAddToBatchNode(std::string_view nodeType) {
    return nodeType == "sprite" || nodeType == "animation" || nodeType == "action";
}

struct ModelRow {
    int minLv, maxLv, viewModel;
};
using Models = std::vector<ModelRow>;
extern const Models tblViewModelFarm, tblViewModelSawMill, tblViewModelWall, tblViewBZTModelWall, tblViewModelTurret;
/// The look of a level. Above the table its last one holds.
int getViewModelByLv(int lv, const Models& models);
int getCityWallModelByLv(int lv);  // 1 above the table

struct LvPos {
    engine::Vec2 badge, mark, text;
};
LvPos levelPlaces(engine::Vec2 badge);
/// Where the badge of a site stands, if that is elsewhere than the building's views say.
std::optional<LvPos> getBuildLvPosByIndex(int64_t buildIndex);

engine::Vec2 getBuildTipOffset(int64_t bid);  // of the ring around a building: res/tables/ringButtons.csv
struct Lamp {
    std::string png;
    engine::Vec2 pos;
    float rotate;
    engine::Vec2 poscml, poscmr;
};
std::optional<Lamp> getCurrentLampByModel(int model);  // of a turret, 1 to 8
}  // namespace cityBuildViewDef
