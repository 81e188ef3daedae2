#include "state/seasonalWar/atlantisActivityCtrl.h"

#include <algorithm>

#include "base/calendar.h"
#include "base/constants/rechargeDef.h"
#include "base/records/activities.h"
#include "base/text/i18n.h"
#include "engine/phone/phone.h"
#include "state/descriptions/buffDesRead.h"
#include "state/descriptions/cityEffectInfoRead.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/purchases/orders.h"
#include "state/realm/answers.h"
#include "state/seasonalBattle/battleErrors.h"
#include "state/seasonalBattle/seasonalBattle.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "state/seasonalWar/seasonalErrors.h"
#include "state/seasonalWar/standings.h"
#include "state/seasonalWar/warRewards.h"
#include "state/seasonalWar/warTeam.h"
#include "state/worldMap/mapObject.h"

namespace {
/// For the kingdom to which the player belongs, wherever his city stands.
int64_t ownKingdom(const Realm& realm) { return kingdomOf(realm, realm.uid()); }

MESSAGE_ATLANTISWAR_REFRESH managersAnswer(const Realm& realm, ErrCode err, bool isChange) {
    MESSAGE_ATLANTISWAR_REFRESH answer{.key = SeasonAnswer::reqGetManagerInfoRsp, .err = err, .isChange = isChange};
    if (!err) answer.rspdata = managersOf(realm, ownKingdom(realm));
    return answer;
}

ErrCode giveSeasonGift(Realm& realm) {
    const auto& gift = atlantisActivityRead::getSeasonGift();
    changeWarSkills(realm, realm.uid()).hasGift = true;
    gain(realm, realm.uid(), {{gIDDef::GOLD, gift.gold}});
    gain(realm, realm.uid(), gift.rewards);
    realm.post(MESSAGE_ATLANTISWAR_BUYGIFT_SUCCESS{});
    return gErrDef::Err_None;
}
const OfferGoods seasonGift(gBuyType::ATLANTIS_SKILL, [](Realm& realm, int64_t) { giveSeasonGift(realm); });
}  // namespace

// --- Where it stands

int atlantisActivityCtrl::getActivityCurState() const { return seasonState(realm()); }
bool atlantisActivityCtrl::isTeamTime() const {
    return getActivityCurState() == ATLANTIS_WAR_STATE::SETTEAM || getActivityCurState() == ATLANTIS_WAR_STATE::BATTLE;
}
int atlantisActivityCtrl::getSeason() const { return seasonStanding(realm()).season; }
int atlantisActivityCtrl::getNowRound() const { return seasonStanding(realm()).round; }
bool atlantisActivityCtrl::isFoughtOut() const { return seasonalBattle(realm()).isFoughtOut(); }
int64_t atlantisActivityCtrl::getNextEndTime() const {
    const int64_t lastFight = endOfFighting(seasonalBattle(realm()));
    return lastFight > realm().now() ? lastFight : getStageEndTime();
}
int64_t atlantisActivityCtrl::getStageEndTime() const { return seasonStanding(realm()).stateEnds; }
int64_t atlantisActivityCtrl::getBattleBeginTime() const { return seasonStanding(realm()).battleBegins; }
std::string atlantisActivityCtrl::getBattleTimeStr() const {
    const int64_t begins = getBattleBeginTime();
    if (!begins) return {};
    const std::string day = i18n("league_day_" + std::to_string(serviceFunctions::getWeekDay(begins)));
    return day + " " + dateText("%H:%M", begins) + " - " + dateText("%H:%M", begins + beginningOfStage(gAtlantisWarStageType::battleEnd));
}
int64_t atlantisActivityCtrl::getActivityEndTime() const { return seasonStanding(realm()).activityEnds; }
bool atlantisActivityCtrl::getIsTest() const { return isTestSeason(realm()); }
int atlantisActivityCtrl::getKindomRank() const { return placeIn(rankedKingdoms(read<SeasonScores>(getSeason())), ownKingdom(realm())); }
/// Also after it, until other kingdoms are paired.
bool atlantisActivityCtrl::checkShowBtnPoint() const {
    const int state = getActivityCurState();
    const bool wasFought = seasonalBattle(realm()).begins && seasonalBattle(realm()).season == getSeason();
    return state == ATLANTIS_WAR_STATE::BATTLE ||
           (wasFought && (state == ATLANTIS_WAR_STATE::PREPARE || state == ATLANTIS_WAR_STATE::FINISH));
}
bool atlantisActivityCtrl::checkShowRecordView() const { return getSeason() > 1; }

std::optional<std::string> atlantisActivityCtrl::getChampionAlliance(int64_t kid) const {
    const SeasonChampion champion = lastChampion(realm());
    return champion.kid == kid ? std::optional(champion.alliance) : std::nullopt;
}

void atlantisActivityCtrl::reqMatchResult() {
    request("reqMatchResult", {}, [](Realm& realm) {
        std::vector<Kingdom> kingdoms;
        for (const int64_t kid : kingdomsOfRound(realm, ownKingdom(realm))) kingdoms.push_back(kingdomRecordOf(realm, kid));
        realm.post(MESSAGE_ATLANTISWAR_REFRESH{.key = SeasonAnswer::reqMatchResultRsp, .rspdata = std::move(kingdoms)});
        return gErrDef::Err_None;
    });
}

static ErrCode answerRanking(Realm& realm, const SeasonRankQuery& query) {
    const bool isSound =
        query.index >= 1 && (query.list != SeasonRankQuery::List::Titles || atlantisActivityRead::titleOf(query.titleType));
    MESSAGE_ATLANTISWAR_REFRESH answer{.key = SeasonAnswer::reqRankRsp, .query = query};
    if (isSound) answer.rspdata = seasonRankingOf(realm, realm.uid(), query);
    else answer.err = gErrDef::Err_ILLEGAL_PARAMS;
    const ErrCode err = answer.err;
    realm.post(std::move(answer));
    return err;
}
void atlantisActivityCtrl::reqKindomRank(int64_t index) {
    request("reqKindomRank", {index}, [=](Realm& realm) { return answerRanking(realm, {.index = index}); });
}
void atlantisActivityCtrl::reqPersonRank(int64_t index, int rankType) {
    request("reqPersonRank", {index, rankType}, [=](Realm& realm) {
        return answerRanking(realm, {SeasonRankQuery::List::Players, index, rankType});
    });
}
void atlantisActivityCtrl::reqTitleRank(int64_t index, int rankType, int titleType) {
    request("reqTitleRank", {index, rankType, titleType}, [=](Realm& realm) {
        return answerRanking(realm, {SeasonRankQuery::List::Titles, index, rankType, titleType});
    });
}

void atlantisActivityCtrl::reqHistory() {
    request("reqHistory", {}, [](Realm& realm) {
        realm.post(MESSAGE_ATLANTISWAR_REFRESH{.key = SeasonAnswer::reqHistoryRsp, .rspdata = pastSeasons(realm)});
        return gErrDef::Err_None;
    });
}

ErrCode atlantisActivityCtrl::checkEntry() const { return checkBattleEntry(realm(), realm().uid()); }
std::optional<int64_t> atlantisActivityCtrl::getReturnTime() const {
    if (const ErrCode err = checkEntry(); err == battleErrors::over || err == mapErrors::noWayBack) return {};
    return returnToSeasonalBattle(realm(), realm().uid());
}
void atlantisActivityCtrl::reqEnterBattlefield() {
    request("reqEnterBattlefield", {}, [](Realm& realm) {
        const ErrCode err = enterSeasonalBattle(realm, realm.uid());
        if (err) realm.post(MESSAGE_ATLANTISWAR_REFRESH{.key = SeasonAnswer::errResetAnimation, .err = err});
        return err;
    });
}
void atlantisActivityCtrl::reqQuitBattlefield() {
    request("reqQuitBattlefield", {}, [](Realm& realm) { return quitSeasonalBattle(realm, realm.uid()); });
}

// --- The kingdom's team

bool atlantisActivityCtrl::mayCommand() const { return mayInWar(realm(), realm().uid(), WarPrivilege::Command); }
bool atlantisActivityCtrl::isManager() const { return realm().uid() && adminOf(realm(), ownKingdom(realm())) == realm().uid(); }
WarManagers atlantisActivityCtrl::getManagerInfo() const { return managersOf(realm(), ownKingdom(realm())); }
int64_t atlantisActivityCtrl::getKingdomFlag() const { return read<WarTeam>(ownKingdom(realm())).flag; }
std::vector<CampPlayer> atlantisActivityCtrl::getLv0List() const {
    std::vector<CampPlayer> list;
    for (const auto& [lord, held] : read<WarTeam>(ownKingdom(realm())).heldBack) list.push_back(campPlayerOf(realm(), lord));
    return list;
}

void atlantisActivityCtrl::reqGetManagerInfo() {
    request("reqGetManagerInfo", {}, [](Realm& realm) {
        realm.post(managersAnswer(realm, gErrDef::Err_None, false));
        return gErrDef::Err_None;
    });
}
void atlantisActivityCtrl::reqModifyManager(int index, Uid uid) {
    request("reqModifyManager", {index, uid}, [=](Realm& realm) {
        const ErrCode err = nameManager(realm, realm.uid(), index, uid);
        if (!err) realm.post(managersAnswer(realm, err, false));
        return err;
    });
}
void atlantisActivityCtrl::reqModifyFlag(int64_t flag) {
    request("reqModifyFlag", {flag}, [=](Realm& realm) {
        const ErrCode err = changeKingdomFlag(realm, realm.uid(), flag);
        realm.post(managersAnswer(realm, err, true));
        return toldByItsScreen(err);  // the picker says how it went
    });
}

static ErrCode answerHeldBack(Realm& realm, ErrCode err) {
    realm.post(MESSAGE_ATLANTISWAR_LV0_REFRESH{err});
    return err == gErrDef::Err_ATLANTIS_WAR_NOT_ADMIN ? toldByItsScreen(err) : err;  // the list just closes
}
void atlantisActivityCtrl::reqGetLv0List() {
    request("reqGetLv0List", {}, [](Realm& realm) {
        return answerHeldBack(realm, leadsTeam(realm, realm.uid()) ? gErrDef::Err_None : gErrDef::Err_ATLANTIS_WAR_NOT_ADMIN);
    });
}
void atlantisActivityCtrl::reqAddLv0User(Uid uid) {
    request("reqAddLv0User", {uid}, [=](Realm& realm) { return answerHeldBack(realm, holdBack(realm, realm.uid(), uid)); });
}
void atlantisActivityCtrl::reqRemoveLv0User(Uid uid) {
    request("reqRemoveLv0User", {uid}, [=](Realm& realm) { return answerHeldBack(realm, release(realm, realm.uid(), uid)); });
}

// --- Skills

atlantisActivityCtrl::SkillData atlantisActivityCtrl::getSkillData() const {
    const WarSkills& skills = warSkillsOf(realm(), realm().uid());
    return {skills.slots, skills.candidates, skills.draws, skills.hasGift, skills.used};
}

bool atlantisActivityCtrl::areSkillsOfUse() const { return ::areSkillsOfUse(realm()); }

bool atlantisActivityCtrl::getSkillRedStatus() const {
    const WarSkills& skills = warSkillsOf(realm(), realm().uid());
    const bool canDraw = areSkillsOfUse() && isWarrior(realm(), realm().uid()) && skills.draws < MAX_SKILL_LOTTERY_TIMES &&
                         ownCount(ATLANTIS_WAR_SKILL_CAR) > 0;
    return canDraw && std::ssize(skills.slots) < (skills.hasGift ? skillSlots : freeSkillSlots);
}

void atlantisActivityCtrl::reqSkillLottery(int index) {
    request("reqSkillLottery", {index}, [=](Realm& realm) {
        const ErrCode err = drawSkill(realm, realm.uid(), index);
        if (err) return err;
        realm.post(MESSAGE_ATLANTISWAR_SKILL_LOTTERY{index});
        realm.post(MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH{});
        return err;
    });
}
void atlantisActivityCtrl::reqSkillReplace(int index) {
    request("reqSkillReplace", {index}, [=](Realm& realm) {
        const ErrCode err = acceptSkill(realm, realm.uid(), index);
        if (!err) realm.post(MESSAGE_ATLANTISWAR_SKILL_REPLACE{index});
        return err;
    });
}
void atlantisActivityCtrl::reqSkillUse(int index) {
    request("reqSkillUse", {index}, [=](Realm& realm) { return useWarSkill(realm, realm.uid(), index); });
}

void atlantisActivityCtrl::reqBuySkillGift(int64_t rid) {
    request("reqBuySkillGift", {rid}, [=, hasStore = engine::platform() != engine::Platform::Desktop](Realm& realm) -> ErrCode {
        if (rid != atlantisActivityRead::getSeasonGift().rechargeID) return gErrDef::ERR_ITEM_INVALID;
        if (!::areSkillsOfUse(realm) || isTestSeason(realm)) return seasonalErrors::notNow;
        if (warSkillsOf(realm, realm.uid()).hasGift) return seasonalErrors::hasGift;
        return hasStore ? placeOrder(realm, rid) : giveSeasonGift(realm);
    });
}

// --- What skills and boosts are called

const AtlantisSkill* atlantisActivityCtrl::getSkillConfig(int64_t skillId) { return findAtlantisSkill(skillId); }
std::optional<int64_t> atlantisActivityCtrl::skillTypeToAttr(int type) { return boostOfSkillType(type); }
int atlantisActivityCtrl::attrToSkillType(int64_t attribute) { return skillTypeOfBoost(attribute); }
int atlantisActivityCtrl::getMapBufValueType(int64_t attribute) { return skillTypeOfBoost(attribute) ? 1 : 0; }

/// Without one of that very value, the first of the type.
int64_t atlantisActivityCtrl::getSkillIdByTypeAndValue(int type, int64_t value) {
    int64_t best = 0;
    for (const AtlantisSkill& skill : atlantisSkills())
        if (skill.type == type && (!best || skill.value == value)) best = skill.skillID;
    return best;
}

std::string atlantisActivityCtrl::getMapBuffDescribe(int64_t attribute, int64_t plus) {
    return buffDesRead::checkColon(buffDesRead::getTitleBase(attribute).value_or("")) + " " +
           buffDesRead::getTitleValueWithValue(attribute, plus);
}

atlantisActivityCtrl::BuffConfig atlantisActivityCtrl::getBuffConfig(int64_t effect, int) {
    if (const auto* buff = atlantisActivityRead::findBattleBuff(effect))
        return {buff->icon, buff->name, buff->describe, "atlantiswar_text_boosts", buff->itemquality};
    return {cityEffectInfoRead::getIcon(effect), "buff_name_" + std::to_string(effect), "atlantiswar_text_boost", "atlantiswar_text_boosts",
            2};
}
