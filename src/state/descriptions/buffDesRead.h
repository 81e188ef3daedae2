#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Effects (gBuffEffect) in words and pictures.
namespace buffDesRead {
std::optional<std::string> getTitleBase(int64_t effect);  // none for one without a name
std::string getIcon(int64_t effect);
/// As the effect is read: "+2.5%" of 25 per mille, "-20%" of what it lowers, "+500" soldiers.
std::string getTitleValueWithValue(int64_t effect, int64_t value);
/// A name that stands before its value: with a colon, unless it has one.
std::string checkColon(std::string_view name);

/// What helps a lord in his first days.
struct NewPlayerBuff {
    int64_t buffID = 0;
};
const std::vector<NewPlayerBuff>& getNewPlayerBuff();
}  // namespace buffDesRead
