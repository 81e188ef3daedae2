#include "state/league/pyramidWarCtrl.h"

#include <algorithm>

#include "base/constants/activityDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/lists.h"
#include "base/records/alliance.h"
#include "state/activities/activityShowCtrl.h"
#include "state/kingdom/lords.h"
#include "state/latestOnly.h"
#include "state/league/battlefield.h"
#include "state/league/earlier.h"
#include "state/league/honours.h"
#include "state/league/league.h"
#include "state/league/leagueTimes.h"
#include "state/league/pinnacle.h"
#include "state/league/playoffs.h"
#include "state/league/standings.h"
#include "state/realm/existing.h"
#include "state/worldMap/mapObject.h"

namespace {
int64_t ownAid(const Realm& realm) { return allianceIdOf(realm, realm.uid()); }

/// The screens wait for the answer, whatever it is.
template <class Answer>
ErrCode answered(Realm& realm, ErrCode err, Answer answer) {
    realm.post(std::move(answer));
    return err;
}

ErrCode answeredName(Realm& realm, ErrCode err) {
    if (err) return answered(realm, err, MESSAGE_ALLIANCE_CREATE_ERR_BACK{err});
    return answered(realm, err, MESSAGE_ALLIACNE_CREATE_SUCCESS{});
}

/// Legions that he can still sign up.
int legionsToSignUp(bool (*waits)(const Realm& realm, int64_t legion)) {
    const Realm& realm = Realm::seen();
    return int(std::ranges::count_if(legionsOf(realm, ownAid(realm)), [&](int64_t legion) {
        return waits(realm, legion) && legionRightsOf(realm, realm.uid(), legion) != gLegionRights::NONE;
    }));
}
int battleWaits() { return isMissedInBattle(Realm::seen(), Realm::seen().uid()); }
bool waitsForHim(const Realm& realm, int64_t legion) { return maySignUp(realm, legion) && choosesTime(realm, realm.uid(), legion); }
const RewardsWaiting signUpsForRound(gActivityCenterUIEnum::PYRAMID_BATTLE, [] { return legionsToSignUp(waitsForHim) + battleWaits(); });
const RewardsWaiting signUpsForPinnacle(gActivityCenterUIEnum::PYRAMID_BATTLE_PBL, [] { return legionsToSignUp(mayEnterPinnacle); });
}  // namespace

// --- Where the league stands

int pyramidWarCtrl::pyramidWarOpenState() const { return leagueState(realm(), LeagueTrack::Open); }
int pyramidWarCtrl::curSeasonType() const { return leagueState(realm(), LeagueTrack::Season); }
int pyramidWarCtrl::regularSeasonState() const { return leagueState(realm(), LeagueTrack::Regular); }
int pyramidWarCtrl::pinnacleSeasonState() const { return leagueState(realm(), LeagueTrack::Pinnacle); }
int pyramidWarCtrl::curMatchType() const { return leagueStanding(realm(), LeagueTrack::Pinnacle).number; }
int pyramidWarCtrl::peakSeasonNo() const { return pinnacleSeasonNo(realm()); }
int64_t pyramidWarCtrl::seasonStartTime() const { return read<PinnacleSeason>(peakSeasonNo()).begins; }
int pyramidWarCtrl::applyLegionNum() const { return int(pinnacleEntrants); }
int64_t pyramidWarCtrl::regularEndTime() const { return whenRoundsEnd(realm()); }

/// Two states pass before the pinnacle season's lists come out: so long after the first.
static int64_t listsComeLater() {
    using namespace gPinnacleSeasonState;
    const auto begins = [](int state) {
        const auto isIt = [=](const LeagueStep& step) { return step.track == LeagueTrack::Pinnacle && step.state == state; };
        return std::ranges::find_if(leagueCalendar(), isIt)->at;
    };
    return begins(WAIT_AREA_SELECT) - begins(GROUP_LIST_WAITING);
}

std::optional<int64_t> pyramidWarCtrl::getLeftTime(int state) const {
    if (arePlayoffsOn(realm()) && state == playoffsState()) return playoffsStateEnds(realm()) - realm().now();
    for (const LeagueTrack track : {LeagueTrack::Regular, LeagueTrack::Pinnacle})
        if (const LeagueStanding now = leagueStanding(realm(), track); now.state == state)
            return now.ends - realm().now() + (state == gPinnacleSeasonState::GROUP_LIST_WILL_SHOW ? listsComeLater() : 0);
    return {};
}
bool pyramidWarCtrl::isPinnacleNear() const {
    using gPinnacleSeasonState::WAIT_OPEN;
    return pinnacleSeasonState() == WAIT_OPEN && getLeftTime(WAIT_OPEN).value_or(0) <= span::week;
}
bool pyramidWarCtrl::isLastRound(int state) const { return regularEndTime() <= realm().now() + getLeftTime(state).value_or(0); }
int pyramidWarCtrl::getRegularSeasonApplyMaxAllianceNum() const { return mostLegionsAtATime(); }

// --- The alliance's legions

std::vector<Legion> pyramidWarCtrl::getLegionInfoList() const {
    std::vector<Legion> legions;
    for (const int64_t id : legionsOf(realm(), ownAid(realm()))) {
        legions.push_back(describeLegion(realm(), id));
        legions.back().regularSeasonRecord = battlesOf(realm(), id);
    }
    return legions;
}

std::optional<Legion> pyramidWarCtrl::getOwnLegion() const {
    const int64_t legion = legionOf(realm(), realm().uid());
    return legion ? std::optional(describeLegion(realm(), legion)) : std::nullopt;
}
std::optional<Legion> pyramidWarCtrl::getOwnPBLLegion() const {
    auto legion = getOwnLegion();
    return legion && legion->battleSeasonType == gSeasonType::PINNACLE_SEASON ? legion : std::nullopt;
}
bool pyramidWarCtrl::isFightingInPlayoffs() const {
    const auto legion = getOwnLegion();
    return legion && legion->battleSeasonType == gSeasonType::PINNACLE_SEASON && arePlayoffsOn(realm());
}
std::optional<Legion> pyramidWarCtrl::getOwnMark() const {
    auto legion = getOwnLegion();
    if (!legion || isFightingInPlayoffs()) return {};
    return legion->battleSeasonType == gSeasonType::PINNACLE_SEASON || legion->number ? legion : std::nullopt;
}

int pyramidWarCtrl::getGroupManagerRank(std::optional<int> legionIndex) const {
    return legionRightsOf(realm(), realm().uid(), legionIndex ? legionIdAt(ownAid(realm()), *legionIndex) : 0);
}
bool pyramidWarCtrl::isGroupCaptain(int legionIndex) const {
    return realm().uid() && read<LegionRecord>(legionIdAt(ownAid(realm()), legionIndex)).captain == realm().uid();
}
bool pyramidWarCtrl::mayJoinLegions(Uid member) const { return mayFightInLeague(realm(), member); }
bool pyramidWarCtrl::checkLeftLegionNum() const {
    const int64_t aid = ownAid(realm());
    return aid && isLegionPlaceOpen(realm(), aid, int(legionsOf(realm(), aid).size()) + 1);
}
bool pyramidWarCtrl::isCanApplyByAid(int64_t id) const {
    return findAlliance(realm(), id) ? maySignUpAlliance(realm(), id) : takesPartInRound(realm(), id);
}
int64_t pyramidWarCtrl::pblPoint() const { return read<LegionRecord>(legionOf(realm(), realm().uid())).pinnaclePoints; }

void pyramidWarCtrl::reqCreateLegion(const std::string& name) {
    request("reqCreateLegion", {}, [=](Realm& realm) { return answeredName(realm, foundLegion(realm, realm.uid(), name)); });
}
void pyramidWarCtrl::newSetLegionNameReq(std::optional<int64_t> legionId, const std::string& name, bool send) {
    if (send && legionId) {
        request("newSetLegionNameReq", {*legionId},
                [=](Realm& realm) { return answeredName(realm, renameLegion(realm, realm.uid(), *legionId, name)); });
        return;
    }
    // Only a question: its answer is no refusal.
    request("checkLegionName", {}, [=](Realm& realm) {
        if (const ErrCode err = checkLegionName(realm, name, legionId.value_or(0))) realm.post(MESSAGE_ALLIANCE_CREATE_ERR_BACK{err});
        return gErrDef::Err_None;
    });
}
void pyramidWarCtrl::newAppointReq(int64_t legionId, Uid uid) {
    request("newAppointReq", {legionId, uid}, [=](Realm& realm) { return joinLegion(realm, realm.uid(), legionId, uid); });
}
void pyramidWarCtrl::newCancelAppointReq(int64_t legionId, Uid uid) {
    request("newCancelAppointReq", {legionId, uid}, [=](Realm& realm) { return leaveLegion(realm, realm.uid(), legionId, uid); });
}
void pyramidWarCtrl::newSetLegionCaptainReq(int64_t legionId, Uid uid) {
    request("newSetLegionCaptainReq", {legionId, uid}, [=](Realm& realm) { return setLegionCaptain(realm, realm.uid(), legionId, uid); });
}
void pyramidWarCtrl::newCancleLegionCaptainReq(int64_t legionId) {
    request("newCancleLegionCaptainReq", {legionId}, [=](Realm& realm) { return setLegionCaptain(realm, realm.uid(), legionId, 0); });
}
void pyramidWarCtrl::sendGetImprint() {
    request("sendGetImprint", {},
            [](Realm& realm) { return answered(realm, gErrDef::Err_None, MESSAGE_SERVER_PYRAMIDBATTLE_IMPRINT_BACK{}); });
}

// --- The regular season

void pyramidWarCtrl::regularSeasonGetApplyInfoReq() {
    request("regularSeasonGetApplyInfoReq", {}, [](Realm& realm) {
        SignUpCounts counts{signUpCounts(realm)};
        for (const LeagueTime& time : leagueTimes()) counts.retdata.try_emplace(time.number, 0);
        return answered(realm, gErrDef::Err_None, MESSAGE_SERVER_PYRAMIDBATTLE_APPLYTIMEBACK{counts});
    });
}
void pyramidWarCtrl::newRegularSeasonApplyReq(int64_t legionId, int number) {
    request("newRegularSeasonApplyReq", {legionId, number}, [=](Realm& realm) {
        return answered(realm, signUpLegion(realm, realm.uid(), legionId, number), MESSAGE_SERVER_PYRAMIDBATTLE_APPLY_BACK{});
    });
}

/// With its place among them.
static LeagueAlliance rankedAllianceOf(const Realm& realm, int64_t aid, const std::vector<int64_t>& order) {
    LeagueAlliance card = leagueAllianceOf(realm, aid);
    if (const auto found = std::ranges::find(order, aid); found != order.end()) card.rank = int(found - order.begin()) + 1;
    return card;
}
void pyramidWarCtrl::regularSeasonGetMatchAllianceInfoReq() {
    request("regularSeasonGetMatchAllianceInfoReq", {}, [](Realm& realm) {
        MESSAGE_SERVER_PYRAMIDBATTLE_OPPOINFOBACK answer;
        for (const int64_t id : legionsOf(realm, ownAid(realm)))
            if (const int64_t foe = realm.read<LegionRecord>(id).foe) {
                answer.info[id] = opponentOf(realm, id);
                if (placeOfLegion(id) == 1) answer.alliance = rankedAllianceOf(realm, allianceOfLegion(foe), leagueAlliances(realm));
            }
        return answered(realm, gErrDef::Err_None, std::move(answer));
    });
}
void pyramidWarCtrl::regularSeasonGetMatchTotalInfoReq() {
    request("regularSeasonGetMatchTotalInfoReq", {}, [](Realm& realm) {
        MESSAGE_SERVER_PYRAMIDBATTLE_OTHEROPPOINFOBACK answer;
        const std::vector<int64_t> order = leagueAlliances(realm);
        for (const int64_t id : allLegions(realm)) {
            const int64_t foe = realm.read<LegionRecord>(id).foe;
            if (id < foe && placeOfLegion(id) == 1)
                answer.info.push_back(
                    {rankedAllianceOf(realm, allianceOfLegion(id), order), rankedAllianceOf(realm, allianceOfLegion(foe), order)});
        }
        return answered(realm, gErrDef::Err_None, std::move(answer));
    });
}

void pyramidWarCtrl::newQueryLegionlistRankDataReq(const std::vector<int64_t>& legionIds) {
    request("newQueryLegionlistRankDataReq", legionIds, [=](Realm& realm) {
        MESSAGE_SERVER_PYRAMIDBATTLE_TOTTAL_RANK_BACK answer;
        for (const int64_t id : legionIds) answer.places[id] = legionWorldPlaceOf(realm, realm.uid(), id);
        return answered(realm, gErrDef::Err_None, std::move(answer));
    });
}
void pyramidWarCtrl::newQueryLegionTotalRankReq(int first, int count) {
    request("newQueryLegionTotalRankReq", {first, count}, [=](Realm& realm) {
        return answered(realm, gErrDef::Err_None,
                        MESSAGE_SERVER_PYRAMIDBATTLE_TOTTAL_RANK_BACK{legionWorldRanking(realm, realm.uid(), first, count), {}});
    });
}

// --- The pinnacle season

void pyramidWarCtrl::newApplyPinnacleSeasonReq(int64_t legionId) {
    request("newApplyPinnacleSeasonReq", {legionId}, [=](Realm& realm) {
        return answered(realm, enterPinnacle(realm, realm.uid(), legionId), MESSAGE_SERVER_PYRAMIDBATTLE_PBL_APPLY_BACK{});
    });
}
/// A screen waits for the legions' next change; one that can't draw any more gets it too.
void pyramidWarCtrl::newDrawGroupPinnacleReq(int64_t legionId) {
    request("newDrawGroupPinnacleReq", {legionId}, [=](Realm& realm) {
        const ErrCode err = drawArea(realm, realm.uid(), legionId);
        return err ? answered(realm, err, MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE{}) : err;
    });
}
void pyramidWarCtrl::newDrawFinallistsCompetitionReq(int64_t legionId) {
    request("newDrawFinallistsCompetitionReq", {legionId}, [=](Realm& realm) {
        const ErrCode err = drawBracketPlace(realm, realm.uid(), legionId);
        return err ? answered(realm, err, MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE{}) : err;
    });
}

static DrawnLegion drawnLegion(const Realm& realm, int64_t id) {
    const Legion legion = describeLegion(realm, id);
    return {id, legion.legionName, legion.abbr, legion.kid, legion.flag, legion.battleFighting};
}

void pyramidWarCtrl::newAreaGroupDataReq(int area) {
    request("newAreaGroupDataReq", {area}, [=](Realm& realm) {
        AreaDraw draw{area, {{gPinnacleGroupDef::GROUP_A, {}}, {gPinnacleGroupDef::GROUP_B, {}}, {gPinnacleGroupDef::GROUP_C, {}}}};
        for (const int64_t id : realm.read<PinnacleSeason>(pinnacleSeasonNo(realm)).entrants)
            if (const LegionRecord& legion = realm.read<LegionRecord>(id); legion.area == area)
                draw.data[legion.breakoutGroup].push_back(drawnLegion(realm, id));
        return answered(realm, gErrDef::Err_None, MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_DRAW_BACK{std::move(draw)});
    });
}

BracketResult pyramidWarCtrl::battleResult() const { return read<PinnacleSeason>(peakSeasonNo()).results; }
std::set<int64_t> pyramidWarCtrl::top16Group() const {
    const auto& finalists = read<PinnacleSeason>(peakSeasonNo()).finalists;
    return {finalists.begin(), finalists.end()};
}
std::map<int64_t, DrawnLegion> pyramidWarCtrl::top16GroupInfo() const {
    std::map<int64_t, DrawnLegion> legions;
    for (const int64_t id : read<PinnacleSeason>(peakSeasonNo()).finalists) legions[id] = drawnLegion(realm(), id);
    return legions;
}

void pyramidWarCtrl::getWatchList() {
    request("getWatchList", {}, [](Realm& realm) {
        MESSAGE_SERVER_PYRAMIDPOSTSEASON_WATCHLIST answer;
        for (const int64_t id : realm.read<PinnacleSeason>(pinnacleSeasonNo(realm)).finalists) {
            using gPinnacleSeasonAllianceState::RUNNING;
            const LegionRecord& legion = realm.read<LegionRecord>(id);
            const auto fight = legion.queue.find(RUNNING);  // the running one, or the last
            if (fight == legion.queue.end()) continue;
            const bool isOpen = legion.pinnacleState == RUNNING;
            if (isOpen) openBattlefield(realm, id);
            answer.redata.push_back({{id, legion.mapId, fight->second.starttime, fight->second.ends(),
                                      isOpen ? gPostSeasonWatchState::OPEN : gPostSeasonWatchState::CLOSE}});
        }
        for (const WatchedAlliance& battle : playoffBattles(realm)) answer.redata.push_back({battle});
        return answered(realm, gErrDef::Err_None, std::move(answer));
    });
}

// --- The hall of honour

void pyramidWarCtrl::newGloryRankReq(int type, int season) {
    request("newGloryRankReq", {type, season}, [=](Realm& realm) {
        const bool isOfStars = type == gGloryRankTypeDef::ALSTAR_PLAYER;
        realm.afterSaving([=, stars = isOfStars ? starsOf(realm, season) : std::vector<GloryPlayer>{},
                           legions = isOfStars ? std::vector<GloryLegion>{} : gloryOf(realm, type, season)]() mutable {
            auto& ctrl = VeskDGetCtrl<pyramidWarCtrl>();
            if (isOfStars) ctrl.stars_[season] = std::move(stars);
            else ctrl.glory_[{type, season}] = std::move(legions);
        });
        return answered(realm, gErrDef::Err_None, MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_RANK_BACK{});
    });
}

template <class Cache, class Key>
static const typename Cache::mapped_type* cached(const Cache& cache, const Key& key) {
    const auto found = cache.find(key);
    return found == cache.end() ? nullptr : &found->second;
}
const std::vector<GloryLegion>* pyramidWarCtrl::getPBLHistoryRank(int type, int season) const {
    return cached(glory_, std::pair(type, season));
}
const std::vector<GloryPlayer>* pyramidWarCtrl::getPBLHistoryStars(int season) const { return cached(stars_, season); }
const std::vector<PlayerCard>* pyramidWarCtrl::getPBLHistoryGroupMemberSum(int season, int64_t legionId) const {
    return cached(gloryMembers_, std::pair(season, legionId));
}

void pyramidWarCtrl::queryGrloryLegionMemberSumReq(int64_t, int64_t legionId, int season) {
    request("queryGrloryLegionMemberSumReq", {legionId, season}, [=](Realm& realm) {
        realm.afterSaving([=, members = gloryMembersOf(realm, legionId, season)]() mutable {
            VeskDGetCtrl<pyramidWarCtrl>().gloryMembers_[{season, legionId}] = std::move(members);
        });
        return answered(realm, gErrDef::Err_None, MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_RANK_MEMBER_BACK{});
    });
}

template <class Texts>
static std::optional<std::string> written(const Texts& texts, int64_t by) {
    const auto found = texts.find(by);
    return found == texts.end() ? std::nullopt : std::optional(found->second);
}
std::optional<std::string> pyramidWarCtrl::checkContent(const GloryLegion& legion, int season) const {
    return written(read<SeasonHonours>(season).legions, legion.legionId);
}
std::optional<std::string> pyramidWarCtrl::checkContent(const GloryPlayer& player, int season) const {
    return written(read<SeasonHonours>(season).stars, player.uid);
}
bool pyramidWarCtrl::checkPadise(const GloryPlayer& star) const {
    return star.uid == realm().uid() || player<PraiseGiven>().today.at(realm().now()).contains({star.seasonNum, star.uid});
}
void pyramidWarCtrl::pinnaclePraiseInitReq() {}

ErrCode pyramidWarCtrl::answerStars(Realm& realm, ErrCode err, int season) {
    realm.afterSaving([=, stars = starsOf(realm, season)]() mutable { VeskDGetCtrl<pyramidWarCtrl>().stars_[season] = std::move(stars); });
    return answered(realm, err, MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_RANK_BACK{});
}

void pyramidWarCtrl::pinnaclePraisePraisedReq(Uid uid, int season) {
    request("pinnaclePraisePraisedReq", {uid, season},
            [=](Realm& realm) { return answerStars(realm, praiseStar(realm, realm.uid(), uid, season), season); });
}

void pyramidWarCtrl::setLegionContentReq(int season, const std::string& text, int64_t legionId) {
    request("setLegionContentReq", {season, legionId}, [=](Realm& realm) {
        const ErrCode err = declareForLegion(realm, realm.uid(), legionId, season, text);
        if (!err)
            realm.afterSaving([=] {
                for (auto& [ranking, legions] : VeskDGetCtrl<pyramidWarCtrl>().glory_)
                    for (GloryLegion& legion : legions)
                        if (ranking.second == season && legion.legionId == legionId) legion.editNum = 1;
            });
        return answered(realm, err, MESSAGE_SERVER_PYRAMIDBATTLE_PBL_HONOR_EDIT_BACK{err});
    });
}
void pyramidWarCtrl::setPlayerContentReq(int season, const std::string& text, int64_t) {
    request("setPlayerContentReq", {season}, [=](Realm& realm) {
        const ErrCode err = declareAsStar(realm, realm.uid(), season, text);
        realm.post(MESSAGE_SERVER_PYRAMIDBATTLE_PBL_HONOR_EDIT_BACK{err});
        return answerStars(realm, err, season);
    });
}

// --- The battle

ErrCode pyramidWarCtrl::whyNotEnter() const { return whyNotEnterLeagueBattle(realm(), realm().uid()); }
void pyramidWarCtrl::pyramidwarEnterReq() {
    request("pyramidwarEnterReq", {}, [](Realm& realm) {
        const ErrCode err = enterLeagueBattle(realm, realm.uid());
        return err ? answered(realm, err, MESSAGE_SERVER_PYRAMIDBATTLE_ENTERBATTLEFAIL{}) : err;
    });
}
std::optional<int64_t> pyramidWarCtrl::getReturnTime() const {
    if (whyNotEnter() == mapErrors::noWayBack) return {};
    return returnToLeagueBattle(realm(), realm().uid());
}
std::optional<LeagueResult> pyramidWarCtrl::getWarResult() const { return player<LeagueEnd>().result; }
void pyramidWarCtrl::resetPyramidWarEnd() {
    Realm::running().perform("resetPyramidWarEnd", [](Realm& realm) {
        realm.drop<LeagueEnd>(realm.uid());
        return gErrDef::Err_None;
    });
}

// --- The earlier screens' season

int pyramidWarCtrl::regularSeasonAllianceState() const {
    const int64_t legion = legionIdAt(ownAid(realm()), 1);
    return realm().has<LegionRecord>(legion) ? read<LegionRecord>(legion).regularState : gRegularSeasonAllianceState::NOT_APPLY;
}
std::optional<int64_t> pyramidWarCtrl::getAllianceLeftTime() const {
    const auto& queue = read<LegionRecord>(legionIdAt(ownAid(realm()), 1)).queue;
    const auto found = queue.find(regularSeasonAllianceState());
    return found == queue.end() ? std::nullopt : std::optional(found->second.ends() - realm().now());
}
int pyramidWarCtrl::applyRegularSeasonCount() const { return read<LegionRecord>(legionIdAt(ownAid(realm()), 1)).seasons; }
bool pyramidWarCtrl::isAllianceOldEnough() const {
    const AllianceRecord* own = findAlliance(realm(), ownAid(realm()));
    return own && realm().now() - own->founded >= ALLIANCE_CREATETIME_MIN;
}

void pyramidWarCtrl::regularSeasonGetRankReq(int kind, const LeagueRankQuery& query, const std::string& tag) {
    using namespace gRegularSeasonRankReqType;
    static int pages = 0, searches = 0;
    request("regularSeasonGetRankReq", {kind, query.startrank, query.endrank},
            latestOnly(kind == RANGE && tag.empty() ? pages : searches, [=](Realm& realm) {
                const std::vector<int64_t> order = leagueAlliances(realm);
                const int64_t own = ownAid(realm);
                LeagueRanking ranking{.totalRank = int(order.size())};
                for (int rank = 1; rank <= ranking.totalRank; ++rank) {
                    const int64_t aid = order[size_t(rank) - 1];
                    const AllianceRecord* alliance = findAlliance(realm, aid);
                    const bool isWanted = kind == RANGE    ? query.startrank <= rank && rank <= query.endrank
                                          : kind == SEARCH ? alliance && isNamedLike(*alliance, query.keyname)
                                                           : alliance && alliance->kid == kingdomOf(realm, realm.uid());
                    if (!isWanted && aid != own) continue;
                    LeagueAlliance card = leagueAllianceOf(realm, aid);
                    card.rank = rank;
                    if (aid == own) ranking.myRank = rank, ranking.myInfo = card;
                    if (isWanted) ranking.rankData.push_back(std::move(card));
                }
                if (kind == RANGE) realm.post(MESSAGE_SERVER_PYRAMIDBATTLE_RANKINFOBACK{ranking, tag});
                else if (kind == SEARCH) realm.post(MESSAGE_SERVER_PYRAMIDBATTLE_SEARCHINFOBACK{ranking});
                else if (kind == SELF_KINGDOM) realm.post(MESSAGE_SERVER_PYRAMIDBATTLE_MYKINGDOMRANKINFOBACK{ranking});
                else return answered(realm, gErrDef::Err_ILLEGAL_PARAMS, MESSAGE_SERVER_PYRAMIDBATTLE_SEARCHINFOERR{});
                return ErrCode(gErrDef::Err_None);
            }));
}

static ErrCode answeredSignUp(Realm& realm, ErrCode err) {
    if (err) return answered(realm, err, MESSAGE_SERVER_PYRAMIDBATTLE_SIGNUPFAIL{});
    return answered(realm, err, MESSAGE_SERVER_PYRAMIDBATTLE_SIGNUPSUCCESS{});
}
void pyramidWarCtrl::regularSeasonApplyReq(int number) {
    request("regularSeasonApplyReq", {number},
            [=](Realm& realm) { return answeredSignUp(realm, signUpAlliance(realm, realm.uid(), number)); });
}

void pyramidWarCtrl::regularSeasonGetBattleRecordReq() {
    request("regularSeasonGetBattleRecordReq", {}, [](Realm& realm) {
        const int64_t legion = legionIdAt(ownAid(realm), 1);
        std::vector<LeagueBattle> battles = battlesOf(realm, legion);
        std::ranges::reverse(battles);
        return answered(realm, gErrDef::Err_None,
                        MESSAGE_SERVER_PYRAMIDBATTLE_HISTORYLISTBACK{std::move(battles), realm.read<LegionRecord>(legion).winrate()});
    });
}

void pyramidWarCtrl::pyramidwarGetAppointInfoReq() {
    request("pyramidwarGetAppointInfoReq", {}, [](Realm& realm) {
        return answered(realm, gErrDef::Err_None, MESSAGE_SERVER_PYRAMIDBATTLE_APPOINTINFOBACK{appointmentsOf(realm, ownAid(realm))});
    });
}
static ErrCode answeredAppointment(Realm& realm, ErrCode err, Uid uid) {
    if (err) return answered(realm, err, MESSAGE_SERVER_PYRAMIDBATTLE_MANAGERCALLBACKERR{});
    return answered(realm, err, MESSAGE_SERVER_PYRAMIDBATTLE_MANAGERCALLBACK{uid, appointmentOf(realm, uid).state});
}
void pyramidWarCtrl::pyramidwarAppointReq(Uid uid) {
    request("pyramidwarAppointReq", {uid},
            [=](Realm& realm) { return answeredAppointment(realm, appointFighter(realm, realm.uid(), uid), uid); });
}
void pyramidWarCtrl::pyramidwarCancelAppointReq(Uid uid) {
    request("pyramidwarCancelAppointReq", {uid},
            [=](Realm& realm) { return answeredAppointment(realm, dismissFighter(realm, realm.uid(), uid), uid); });
}

// --- The playoffs

static const Playoffs& latestPlayoffs(const Realm& realm) { return realm.read<Playoffs>(playoffsNo(realm)); }

int pyramidWarCtrl::playoffsState() const { return ::playoffsState(realm()); }
int pyramidWarCtrl::postSeasonAllianceState() const { return playoffsStateOf(realm(), ownAid(realm())); }
int pyramidWarCtrl::pinnacleRound() const { return playoffsRound(realm()); }
void pyramidWarCtrl::postSeasonApplyReq(const std::vector<int>& numbers) {
    request("postSeasonApplyReq", {numbers.begin(), numbers.end()},
            [=](Realm& realm) { return answeredSignUp(realm, signUpForPlayoffs(realm, realm.uid(), numbers)); });
}

std::string pyramidWarCtrl::findPostSeasonKnockoutGroup(int64_t aid) const {
    const auto& entrants = latestPlayoffs(realm()).entrants;
    const auto found = std::ranges::find(entrants, aid);
    return found == entrants.end() ? "" : std::string(1, char('A' + (found - entrants.begin()) / 8));
}
std::array<pyramidWarCtrl::PlayoffMatch, 4> pyramidWarCtrl::getPostSeasonKnockoutMatchInfo(const std::string& group) const {
    std::array<PlayoffMatch, 4> matches;
    const auto& entrants = latestPlayoffs(realm()).entrants;
    const size_t first = group.empty() ? 0 : size_t(group[0] - 'A') * 8;
    for (size_t i = 0; i < 8 && first + i < entrants.size(); ++i) {
        const auto alliance = getPostSeasonAllianceInfo(entrants[first + i]);
        matches[i / 2][i % 2] = {entrants[first + i], alliance ? alliance->kid : 0};
    }
    return matches;
}

static pyramidWarCtrl::PlayoffPairs lastPairs(const Realm& realm, int round) {
    pyramidWarCtrl::PlayoffPairs pairs{{"A", {}}, {"B", {}}};
    const auto found = playoffPairs(realm, round);
    for (size_t i = 0; i < std::min<size_t>(2, found.size()); ++i) pairs[i ? "B" : "A"] = found[i];
    return pairs;
}
pyramidWarCtrl::PlayoffPairs pyramidWarCtrl::getSemifinals() const { return lastPairs(realm(), Playoffs::rounds - 1); }
pyramidWarCtrl::PlayoffPairs pyramidWarCtrl::getFinal() const { return lastPairs(realm(), Playoffs::rounds); }

int64_t pyramidWarCtrl::getBattleTime(int64_t aid) const { return valueIn(latestPlayoffs(realm()).battles, aid).starttime; }
int64_t pyramidWarCtrl::getBattleEnd(int64_t aid) const { return valueIn(latestPlayoffs(realm()).battles, aid).ends(); }
std::optional<LeagueAlliance> pyramidWarCtrl::getPostSeasonAllianceInfo(int64_t aid) const {
    return entrantOf(realm(), latestPlayoffs(realm()), aid);
}
bool pyramidWarCtrl::getIsPromote(int round, int64_t aid) const {
    const auto& promoted = latestPlayoffs(realm()).promoted;
    return round >= 1 && round <= std::ssize(promoted) && promoted[size_t(round) - 1].contains(aid);
}
bool pyramidWarCtrl::getPostSeasonAidIsKnockout(int64_t aid) const { return isOutOfPlayoffs(realm(), aid); }
int pyramidWarCtrl::getPostSeasonTop3Rank(int64_t aid) const {
    const auto& places = latestPlayoffs(realm()).places;
    const auto place = std::ranges::find(places, aid) - places.begin() + 1;
    return place <= 3 && place <= std::ssize(places) ? int(place) : 0;
}

std::map<int, LeagueAlliance> pyramidWarCtrl::top4Alliance() const {
    const Playoffs& last = read<Playoffs>(finishedPlayoffs(realm()));
    std::map<int, LeagueAlliance> best;
    for (size_t i = 0; i < last.places.size(); ++i)
        if (auto alliance = entrantOf(realm(), last, last.places[i])) best[int(i) + 1] = std::move(*alliance);
    return best;
}
void pyramidWarCtrl::getHonourHistoryList() {
    request("getHonourHistoryList", {}, [](Realm& realm) {
        MESSAGE_SERVER_PYRAMIDPOSTSEASON_HONOURHISTORY answer;
        for (int number = finishedPlayoffs(realm); number > 0; --number) {
            const Playoffs& past = realm.read<Playoffs>(number);
            if (auto champion = entrantOf(realm, past, existing(past.places, 0)))
                answer.redata.push_back({number, past.finished, std::move(*champion)});
        }
        return answered(realm, gErrDef::Err_None, std::move(answer));
    });
}

int pyramidWarCtrl::postSeasonGiftSendCount() const { return valueIn(latestPlayoffs(realm()).giftsSent, ownAid(realm())); }
bool pyramidWarCtrl::isGiftTime() const { return ::isGiftTime(realm()); }
std::set<Uid> pyramidWarCtrl::postSeasonGiftSendRecord() const { return latestPlayoffs(realm()).gifted; }
void pyramidWarCtrl::sendPostSeasonGiftReq(const std::vector<Uid>& uids) {
    request("sendPostSeasonGiftReq", {uids.begin(), uids.end()}, [=](Realm& realm) {
        return answered(realm, giveGifts(realm, realm.uid(), uids), MESSAGE_SERVER_PYRAMIDPOSTSEASON_POSTSEASONGIFT{});
    });
}
