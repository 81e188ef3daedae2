#pragma once
#include "base/records/seasonalWar.h"
#include "ui/widgets/lists/commonRankingSingle.h"

/// A kingdom or a player of a season's ranking, as the shared rows and the podium show him.
RankingRow rankingRowOf(const SeasonRank& rank, int selfRank = 0);
std::vector<RankingRow> rankingRowsOf(const std::vector<SeasonRank>& ranks, int selfRank = 0);
