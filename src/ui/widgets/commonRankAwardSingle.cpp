/*
 * Fills one row of a ranking's rewards: a medal or the places in words, and the goods beside them.
 */
#include "ui/widgets/commonRankAwardSingle.h"

#include "base/text/i18n.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/commonRewardRow.h"
#include "ui/widgets/lists/rankMarks.h"

REGISTER_VIEW(commonRankAwardSingle)

commonRankAwardSingle::commonRankAwardSingle(engine::Body body) : baseView(furnished(std::move(body), "commonRankAwardSingle")) {}

void commonRankAwardSingle::initData(const RankAward& award) {
    const bool isOne = award.first == award.last;
    // A range such as 4 to 10 passes 0 as its place. The words are visible whenever showMedal
    // returns false.
    places_.setVisible(!showMedal(medal_, isOne ? award.first : 0));
    places_.setText(i18n(isOne ? "rank_place" : "rank_places", {{"first", award.first}, {"last", award.last}}));
    rewards_.initData(award.reward);
}
