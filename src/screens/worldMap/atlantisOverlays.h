#pragma once
#include <cstdint>
#include <optional>

#include "base/records/tile.h"

// What the map asks of the bars that lie over the seasonal war's battlefield. It makes them by their names when the battlefield is shown,
// and calls these whenever the battle changes: a bar derives from its interface beside basePanel, and listens to nothing itself.

/// worldMapAtlantisSkill. Its "Button_foldSkills" is always there: the map folds the bar with it.
struct AtlantisSkillBar {
    virtual ~AtlantisSkillBar() = default;
    virtual void initData() = 0;
    virtual void setStateShow(bool isShow) = 0;
    virtual void refreshOutWarSingle(int index) = 0;
    virtual void refreshInWarSingle(int64_t buffId) = 0;
    virtual void addInWarSingle(int64_t buffId) = 0;
    virtual void removeInWarSingle(int64_t buffId) = 0;
};

/// worldMapAtlantisWarInfo
struct AtlantisWarInfoPanel {
    virtual ~AtlantisWarInfoPanel() = default;
    virtual void initData() = 0;
    virtual void refreshWarStage() = 0;
    virtual void refreshCampMap() = 0;
    /// Only the clock stays while a tile's menu is open.
    virtual void makeRoom(bool forMenu) = 0;
};

/// The gBuffEffect of a boss's skill that waits for a city to be tapped; none while none waits.
inline std::optional<int64_t> gAtlantisUseSkillEffect;
/// Uses it on the lord of that tile of the shown map. False when none waits.
bool aimBossSkill(Tile tile);
