#include "screens/seasonalWar/seasonRows.h"

#include "base/text/format.h"
#include "base/text/textRules.h"
#include "state/descriptions/textParser.h"

RankingRow rankingRowOf(const SeasonRank& rank, int selfRank) {
    const Kingdom& kingdom = rank.kingdom;
    RankingRow row{.rank = rank.rank,
                   .flag = int(kingdom.flag),
                   .score = formatnumberthousands(rank.score),
                   .selfRank = selfRank,
                   .hasPoints = rank.score > 0};
    row.player.uid = rank.uid;
    row.player.kid = kingdom.kid;
    row.player.iconID = rank.headid;
    row.player.avatar = rank.avatar;
    row.model = rank.uid ? RankingRow::Player : RankingRow::Kingdom;
    row.lineOneName = rank.uid ? textParser::formatPlayerName(rank.allianceAbbr, rank.nickName, kingdom.kid)
                               : serviceFunctions::getKingdomFormatName(kingdom.kingdomName, kingdom.kid);
    return row;
}

std::vector<RankingRow> rankingRowsOf(const std::vector<SeasonRank>& ranks, int selfRank) {
    std::vector<RankingRow> rows;
    for (const SeasonRank& rank : ranks) rows.push_back(rankingRowOf(rank, selfRank));
    return rows;
}
