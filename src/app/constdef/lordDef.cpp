/*
 * Looks up fixed tables: the title and icon of a ranking, and the weight of an official by type
 * and rank. Both accept unknown numbers, answering with nothing or with 0.
 */
#include "app/constdef/lordDef.h"

#include <map>

// clang-format off

std::optional<RankTitle> RANK_TITLE_CONFIG(int ranking) {
    // Built at the first call and kept. The numbers have gaps, such as 12 and 14 to 16, for which
    // the caller gets nothing.
    static const std::map<int, RankTitle> titles{
        {1, {"common_text_818", "icon_ranking_alliance_power.png"}},
        {2, {"common_text_819", "icon_ranking_alliance_fight.png"}},
        {3, {"common_text_820", "icon_ranking_lord_power.png"}},
        {4, {"common_text_821", "icon_ranking_lord_fight.png"}},
        {5, {"common_text_822", "icon_ranking_lord_castle.png"}},
        {6, {"common_text_823", "icon_ranking_lord_level.png"}},
        {7, {"common_text_1703", "icon_ranking_lord_trial.png"}},
        {8, {"common_text_1704", "icon_ranking_lord_thumbs.png"}},
        {9, {"common_text_2014", "icon_ranking_lord_achievement.png"}},
        {10, {"common_text_2306", "icon_ranking_lord_rose.png"}},
        {11, {"common_text_2463", "icon_ranking_lord_militaryrank.png"}},
        {13, {"common_text_3021", "icon_ranking_alliance_manorintegral.png"}},
        {17, {"Glory_text_34", "icon_build_star_ranking.png"}},
        {102, {"Endless_trial_text_03", "icon_ranking_alliance_manorintegral.png"}},
    };
    const auto found = titles.find(ranking);
    if (found == titles.end()) return {};
    return found->second;
}

int gShowOfficialTypeWeight(int type, int rank) {
    using namespace gShowOfficialType;
    // Rank outweighs type: the BIG column starts at 10000, BAD ends at 5000 and SMALL at 500. So
    // KING as BIG comes to more than LEGEND as BAD. Keep these bands apart when adding a row.
    static constexpr struct { int type, BIG, BAD, SMALL; } weights[] = {
        {LEGEND, 50000, 5000, 500},   {KINGSTAR, 45000, 4500, 450}, {HEGEMON, 40000, 4000, 400}, {ATLANTIS, 30000, 3000, 300},
        {NEBULA, 20010, 2010, 210},   {NEBULA2, 20000, 2000, 200},  {KING, 10000, 1000, 100},
    };
    for (auto& row : weights) {
        if (row.type != type) continue;
        // Whatever is neither BIG nor BAD counts as SMALL.
        return rank == gShowOfficialRank::BIG ? row.BIG : rank == gShowOfficialRank::BAD ? row.BAD : row.SMALL;
    }
    // Less than any weight in the table.
    return 0;
}
// clang-format on
