/*
 * Fills one row of a ranking's rewards: a medal or a text for the places, and the rewards beside
 * it.
 */
#include "app/game/commonUIWidget/commonRankAwardSingle.h"

#include "app/common/text/i18n.h"
#include "app/constdef/gameConstantVarDef.h"
#include "app/game/commonUIWidget/lists/commonRewardRow.h"
#include "app/game/viewClass.h"

REGISTER_VIEW(commonRankAwardSingle)

commonRankAwardSingle::commonRankAwardSingle(engine::Body body) : baseView(furnished(std::move(body), "commonRankAwardSingle")) {}

void commonRankAwardSingle::initData(const RankAward& award) {
    // Only a single place can have a medal; a span such as 4 to 10 gets the text with both
    // numbers.
    const bool hasMedal = award.first == award.last && award.first <= RANK_TOP_SPECIAL;
    // Both are switched each time, so a row filled again shows nothing left over.
    medal_.setVisible(hasMedal);
    places_.setVisible(!hasMedal);
    if (hasMedal) medal_.setFrame("icon_ranking_" + std::to_string(award.first) + ".png");
    places_.setText(i18n(award.first == award.last ? "rank_place" : "rank_places", {{"first", award.first}, {"last", award.last}}));
    rewards_.initData(award.reward, engine::Align::Start);
}
