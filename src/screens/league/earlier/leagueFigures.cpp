#include "screens/league/earlier/leagueFigures.h"

#include <fmt/format.h>

#include "base/text/format.h"
#include "base/text/i18n.h"

std::string leagueFigures::percent(double share) { return fmt::format("{:.1f}%", share * 100); }
std::string leagueFigures::place(int rank, std::string_view noneKey) { return rank > 0 ? formatnumberthousands(rank) : i18n(noneKey); }
std::string leagueFigures::homeOf(const LeagueAlliance& alliance) {
    const std::string numbered = i18n("common_text_342", {{"kid", std::to_string(alliance.kid)}});
    return alliance.kname == numbered ? numbered : i18n("common_text_342", {{"kid", alliance.kname}});
}
