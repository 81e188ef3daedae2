/*
 * Turns shares, places, names and home kingdoms into text for display, keeping no state between
 * calls.
 */
#include "app/game/buildView/pyramidBattleView/leagueFigures.h"

#include <fmt/format.h>

#include "app/common/nodes/mirroring.h"

// Takes a fraction, not a percentage: 0.256 reads "25.6%".
std::string leagueFigures::percent(double share) { return fmt::format("{:.1f}%", share * 100); }
std::string leagueFigures::place(int rank, std::string_view noneKey) { return rank > 0 ? std::to_string(rank) : i18n(noneKey); }
std::string leagueFigures::withKingdom(const std::string& name, int64_t kid) {
    const std::string mark = VeskDFIsRA() ? "" : "\u200e";  // else the number would stand before an Arabic name
    return name + mark + "#" + std::to_string(kid);
}
std::string leagueFigures::homeOf(const LeagueAlliance& alliance) {
    // If kname is already the numbered label, it is returned as it is; putting it through the
    // pattern again would wrap the label twice.
    const std::string numbered = i18n("common_text_342", {{"kid", alliance.kid}});
    return alliance.kname == numbered ? numbered : i18n("common_text_342", {{"kid", alliance.kname}});
}
