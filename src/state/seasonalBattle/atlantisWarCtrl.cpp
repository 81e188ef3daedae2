#include "state/seasonalBattle/atlantisWarCtrl.h"

#include <algorithm>
#include <ranges>

#include "base/constants/errDef.h"
#include "base/lists.h"
#include "base/records/serverTime.h"
#include "state/kingdom/lords.h"
#include "state/realm/answers.h"
#include "state/realm/existing.h"
#include "state/realm/postOnce.h"
#include "state/seasonalBattle/battleMap.h"
#include "state/seasonalBattle/battleScores.h"
#include "state/seasonalWar/season.h"
#include "state/seasonalWar/warTeam.h"

using namespace gErrDef;

namespace {
int64_t ownKingdomOf(const Realm& realm) { return kingdomOf(realm, realm.uid()); }

std::map<int64_t, CommandPost> commandPosts(const Realm& realm) {
    const SeasonalBattle& battle = seasonalBattle(realm);
    std::map<int64_t, CommandPost> posts;
    for (const auto& [fort, post] : battle.posts) {
        CommandPost& shown = posts[fort];
        for (int camp = 1; camp <= std::ssize(battle.camps); ++camp) {
            const auto [points, time] = valueIn(post.scores, camp);
            shown.campScore.push_back({camp, kingdomRecordOf(realm, battle.camps[size_t(camp - 1)].kid), points, time});
        }
        if (post.owner) shown.cmdPostOwner = kingdomRecordOf(realm, existing(battle.camps, post.owner - 1).kid);
    }
    return posts;
}

ErrCode answerPoints(Realm& realm, const PointRankQuery& query) {
    const bool isSound = query.index >= 1 && 0 <= query.titleType && query.titleType <= gAtlantisTitleType::judger;
    MESSAGE_ATLANTISWAR_REFRESH_POINT_RANK answer{.key = PointAnswer::reqRankDataRsp, .query = query};
    if (isSound) answer.rspdata = playerPoints(realm, realm.uid(), query);
    else answer.err = Err_ILLEGAL_PARAMS;
    const ErrCode err = answer.err;
    realm.post(std::move(answer));
    return err;
}
}  // namespace

// --- The battle

atlantisWarCtrl::Stage atlantisWarCtrl::getWarStage() const {
    const SeasonalBattle& battle = seasonalBattle(realm());
    return {battle.stage, battle.isRunning() ? std::max<int64_t>(0, battle.stageEnds - serverTime()) : 0};
}
int64_t atlantisWarCtrl::getWarStageRemainTime(int stage) const {
    const SeasonalBattle& battle = seasonalBattle(realm());
    return battle.isRunning() ? beginningOfStage(stage + 1) - battleSeconds(battle, serverTime()) : 0;
}
std::optional<atlantisWarCtrl::WarData> atlantisWarCtrl::getWarData() const {
    const SeasonalBattle& battle = seasonalBattle(realm());
    if (!battle.isRunning()) return {};
    return WarData{endOfBattle(battle)};
}
bool atlantisWarCtrl::checkInWarStatus(int64_t siteClassID) const { return isPlaceOpen(seasonalBattle(realm()), siteClassID); }

std::vector<atlantisWarCtrl::Taking> atlantisWarCtrl::getTakings(int64_t siteClassID) const {
    std::vector<Taking> takings;
    for (const auto& taking : seasonalBattle(realm()).takings | std::views::reverse)
        if (taking.siteClassID == siteClassID) takings.push_back({cardOf(realm(), taking.lord), taking.time});
    return takings;
}

std::optional<int> atlantisWarCtrl::getSelfCamp() const {
    const int camp = battleCampOf(realm(), realm().uid());
    return camp ? std::optional(camp) : std::nullopt;
}
int64_t atlantisWarCtrl::getCampKid(int camp) const {
    const auto& camps = seasonalBattle(realm()).camps;
    return 1 <= camp && camp <= std::ssize(camps) ? camps[size_t(camp - 1)].kid : 0;
}
std::vector<WarCamp> atlantisWarCtrl::getCampMap() const {
    using enum WarSource;
    const SeasonalBattle& battle = seasonalBattle(realm());
    std::vector<WarCamp> camps;
    for (int camp = 1; battle.begins && camp <= std::ssize(battle.camps); ++camp) {
        const SeasonalBattle::Camp& record = battle.camps[size_t(camp - 1)];
        const BattleScore score = campScoreOf(realm(), camp);
        const auto when = [&](WarSource source) { return record.scored.contains(source) ? record.scored.at(source) : 0; };
        camps.push_back({camp, record.kid, score.killDragon, score.killCrab, score.killPlayer, score.occupy, when(Dragon), when(Crab),
                         when(Soldiers), when(Places)});
    }
    return camps;
}

// --- Points

std::vector<PointRank> atlantisWarCtrl::getKindomPointRank() const { return kingdomPoints(realm()); }

void atlantisWarCtrl::reqWarPeopleNum() {
    request("reqWarPeopleNum", {}, [](Realm& realm) {
        realm.post(MESSAGE_ATLANTISWAR_REFRESH_POINT_RANK{});
        return Err_None;
    });
}
void atlantisWarCtrl::reqWarData(int64_t kid) {
    request("reqWarData", {kid}, [](Realm& realm) {
        realm.post(MESSAGE_ATLANTISWAR_REFRESH_WARDATA{});
        return Err_None;
    });
}
void atlantisWarCtrl::reqPlayerRankData(int64_t index, std::optional<int64_t> kid) {
    request("reqPlayerRankData", {index}, [=](Realm& realm) { return answerPoints(realm, {.index = index, .kid = kid}); });
}
void atlantisWarCtrl::reqTitleRankData(int titleType, int64_t index, std::optional<int64_t> kid) {
    request("reqTitleRankData", {titleType, index}, [=](Realm& realm) { return answerPoints(realm, {titleType, index, kid}); });
}

BossFightResult atlantisWarCtrl::getBossResult(int bossType) const { return bossResultOf(realm(), bossType); }
std::optional<BattleResult> atlantisWarCtrl::getBattleResult() const { return player<SeasonalEnd>().unseen; }
void atlantisWarCtrl::battleResultShown() {
    Realm::running().perform("battleResultShown", [](Realm& realm) {
        realm.player<SeasonalEnd>().unseen.reset();
        return Err_None;
    });
}

// --- Command posts

void atlantisWarCtrl::reqFortCmdPostData() {
    request("reqFortCmdPostData", {}, [](Realm& realm) {
        realm.post(MESSAGE_ATLANTISWAR_FORTCMDPOSTDATA{commandPosts(realm)});
        return Err_None;
    });
}
int64_t atlantisWarCtrl::getMarshalTime() const {
    const SeasonalBattle& battle = seasonalBattle(realm());
    return battle.isRunning() ? std::max<int64_t>(0, battle.marshalEnds - serverTime()) : 0;
}

// --- The camp

int atlantisWarCtrl::getSelfMemberClass() const { return memberClassOf(realm(), realm().uid()); }

void atlantisWarCtrl::reqCampPlayerList() {
    request("reqCampPlayerList", {}, [](Realm& realm) {
        realm.post(MESSAGE_ATLANTISWAR_CAMPPLAYERLIST{kingdomRecordOf(realm, ownKingdomOf(realm))});
        return Err_None;
    });
}
std::vector<CampPlayer> atlantisWarCtrl::getCampPlayerList() const {
    std::vector<CampPlayer> players;
    for (const Uid lord : warriorsOf(realm(), ownKingdomOf(realm()))) players.push_back(campPlayerOf(realm(), lord));
    return players;
}
std::optional<CampPlayer> atlantisWarCtrl::getCampPlayerByUid(Uid uid) const {
    const bool isInCamp = kingdomOf(realm(), uid) == ownKingdomOf(realm()) && isWarrior(realm(), uid);
    return isInCamp ? std::optional(campPlayerOf(realm(), uid)) : std::nullopt;
}

void atlantisWarCtrl::reqSetMemberClass(Uid uid, int toLv, int memberClass) {
    request("reqSetMemberClass", {uid, toLv, memberClass}, [=](Realm& realm) {
        const ErrCode err = setMemberClass(realm, realm.uid(), uid, toLv, memberClass);
        if (err) realm.post(MESSAGE_ATLANTISWAR_MEMBERCLASS{uid, err});
        return err == Err_ATLANTIS_WAR_MEMBER_CLASS_HAS_CHANGED ? toldByItsScreen(err) : err;
    });
}
int atlantisWarCtrl::getOccupyQueueArmyMinLv() const { return read<WarTeam>(ownKingdomOf(realm())).lowestTroops; }
void atlantisWarCtrl::reqSetArmyMinLv(int fromLv, int toLv) {
    request("reqSetArmyMinLv", {fromLv, toLv}, [=](Realm& realm) { return setLowestTroops(realm, realm.uid(), fromLv, toLv); });
}
void atlantisWarCtrl::reqNotifyFocusPos(int x, int y, int64_t mapId) {
    request("reqNotifyFocusPos", {x, y, mapId}, [=](Realm& realm) { return callCamp(realm, realm.uid(), {x, y}, mapId); });
}
int64_t atlantisWarCtrl::getFocusCallTime() const { return battleDeedsOf(realm(), realm().uid()).called; }

// --- Boosts

std::vector<AtlantisBoost> atlantisWarCtrl::getPlayerBuffList() const { return ownBoostsOf(realm(), realm().uid()); }
std::vector<AtlantisBoost> atlantisWarCtrl::getAtlentisWarData() const { return campBoostsOf(realm(), realm().uid()); }
void atlantisWarCtrl::reqUsePostSkill() {
    request("reqUsePostSkill", {}, [](Realm& realm) { return useJudge(realm, realm.uid()); });
}
void atlantisWarCtrl::reqUseBossSkill(int64_t effect, Uid target) {
    request("reqUseBossSkill", {effect, target}, [=](Realm& realm) { return useBossSkill(realm, realm.uid(), effect, target); });
}

std::vector<int64_t> mapBuffCtrl::getMapBuff(int64_t) const {
    std::vector<int64_t> effects;
    for (const auto& [effect, value] : mapBoostsFor(realm(), realm().uid())) effects.push_back(effect);
    return effects;
}
std::optional<mapBuffCtrl::MaxBuff> mapBuffCtrl::getMaxBuff(int64_t, int64_t buffId) const {
    const auto boosts = mapBoostsFor(realm(), realm().uid());
    const auto found = boosts.find(buffId);
    return found == boosts.end() ? std::nullopt : std::optional(MaxBuff{found->second});
}
