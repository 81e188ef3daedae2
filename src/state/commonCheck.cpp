#include "state/commonCheck.h"

#include "engine/store/table.h"

namespace {
struct Switch {
    std::string on;  // yes, no, or empty for unset
    COLUMNS(on)
};
}  // namespace

std::optional<bool> commonCheck::setting(std::string_view feature) {
    static const engine::Table<Switch> switches("switches");
    const Switch* found = switches.find(feature);
    if (!found || found->on.empty()) return {};
    return found->on == "yes";
}
