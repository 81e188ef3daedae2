/*
 * Fills one row of a points ranking, for a kingdom or a player. initData settles rank and total,
 * then showBearer draws the flag or the head, and showSources the points. Visibility is set both
 * ways on each fill, so a row can be filled again with data of another kind. A row with a score of
 * its own shows that in place of the total and its sources.
 */
#include "screens/seasonalBattle/points/atlantisBattlePointRankSingle.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "screens/alliance/allianceFlag.h"
#include "state/descriptions/textParser.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/lists/rankMarks.h"

REGISTER_VIEW(atlantisBattlePointRankSingle)

int64_t totalPointsOf(const PointRank& row, std::optional<double> weight) {
    // The sum is weighted before it is cut to a whole number: 100 + 50 + 25 at 1.5 is 262.5 and
    // gives 262.
    return serviceFunctions::getIntPart(double(row.killPlayerScore + row.killBossScore + row.occupyScore) * weight.value_or(1));
}

atlantisBattlePointRankSingle::atlantisBattlePointRankSingle(engine::Body body)
    : baseView(furnished(std::move(body), "atlantisBattlePointRankSingle")) {}

void atlantisBattlePointRankSingle::initData(const PointRank& row, const Options& options) {
    constexpr int lastShown = 150;
    // Tag 0 is place 1. The stripe follows the place, even when the row brings its own rank.
    const int place = int(node().tag) + 1;
    stripe_.setVisible(place % 2 == 0);
    const int rank = row.rank.value_or(place);
    const int64_t total = row.totalScore.value_or(totalPointsOf(row, options.scoreWeight));
    const bool isRanked = 0 < rank && rank <= lastShown, hasPoints = row.score.value_or(total) > 0;
    // Rank 3 without points passes 0 and the dash; rank 151 passes 0 and the text, whatever its
    // points.
    showRankMark(badge_, rank_, isRanked && hasPoints ? rank : 0, isRanked ? "–" : i18n("common_text_827"));
    showBearer(row);
    total_.setVisible(!row.score);
    total_.setText(formatnumberthousands(total));
    showSources(row);
}

void atlantisBattlePointRankSingle::showBearer(const PointRank& row) {
    // A uid of 0 marks the row of a kingdom.
    const bool isPlayer = row.uid != 0;
    flag_.setVisible(!isPlayer);
    head_.node().setVisible(isPlayer);
    if (isPlayer) {
        head_.setHeadSprite(row.headid, row.avatar);
        head_.setPlayerID(row.uid);
        head_.setKid(row.kingdom.kid);
        name_.setText(textParser::formatPlayerName(row.abbr, row.nickName, row.kingdom.kid));
    } else {
        allianceDesRead::getFlagWithParticle(row.kingdom.flag, flag_);
        name_.setText(serviceFunctions::getKingdomFormatName(row.kingdom.kingdomName, row.kingdom.kid));
    }
}

/// A single score has no sources; a kingdom has members too.
void atlantisBattlePointRankSingle::showSources(const PointRank& row) {
    constexpr float middle = 60, aboveMembers = 84;
    score_.setVisible(row.score.has_value());
    score_.setText(formatnumberthousands(row.score.value_or(0)));
    sources_.setVisible(!row.score);
    people_.setVisible(!row.score && row.peopleNum > 0);
    // Must follow the line that shows or hides people_, whose visibility picks the height: 60 with
    // a single score, 84 with members, otherwise the height from the layout.
    name_.setPosition({name_.position().x, row.score ? middle : people_.visible() ? aboveMembers : nameAt_});
    child<engine::Text>("Text_People").setText(formatnumberthousands(row.peopleNum));
    child<engine::Text>("Text_KillUser").setText(formatnumberthousands(row.killPlayerScore));
    child<engine::Text>("Text_KillMonster").setText(formatnumberthousands(row.killBossScore));
    child<engine::Text>("Text_Occupied").setText(formatnumberthousands(row.occupyScore));
}
