#include "app/game/buildView/pyramidBattleView/leagueFigures.h"

#include <fmt/format.h>

std::string leagueFigures::percent(double share) { return fmt::format("{:.1f}%", share * 100); }
std::string leagueFigures::place(int rank, std::string_view noneKey) { return rank > 0 ? std::to_string(rank) : i18n(noneKey); }
