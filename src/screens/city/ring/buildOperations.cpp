#include "screens/city/ring/buildOperations.h"

#include <algorithm>

#include "base/constants/activityDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/edition.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/guideDef.h"
#include "base/constants/queueTypeDef.h"
#include "screens/city/buildings/cityBuildBaseEntity.h"
#include "screens/city/buildings/cityBuildingInfo.h"
#include "state/activities/activityShowCtrl.h"
#include "state/alliance/allianceMgr.h"
#include "state/army/resurrectionCtrl.h"
#include "state/city/buildFacts.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/commonCheck.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/guide/guideCtrl.h"
#include "state/masteries/specializationRead.h"
#include "state/purchases/exaltedPrivilegeCtrl.h"
#include "state/purchases/exclusiveVipRead.h"
#include "state/purchases/premiumStoreCtrl.h"
#include "state/purchases/privilegeGiftCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/dialogs/commonSpeedUpByItemBox.h"
#include "ui/features.h"
#include "ui/nodes/mirroring.h"

using namespace BUILDID;
using Buttons = std::vector<const factionCtrl::Button*>;

namespace {
bool isOneOf(int64_t bid, std::initializer_list<int64_t> kinds) { return std::ranges::count(kinds, bid); }
bool guideDone(std::string_view module) { return !VeskDGetCtrl<guideCtrl>().isGuideNotCompleted(module); }

/// The configured operations, to which rules add some and from which they take others. Each stands there once.
class Offered {
public:
    explicit Offered(const std::vector<int64_t>& configured) {
        for (const int64_t id : configured) put(VeskDGetCtrl<factionCtrl>().getBuildTipButtonCfgById(id));
    }
    void add(std::string_view operation, bool when = true) {
        if (when) put(VeskDGetCtrl<factionCtrl>().getButtonByOpName(operation));
    }
    void remove(std::string_view operation, bool when = true) {
        if (when) std::erase_if(buttons_, [&](const auto* button) { return button->OpName == operation; });
    }
    void keep(std::initializer_list<std::string_view> operations) {
        std::erase_if(buttons_, [&](const auto* button) { return !std::ranges::count(operations, button->OpName); });
    }
    bool has(std::string_view operation) const { return std::ranges::count(buttons_, operation, &factionCtrl::Button::OpName); }
    Buttons sorted() && {
        std::ranges::stable_sort(buttons_, {}, &factionCtrl::Button::OpSortIndex);
        if (VeskDFIsRA()) std::ranges::reverse(buttons_);
        return std::move(buttons_);
    }

private:
    void put(const factionCtrl::Button* button) {
        if (button && !std::ranges::count(buttons_, button->OpName, &factionCtrl::Button::OpName)) buttons_.push_back(button);
    }
    Buttons buttons_;
};

bool getHasAnySpeedUpTool(const cityBuildBaseEntity& building) {
    const int64_t type = building.getQueueType().value_or(0);
    return type == gQueueTypeDef::radiance_war_hostpital_queue || hasSpeedUpItems(type);
}

bool inAllianceWithTreasure() {
    return VeskDGetCtrl<cityCtrl>().getBuildMaxLv(DEPOT).lv >= DEPOT_LV_ALLIANCE_TRRASURE && VeskDGetCtrl<allianceMgr>().hasJoinAlliance();
}

/// Whoever has spent enough for anything that is given for it.
bool checkExclusiveVip() {
    using namespace exclusiveVipRead;
    const auto& exalted = VeskDGetCtrl<exaltedPrivilegeCtrl>();
    const auto total = int64_t(VeskDGetCtrl<premiumStoreCtrl>().getDollor());
    return !getPrivilegeList(exalted.getTotalScores()).empty() || !exalted.getWelfareInfo().empty() ||
           !getRechargeGiftInfo(total).empty() || getReachRechargeInfo(total).tier || getweeklyHistoryRechargeNeedGold() <= total;
}

void offerUpgrade(Offered& offered, int64_t bid, int64_t iid, int level) {
    const bool full = buildLogic::buildLvIsFull(bid, iid), war = level >= CASTLE_MAXLV_NOWAR;
    offered.remove("OpUpgrade", full || war);
    offered.add("OpWar", war && !full && cityltCtrl::isOpenWL(bid) && buildLogic::isBuildingUnlock(bid, iid));
}

void offerIdle(Offered& offered, const cityBuildBaseEntity& building, int64_t bid) {
    const int castle = VeskDGetCtrl<cityCtrl>().getCastleLevel();
    const auto& gifts = VeskDGetCtrl<privilegeGiftCtrl>();
    const bool training = building.getIsTraining();
    if (!training) offerUpgrade(offered, bid, building.getIid(), building.getBuildLv());
    if (bid == LESURE_CENTER) {
        offered.add("OpBadgeBourse", castle >= CASTLE_LV30_LIMITED);
        offered.add("OpFriend", castle >= CASTLE_LV6_LIMITED);
        offered.add("OpForeignPavilion",
                    VeskDGetCtrl<activityShowCtrl>().isActivityOpen(gActivityTimeActivityID::EXOTIC_PAVILION_ACTIVITY));
    }
    offered.add("OpCityGift", bid == CASTLE && !gifts.getCurCanBuyRechargeID().empty());
    offered.add("OpAllianceTreasure", bid == DEPOT && inAllianceWithTreasure());
    const bool treeBears = VeskDGetCtrl<resurrectionCtrl>().getResurrectionState() == gResurrectionActivityState::OPEN;
    offered.add("OpResuscitate",
                (bid == cityBuildConstDef::fixedBuildDef::ResurrectionHall && !building.getIsLocked()) || (bid == HOSTPITAL && treeBears));
    offered.add("OpPremiumVipMall", bid == CARGO_SHIP);
    offered.add("OpMilitaryFortress", bid == HALL_OF_WAR && VeskDIsMilitaryFOpen());
    offered.add("OpBoostByTool", buildLogic::getOutBuildIsResBuild(bid) && building.getBoostToolNum() > 0 && !building.getHasBuff());
    offered.add("OpSpeedUpByTool", training && (!VeskDGetBuildTypeByBid(bid) || bid == HOSTPITAL) && getHasAnySpeedUpTool(building));
}

void offerStars(Offered& offered, const cityBuildBaseEntity& building, int64_t bid) {
    const int64_t iid = building.getIid();
    const bool isStatue = bid == STAR_BRAVE_STATUE;
    if (!commonCheck::isOn("BUILD_STAR") || (bid != CASTLE && !guideDone(gGuideModule::CITY_STAR_LV))) return;
    if (!cityltCtrl::isOpenStar(bid) || !buildLogic::isBuildingStarUnlock(bid, iid) || buildLogic::buildStarLvIsFull(bid, iid)) return;
    if (!isStatue && building.getBuildLv() < CASTLE_LV90_LIMITED) return;
    if (building.getBuildStarState() == BUILD_STAR_STATE::UPGRADEING) offered.add("OpStarSpeedUp");
    else offered.add(isStatue ? "OpstatueBrave" : "OpStarUpgrade");
}

void offerStatue(Offered& offered, const cityBuildBaseEntity& building) {
    const bool noFrames = !VeskDIsBrave8Level(), rises = building.getBuildStarState() == BUILD_STAR_STATE::UPGRADEING;
    offered.remove("OpWarframeForg", noFrames || (rises && !building.getIsTraining()));
    offered.remove("OpWarframeStoreroom", noFrames);
    if (building.getIsTraining()) {
        offered.remove("OpstatueBrave");
        offered.remove(buildDescribeRead::getQueueType(STAR_BRAVE_STATUE) == gQueueTypeDef::craft_study ? "OpWarframeForg"
                                                                                                        : "OpProcessStudy");
    } else {
        offered.remove("OpProcessStudy", rises);
    }
}

void forbidInWar(Offered& offered, int64_t bid) {
    const bool noSoldiers = worldMapDefine::isInWarForbidSoldier(true);
    const bool trains = gTrainsTroops(bid);
    offered.remove("OpSpeedUpByGold", (noSoldiers && trains) || (bid == HOSTPITAL && worldMapDefine::isInRadiance()));
    offered.remove("OpSpeedUpByTool", noSoldiers && trains);
    offered.remove("OpTrade", noSoldiers || worldMapDefine::isInLegendLord());
    offered.remove("OpIntetior", worldMapDefine::inInCrossWar());
}

/// A locked building only tells about itself, and of some features when they open.
void forbidLocked(Offered& offered) {
    offered.add("OpDetails");
    offered.keep({"OpDetails", "OpArtifact"});
}
}  // namespace

int ringStateOf(cityBuildBaseEntity& building) {
    const int state = building.getBuildState();
    const bool works = isOneOf(state, {BUILD_STATE::BUILDING, BUILD_STATE::UPGRADEING, BUILD_STATE::DEMOLISHING});
    return works && !building.getBuildQueue() ? BUILD_STATE::NORMAL : state;
}

Buttons ringOperations(int64_t bid) {
    const auto tips = VeskDGetCtrl<factionCtrl>().getCityBuildTipsInfo(bid);
    return tips && tips->CityBuildingState == eCBS_Normal ? Offered(tips->NormalOperateList).sorted() : Buttons{};
}

Buttons ringOperations(cityBuildBaseEntity& building) {
    const int64_t bid = building.getBuildBid();
    const int state = ringStateOf(building);
    const auto tips = VeskDGetCtrl<factionCtrl>().getCityBuildTipsInfo(bid);
    if (!tips || state > BUILD_STATE::DEMOLISHING) return {};
    const bool idle = state == BUILD_STATE::NORMAL;
    Offered offered(!idle ? tips->CoolingOperateList : building.getIsTraining() ? tips->TrainingOperateList : tips->NormalOperateList);
    const auto& gifts = VeskDGetCtrl<privilegeGiftCtrl>();
    if (idle) {
        offerIdle(offered, building, bid);
    } else {
        offered.add("OpSpeedUpByTool", getHasAnySpeedUpTool(building));
        if (state == BUILD_STATE::UPGRADEING) {
            offered.add("OpCityGift", bid == CASTLE && !gifts.getCurCanBuyRechargeID().empty());
            offered.add("OpAllianceTreasure", bid == DEPOT && inAllianceWithTreasure());
            offered.add("OpMilitaryFortress", bid == HALL_OF_WAR && VeskDIsMilitaryFOpen());
        }
    }
    offered.add("OpCityLevelGift", bid == WALLS && !gifts.getCurWallGiftRechargeID().empty());
    offered.add("OpMastery", !IsArClient() && guideDone(gGuideModule::BUILD_MASTERY) && specializationRead::getMasteryMaxLv(bid) > 0);
    offered.remove("OpGodEquipment", !gQueueTypeDef::miraculous_weapon_unlock.exists());
    offered.add("OpExclusiveVip", bid == CARGO_SHIP && checkExclusiveVip());
    if (const auto artifacts = commonCheck::setting("ARTIFACT"); artifacts && bid == BLACK_SMITH) {
        offered.add("OpArtifact", *artifacts);
        offered.remove("OpArtifact", !*artifacts);
    }
    offerStars(offered, building, bid);
    if (bid == STAR_BRAVE_STATUE) offerStatue(offered, building);
    if (idle) forbidInWar(offered, bid);
    if (building.getIsLocked()) forbidLocked(offered);
    return std::move(offered).sorted();
}
