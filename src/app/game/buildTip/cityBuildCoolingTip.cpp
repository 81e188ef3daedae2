/*
 * Runs the countdown over a building or an army promotion. initData picks the kind of work and its
 * look, then beginCooling starts a timer whose updateTime reads the queue afresh on each tick,
 * fills the bar and, where the look allows it, tells the building about free finishing and
 * alliance help. endCooling stops the timer, lets go of the building and moves it to its next
 * state. isFree and isNeedReqHelp hold what was last told, so that messages go out only on a
 * change.
 */
#include "app/game/buildTip/cityBuildCoolingTip.h"

#include "app/common/format.h"
#include "app/common/i18n.h"
#include "app/common/timers.h"
#include "app/constdef/buildDef.h"
#include "app/constdef/cityBuildConstDef.h"
#include "app/constdef/queueTypeDef.h"
#include "app/game/cityBuild/cityBuildMgr.h"
#include "app/game/viewClass.h"
#include "app/records/mainCity.h"
#include "engine/object/value.h"
#include "state/army/armyCtrl.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/city/specializationRead.h"
#include "state/queues/queueCtrl.h"
#include "state/research/technologyCtrl.h"
#include "state/texts/armyDesRead.h"
#include "state/texts/buildDescribeRead.h"
#include "state/texts/collegeDesRead.h"
#include "state/texts/publicRead.h"

REGISTER_VIEW(cityBuildCoolingTip)

using namespace BUILD_COOLING_TYPE;

cityBuildCoolingTip::cityBuildCoolingTip(engine::Body body) : baseView(furnished(std::move(body), "cityCoolingTip")) { node().setVisible(false); }

void cityBuildCoolingTip::open(const engine::Value& record) {
    const int64_t bid = record.value("bid", int64_t{BUILDID::CASTLE});
    initData({.buildEntity = cityBuildMgr.getBuildByBid(bid)});
    beginCooling();
}

void cityBuildCoolingTip::initData(const Cooling& record) {
    // A record without an index or a building keeps the earlier one, so a later call may change
    // just the kind of work.
    buildIndex = record.index.value_or(buildIndex);
    if (record.buildEntity) {
        // What has been told belongs to one building; another one starts with nothing told.
        if (record.buildEntity != buildEntity) isFree = isNeedReqHelp = false;
        buildEntity = record.buildEntity;
    }
    const bool flag = record.index == cityBuildConstDef::buildIndexDef::index_TroopFlag, mastery = record.index == cityBuildConstDef::buildIndexDef::index_Mastery;
    // An explicit type wins; otherwise the troop flag's site means a promotion, the mastery site a
    // mastery, and the rest BUILD_ALL.
    coolingType = record.coolingType.value_or(flag ? PROMPT_ARMY : mastery ? BUILD_MASTERY : BUILD_ALL);
    // BUILD_ALL takes its look from the building, so there is nothing to set up without one.
    if (coolingType == BUILD_ALL && !buildEntity) return;
    const Look look = lookOf(record);
    isBuildCooling = look.checks;
    icon_.setFrame(look.icon);
    icon_.setRotation(coolingType == PROMPT_ARMY ? 90 : 0);
    caption_.setText(look.caption);
    const auto queue = getQueue();
    // This only shows the tip. With no time left it leaves the visibility as it was, and
    // endCooling does the hiding.
    if (queue && queue->remaining() > 0) node().setVisible(true);
}

std::optional<Queue> cityBuildCoolingTip::getQueue() const {
    const auto running = [](int64_t type) { return VeskDGetCtrl<queueCtrl>().queryQueue(type); };
    // A promotion is looked up before the building is checked, since its queue is found by type
    // alone and needs no building.
    if (coolingType == PROMPT_ARMY) return running(gQueueTypeDef::prompt_army);
    if (!buildEntity) return {};
    switch (coolingType) {
    case BUILD_STAR: return buildEntity->getBuildStarQueue();
    case BUILD_STAR_SECOND: return buildEntity->getBuildStarSecondQueue();
    case BUILD_STATUE_BRAVE: return running(gQueueTypeDef::glorious_upgrade);
    case DIG_TREASURE: return running(gQueueTypeDef::endless_treasure_queue);
    // A mastery also ends here and uses the building's own queue.
    default: return buildEntity->getQueue();
    }
}

// --- What it shows

cityBuildCoolingTip::Look cityBuildCoolingTip::lookOf(const Cooling& record) const {
    const auto counted = [](const std::string& name, int64_t count) { return i18n("common_text_036", {{"name", name}, {"num", count}}); };
    switch (coolingType) {
    // The false turns off isBuildCooling, so a promotion counts down without the checks for free
    // finishing or help.
    case PROMPT_ARMY: return {"icon_jh.png", counted(armyDesRead::getName(record.armyid), record.armycount), false};
    case BUILD_MASTERY: return {"icon_updating_specialization.png", counted(specializationRead::getMasteryName(record.bid), record.lev)};
    case BUILD_STAR:
    case BUILD_STAR_SECOND: return {"icon_main_build_star.png", i18n("Glory_text_31", {{"build", ""}})};
    case BUILD_STATUE_BRAVE: return {"icon_main_build_star.png", i18n("Soldiers_armor_text_59")};
    case DIG_TREASURE: return {"icon_main_build_11.png", i18n("endless_treasures_text_03"), false};
    default: return lookOfWork();
    }
}

cityBuildCoolingTip::Look cityBuildCoolingTip::lookOfWork() const {
    using namespace BUILDID;
    const int64_t bid = buildEntity->getBuildBid();
    // Construction, upgrade and demolition come before the building's own trade: a barracks being
    // upgraded shows the upgrade icon, not its training icon.
    switch (buildEntity->getBuildState()) {
    case BUILD_STATE::BUILDING: return {"icon_main_build_09.png", i18n("common_text_043")};
    case BUILD_STATE::UPGRADEING: return {"icon_main_build_03.png", i18n("common_text_056")};
    case BUILD_STATE::DEMOLISHING: return {"icon_main_build_09.png", i18n("common_text_038")};
    default: break;
    }
    static constexpr std::pair<int, std::string_view> icons[] = {
        {STABLES, "icon_main_build_04.png"},       {RANGE, "icon_main_build_01.png"},      {FORTRESS, "icon_main_build_06.png"},
        {BARRACKS, "icon_main_build_07.png"},      {CHARIOT_PLANT, "icon_main_build_02.png"}, {ELITE_PALACE, "icon_Elite_train.png"},
        {BLACK_SMITH, "icon_main_build_08.png"},   {HOSTPITAL, "icon_main_build_10.png"},  {COLLEGE, "icon_main_build_05.png"},
        {NEBULA_PALACE, "icon_main_build_05.png"}, {MIRACLE, "icon_main_build_05.png"},    {MATERIAL_WORKSHOP, "icon_workshop_working.png"},
        {STAR_BRAVE_STATUE, "icon_main_build_armor_forging.png"},
    };
    const auto icon = std::ranges::find(icons, bid, [](const auto& each) { return int64_t{each.first}; });
    Look look{std::string(icon == std::end(icons) ? "icon_main_build_09.png" : icon->second), i18n("common_text_046")};
    const auto queue = getQueue();
    const auto job = buildEntity->getTrainingAidAndCount();
    // Without both a queue and a job the look keeps the trade's icon and the general caption.
    if (!queue || !job) return look;
    // The hospital is handled first because its caption counts the troops being cured rather than
    // naming the job. After it, the first id set in the queue's data decides: army, then
    // technology, then armor.
    if (bid == HOSTPITAL) {
        look.caption = i18n("common_text_064") + " " + VeskDConvertNumberWithUnit(double(VeskDGetCtrl<armyCtrl>().getCuringArmyCount(queue->qtype).value_or(0)));
    } else if (queue->data.armyid) {
        // Training an army is the one case in this method that switches the checks off.
        look = {look.icon, i18n("common_text_036", {{"name", armyDesRead::getName(job->id)}, {"num", job->count}}), false};
    } else if (queue->data.technologyID) {
        look.caption = collegeDesRead::getName(queue->data.technologyID);
    } else if (queue->data.armorId) {
        look.caption = i18n("Soldiers_armor_text_5", {{"name", publicRead::getName(queue->data.armorId)}, {"var", formatnumberthousands(queue->data.count)}});
    } else {
        look.caption = publicRead::getName(job->id);
    }
    return look;
}

// --- The countdown

void cityBuildCoolingTip::beginCooling() {
    if (!getQueue()) return;
    time_.setVisible(true);
    // The former timer goes first, so that calling this again leaves one timer and not two.
    VeskDManagerRemoveTimer(id(), timeHandler);
    // The first update happens at once, so the text and bar don't show old values until the timer
    // first fires.
    updateTime();
    timeHandler = VeskdCreateTimer(id(), [this](float) { updateTime(); });
}

void cityBuildCoolingTip::updateTime() {
    const auto queue = getQueue();
    if (!queue) return;
    // ottime, when set, replaces totaltime as the full length. With a length of 200 and 50 left
    // the bar stands at 75; a length of 0 gives a full bar and avoids dividing by zero.
    const int64_t total = queue->ottime.value_or(queue->totaltime), remaining = queue->remaining();
    time_.setText(VeskDConvertSecondToString(double(remaining)));
    bar_.setPercent(total > 0 ? 100 * float(total - remaining) / float(total) : 100);
    if (isBuildCooling && buildEntity) checkFree(remaining);
}

/// The ring closes and a bubble comes, or goes, each time that the building can be finished free, or no longer.
void cityBuildCoolingTip::checkFree(int64_t remaining) {
    const int64_t bid = buildEntity->getBuildBid();
    const bool star = coolingType == BUILD_STAR || coolingType == BUILD_STAR_SECOND || coolingType == BUILD_STATUE_BRAVE;
    const bool builds = buildEntity->getBuildState() != BUILD_STATE::NORMAL, studies = bid == BUILDID::COLLEGE || bid == BUILDID::MIRACLE;
    // Work of another kind can't be finished free, so only the alliance's help is looked at.
    if (!star && !builds && !studies) return void(checkAllianceHelp());
    // The limit depends on the work, in this order: star work, building work by the building's
    // level, then research.
    const int64_t free = star ? buildLogic::getFreeStrongTime() : builds ? buildLogic::getFreeSpeedUpTime(buildEntity->getBuildLv()) : VeskDGetCtrl<technologyCtrl>().getFreeSpeedUpTime();
    // The limit itself counts as free: with a limit of 300, 301 seconds left is not yet free and
    // 300 is.
    const bool now = remaining <= free;
    if (now == isFree) return void(checkAllianceHelp());
    // When free finishing ends just as the need for help changes, this update tells only of the
    // help. isFree stays true, so the next update comes back here, finds the help unchanged and
    // withdraws the free state.
    if (!now && checkAllianceHelp()) return;
    isFree = now;
    if (star) buildEntity->setIsCanSpeedUpStrongFree(now);
    else if (builds) buildEntity->setIsCanSpeedUpFree(now);
    else buildEntity->setIsCanResearchFree(now);
    tell(now);
    // Taking the bubble away may leave room for another, so the building is asked to update it
    // after the removal.
    if (!now && (star || builds)) buildEntity->updateTopTip();
}

// Returns true only when the need changed and was told, which checkFree uses to put off its own
// message.
bool cityBuildCoolingTip::checkAllianceHelp() {
    const bool needed = buildEntity->getIsNeedReqHelp();
    if (needed == isNeedReqHelp) return false;
    isNeedReqHelp = needed;
    tell(needed);
    if (!needed) buildEntity->updateTopTip();
    return true;
}

void cityBuildCoolingTip::tell(bool add) {
    const int64_t index = buildEntity->getBuildIndex();
    if (!add) return VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TOP_TIP{index, buildEntity, {}});
    // The plain tip is removed before the bubble is added at the same site.
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TIP{index});
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_BUILD_TOP_TIP{index, buildEntity, {}});
}

void cityBuildCoolingTip::endCooling() {
    VeskDManagerRemoveTimer(id(), timeHandler);
    time_.setText("");
    bar_.setPercent(0);
    node().setVisible(false);
    // The member is cleared before the building is used, so a later getQueue finds no building. It
    // also makes the next initData see a different building and reset what was told, even if it is
    // the same one again.
    cityBuildBaseEntity* building = std::exchange(buildEntity, nullptr);
    if (!building) return;
    const int64_t index = building->getBuildIndex();
    const std::string_view state = building->getState();
    const auto giveBack = [&] {
        // The floating return of resources is sent only for work that was cancelled.
        if (building->getIsCancel()) VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_HARVEST_FLOATING{.index = index, .buildEntity = building, .isResReturnBack = true});
    };
    if (state == "working") {
        // A hospital never goes on to harvesting and gives nothing back here; it goes straight to
        // idle. Other buildings harvest if they can, and otherwise return resources after a
        // cancel.
        const bool ready = building->getBuildBid() != BUILDID::HOSTPITAL && building->getIsCanHarvestTrain();
        if (!ready && building->getBuildBid() != BUILDID::HOSTPITAL) giveBack();
        building->setBlockState(ready ? "harvesting" : "idle");
        building->setIsWaitTraining(false);
    } else if (state == "building") {
        giveBack();
        building->setBlockState("idle");
    } else if (state == "demolishing") {
        // With no cell left, the view is asked to remove the building, and the return keeps the
        // steps below from touching it.
        if (!building->getBuildCell()) return VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD{index});
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TOP_TIP{.buildIndex = index});
        building->setBlockState("idle");
    }
    building->changeState();
    building->updateLv();
    // The work that could be finished free is over, so both flags are cleared for the next job.
    building->setIsCanSpeedUpFree(false);
    building->setIsCanResearchFree(false);
}
