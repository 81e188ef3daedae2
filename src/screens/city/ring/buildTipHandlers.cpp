#include "screens/city/ring/buildTipHandlers.h"

#include "base/calendar.h"
#include "base/constants/activityDef.h"
#include "base/constants/armyDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/guideDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/rechargeDef.h"
#include "base/constants/SDKDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "base/records/mainCity.h"
#include "base/records/trade.h"
#include "base/settings.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/phone/phone.h"
#include "screens/city/ring/buildTipButton.h"
#include "screens/masteries/masteryJumps.h"
#include "screens/masteries/masteryMainView.h"
#include "state/activities/activityCenterUICtrl.h"
#include "state/activities/activityShowCtrl.h"
#include "state/alliance/allianceMgr.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/city/exoticPavilionCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/guide/guideCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/badgeExchangeCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "state/masteries/specializationRead.h"
#include "state/player/gametop.h"
#include "state/player/lordInfoCtrl.h"
#include "state/purchases/privilegeGiftCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/trade/salesRoomAgCtrl.h"
#include "state/wars/conquestWarCtrl.h"
#include "state/worldMap/kingdomCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/dialogs/commonSpeedUpByItemBox.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/uiManager.h"
#include "ui/phone/links.h"
#include "ui/phone/userSDKManager.h"
#include "ui/playerFacts.h"
#include "ui/scenes.h"

using engine::Value;

namespace {
Value about(const RingTarget& at) {
    return {{"bid", at.bid}, {"iid", at.iid}, {"index", at.index}, {"lv", at.building ? at.building->getBuildLv() : 0}};
}
void open(std::string_view screen, const RingTarget& at, std::string_view field = {}, const Value& value = {}) {
    Value record = about(at);
    if (!field.empty()) record.set(field, value);
    VeskDOpenPanel(screen, record);
}
/// The ring closes after a tip, unless it says otherwise.
bool tell(std::string_view key, const std::vector<TextParameter>& parameters = {}, std::string_view icon = {}) {
    VeskDShowMsgTip(i18n(key, parameters), icon);
    return true;
}
bool activityOpen(int64_t id) { return VeskDGetCtrl<activityShowCtrl>().isActivityOpen(id); }

// --- Operations that only open a screen

struct Opens {
    std::string_view operation, screen, field = "";
    int64_t value = 0;
};
constexpr Opens screens[] = {
    {"OpResearch", "collegeView"},
    {"OpBuild", "soldiersCampView", "type", TRAIN_TYPE::TRAP},
    {"OpTrain", "soldiersCampView", "type", TRAIN_TYPE::SOLDIERS},
    {"OpHelp", "embassyView"},
    {"OpReinforcements", "reinforcementsView"},
    {"OpWish", "treasureHuntView"},
    {"OpEndlessTreasure", "endlessTreasureView"},
    {"OpDefend", "defendView"},
    {"OpMilitaryInfo", "watchTowerView"},
    {"OpCityInfo", "cityInfoView"},
    {"OpCityBuff", "citybuffView"},
    {"OpHeal", "hospitalView"},
    {"OpForging", "smithyView"},
    {"OpStoragebox", "storageBoxView"},
    {"OpPyramid", "pyramidView"},
    {"OpFriend", "friendView"},
    {"OpMilitaryPoint", "militaryRankSkillView", "skill", 1},
    {"OpDaylySign", "dailyLoginView"},
    {"OpMonthGift", "rechargeView", "category", gRechargeCenterCategory::MONTH},
    {"OpDailyReward", "questView", "tab", 2},
    {"OpPetMap", "petMapView"},
    {"OpWarTechnology", "warTechView"},
    {"OpGodEquipment", "godEquipmentView"},
    {"OpArtifact", "artifactInfoView", "type", 1},
    {"OpTrainHall", "heroTrainListView"},
    {"OpPrison", "heroJailListView"},
    {"OpMainMastery", "masteryMainView"},
    {"OpDrawing", "masteryDrawView"},
    {"OpMonumentLegend", "legendMView"},
    {"OpIntetior", "intetiorView"},
    {"OpProcessStudy", "processStudyView"},
    {"OpWarframeForg", "warframeForgView"},
    {"OpWarframeStoreroom", "warframeStoreroom"},
    {"OpstatueBrave", "buildUpgradeStatueBrave"},
    {"OpMilitaryFortress", "militaryFortressMainView"},
};
constexpr std::pair<std::string_view, std::string_view> newScreens[] = {
    {"OpPet", "PetFguiView"},
    {"OpWarGem", "WarGemMain"},
    {"OpMeteorMagic", "MeteoriteUI"},
    {"OpNebulaTechnology", "NebulaAreaTech"},
    {"OpNebulaTechnologyReward", "NewbulaAreaTechReward"},
};

/// Features that wait for the castle. The tip shows a level: its own, or a war level.
struct Gate {
    std::string_view operation;
    int castle;
    std::string_view tip;
    int shown;
    std::string_view icon = "";
    bool stays = false;
};
constexpr Gate gates[] = {
    {"OpPyramid", CASTLE_LV8_LIMITED, "common_text_1151", CASTLE_LV8_LIMITED, "btn_pyramid.png"},
    {"OpGodEquipment", CASTLE_LV40_LIMITED, "common_text_4094", 1, "", true},
    {"OpArtifact", CASTLE_LV16_LIMITED, "common_text_2417", CASTLE_LV16_LIMITED, "", true},
    {"OpForeignPavilion", CASTLE_LV4_LIMITED, "common_text_1973", CASTLE_LV4_LIMITED, "", true},
};

// --- The building itself

bool buttonInfoCall(const RingTarget& at) {
    const bool statue = at.bid == BUILDID::STAR_BRAVE_STATUE;
    open(statue ? "buildStatueBraveInfoPanel" : "buildInfoPanel", at);
    if (!statue) VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{});
    return true;
}
bool buttonUpgradeCall(const RingTarget& at) {
    open("buildCreateInfoPanel", at);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{});
    return true;
}
bool buttonStarUpgradeCall(const RingTarget& at) {
    open("buildStarUpgradePanel", at);
    const auto offset = buildLogic::getBuildStarJumpOffset(at.index);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{.xOffset = offset.x, .yOffset = offset.y, .yShare = 0.5f, .onLowest = true});
    return true;
}
bool buttonCityDecorateCall(const RingTarget& at) {
    open("castleChangeView", at);
    return true;
}
bool buttonCollectCall(const RingTarget& at) {
    if (at.building) at.building->doHarvesting();
    return true;
}
bool doBoost(const RingTarget& at) {
    if (!at.building) return true;
    static constexpr std::pair<int, std::string_view> yields[] = {{BUILDID::FARM, "bulidDyf_title_1002"},
                                                                  {BUILDID::SAWMILL, "bulidDyf_title_1003"},
                                                                  {BUILDID::IRON_MINE, "bulidDyf_title_1004"},
                                                                  {BUILDID::STEEL, "bulidDyf_title_1005"},
                                                                  {BUILDID::CRYSTAL_MINE, "common_text_3969"}};
    const auto* yield = findIn(yields, at.bid, [](const auto& each) { return int64_t{each.first}; });
    BuyBoxData question{.msg = !yield ? "" : i18n("common_text_535", {{"num", 1}, {"name", i18n(yield->second)}}),
                        .gold = at.building->getBoostGold(),
                        .title = i18n("common_text_054")};
    VeskDShowBuyBox(std::move(question), [building = engine::WeakRef(at.building)](int answer, bool) {
        if (building.get()) building.get()->doBoostCallBack(answer);
    });
    return true;
}
bool doBoostByTool(const RingTarget& at) {
    if (at.building) at.building->doRequestBoostByTool();
    return true;
}

// --- Speeding up

/// While a tutorial runs, nobody is asked.
bool doSpeedUpByGold(const RingTarget& at) {
    const auto queue = at.building ? at.building->getQueue() : std::nullopt;
    if (!queue) return true;
    if (at.building->getHasSpeedUpCooling()) {
        tell("common_text_3251", {{"time", VeskDConvertSecondToString(double(at.building->getSpeedUpCoolingTime()))}});
        return false;
    }
    if (endsForNothing(*queue)) return true;
    if (VeskDIsGameGuide()) VeskDGetCtrl<queueCtrl>().speedUpQueueReq(queue->qtype, SPEEDUP_TYPE::GOLD);
    else VeskDShowSpeedUpBox(*queue);
    return true;
}
bool doSpeedUpByTool(const RingTarget& at) {
    const auto queue = at.building ? at.building->getQueue() : std::nullopt;
    if (!queue || endsForNothing(*queue)) return true;
    openSpeedUpItems(queue->qtype);
    if (queue->qtype == gQueueTypeDef::radiance_war_hostpital_queue && !hasSpeedUpItems(queue->qtype)) tell("brightWar_text_48");
    return true;
}
bool buttonStarSpeedUpCall(const RingTarget& at) {
    const bool statue = at.bid == BUILDID::STAR_BRAVE_STATUE;
    for (const int64_t type :
         {gQueueTypeDef::build_star_queue, gQueueTypeDef::build_star_queue_privilege, gQueueTypeDef::glorious_upgrade}) {
        const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(type);
        if (!queue || queue->data.bid != at.bid || queue->data.iid != at.iid) continue;
        openSpeedUp(*queue, i18n(statue ? "Soldiers_armor_text_69" : "Glory_text_30"));
        break;
    }
    return true;
}

// --- Alliance, trade, arena, revival

bool buttonTradeCall(const RingTarget& at) {
    open(VeskDGetCtrl<allianceMgr>().hasJoinAlliance() ? "allianceMemberList" : "marketNoAlliance", at);
    VeskDSendMessage(MESSAGE_BUILD_TRADE{});
    return true;
}
bool buttonBadgeBourseCall(const RingTarget& at) {
    const int opensAt = VeskDGetCtrl<badgeExchangeCtrl>().getOpenLv();
    if (VeskDGetCastleLv() < opensAt) return tell("common_text_1151", {{"blv", opensAt}}, "301101.png");
    open("badgeBourseView", at);
    return true;
}
bool buttonAllianceBattleCall(const RingTarget& at) {
    if (!VeskDGetCtrl<allianceMgr>().hasJoinAlliance(true)) return tell("common_text_3692");
    open("allianceWarView", at);
    return true;
}
bool buttonAllianceTreasureCall(const RingTarget& at) {
    if (worldMapDefine::isInWarForbid(false, true)) return true;
    if (VeskDGetCtrl<conquestWarCtrl>().isPlayerConquestWarMigration()) return tell("common_text_2166");
    if (!VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) {
        uiManager::show("AllianceJoinView");
        return true;
    }
    open("allianceStoreHouseView", at);
    userSDKManager::logEvent(gSDKDef::TDonEvent::click_alliance_treasure, {{"position", 1}});
    return true;
}
bool buttonCounterSysCall(const RingTarget& at) {
    if (worldMapDefine::inInCrossWar()) return tell("common_text_3302");
    open("allianceCounterSysView", at, "tab", 2);
    return true;
}
bool buttonAuctionCall(const RingTarget& at) {
    if (!pyramidWarltCtrl::checkPwXianXiaSai()) return false;
    if (!VeskDGetCtrl<salesRoomAgCtrl>().checkOpenCond()) return tell("common_text_2486");
    const auto& guide = VeskDGetCtrl<guideCtrl>();
    const bool learns = guide.isFirstFightOver() && guide.isGuideNotCompleted(gGuideModule::AUCTION_INSIDE);  // on the older board
    const bool older =
        !activityOpen(gActivityTimeActivityID::NEW_SALESROOM_ACTIVITY) && activityOpen(gActivityTimeActivityID::SALESROOM_ACTIVITY);
    open(learns || older ? "tradeBoardView" : "newTradeBoardView", at);
    return true;
}
bool buttonArenaCall(const RingTarget& at) {
    if (!pyramidWarltCtrl::checkPwXianXiaSai()) return false;
    if (VeskDGetCtrl<lordInfoCtrl>().getSourceKid() > 0) return tell("common_text_3041");
    if (worldMapDefine::isInWarForbid(false, true)) return true;
    if (!activityOpen(gActivityTimeActivityID::ARENA_ACTIVITY)) return tell("common_text_699");
    if (VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::DRILL_GROUDS).lv < CASTLE_LV16_LIMITED)
        return tell("overview_text_01", {{"build", buildDescribeRead::getName(BUILDID::DRILL_GROUDS)}, {"lv", CASTLE_LV16_LIMITED}});
    if (VeskDGetCtrl<kingdomCtrl>().getCanMoveOut(gametop::getKingdomID())) return tell("migrate_notice_05");
    open("arenaReadyView", at);
    return true;
}
bool buttonResuscitateCall(const RingTarget& at) {
    const int hall = cityBuildConstDef::fixedBuildDef::ResurrectionHall;
    if (at.bid == BUILDID::HOSTPITAL) {
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_GO_TO_BUILD{.buildID = hall, .delay = 0.5f, .isSelected = true, .isShowHand = true});
        return false;
    }
    if (!worldMapDefine::isInWarForbid(false, false)) open("resurgenceTreeView", at);
    return true;
}
bool buttonStringOfLifeCall(const RingTarget& at) {
    if (!worldMapDefine::isInWarForbid(false, false)) open("lifeSpringsView", at);
    return true;
}
bool buttonForeignPavilionCall(const RingTarget&) {
    if (!activityOpen(gActivityTimeActivityID::EXOTIC_PAVILION_ACTIVITY)) return tell("common_text_2486");
    const auto& visit = VeskDGetCtrl<exoticPavilionCtrl>();
    const auto enter = [] { uiManager::show("ForeignPavilionActivity"); };
    const bool first = visit.getCurStage() == 1 && visit.getCurStep() == 1;
    if (first) mildGuideManager::createNoticeLine({i18n("exitic_pavillion_text_0147")}, enter);
    else enter();
    return true;
}
bool buttonMasteryCall(const RingTarget& at) {
    const int64_t mid = specializationRead::getMasteryID(at.bid);
    if (specializationRead::getMasteryState(at.bid, mid).state == MASTERY_STATE::canLock) {
        const auto list = engine::create<masteryMainView>();
        if (list->show()) list->doDelayAction(mid);
    } else {
        mainCityFunctions::masteryJumpToDetailView(at.bid, at.iid, false);
    }
    return true;
}

// --- Gifts and purchases

/// Remembers the first tap of a day: the button glows until then.
void seenToday(const Setting<int64_t>& setting) {
    if (!serviceFunctions::isSameDay(VeskDConfigGet(setting).value_or(0), serverTime())) VeskDConfigSet(setting, serverTime());
}
bool buttonPremiumVipMallCall(const RingTarget& at) {
    open("vipCenterView", at);  // all that is sold for VIP
    seenToday(Config::MainCityView_clickPremiumVipMallBtn);
    return true;
}
bool buttonPetExchangeCall(const RingTarget& at) {
    open("petExchangeView", at, "selTabIndex", mildGuideManager::getVariate("buildTipPanel", "selTabIndex"));
    mildGuideManager::setVariate("buildTipPanel", {});
    if (holdsPetPoints()) seenToday(Config::MainCityView_clickPetExchangeBtn);
    return true;
}
bool buttonVipCall(const RingTarget& at) {
    if (!pyramidWarltCtrl::checkPwXianXiaSai()) return false;
    open("exclusiveVipView", at);
    return true;
}
constexpr std::string_view fromRing = gRechargeActiveFromEnum::ROAD15;
bool buttonCityGiftCall(const RingTarget&) {
    if (!pyramidWarltCtrl::checkPwXianXiaSai()) return false;
    const auto gifts = VeskDGetCtrl<privilegeGiftCtrl>().getCurCanBuyRechargeID();
    if (!gifts.empty()) VeskDOpenPanel("castleLevelUpView", {{"rid", gifts.front()}, {"entrance", fromRing}});
    return true;
}
bool buttonWallGiftCall(const RingTarget&) {
    const auto gifts = VeskDGetCtrl<privilegeGiftCtrl>().getCurWallGiftRechargeID();
    if (!gifts.empty()) VeskDOpenPanel("wallLevelUpView", {{"rid", gifts.front()}, {"entrance", fromRing}});
    return true;
}

// --- Pages outside of the game

/// What was unread there has been read then.
template <void (*showPage)(), int64_t userSDKManager::MessageCount::*read>
bool outside(const RingTarget&) {
    if (engine::platform() == engine::Platform::Desktop) return tell("common_text_phonesOnly");
    auto& unread = userSDKManager::sdkMessageCount();
    unread.*read = 0;
    showPage();
    VeskDSendMessage(
        MESSAGE_MAINCITYVIEW_SHOW_COMMUNITYCENTER_MSG{unread.bbsCount + unread.serviceCount, unread.bbsCount, unread.serviceCount});
    return true;
}
void showForum() {
    VeskDGetCtrl<activityCenterUICtrl>().sendClearNewMsg(gActivityCenterUIEnum::MAIN_CITY_BILLBOARD);
    userSDKManager::showSocial();
}
void showNews() {
    userSDKManager::sdkMessageCount().noticeCount = 0;
    if (userSDKManager::isEN()) userSDKManager::openSDKWebLink(newsHomePage());
    else userSDKManager::openNoticeBorad();
}

using Run = bool (*)(const RingTarget& at);
constexpr std::pair<std::string_view, Run> operations[] = {
    {"OpDetails", buttonInfoCall},
    {"OpUpgrade", buttonUpgradeCall},
    {"OpWar", buttonUpgradeCall},
    {"OpStarUpgrade", buttonStarUpgradeCall},
    {"OpCityDecorate", buttonCityDecorateCall},
    {"OpCollect", buttonCollectCall},
    {"OpBoost", doBoost},
    {"OpBoostByTool", doBoostByTool},
    {"OpSpeedUpByGold", doSpeedUpByGold},
    {"OpSpeedUpByTool", doSpeedUpByTool},
    {"OpStarSpeedUp", buttonStarSpeedUpCall},
    {"OpTrade", buttonTradeCall},
    {"OpBadgeBourse", buttonBadgeBourseCall},
    {"OpAllianceBattle", buttonAllianceBattleCall},
    {"OpAllianceTreasure", buttonAllianceTreasureCall},
    {"OpCounterSys", buttonCounterSysCall},
    {"OpAuction", buttonAuctionCall},
    {"OpArena", buttonArenaCall},
    {"OpResuscitate", buttonResuscitateCall},
    {"OpSpringOfLife", buttonStringOfLifeCall},
    {"OpForeignPavilion", buttonForeignPavilionCall},
    {"OpMastery", buttonMasteryCall},
    {"OpPremiumVipMall", buttonPremiumVipMallCall},
    {"OpPetExchange", buttonPetExchangeCall},
    {"OpExclusiveVip", buttonVipCall},
    {"OpCityGift", buttonCityGiftCall},
    {"OpCityLevelGift", buttonWallGiftCall},
    {"OpDiscuss", outside<showForum, &userSDKManager::MessageCount::bbsCount>},
    {"OpSupport", outside<userSDKManager::showFAQs, &userSDKManager::MessageCount::serviceCount>},
    {"OpInfoCenter", outside<showNews, &userSDKManager::MessageCount::serviceCount>},
};
}  // namespace

bool holdsPetPoints() {
    const Backpack bag = VeskDGetCtrl<backpackCtrl>().getBackpack(gBackpackDef::PROPS);
    return std::ranges::any_of(bag.getList(),
                               [](const BagItem& item) { return backpackltCtrl::getItemType(item.id) == gItemType::PET_COIN; });
}

bool runOperation(std::string_view operation, const RingTarget& at) {
    const auto* gate = findIn(gates, operation, &Gate::operation);
    if (gate && VeskDGetCastleLv() < gate->castle) {
        tell(gate->tip, {{"blv", gate->shown}, {"level", gate->shown}, {"lv", gate->shown}}, gate->icon);
        return !gate->stays;
    }
    for (const auto& [name, run] : operations)
        if (name == operation) return run(at);
    for (const Opens& each : screens)
        if (each.operation == operation) open(each.screen, at, each.field, each.value);
    for (const auto& [name, screen] : newScreens)
        if (name == operation) uiManager::show(screen);
    return operation != "OpMainMastery";
}
