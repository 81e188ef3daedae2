#pragma once
#include <optional>
#include <string>

#include "engine/object/types.h"

namespace engine {
class Cells;
}

/// The looks that a castle can wear, by BUILD_CASTLE_MODEL: res/tables/castleSkins.csv. A look has variants for the Byzantine faction and
/// for the "wib" edition.
namespace cityBuildCastleSkinConfig {
struct SkinInfo {
    int model = 1;
    std::string csb, csb_bzt, csb_wib, night, night_bzt, night_wib;  // layouts
    std::optional<engine::Vec2> offset, offset_bzt, offset_wib;      // where it stands
    bool isLoop = false, isHideNpc = false;                          // it moves for ever; it hides the townsmen
    int ownTexture = 1;
    std::optional<engine::Vec2> lvBaseOffset;   // of the level
    std::optional<engine::Vec2> previewOffset;  // of its picture on the map, where it is tried on
    struct Spine {
        std::string skel, atlas, dayModel, nightModel;
        engine::Vec2 offset{0};
    };
    std::optional<Spine> spineInfo;  // a figure with it
    void read(const engine::Cells& cells);
};
const SkinInfo& getSkinInfo(int model);  // of the usual castle when there is none of that model
int getOwnTexture(int model);
struct LvPos {
    engine::Vec2 mark, badge, text;
};
LvPos getCastleLvPos(int model);

// The variant for the player's faction and edition.
std::string getSkinCsb(const SkinInfo& info);
std::string getSkinNightCsb(const SkinInfo& info);
engine::Vec2 getSkinOffset(const SkinInfo& info);
}  // namespace cityBuildCastleSkinConfig

namespace castleSkinConfigRead {
std::optional<engine::Vec2> getSkinPreViewOffset(int castleModel);
}
