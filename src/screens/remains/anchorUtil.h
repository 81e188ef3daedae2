#pragma once
#include <cstdint>

/// The spectator's way to a battle of the remains war.
namespace anchorUtil {
/// Makes that map the watched one, and shows it.
void selectWatchMap(int64_t mapId);
/// A watched map is shown; otherwise the player hears that there is none.
bool checkSelectWatchMap();
/// Why he can't watch: he is no spectator, he fights himself.
enum class errType { NONE, ANCHOR_STATUS, ACTIVITY };
errType checkCanSwitchToAnchor();
}  // namespace anchorUtil
