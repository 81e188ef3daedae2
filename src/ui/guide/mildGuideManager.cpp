#include "ui/guide/mildGuideManager.h"

#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefineTask.h"
#include "base/lists.h"
#include "base/records/guide.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/input/heard.h"
#include "engine/phone/phone.h"
#include "engine/store/table.h"
#include "state/alliance/allianceMgr.h"
#include "state/army/armyCtrl.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/queues/queueCtrl.h"
#include "state/wardrobe/dressShop.h"
#include "state/worldMap/cityLook.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/basePanel.h"
#include "ui/costs.h"
#include "ui/guide/gameIdleGuideView.h"
#include "ui/guide/hand.h"
#include "ui/mainScene.h"
#include "ui/navigation.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/playerFacts.h"
#include "ui/scenes.h"
#include "ui/shownMap.h"
#include "ui/timers.h"

using engine::Node;
using engine::Ref;
using engine::Value;
namespace kinds = gNewPLayerTaskType;

namespace {
/// The way to where a task is done: a screen, opened with a record, or a building, its operation and what to press on the panel that this
/// opens.
struct Route {
    int task = 0;
    int64_t bid = 0;
    std::string operation, panel, target, screen;
    Value record;
    bool allied = false;                         // who has no alliance joins one first
    std::vector<std::pair<int64_t, int>> build;  // whose building isn't that high is led to raise it first
    int level = 0;                               // the way ends when the building has it; 0: nowhere
    COLUMNS(task, bid, operation, panel, target, screen, record, allied, build)
};
const engine::Table<Route> routes("guideRoutes");

const char* const handName = "guideHand";
constexpr int64_t noSuchBuilding = 99;  // no building has it, so the city points at a free site

struct Leading {
    Route route;  // under way; task 0: nowhere
    std::map<std::string, Value, std::less<>> variates;
    std::optional<engine::WeakRef<basePanel>> end;  // the panel that the way leads to, once he is there
};
/// Whoever has closed that panel goes on by himself.
Leading& leading() {
    static Leading& leading = *new Leading;
    if (leading.end && !VeskDSearchPanelFromManager(leading.end->get())) leading = {};
    return leading;
}

engine::OwnerId owner() { return engine::ownerKey("mildGuideManager"); }

bool stands(int64_t bid) {
    const bool standsWithoutCell = bid == BUILDID::MATERIAL_WORKSHOP || bid >= BUILDID::LESURE_CENTER;
    return standsWithoutCell || VeskDGetCtrl<cityCtrl>().getBuildCount(bid);
}

/// From the building's ring on.
void leadFromRing(const Route& route, const Value& tab) {
    mildGuideManager::clean();
    leading().route = route;
    mildGuideManager::setVariate("buildTipPanel", {{"bid", route.bid}, {"queuePriority", true}, {"selTabIndex", tab}});
}
/// From a free site on.
void leadFromSite(int64_t bid) {
    mildGuideManager::clean();
    leading().route = {.task = kinds::BUILD_UPGRADE, .bid = bid, .panel = "buildCreateInfoPanel", .target = "Button_up"};
    mildGuideManager::setVariate("buildCreatePanel", {{"bid", bid}});
}

/// To that very building, or to a site for it.
void leadToWork(const BuildCell& work) {
    if (!work.lv) return mildGuideManager::starToBuild(work.bid);
    mildGuideManager::leadOnToUpgrade(work.bid);
    VeskDGotoCityBuild({.bid = work.bid, .iid = work.iid ? std::optional(work.iid) : std::nullopt});
}

/// To the building, or to a site for it when none stands yet.
void leadTo(const Route& route, const Value& tab) {
    if (!stands(route.bid)) return mildGuideManager::starToBuild(route.bid);
    leadFromRing(route, tab);
    const int64_t iid = VeskDGetCtrl<cityCtrl>().getBuildMaxLv(route.bid).iid;
    VeskDGotoCityBuild({.bid = route.bid, .iid = iid ? std::optional(iid) : std::nullopt});
}

/// To the next of that kind below the level, or else to a site for one more.
void leadToNext(int64_t bid, int level) {
    BuildCell next{.bid = bid};
    for (const BuildCell& cell : VeskDGetCtrl<cityCtrl>().getBuildCellList())
        if (cell.bid == bid && cell.state == BUILD_STATE::NORMAL && cell.lv < level && cell.lv > next.lv) next = cell;
    leadToWork(next);
    leading().route.level = level;
}

bool areWounded() {
    const auto& army = VeskDGetCtrl<armyCtrl>();
    return !army.getWoundedArmy().empty() || army.getCuringArmyCount(gQueueTypeDef::hostpital_queue);
}

/// Soldiers who still wait in their camps can march too. True: there were some.
bool callFromCamps() {
    bool anyCame = false;
    for (const int64_t camp : gSoldierCamps) {
        if (!VeskDGetCtrl<armyCtrl>().getTrainArmy(camp)) continue;
        VeskDGetCtrl<armyCtrl>().getTrainArmyReq(camp);
        anyCame = true;
    }
    return anyCame;
}

/// From the menu of what was chosen there on, as soon as the map is shown.
void leadFromMap() {
    constexpr float untilShown = 1;
    mildGuideManager::clean();
    mildGuideManager::leadOn("worldDispatchArmyView", "Button_go");
    VeskDDelayCallOnce(owner(), "menu", mildGuideManager::starToOccupy, untilShown);
}

void pointIn(std::string_view panelName, std::string_view target) {
    // The panel fills itself first.
    VeskDDelayCallOnce(
        owner(), "point",
        [panel = std::string(panelName), target = std::string(target)] {
            basePanel* shown = VeskDSearchPanelFromManagerByName(panel);
            Node* wanted = shown ? shown->gameGuide_getTarget(target) : nullptr;
            const Node* other = shown ? shown->node().find("shouzhi") : nullptr;  // the screen's own, at something better
            if (!wanted || VeskDIsGameGuide() || (other && other->visibleInScene())) return;
            const auto find = [shown = engine::WeakRef(shown), target, found = engine::WeakRef(wanted)]() mutable {
                const bool isGone = !found.get() || !found.get()->inScene();
                if (isGone && !engine::isTouched()) found = shown.get()->gameGuide_getTarget(target);  // which may scroll
                return found.get();
            };
            mildGuideManager::drawFingerToTarget(shown->node(), find);
        },
        0.4f);
}

/// Of a lord who is no stronger than he is.
bool canRaid(const MapObject& city) {
    const MarchOrder attack{.purpose = worldMapDefine::worldMapTipButtonType_gongji, .goal = city.id};
    return city.level <= VeskDGetCastleLv() && !VeskDGetCtrl<kingdomMapCtrl>().getMarchPlan(attack).refusal;
}

bool isOnMap(int task) {
    return task == kinds::KILL_MONSTER || task == kinds::COLLECT_RESOURCE || task == kinds::QUICK_TO_WORLD ||
           task == kinds::QUICK_TO_WORLD_GUIDE_LOSTRUINS;
}

constexpr int shortWay = 20;  // tiles

/// The strongest that he surely beats within a short march; what opens the next level may be farther.
std::optional<MapObject> preyFrom(int64_t leastLevel) {
    const auto& map = VeskDGetCtrl<kingdomMapCtrl>();
    const int64_t strongest = std::max<int64_t>(map.getEasyPreyLevel(), leastLevel);
    const auto isPrey = [&](const MapObject& object, int64_t least) {
        return object.type == gMapObjTypeDef::mapObjTypeNpc && least <= object.level && object.level <= strongest &&
               !isSought(Realm::seen(), object.id);
    };
    const auto closest = [&](int64_t least) {
        return map.getClosestObject([&](const MapObject& object) { return isPrey(object, least); });
    };
    if (strongest >= map.getMaxCanKillLevel())
        if (const auto prey = closest(strongest)) return prey;

    const MapObject city = map.getOwnCity();
    std::vector<MapObject> near = map.getObjects(city.mapId, city.area().grown(shortWay));
    std::erase_if(near, [&](const MapObject& object) { return !isPrey(object, leastLevel); });
    const auto worth = [&](const MapObject& prey) {
        return std::pair(prey.level, -distanceBetween(city.getTilePoint(), prey.getTilePoint()));
    };
    return near.empty() ? closest(leastLevel) : *std::ranges::max_element(near, {}, worth);
}

/// The closest, or one within a short march that still holds as much as he needs.
std::optional<MapObject> fieldOf(ItemId wanted, int64_t needed) {
    const auto& map = VeskDGetCtrl<kingdomMapCtrl>();
    const auto closest = [&](int64_t least) {
        return map.getClosestObject([&](const MapObject& object) {  // of what is heavier, a small army brings home next to nothing
            const bool isFree = object.type == gMapObjTypeDef::mapObjTypeResource && !object.holder && object.amount >= least;
            const ItemId resource = isFree ? kindOf(object).resource : 0;
            const bool isWanted = wanted ? resource == wanted : resource == gIDDef::FOOD || resource == gIDDef::WOOD;
            return isWanted && !isSought(Realm::seen(), object.id);
        });
    };
    const auto rich = closest(needed);
    const bool isNear = rich && distanceBetween(map.getOwnCity().getTilePoint(), rich->getTilePoint()) <= shortWay;
    return isNear ? rich : closest(0);
}

/// What he can hunt, gather or explore, or a lord whom he can raid, near his city; or an ally whom he can help. `what`: the resource, the
/// least level of a monster, or 1 for a raid.
std::optional<MapObject> goalFor(int task, int64_t what, int64_t needed) {
    using namespace gMapObjTypeDef;
    const auto& map = VeskDGetCtrl<kingdomMapCtrl>();
    if (task == kinds::KILL_MONSTER) return preyFrom(what);
    if (task == kinds::COLLECT_RESOURCE) return fieldOf(what, needed);
    if (task == kinds::QUICK_TO_WORLD && !what) return map.getAllyToReinforce();
    return map.getClosestObject([&](const MapObject& object) {
        if (task == kinds::QUICK_TO_WORLD_GUIDE_LOSTRUINS)
            return object.type == mapObjTypeRelics && !object.holder && !isSought(Realm::seen(), object.id);
        return object.isCity() && canRaid(object);
    });
}

/// What he is told when there is none.
std::string whyNoGoal(int task, int64_t what) {
    return i18n(task == kinds::KILL_MONSTER                     ? "newplayer_text_noPrey"
                : task == kinds::COLLECT_RESOURCE               ? "newplayer_text_noField"
                : task == kinds::QUICK_TO_WORLD_GUIDE_LOSTRUINS ? "newplayer_text_noRuins"
                : what                                          ? "newplayer_text_noFoe"
                                                                : "newplayer_text_noAlly");
}

/// Who can't march hears why, and what would change that once he can research; or he is led to his camps.
void leadToMap(int task, int64_t what, int64_t needed) {
    const std::string obstacle = whyNoMarch();
    if (!obstacle.empty() && !stands(BUILDID::COLLEGE)) return VeskDShowMsgTip(obstacle);
    if (!VeskDEnoughTroops()) return;
    if (!callFromCamps() && mildGuideManager::starToTrain()) return;
    const auto goal = goalFor(task, what, needed);
    if (goal && VeskDGotoWorldMapPoint({.tilePoint = goal->getTilePoint(), .isSelected = true})) return leadFromMap();
    if (goal || worldMapDefine::isInWarForbid()) return;  // he has been told why
    VeskDGotoWorldMapPoint();
    VeskDShowMsgTip(whyNoGoal(task, what));
}

/// False: it doesn't open now.
bool leadToScreen(const Route& route) {
    const bool pointsThere = !route.target.empty(), isOpen = pointsThere && VeskDSearchPanelFromManagerByName(route.panel);
    Value where = route.record;
    if (route.task == kinds::DRESS_SHOP)
        if (const auto castle = cheapestCastle(Realm::seen())) where.set("dressID", castle->dress);
    if (!isOpen && !VeskDOpenPanel(route.screen, where)) return false;
    if (pointsThere) pointIn(route.panel, route.target);
    return true;
}

void dropMildHand() {
    if (Node* hand = engine::scene().find(handName)) hand->remove();
}

/// The panel, interface, city or map in which it stands.
Node& screenOf(Node& node) {
    Node* screen = &node;
    while (screen->parent() && screen->parent() != &engine::scene() && screen->parent() != MainScene::panelLayer())
        screen = screen->parent();
    return *screen;
}
}  // namespace

// --- Ways

bool mildGuideManager::starMildByNewPlayerQuestID(int task, const Value& params) {
    const int level = int(params.value("level", int64_t{0}));
    const bool isForAlly = task == kinds::QUICK_TO_WORLD && !params.value("what", int64_t{0});
    if (isForAlly && !VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) return starMildByNewPlayerQuestID(kinds::JOIN_ALLIANCE);
    if (isOnMap(task)) return leadToMap(task, params.value("what", int64_t{0}), params.value("needed", int64_t{0})), true;
    if (task == kinds::LEVELUP_RESOURCE_ANY) return leadToNext(params.value("bid", int64_t{BUILDID::FARM}), level), true;
    if (task == kinds::TREAT && !areWounded()) {
        VeskDShowMsgTip(i18n("newplayer_text_noWounded"));
        return starMildByNewPlayerQuestID(kinds::KILL_MONSTER);
    }
    const Route* known = routes.find(task);
    if (!known) return false;
    if (known->allied && !VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) return starMildByNewPlayerQuestID(kinds::JOIN_ALLIANCE);
    for (const auto& [bid, level] : known->build) {
        if (VeskDGetCtrl<cityCtrl>().getBuildMaxLv(bid).lv >= level) continue;
        VeskDShowMsgTip(i18n("overview_text_01", {{"build", buildDescribeRead::getName(bid)}, {"lv", level}}));
        return starToUpgrade(bid);
    }
    if (known->target == "promotable" && starToTrain()) return true;
    Route route = *known;
    route.bid = params.value("bid", route.bid);
    route.operation = params.value("key", task == kinds::TRAIN_SOLDIERS && route.bid == BUILDID::FORTRESS ? "OpBuild" : route.operation);
    route.level = level;
    if (!route.screen.empty()) return leadToScreen(route);
    if (!route.bid) return false;
    leadTo(route, params["selTabIndex"]);
    return true;
}

bool mildGuideManager::starMildByNewPlayerStringParam(std::string_view guideId, int64_t needed) {
    const auto parts = VeskDStringSplit(guideId, ":");
    const auto number = [&](size_t place) { return place < parts.size() ? std::atoll(std::string(parts[place]).c_str()) : 0; };
    const int task = int(number(0));
    if (!number(1)) return starMildByNewPlayerQuestID(task);
    return starMildByNewPlayerQuestID(task, {{isOnMap(task) ? "what" : "bid", int64_t(number(1))}, {"needed", needed}});
}

bool mildGuideManager::starMildByEverydayTaskID(int everydayTaskID, const Value& jumpData) {
    namespace daily = gEverydayTaskType;
    struct Way {
        int daily, task;
        int64_t bid = 0;
    };
    static constexpr Way ways[] = {
        {daily::COLLECT_FOOD, kinds::HARVEST_RESOURCE, BUILDID::FARM},
        {daily::COLLECT_WOOD, kinds::HARVEST_RESOURCE, BUILDID::SAWMILL},
        {daily::COLLECT_IRON, kinds::HARVEST_RESOURCE, BUILDID::IRON_MINE},
        {daily::COLLECT_MITHRIL, kinds::HARVEST_RESOURCE, BUILDID::STEEL},
        {daily::COLLECT_CRYSTAL, kinds::HARVEST_RESOURCE, BUILDID::CRYSTAL_MINE},
        {daily::ATTACK_MONSTER, kinds::KILL_MONSTER},
        {daily::RESEARCH_TECHNOLOGY, kinds::RESEARCH_TECHNOLOGY},
        {daily::CURE_SOLDIER, kinds::TREAT},
        {daily::TRAIN_ARMY_INFANTRY, kinds::TRAIN_SOLDIERS, BUILDID::CHARIOT_PLANT},
        {daily::TRAIN_ARMY_ARCHER, kinds::TRAIN_SOLDIERS, BUILDID::RANGE},
        {daily::TRAIN_ARMY_CAVALRY, kinds::TRAIN_SOLDIERS, BUILDID::STABLES},
        {daily::TRAIN_ARMY_CHARISTS, kinds::TRAIN_SOLDIERS, BUILDID::BARRACKS},
        {daily::BUILD_TRAP, kinds::TRAIN_SOLDIERS, BUILDID::FORTRESS},
        {daily::LOGIN_REWARD, kinds::LUCKY_CARD},
        {daily::TIME_REWARD, kinds::TIME_REWARD},
        {daily::ALLIANCE_HELP, kinds::ALLIANCE_HELP},
        {daily::ALLIANCE_DONATE, kinds::ALLIANCE_DONATE},
        {daily::ARMY_HELP, kinds::QUICK_TO_WORLD},
        {daily::COST_GOLD, kinds::BAG_SHOP_CENTER},
        {daily::WISH_RESOURCE, kinds::MAKE_A_WISH},
        {daily::CHALLENGE_ARENA, kinds::ARENA},
        {daily::UPGRADESTAR_BUILD, kinds::BUILDSTAR_UPGRADE, BUILDID::CASTLE},
    };
    if (everydayTaskID == daily::UPGRADE_BUILD) return starToWork(), true;
    const auto* way = findIn(ways, everydayTaskID, &Way::daily);
    if (!way) return false;
    return starMildByNewPlayerQuestID(way->task, way->bid ? Value{{"bid", way->bid}} : jumpData);
}

bool mildGuideManager::starToUpgrade(int64_t bid) { return starMildByNewPlayerQuestID(kinds::BUILD_UPGRADE, {{"bid", bid}}); }

/// A building has to be high enough for stars, and the brave statue gets its own once the castle has enough.
void mildGuideManager::starToStars(int64_t bid) {
    const bool isOpen = buildLogic::isBuildingStarUnlock(bid, VeskDGetCtrl<cityCtrl>().getBuildMaxLv(bid).iid);
    if (bid == BUILDID::STAR_BRAVE_STATUE) {
        if (isOpen) return starToStatue("OpstatueBrave");
        const std::string castle = buildDescribeRead::getName(BUILDID::CASTLE);
        return VeskDShowMsgTip(i18n("soldier_text_01", {{"name", castle}, {"lv", CASTLE_STARLV56_LIMITED}}));
    }
    VeskDRemoveAllPanelFromManager();
    if (isOpen) {
        starMildByNewPlayerQuestID(kinds::BUILDSTAR_UPGRADE, {{"bid", bid}});
    } else {
        VeskDShowMsgTip(i18n("Glory_text_41"));
        starToUpgrade(bid);
    }
}

/// While the statue works, its ring offers that work only.
void mildGuideManager::starToStatue(const std::string& operation) {
    struct Work {
        int64_t queueType;
        const char *name, *operation;
    };
    const Work works[] = {{gQueueTypeDef::glorious_upgrade, "Soldiers_armor_text_58", "OpstatueBrave"},
                          {gQueueTypeDef::craft_study, "Soldiers_armor_text_2", "OpProcessStudy"},
                          {gQueueTypeDef::armor_forging, "Soldiers_armor_text_3", "OpWarframeForg"}};
    const auto lead = [](const Value& way) {
        VeskDRemoveAllPanelFromManager();
        starMildByNewPlayerQuestID(kinds::TO_BUILD_STATUE_BRAVE, way);
    };
    const auto busy =
        std::ranges::find_if(works, [](const Work& work) { return VeskDGetCtrl<queueCtrl>().queryQueue(work.queueType).has_value(); });
    const bool isOffered = busy == std::end(works) || (busy->operation == operation && busy->queueType != gQueueTypeDef::glorious_upgrade);
    if (isOffered) return lead({{"key", operation}});
    VeskDShowMsgBox(i18n("Soldiers_armor_text_72", {{"var", i18n(busy->name)}}), i18n("common_text_204"), i18n("common_text_185"),
                    [lead, at = busy->operation](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES) lead({{"key", at}, {"queuePriority", true}});
                    });
}

void mildGuideManager::leadOnToUpgrade(int64_t bid) {
    if (!stands(bid)) return leadFromSite(bid);
    Route route = *routes.find(kinds::BUILD_UPGRADE);
    route.bid = bid;
    leadFromRing(route, {});
}

void mildGuideManager::starToBuild(int64_t bid) {
    leadFromSite(bid);
    VeskDGotoCityBuild({.bid = bid, .iid = noSuchBuilding});
}

bool mildGuideManager::starToTrain() {
    if (VeskDGetCtrl<armyCtrl>().getInnerCityNormalArmy() > 0) return false;
    VeskDRemoveAllPanelFromManager();
    VeskDShowMsgTip(i18n(areWounded() ? "newplayer_text_healFirst" : "newplayer_text_trainFirst"));
    return starMildByNewPlayerQuestID(areWounded() ? kinds::TREAT : kinds::TRAIN_SOLDIERS);
}

/// To the castle, else to what is missing, else to the lowest building.
static void leadToOneOf(const std::vector<BuildCell>& works) {
    if (works.empty()) return VeskDShowMsgTip(i18n("common_text_noWork"));
    const auto urgency = [](const BuildCell& work) {
        constexpr int castle = -2, missing = -1;
        return work.bid == BUILDID::CASTLE ? castle : stands(work.bid) ? work.lv : missing;
    };
    leadToWork(*std::ranges::min_element(works, {}, urgency));
}

void mildGuideManager::starToWork() { leadToOneOf(buildLogic::worksWaiting()); }

void mildGuideManager::starToRaise() {
    std::vector<BuildCell> works = buildLogic::worksWaiting();
    if (std::ranges::any_of(works, &BuildCell::lv)) std::erase_if(works, [](const BuildCell& work) { return !work.lv; });
    leadToOneOf(works);
}

void mildGuideManager::leadOn(std::string_view panel, std::string_view target) {
    leading().route = {.task = kinds::BUILD_UPGRADE, .panel = std::string(panel), .target = std::string(target)};
    leading().end.reset();
}

void mildGuideManager::starToOccupy() {
    if (ShownMap* map = VeskDShownMap()) map->pointAtMenu();
}

// --- On the way

void mildGuideManager::updatePanelShow(std::string_view name) {
    const Route& route = leading().route;
    if (!route.task) return;
    if (name == "mainCityView") VeskDSendMessage(MESSAGE_SHOW_BUILD_TIP_BUTTON_HAND{0.3f, route.operation});
    else if (name == "buildCreatePanel") pointIn(name, "Button_build");
    else if (name == route.panel) {
        leading().end = VeskDSearchPanelFromManagerByName(name);
        pointIn(name, route.target);
    }
}

void mildGuideManager::setVariate(std::string_view owner, const Value& values) {
    leading().variates.insert_or_assign(std::string(owner), values);
}
Value mildGuideManager::getVariate(std::string_view owner, std::string_view key) {
    const auto found = leading().variates.find(owner);
    if (found == leading().variates.end()) return {};
    return key.empty() ? found->second : found->second[key];
}
void mildGuideManager::updateIndex(int64_t slot) { leading().variates["buildTipPanel"].set("index", slot); }

void mildGuideManager::wasRaised(int64_t bid, int level) {
    Route& route = leading().route;
    if (route.bid == bid && route.level && level >= route.level) route = {};
}

bool mildGuideManager::leadsToWorkAt(int64_t bid) { return leading().route.bid == bid && !leading().route.operation.empty(); }

bool mildGuideManager::leadsTo(std::string_view operation) { return leading().route.operation == operation; }

void mildGuideManager::operationBegun(std::string_view operation) {
    Route& route = leading().route;
    if (route.operation == operation && route.panel.empty()) route = {};
}

void mildGuideManager::clean() {
    dropMildHand();
    leading() = {};
    VeskDManagerRemoveTimerByTarget(owner());
}

// --- Hands

void mildGuideManager::drawFingerToTarget(Node& target) {
    drawFingerToTarget(target, [&target] { return &target; });
}
void mildGuideManager::drawFingerToTarget(Node& within, std::function<Node*()> find) {
    dropMildHand();
    const auto target = [within = engine::WeakRef(&within), find = std::move(find)] { return placeOf(within.get() ? find() : nullptr); };
    showHand(screenOf(within), target).name = handName;
}

void mildGuideManager::createNoticeLine(std::vector<std::string> lines, engine::Fn<> callback) {
    const auto speaker = engine::create<gameIdleGuideView>();
    speaker->setMsgs(std::move(lines));
    speaker->setEndCallBack(std::move(callback));
    speaker->show();
}
