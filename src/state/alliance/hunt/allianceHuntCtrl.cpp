#include "state/alliance/hunt/allianceHuntCtrl.h"

#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineHunt.h"
#include "base/records/allianceEvents.h"
#include "state/alliance/hunt/hunts.h"
#include "state/alliance/rules/answer.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"

/// The screens wait for the one or the other.
template <class Success, class Failure>
static ErrCode answerWith(Realm& realm, ErrCode err) {
    if (err) realm.post(Failure{});
    else realm.post(Success{});
    return err;
}

HuntData allianceHuntCtrl::getHuntData() const {
    const auto& today = player<Hunter>().today.at(realm().now());
    const auto& battle = player<HuntBattle>();
    return {today.challenges, today.points, battle.target, battle.prey};
}
int64_t allianceHuntCtrl::getAwardPoint() const { return player<HuntBattle>().award; }

void allianceHuntCtrl::reqChallenge(Uid uid, int64_t heroID, int times) {
    request("reqChallenge", {uid, heroID, times}, [=](Realm& realm) {
        const ErrCode err = beginHunt(realm, realm.uid(), uid, heroID, times);
        return answerWith<MESSAGE_ALLIANCE_HUNT_CHALLENGE_SUCCESS, MESSAGE_ALLIANCE_HUNT_CHALLENGE_FAILED>(realm, err);
    });
}
void allianceHuntCtrl::reqHit(const std::vector<HuntHit>& hitInfo) {
    request("reqHit", {}, [=](Realm& realm) { return hitPrey(realm, realm.uid(), hitInfo); });
}
void allianceHuntCtrl::reqExit() {
    request("reqExit", {}, [battle = player<HuntBattle>().began](Realm& realm) {
        const bool isLate = battle && realm.read<HuntBattle>(realm.uid()).began != battle;  // it must not end the next one
        return isLate ? ErrCode(gErrDef::Err_None) : endHunt(realm, realm.uid());
    });
}
std::vector<int64_t> allianceHuntCtrl::getGuideHistory() const { return player<Hunter>().today.at(realm().now()).guides; }
int allianceHuntCtrl::getCheckChanllengeTimes() const {
    return castleLevelOf(realm(), realm().uid()) < HUNTING_MIN_CASTLE ? 0 : huntsLeft(realm(), realm().uid());
}

void allianceHuntCtrl::reqQueryRank() {
    request("reqQueryRank", {}, [](Realm& realm) {
        const ErrCode err = allianceIdOf(realm, realm.uid()) ? gErrDef::Err_None : allianceErrors::notMember;
        return answerWith<MESSAGE_ALLIANCE_HUNT_RANK_DATA_SUCCESS, MESSAGE_ALLIANCE_HUNT_RANK_DATA_FAILED>(realm, err);
    });
}
HuntRanking allianceHuntCtrl::getRankData() const { return huntRankingFor(realm(), realm().uid()); }

int64_t allianceHuntCtrl::getHuntingPoint() const { return countOf(realm(), realm().uid(), gIDDef::ALLIANCE_HUNTING_POINT); }
ItemId allianceHuntCtrl::getHuntingPointItemID() const { return gIDDef::ALLIANCE_HUNTING_POINT; }
int64_t allianceHuntCtrl::getBought(int shopIndex) const {
    const auto& bought = player<Hunter>().bought.at(realm().now());
    return bought.contains(shopIndex) ? bought.at(shopIndex) : 0;
}
bool allianceHuntCtrl::hasAnyExchange() const { return mayBuyWithHuntPoints(realm(), realm().uid()); }
void allianceHuntCtrl::reqBuy(int shopIndex, int64_t count) {
    request("reqBuyHuntGood", {shopIndex, count}, [=](Realm& realm) {
        const ErrCode err = buyWithHuntPoints(realm, realm.uid(), shopIndex, count);
        return answerWith<MESSAGE_ALLIANCE_HUNT_BUY_SUCCESS, MESSAGE_ALLIANCE_HUNT_BUY_FAILED>(realm, err);
    });
}
