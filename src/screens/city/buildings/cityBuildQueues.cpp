#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/text/i18n.h"
#include "screens/city/buildings/cityBuildBaseEntity.h"
#include "state/alliance/allianceHelp.h"
#include "state/army/armyCtrl.h"
#include "state/city/buildLogic.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/queues/queueCtrl.h"
#include "state/research/technologyCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/panels/dialogs.h"

// The timed work on and in a building, who may help with it, and whether the building is free for more.

using engine::Value;
using namespace BUILDID;
using namespace gQueueTypeDef;

static std::optional<Queue> query(std::optional<int64_t> type) { return type ? VeskDGetCtrl<queueCtrl>().queryQueue(*type) : std::nullopt; }

// --- Which queues

std::optional<int64_t> cityBuildBaseEntity::getTrainingQueueType() const { return buildDescribeRead::getQueueType(getBuildBid()); }
std::optional<Queue> cityBuildBaseEntity::getTrainingQueue() const { return query(getTrainingQueueType()); }
bool cityBuildBaseEntity::getIsTraining() const {
    const auto running = getTrainingQueue();
    return running && running->remaining() > 0 && getBuildState() == BUILD_STATE::NORMAL;
}
std::optional<int64_t> cityBuildBaseEntity::getBuildQueueType() const { return buildLogic::getQueueType(getBuildBid(), getIid()); }
std::optional<Queue> cityBuildBaseEntity::getBuildQueue() const { return query(getBuildQueueType()); }
std::optional<int64_t> cityBuildBaseEntity::getQueueType() const { return getIsTraining() ? getTrainingQueueType() : getBuildQueueType(); }

std::optional<Queue> cityBuildBaseEntity::getQueue() {
    if (!queue || queueDirty) queue = getIsTraining() ? getTrainingQueue() : getBuildQueue();
    queueDirty = false;
    return queue;
}

std::optional<Queue> cityBuildBaseEntity::ownQueue(int64_t type, bool anyInstance) const {
    const auto running = query(type);
    const bool own = running && running->data.bid == getBuildBid() && (anyInstance || running->data.iid == getIid());
    return own ? running : std::nullopt;
}
std::optional<Queue> cityBuildBaseEntity::getPromotingQueue() const { return query(int64_t(prompt_army)); }
std::optional<Queue> cityBuildBaseEntity::getBuildStarQueue() const { return ownQueue(build_star_queue); }
std::optional<Queue> cityBuildBaseEntity::getBuildStarSecondQueue() const { return ownQueue(build_star_queue_privilege); }
std::optional<Queue> cityBuildBaseEntity::getBuildStatueBraveQueue() const { return ownQueue(glorious_upgrade, true); }
std::optional<int64_t> cityBuildBaseEntity::getBuildStarQueueType() const {
    for (const auto& running : {getBuildStarQueue(), getBuildStarSecondQueue(), getBuildStatueBraveQueue()})
        if (running) return running->qtype;
    return {};
}
std::optional<Queue> cityBuildBaseEntity::getBuildDiggingQueue() const {
    return getBuildBid() == WISHING_WELL ? query(endless_treasure_queue) : std::nullopt;
}

std::optional<cityBuildBaseEntity::Job> cityBuildBaseEntity::getTrainingAidAndCount() const {
    const auto running = getTrainingQueue();
    if (!running) return {};
    const QueueWork& work = running->data;
    switch (getBuildBid()) {
        case COLLEGE:
            return Job{work.technologyID, work.currentLevel};
        case BLACK_SMITH:
            return Job{work.eid, 1};
        case MATERIAL_WORKSHOP:
            return Job{work.ID, 1};
        default:
            return Job{work.armyid, work.armycount};
    }
}

// --- Free endings

void cityBuildBaseEntity::doSpeedUpFree() {
    if (const auto running = getQueue()) VeskDGetCtrl<queueCtrl>().speedUpQueueReq(running->qtype, SPEEDUP_TYPE::FREE);
}
void cityBuildBaseEntity::doSpeedUpStrongFree() {
    if (const auto type = getBuildStarQueueType()) VeskDGetCtrl<queueCtrl>().speedUpQueueReq(*type, SPEEDUP_TYPE::FREE);
}
int64_t cityBuildBaseEntity::getSpeedUpCoolingTime() const {
    return getBuildBid() == HOSTPITAL && worldMapDefine::isInPyramid() ? VeskDGetCtrl<armyCtrl>().getHostpitalPyramidWarCDQueueTime() : 0;
}

// --- Help of the alliance

std::vector<int64_t> cityBuildBaseEntity::getReqHelpQueueTypeList() const {
    std::vector<int64_t> needed;
    for (const auto& type : {getQueueType(), getBuildStarQueueType()})
        if (type && VeskDGetCtrl<queueCtrl>().isNeedReqHelp(*type)) needed.push_back(*type);
    return needed;
}

void cityBuildBaseEntity::doReqHelp() {
    for (const int64_t type : getReqHelpQueueTypeList()) doReqHelpByQueueType(type);
}

void cityBuildBaseEntity::doReqHelpByQueueType(int64_t type) {
    const int64_t kind = getBuildBid();
    const int state = getBuildState();
    const auto studied = [](int64_t queueType) {
        const auto research = VeskDGetCtrl<technologyCtrl>().studyingTechnology(queueType);
        return Value{{"techid", research ? research->technologyID : 0}};
    };
    Value about;  // nothing, for those that need no more
    if (type == build_star_queue || type == build_star_queue_privilege || type == glorious_upgrade)
        about = {{"bid", kind}, {"starLv", getBuildStarLv() + 1}};
    else if (state == BUILD_STATE::BUILDING || state == BUILD_STATE::UPGRADEING) about = {{"bid", kind}, {"blv", getBuildLv() + 1}};
    else if (state != BUILD_STATE::NORMAL) about = Value(std::initializer_list<std::pair<std::string_view, Value>>{});
    else if (kind == COLLEGE) about = studied(technology_upgrade_queue);
    else if (kind == MIRACLE) about = studied(war_tech_research);
    else if (kind == STAR_BRAVE_STATUE) about = studied(type);
    else if (kind == BLACK_SMITH) about = {{"equipid", getTrainingAidAndCount().value_or(Job{}).id}};
    VeskDGetCtrl<allianceHelp>().reqAllianceHelp(type, about);
}

bool cityBuildBaseEntity::getHasAnyAllianceHelpList() const {
    return getBuildBid() == EMBASSY && VeskDGetCtrl<allianceHelp>().getIsCanHelp();
}
void cityBuildBaseEntity::updateAllianceHelpList() {
    if (getBuildBid() != EMBASSY || getBuildState() != BUILD_STATE::NORMAL) return;
    if (getHasAnyAllianceHelpList()) showTopTipEffect();
    else hideBubble(cityBuildConstDef::topType::TOP_TYPE_HELP_ALL);  // its own work may have one
}
void cityBuildBaseEntity::doAllianceHelpAll() { VeskDGetCtrl<allianceHelp>().reqHelpAll(); }

// --- Busy or free

void cityBuildBaseEntity::showTip(std::string_view textKey) const {
    VeskDShowMsgTip(i18n(textKey), buildDescribeRead::getIcon(getBuildBid(), true));
}

void cityBuildBaseEntity::sMsgTrainArmyImmediatelyBack(const MESSAGE_MAINCITYVIEW_TRAIN_ARMY_IMMDIATELY_BACK& data) {
    if (data.bid == getBuildBid()) setIsWaitTraining(false);
}
void cityBuildBaseEntity::sMsgBuildTrainFailed(const MESSAGE_MAINCITYVIEW_BUILD_TRAIN_FAILED& data) {
    if (data.bid == getBuildBid() && data.iid.value_or(getIid()) == getIid()) setIsWaitTraining(false);
}

bool cityBuildBaseEntity::checkCanTrainOrUpgrade() {
    const bool works = isOneOf({STABLES, RANGE, BARRACKS, FORTRESS, CHARIOT_PLANT, BLACK_SMITH, HOSTPITAL});
    if (getIsWaitTrainig() || (works && (getIsTraining() || state_ == "working" || state_ == "harvesting"))) {
        showIsTrainningTip();
        return false;
    }
    if (works && state_ == "building") {
        showIsBuildingTip();
        return false;
    }
    return true;
}

bool cityBuildBaseEntity::isIdle() {
    if (getQueue() || (state_ != "idle" && state_ != "none")) return false;
    return !getIsLocked() && !getIsNeedReqHelp() && !getHasAnyAllianceHelpList() && !hasGuide() && isCustomIdle();
}
