#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

/// Whether the player may go to the pyramid's battle now, and which screen of its league fits the season.
namespace pyramidClientModule {
/// Tells why he may not; else runs `fun`, or without one opens the hub.
void popSelectMenu(const std::function<void()>& fun = {});
void popPBLView();
void checkAndShow(std::string_view view);  // unless it is on the stack

/// The season's state in a line.
struct Description {
    std::string key, additionalKey;
    std::optional<int64_t> seconds;
};
inline Description getDesFromState() { return {"pyramid_text_44"}; }
inline Description getDesFromPostSeasonState() { return {"pyramid_text_117"}; }
}  // namespace pyramidClientModule
