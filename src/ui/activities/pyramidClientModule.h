#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

/// Whether the player may go to the pyramid's battle now, and which screen of its league fits the season.
namespace pyramidClientModule {
/// Tells why he may not; else runs `fun`, or without one opens the hub.
void popSelectMenu(const std::function<void()>& fun = {});
std::string_view leagueScreen();  // of the stage in which the season and his legion are
void popPBLView();
void checkAndShow(std::string_view view);  // unless it is on the stack

/// The season's state in a line.
struct Description {
    std::string key, additionalKey;
    std::optional<int64_t> seconds;
};
inline Description getDesFromState() { return {"pyramid_text_44"}; }
inline Description getDesFromPostSeasonState() { return {"pyramid_text_117"}; }

// For the earlier screens: in which of its states each shows the league, and the seconds left of it.

/// 0: not open yet; 1: closed; 2: others sign up; 3: the player's alliance can; 4: it has; 5: it hasn't, others fight; 6: it found no
/// opponent; 7: it has one, and the battle is ahead; 8: it fights; 9: it has fought; 10: the season is over.
struct ShowState {
    int state = 0;
    std::optional<int64_t> seconds;
};
ShowState getShowState();
/// 1: no playoffs; 2: they are announced; 3: rounds within the groups; 4: semi-finals; 5: the final, and a day for its gifts; 6: over.
struct PostSeasonShowState {
    int state = 1;
    std::optional<int64_t> seconds;
    std::optional<int> allianceState;  // gPinnacleSeasonAllianceState
};
PostSeasonShowState getPostSeasonShowState();
}  // namespace pyramidClientModule
