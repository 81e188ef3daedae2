/*
 * Moves a building between its named states and runs what belongs to each change. setState() turns
 * the recorded build state into a wanted blockState, changeState() turns that into an event, and
 * doEvent() lets targetOf() judge it before it switches state_ and calls the hook. The hooks show
 * and hide workers, panels and effects, and may ask for a further state themselves. Building,
 * demolishing and locking are left through reset alone.
 */
#include <map>

#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/records/mainCity.h"
#include "engine/dev/log.h"
#include "screens/city/buildings/cityBuildBaseEntity.h"
#include "ui/costs.h"
#include "ui/timers.h"

// What a building is doing, and what begins and ends with it.

using namespace BUILDID;

/// Where an event leads; from the states that are not named it is refused.
static std::string_view targetOf(std::string_view state, std::string_view event) {
    // An empty result means refusal, so resetting an idle building does not run onafterreset()
    // again.
    if (event == "reset") return state == "idle" ? "" : "idle";
    const bool free = state == "none" || state == "idle";
    const bool busy = state == "working" || state == "harvesting";
    if (event == "lock") return state == "none" ? "locking" : "";
    if (event == "build") return free || busy ? "building" : "";
    if (event == "work") return free || state == "harvesting" ? "working" : "";
    if (event == "harvest") return free || state == "working" ? "harvesting" : "";
    if (event == "demolish") return free || busy ? "demolishing" : "";
    return "";
}

bool cityBuildBaseEntity::doEvent(std::string_view event) {
    const std::string_view target = targetOf(state_, event);
    if (target.empty()) return false;
    // Runs before state_ changes and before onafterreset() clears isCancel, which
    // onleavebuilding() still has to read.
    if (state_ == "building") onleavebuilding();
    // The new state must stand before the hooks run: waitForQueue() can ask for idle from within
    // onafterbuild(), and that request has to be judged from building, not from the state before
    // it.
    state_ = target;
    if (event == "reset") onafterreset();
    else if (event == "build") onafterbuild();
    else if (event == "work") onafterwork();
    else if (event == "harvest") onafterharvest();
    else if (event == "demolish") onafterdemolish();
    return true;
}

void cityBuildBaseEntity::changeState() {
    static const std::map<std::string_view, std::string_view> events = {{"idle", "reset"},         {"locking", "lock"},
                                                                        {"building", "build"},     {"working", "work"},
                                                                        {"harvesting", "harvest"}, {"demolishing", "demolish"}};
    // at() throws for a blockState that has no event here, such as none.
    if (state_ != blockState) doEvent(events.at(blockState));
}

void cityBuildBaseEntity::setState(int buildState) {
    const int64_t kind = getBuildBid();
    const bool underWork =
        buildState == BUILD_STATE::BUILDING || buildState == BUILD_STATE::UPGRADEING || buildState == BUILD_STATE::DEMOLISHING;
    if (buildState == BUILD_STATE::NORMAL) {
        if (kind == MATERIAL_WORKSHOP) {
            // A workshop can have finished goods and work in progress at once. Idle comes first,
            // then harvesting, then working, so training has the last word; for the inner
            // buildings below, harvesting wins instead.
            moveTo("idle");
            if (getIsCanHarvestTrain()) moveTo("harvesting");
            if (getIsTraining()) moveTo("working");
            return;
        }
        const bool inner = VeskDGetBuildTypeByBid(kind) == BUILD_TYPE::INNER;
        if (inner && getIsCanHarvestTrain()) setBlockState("harvesting");
        else setBlockState((inner || kind == HOSTPITAL) && getIsTraining() ? "working" : "idle");
    } else if (underWork && getBuildQueue()) {
        setBlockState(buildState == BUILD_STATE::DEMOLISHING ? "demolishing" : "building");
    } else if (underWork) {
        engine::log(engine::LogLevel::Warning, "city", "building " + std::to_string(kind) + " is under work, but no queue works on it");
        setBlockState("idle");
    }
    // For a build state of neither kind blockState stays as it was and is applied again.
    changeState();
}

void cityBuildBaseEntity::reInit() {
    // While this flag is set, leaving the building state does not play the upgrade effect, so it
    // is dropped only after the cell has been read in again.
    setIsReconnected(true);
    setIsWaitTraining(false);
    collected_ = 0;
    moveTo("idle");
    if (const auto cell = getBuildCell()) initWithBuildCell(*cell);
    else initWithoutCell();
    setIsReconnected(false);
    onAfterReconnected();
}

/// A workshop's finished material may be known a little later than the workshop.
void cityBuildBaseEntity::delayUpdateState() {
    if (getBuildBid() == MATERIAL_WORKSHOP && blockState == "idle" && getIsCanHarvestTrain()) moveTo("harvesting");
}

// --- What begins and ends

void cityBuildBaseEntity::onafterreset() {
    hideAnimBuildWorker();
    hideAnimWorking();
    hideWorkDone();
    showZAnimation();
    setHarvestState(CITYBUILD_HARVESTSTATE::CITYBUILD_HARVESTSTATE_NONE);
    isCanSpeedUpFree = isCancel = false;
    queueDirty = true;
    // Reset has just hidden the working animation, so a HOSTPITAL with training under way asks for
    // working again.
    if (getBuildBid() == HOSTPITAL && getIsTraining()) moveTo("working");
    if (getBuildBid() == EMBASSY) updateAllianceHelpList();
    updateViewAfterReset();
    if (isCanSpeedUpStrongFree || getIsNeedReqHelp()) showTopTipEffect();
}

/// Worker and countdown, as long as the builders are there.
void cityBuildBaseEntity::waitForQueue(const std::optional<Queue>& running) {
    // A queue that has run out counts as missing, so a late call does not bring the worker back.
    if (!running || running->remaining() <= 0) {
        moveTo("idle");
        updateLv();
        return;
    }
    showAnimBuildWorker();
    showCoolingPanel();
}

void cityBuildBaseEntity::onafterbuild() {
    queue = getBuildQueue();
    queueDirty = true;
    waitForQueue(queue);
}

void cityBuildBaseEntity::onafterdemolish() {
    queue = getBuildQueue();
    if (queue) waitForQueue(queue);
}

void cityBuildBaseEntity::onafterwork() {
    setIsWaitTraining(false);  // it was accepted
    queueDirty = true;
    showAnimWorking();
    if (!producesResource()) showCoolingPanel();
}

void cityBuildBaseEntity::onafterharvest() {
    queueDirty = true;
    if (getBuildState() == BUILD_STATE::NORMAL) showWorkDone();
}

void cityBuildBaseEntity::onleavebuilding() {
    if (!isCancel && !isReconnected) showEffectUpgrade();
    if (getBuildBid() == WISHING_WELL) VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_WISHINGWELL_VIEW{});
    updateViewAfterBuild();
}
