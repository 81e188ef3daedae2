#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/records/mainCity.h"
#include "screens/city/buildings/cityBuildBaseEntity.h"
#include "state/army/armyCtrl.h"
#include "state/city/buffCtrl.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/city/stuffWorkshopCtrl.h"
#include "state/heroes/equipmentCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/dialogs/dialogOptions.h"
#include "ui/panels/openers.h"
#include "ui/sound.h"
#include "ui/timers.h"

// What a building has produced, and what makes it produce more.

using namespace BUILDID;
using namespace CITYBUILD_HARVESTSTATE;

bool cityBuildBaseEntity::producesResource() const { return gCanHarvestBatchRes(int(getBuildBid())); }
bool cityBuildBaseEntity::canHarvestBatchRes() const { return producesResource(); }

// --- Each second

void cityBuildBaseEntity::beginTime() {
    endTime();
    updateTime();
    timeHandler = VeskdCreateTimer(id(), [this](float) { updateTime(); });
}
void cityBuildBaseEntity::endTime() { VeskDManagerRemoveTimer(id(), std::exchange(timeHandler, 0)); }

/// A full store shows at once: its two steps are taken together.
void cityBuildBaseEntity::reBeginTime() {
    if (!producesResource()) return;
    if (harvestState == CITYBUILD_HARVESTSTATE_UNDEFINED) setHarvestState(CITYBUILD_HARVESTSTATE_NONE);
    beginTime();
    updateTime();
}

int64_t cityBuildBaseEntity::getCurrentHarvest() const {
    const auto cell = getBuildCell();
    return cell ? int64_t(std::floor(cell->curres)) : 0;
}
int64_t cityBuildBaseEntity::getMaxHarvest() const { return buildLogic::getResOututMaxCount(getBuildBid(), getBuildLv(), getIid()).total; }

void cityBuildBaseEntity::updateTime() {
    const int work = getBuildState();
    if (work == BUILD_STATE::BUILDING || work == BUILD_STATE::UPGRADEING || work == BUILD_STATE::DEMOLISHING || work == BUILD_STATE::LOCK ||
        getIsLocked())
        return;
    updateBuff();
    const int64_t current = getCurrentHarvest();
    if (collected_ > 0 && current >= collected_) return;  // it was asked for
    collected_ = 0;
    const int before = harvestState;
    if (current == 0) {
        setHarvestState(CITYBUILD_HARVESTSTATE_NONE);
        if (state_ != "working") moveTo("working");
        return;
    }
    if (before == CITYBUILD_HARVESTSTATE_NONE) {
        if (state_ != "working") moveTo("working");
        setHarvestState(CITYBUILD_HARVESTSTATE_SOME);
    }
    if (before == CITYBUILD_HARVESTSTATE_SOME && getIsHarvestMuch(double(current), double(getMaxHarvest()))) {
        setHarvestState(CITYBUILD_HARVESTSTATE_MUCH);
        moveTo("harvesting");
        turnToHarvestView(true);
    }
}

// --- Collecting

bool cityBuildBaseEntity::getIsCanHarvestTrain() {
    switch (getBuildBid()) {
        case BLACK_SMITH:
            return VeskDGetCtrl<equipmentCtrl>().canGetEquipment();
        case MATERIAL_WORKSHOP:
            return VeskDGetCtrl<stuffWorkshopCtrl>().getDoneID().has_value();
        default:
            trainedArmy = VeskDGetCtrl<armyCtrl>().getTrainArmy(getBuildBid());
            return trainedArmy.has_value();
    }
}

void cityBuildBaseEntity::doHarvesting() {
    if (gTrainsTroops(getBuildBid()) || isOneOf({BLACK_SMITH, MATERIAL_WORKSHOP})) harvestTrainArmy();
    else if (VeskDGetBuildTypeByBid(getBuildBid()) == BUILD_TYPE::OUTER) harvestRes();
    else doEvent("reset");
}

void cityBuildBaseEntity::harvestTrainArmy() {
    const int64_t kind = getBuildBid();
    VeskDPlaySound("trainsoilder", kind);
    if (kind == BLACK_SMITH) return VeskDGetEquip();
    if (kind == MATERIAL_WORKSHOP) return VeskDGetCtrl<stuffWorkshopCtrl>().sendGetStuff();
    if (worldMapDefine::isInWarForbidSoldier()) return showTopTipEffect();  // they wait for the end of the war
    VeskDGetCtrl<armyCtrl>().getTrainArmyReq(kind);
}

/// The amount floats up when the realm has answered. Until then the building doesn't offer the same stock again.
void cityBuildBaseEntity::harvestRes() {
    const int64_t kind = getBuildBid();
    collected_ = std::max(int64_t{1}, getCurrentHarvest());
    VeskDPlaySound("trainsoilder", kind);
    VeskDGetCtrl<cityCtrl>().collectResReq(kind, getIid());
    doEvent("reset");
    turnToNormalView(true);
}

void cityBuildBaseEntity::harvestBatchRes() { VeskDSendMessage(MESSAGE_MAINCITYVIEW_COLLECT_BATCH_RES{getBuildBid()}); }

// --- Boosts

ItemId cityBuildBaseEntity::getBoostToolId(int64_t ofBid) {
    switch (ofBid) {
        case FARM:
            return 501501;
        case SAWMILL:
            return 501401;
        case IRON_MINE:
            return 501601;
        case STEEL:
            return 501701;
        case CRYSTAL_MINE:
            return 503201;
        default:
            return 0;
    }
}
int64_t cityBuildBaseEntity::getBoostToolNum() const {
    const ItemId item = getBoostToolId(getBuildBid());
    return item ? VeskDGetCtrl<backpackCtrl>().getItemCount(item) : 0;
}
int64_t cityBuildBaseEntity::getBoostGold() const { return cityltCtrl::getBoostGold(getBuildBid(), getBuildLv(), getBuildStarLv()); }

void cityBuildBaseEntity::doBoostCallBack(int answer) {
    if (answer == MSGBOX_CALLBACK_YES) doRequestBoostByGold();
}
void cityBuildBaseEntity::doRequestBoostByGold() {
    VeskDGetCtrl<cityCtrl>().speedUpResReq(getBuildBid(), getIid(), BUILD_EXCHANGE_MODE::GOLD);
}
void cityBuildBaseEntity::doRequestBoostByTool() {
    VeskDGetCtrl<cityCtrl>().speedUpResReq(getBuildBid(), getIid(), BUILD_EXCHANGE_MODE::TOOLS, getBoostToolId(getBuildBid()));
}

int64_t cityBuildBaseEntity::getBuffEffectType(int64_t ofBid) {
    switch (ofBid) {
        case FARM:
            return gBuffEffect::FOOD_OUTPUT_BOOST;
        case SAWMILL:
            return gBuffEffect::WOOD_OUTPUT_BOOST;
        case IRON_MINE:
            return gBuffEffect::IRON_OUTPUT_BOOST;
        case STEEL:
            return gBuffEffect::MITHRIL_OUTPUT_BOOST;
        case CRYSTAL_MINE:
            return gBuffEffect::CRYSTAL_OUTPUT_BOOST;
        default:
            return 0;
    }
}
std::optional<Buff> cityBuildBaseEntity::getBuff() const {
    const int64_t effect = getBuffEffectType(getBuildBid());
    return effect ? VeskDGetCtrl<buffCtrl>().getResourceBoostBuff(effect, getBuildBid(), getIid()) : std::nullopt;
}
int64_t cityBuildBaseEntity::getBuffRemainTime() const {
    const auto buff = getBuff();
    return buff ? buff->remaining() : 0;
}
int64_t cityBuildBaseEntity::getBuffTime() const {
    const auto buff = getBuff();
    return buff ? buff->time : 0;
}

/// The animation follows the buff that the realm gave.
void cityBuildBaseEntity::updateBuff() {
    const bool runs = getBuffRemainTime() > 0;
    if (runs == isShowBuff) return;
    isShowBuff = runs;
    if (runs) showAnimBoost();
    else hideAnimBoost();
}
