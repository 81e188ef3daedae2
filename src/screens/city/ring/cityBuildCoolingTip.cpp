#include "screens/city/ring/cityBuildCoolingTip.h"

#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/records/mainCity.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/city/buildings/cityBuildBaseEntity.h"
#include "screens/worldMap/marches/marchWords.h"
#include "state/army/armyCtrl.h"
#include "state/city/buildLogic.h"
#include "state/descriptions/armyDesRead.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/descriptions/publicRead.h"
#include "state/queues/queueCtrl.h"
#include "state/research/technologyCtrl.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(cityBuildCoolingTip)

using namespace BUILD_COOLING_TYPE;
using namespace BUILDID;
using namespace cityBuildConstDef::buildIndexDef;
using namespace cityBuildConstDef::topType;

constexpr const char* builders = "icon_main_build_09.png";

cityBuildCoolingTip::cityBuildCoolingTip(engine::Body body) : baseView(std::move(body)), coolingType(BUILD_ALL) {}

static std::optional<Queue> query(int64_t type) { return VeskDGetCtrl<queueCtrl>().queryQueue(type); }

std::optional<Queue> cityBuildCoolingTip::getQueue() const {
    if (coolingType == PROMPT_ARMY) return query(int64_t(gQueueTypeDef::prompt_army));
    if (!buildEntity) return {};
    switch (coolingType) {
        case BUILD_STAR:
            return buildEntity->getBuildStarQueue();
        case BUILD_STAR_SECOND:
            return buildEntity->getBuildStarSecondQueue();
        case DIG_TREASURE:
            return query(gQueueTypeDef::endless_treasure_queue);
        case BUILD_STATUE_BRAVE:
            return query(gQueueTypeDef::glorious_upgrade);
        default:
            return buildEntity->getQueue();
    }
}

// --- What it shows

static std::string nameAndCount(const std::string& name, int64_t count) {
    return i18n("common_text_036", {{"name", name}, {"num", count}});
}

void cityBuildCoolingTip::initData(const Data& data) {
    if (data.index) buildIndex = *data.index;
    if (data.buildEntity) buildEntity = data.buildEntity;
    const int usual = data.index == index_TroopFlag ? PROMPT_ARMY : data.index == index_Mastery ? BUILD_MASTERY : BUILD_ALL;
    coolingType = data.coolingType ? data.coolingType : usual;
    Shown shown{data.icon, data.tip};
    if (coolingType == BUILD_ALL) {
        if (!buildEntity) return;
        if (data.buildEntity) shown = ofBuilding(std::move(shown));
    } else if (coolingType == PROMPT_ARMY) {
        shown = {"icon_jh.png", nameAndCount(armyDesRead::getName(data.armyid), data.armycount)};
    } else if (coolingType == BUILD_MASTERY) {
        shown = {"icon_updating_specialization.png", nameAndCount(buildDescribeRead::getName(data.bid), data.lev)};
    } else if (coolingType == BUILD_STAR || coolingType == BUILD_STAR_SECOND) {
        shown = {"icon_main_build_star.png", i18n("Glory_text_31", {{"build", ""}})};
    } else if (coolingType == DIG_TREASURE) {
        shown = {"icon_main_build_11.png", i18n("endless_treasures_text_03")};
    } else if (coolingType == BUILD_STATUE_BRAVE) {
        shown = {"icon_main_build_star.png", i18n("Soldiers_armor_text_59")};
    }
    caption_.setText(shown.caption);
    icon_.setFrame(shown.icon);
    icon_.setRotation(coolingType == PROMPT_ARMY ? 90 : 0);
    icon_.setScale(coolingType == PROMPT_ARMY ? 0.5f : 1);
    const auto queue = getQueue();
    if (queue && queue->remaining() > 0) node().setVisible(true);
}

void cityBuildCoolingTip::resetData() { initData({.tip = i18n("common_text_046")}); }

cityBuildCoolingTip::Shown cityBuildCoolingTip::ofBuilding(Shown given) {
    const int state = buildEntity->getBuildState();
    checks_ = true;
    if (state == BUILD_STATE::BUILDING) return {builders, i18n("common_text_043")};
    if (state == BUILD_STATE::UPGRADEING) return {"icon_main_build_03.png", i18n("common_text_056")};
    if (state == BUILD_STATE::DEMOLISHING) return {builders, i18n("common_text_038")};
    const int64_t bid = buildEntity->getBuildBid();
    checks_ = bid == BLACK_SMITH || bid == HOSTPITAL || bid == COLLEGE || bid == NEBULA_PALACE || bid == MIRACLE ||
              bid == MATERIAL_WORKSHOP || bid == STAR_BRAVE_STATUE;
    return ofWorkInside(std::move(given));
}

cityBuildCoolingTip::Shown cityBuildCoolingTip::ofWorkInside(Shown given) const {
    const int64_t bid = buildEntity->getBuildBid();
    const auto job = buildEntity->getTrainingAidAndCount().value_or(cityBuildBaseEntity::Job{});
    const auto troops = [&](const char* icon) { return Shown{icon, nameAndCount(armyDesRead::getName(job.id), job.count)}; };
    const auto research = [&](const char* icon, int64_t queueType) {
        const auto studied = VeskDGetCtrl<technologyCtrl>().studyingTechnology(queueType);
        return Shown{icon, studied ? collegeDesRead::getName(studied->technologyID) : ""};
    };
    switch (bid) {
        case STABLES:
            return troops("icon_main_build_04.png");
        case RANGE:
            return troops("icon_main_build_01.png");
        case FORTRESS:
            return troops("icon_main_build_06.png");
        case BARRACKS:
            return troops("icon_main_build_07.png");
        case CHARIOT_PLANT:
            return troops("icon_main_build_02.png");
        case ELITE_PALACE:
            return troops("icon_Elite_train.png");
        case BLACK_SMITH:
            return {"icon_main_build_08.png", publicRead::getName(job.id)};
        case MATERIAL_WORKSHOP:
            return {"icon_workshop_working.png", publicRead::getName(job.id)};
        case COLLEGE:
            return research("icon_main_build_05.png", gQueueTypeDef::technology_upgrade_queue);
        case NEBULA_PALACE:
            return research("icon_main_build_05.png", gQueueTypeDef::nebula_palace_technology);
        case MIRACLE:
            return research("icon_main_build_05.png", gQueueTypeDef::war_tech_research);
        case HOSTPITAL: {
            const auto healing = VeskDGetCtrl<armyCtrl>().getCuringArmyCount(buildDescribeRead::getQueueType(bid).value_or(0));
            return {"icon_main_build_10.png", i18n("common_text_064") + " " + VeskDConvertNumberWithUnit(double(healing.value_or(0)))};
        }
        case STAR_BRAVE_STATUE: {
            if (buildDescribeRead::getQueueType(bid) == gQueueTypeDef::craft_study)
                return research("icon_main_build_armor_forging.png", gQueueTypeDef::craft_study);
            const auto forging = buildEntity->getTrainingQueue();
            const QueueWork work = forging ? forging->data : QueueWork{};
            return {"icon_main_build_08.png",
                    i18n("Soldiers_armor_text_5", {{"name", publicRead::getName(work.armorId)}, {"var", work.count}})};
        }
        default:
            return given;
    }
}

// --- While it runs

/// One offer is over. Another, also of other work in the building, may still stand.
static void refreshBubble(cityBuildBaseEntity& building) {
    const int64_t index = building.getBuildIndex();
    for (const int type : {TOP_TYPE_FREE, TOP_TYPE_REQ_HELP})
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TOP_TIP{index, &building, type});
    building.updateTopTip();
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_BUILD_TOP_TIP{index, &building, {}});
}

void cityBuildCoolingTip::beginCooling() {
    if (!getQueue()) return;
    time_.setVisible(true);
    VeskDManagerRemoveTimer(id(), std::exchange(timer_, 0));
    updateTime();
    timer_ = VeskDCreateTimerEx(
        id(), [this](float) { updateTime(); }, marchWords::tickSeconds);
}

void cityBuildCoolingTip::updateTime() {
    const auto queue = getQueue();
    if (!queue) return;
    const int64_t total = std::max(int64_t{1}, queue->ottime.value_or(queue->totaltime)), remaining = queue->remaining();
    time_.setText(VeskDConvertSecondToString(double(remaining)));
    bar_.setPercent(float(total - remaining) * 100 / float(total));
    if (!checks_ || !buildEntity || queue->qtype == gQueueTypeDef::endless_treasure_queue) return;
    const auto offer = offerOf(*queue);
    if (offer && remaining <= offer->threshold && !*offer->shown) {
        *offer->shown = true;
        (buildEntity->*offer->tell)(true);
        addBubble();
    } else if (!checkAllianceHelp() && offer && remaining > offer->threshold && *offer->shown) {
        *offer->shown = false;
        (buildEntity->*offer->tell)(false);
        refreshBubble(*buildEntity);
    }
}

/// When the work would be finished free, and who has to know it.
std::optional<cityBuildCoolingTip::Offer> cityBuildCoolingTip::offerOf(const Queue& queue) {
    using namespace gQueueTypeDef;
    const int64_t bid = buildEntity->getBuildBid();
    const int state = buildEntity->getBuildState();
    if (queue.qtype == build_star_queue || queue.qtype == build_star_queue_privilege || queue.qtype == glorious_upgrade)
        return Offer{buildLogic::getFreeStrongTime(), &isStarFree_, &cityBuildBaseEntity::setIsCanSpeedUpStrongFree};
    if (state == BUILD_STATE::BUILDING || state == BUILD_STATE::UPGRADEING || state == BUILD_STATE::DEMOLISHING)
        return Offer{buildLogic::getFreeSpeedUpTime(buildEntity->getBuildLv()), &isFree_, &cityBuildBaseEntity::setIsCanSpeedUpFree};
    if (bid == COLLEGE || bid == MIRACLE)
        return Offer{VeskDGetCtrl<technologyCtrl>().getFreeSpeedUpTime(), &isResearchFree_, &cityBuildBaseEntity::setIsCanResearchFree};
    return {};
}

bool cityBuildCoolingTip::checkAllianceHelp() {
    if (!buildEntity || buildEntity->getIsNeedReqHelp() == isNeedReqHelp_) return false;
    isNeedReqHelp_ = !isNeedReqHelp_;
    if (isNeedReqHelp_) addBubble();
    else refreshBubble(*buildEntity);
    return true;
}

void cityBuildCoolingTip::addBubble() {
    const int64_t index = buildEntity->getBuildIndex();
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TIP{index});
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_BUILD_TOP_TIP{index, buildEntity, {}});
}

// --- The end

void cityBuildCoolingTip::endCooling() {
    VeskDManagerRemoveTimer(id(), std::exchange(timer_, 0));
    time_.setText("");
    bar_.setPercent(0);
    node().setVisible(false);
    cityBuildBaseEntity* building = std::exchange(buildEntity, nullptr);
    const bool hadBubble = isStarFree_ || isNeedReqHelp_;
    if (building && isStarFree_) building->setIsCanSpeedUpStrongFree(false);
    isFree_ = isStarFree_ = isResearchFree_ = isNeedReqHelp_ = false;  // the next work is told of anew
    if (!building) return;
    if (coolingType != BUILD_ALL) {  // stars, mastery and digging leave the building to its own work
        if (hadBubble) refreshBubble(*building);
        return building->updateLv();
    }
    const int64_t index = building->getBuildIndex();
    const std::string_view state = building->getState();
    const auto giveBack = [&](bool cancelled) {
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_HARVEST_FLOATING{index, building, {}, cancelled});
    };
    if (state == "working") {
        const bool ready = building->getBuildBid() != HOSTPITAL && building->getIsCanHarvestTrain();
        if (building->getBuildBid() != HOSTPITAL && !ready && building->getIsCancel()) giveBack(true);
        building->setBlockState(ready ? "harvesting" : "idle");
        building->setIsWaitTraining(false);
    } else if (state == "building") {
        if (building->getIsCancel()) giveBack(true);
        building->setBlockState("idle");
    } else if (state == "demolishing") {
        if (!building->getBuildCell()) return VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD{index});
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TOP_TIP{index, nullptr, {}});
        building->setBlockState("idle");
    }
    building->changeState();
    building->updateLv();
    building->setIsCanSpeedUpFree(false);
    building->setIsCanResearchFree(false);
}
