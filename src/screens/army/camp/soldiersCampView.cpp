#include "screens/army/camp/soldiersCampView.h"

#include "base/constants/buildDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/constants/wholeDefineItem.h"
#include "base/constants/wholeDefineTask.h"
#include "base/records/army.h"
#include "base/records/city.h"
#include "base/records/effects.h"
#include "base/records/items.h"
#include "base/records/research.h"
#include "base/settings.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "screens/army/camp/dissolveSoldiersView.h"
#include "screens/army/camp/soldierAttributes.h"
#include "screens/army/camp/soldierFigure.h"
#include "screens/army/camp/soldiersDetailView.h"
#include "screens/army/camp/soldierSkillSingle.h"
#include "screens/army/camp/warframeWearing.h"
#include "screens/city/buildings/cityBuildMgr.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyltCtrl.h"
#include "state/city/buildLogic.h"
#include "state/commonCheck.h"
#include "state/descriptions/armyDesRead.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/items/backpackCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/scrollers.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/commonResourcesMenu.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"
#include "ui/widgets/controls/commonSlider.h"
#include "ui/widgets/queueBlock.h"

REGISTER_VIEW(soldiersCampView)

using engine::Value;

soldiersCampView::soldiersCampView() : basePanel("soldiersCampView"), isWarForbid(worldMapDefine::isInWarForbidSoldier(true)) {
    isHideCurrentSceneView = true;
    bindBtnClose();
    onPress(train_, [this] { btnTrainClickCallBack(); });
    onPress(trainNow_.getBtnInstance(), [this] { btnTrainNowClickCallBack(); });
    onPress(wear_, [this] { btnWearClickCallBack(); });
    onPress(child<engine::Button>("Button_info"), [this] { showInfoNode(); });
    onPress(child<engine::Button>("Button_dissolve"), [this] { dismiss(); });
    onPress(child<engine::Button>("Button_trap"), [] { VeskDShowHelpMsgTip(i18n("common_text_328")); });
    onPress(child<engine::Button>("Button_elite"), [] { VeskDShowHelpMsgTip(i18n("common_text_3233")); });
    onPress(child<engine::Button>("Button_tip"), [] { VeskDShowHelpMsgTip(i18n("common_text_4353")); });
    onPress(child<engine::Button>("Button_tool"), [] {
        VeskDOpenPanel("trainArmyLimitView", {{"itemType", gItemType::SINGLE_TRAIN_ADD_COUNT}});
    });
    onPress(jump_, [this] { leadToRequirement(); });
    onPress(promote_, [this] { promote(); });
    slider_.setSliderCallBack([this](int64_t count) {
        tableCurSoldier.armyCount = count;
        updateTrainNode();
    });
    queue_.setEndListener([this] { queueOver(); });
    queue_.setSpeedUpListener([this] { again(); });
    queue_.setForbidden(isWarForbid);
    widget<commonResourcesMenu>("CCS_commonResourcesMenu_up").setNeedScale(true);
    trainNow_.setColor(gBtnColorDef::YELLOW);
    trainNow_.setBtnSize(trainNow_.node().size());
    wear_.setTitle(i18n("Soldiers_armor_text_26"));
    jump_.setTitle(i18n("common_text_477"));
    eliteNotice_.setText(i18n("common_text_3231"));
    lucky_.setVisible(false);
}

void soldiersCampView::open(const Value& record) {
    if (const ItemId armyid = record.value("armyid", ItemId{0}))
        return initDataWithArmyID(armyid, armyLogic::getTrapLV(armyid) ? TRAIN_TYPE::TRAP : TRAIN_TYPE::SOLDIERS);
    const int64_t bid = record.value("bid", int64_t{BUILDID::CHARIOT_PLANT});
    initData(bid, bid == BUILDID::FORTRESS ? TRAIN_TYPE::TRAP : TRAIN_TYPE::SOLDIERS, record.value("index", int64_t{0}),
             cityBuildMgr.getBuildByBid(bid));
}

void soldiersCampView::onMessageListener() {
    const auto refresh = [this](auto&) { updateView(true); };
    const auto blessing = [this](auto&) {
        updateLuckyBless();
        updateTrainNode();
    };
    const auto warframes = [this](auto&) {
        if (isWearing()) resetWarframeSlider();
    };
    VeskDAddMessage<MESSAGE_ARMY_DISMISSAL, MESSAGE_ARMY_TOOL_UPDATE, MESSAGE_MAINCITYVIEW_WEAR_WARFRAME_BACK>(this, refresh);
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, [this](auto&) {
        updateArmyInfo();
        attributes_.initData(armyid(), soldierAttributes::Look::Stands);
    });
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { updateTrainNode(); });
    VeskDAddMessage<MESSAGE_EFFECTS_CHANGED>(this, [this](auto&) {
        if (tableCurSoldier.armyData.iscantrain && !isWearing()) initSlier(true);  // which tells the costs, too
    });
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { updateToolTrainInfo(); });
    VeskDAddMessage<MESSAGE_SERVER_LUCKY_DAY_UPDATE, MESSAGE_SERVER_LUCKYBLESS_UPDATE>(this, blessing);
    VeskDAddMessage<MESSAGE_UI_PANDECT_ARMY>(this, [this](auto&) { again(); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_FORG_WARFRAME_BACK, MESSAGE_MAINCITYVIEW_WARFRAME_NOTIFY>(this, warframes);
    VeskDAddMessage<MESSAGE_ARMY_TRAIN_IMM_BACK>(this, [this](auto& back) {
        if (back.bid == tableCurSoldier.bid) updateView();
    });
}

/// Between the panel and the resources stand the figure and the wheel. A low screen has a smaller figure, a high one a larger.
void soldiersCampView::fitToScreen() {
    constexpr float usual = 960, least = 0.5f, most = 0.92f, atUsual = 0.78f, resources = 62, skillPitch = 74;
    const float height = layoutRoot()->size().h, lack = std::min(0.f, height - usual);
    child("Node_show").setScale(std::clamp(atUsual + (height - usual) / 400, least, most));
    above_.setPosition({above_.position().x, std::min(height - usual, 90.f)});
    for (int i = 0; i < skillSlots; ++i) {
        engine::Node& slot = skill(i).node();
        slot.setPosition({slot.position().x, float(skillSlots - 1 - i) * (skillPitch + lack / 10)});
        slot.setScale(1 + lack / 1500);
    }
    engine::Node& window = child("Panel_wheel");
    window.setSize({window.size().w, height - window.position().y - resources});
    if (!selectWheel) return;
    selectWheel->setSize(wheelSize());
    selectWheel->selectedCellIndex(*curIndex);
}

// --- Which building, which level

bool soldiersCampView::isElite() const { return tableCurSoldier.bid == BUILDID::ELITE_PALACE; }

void soldiersCampView::initData(int64_t bid, int type, int64_t index, cityBuildBaseEntity* building) {
    tableCurSoldier.bid = bid, tableCurSoldier.type = type, tableCurSoldier.index = index, buildEntity = building;
    auto& army = VeskDGetCtrl<armyCtrl>();
    if (army.getTrainArmy(bid)) army.getTrainArmyReq(bid);
    const auto levels = armyLogic::getCanTrainList(bid);
    tableSoldierList = levels.list;
    if (tableSoldierList.empty()) return;
    if (!curIndex) curIndex = chooseLevel(levels);
    if (const Value led = mildGuideManager::getVariate(className()); !selectWheel && led.value("bid", int64_t{0}) == bid)
        if (const int lv = led.value("lv", 0); 0 < lv && lv <= int(tableSoldierList.size())) curIndex = lv - 1;
    curIndex = std::clamp(*curIndex, 0, int(tableSoldierList.size()) - 1);
    train_.setTitle(i18n(isTrap() ? "common_text_042" : "common_text_061"));
    trainNow_.setTitleStr(i18n(isTrap() ? "common_text_379" : "common_text_317"));
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(buildDescribeRead::getName(bid));
    const auto queueType = buildDescribeRead::getQueueType(bid);
    const bool wasBusy = trianQueue.has_value();
    trianQueue = queueType ? VeskDGetCtrl<queueCtrl>().queryQueue(*queueType) : std::nullopt;
    if (!selectWheel) makeWheel();
    else updateView(!wasBusy);
    isTraining(trianQueue.has_value());
}

void soldiersCampView::again() { initData(tableCurSoldier.bid, tableCurSoldier.type, tableCurSoldier.index, buildEntity); }

/// The one trained last, or a better one that has become possible since.
int soldiersCampView::chooseLevel(const armyLogic::TrainList& levels) {
    const int best = std::max(0, levels.highest);
    const Value log = VeskDConfigGet(Config::SoldiersCampView_trainSoldiersLog).value_or(Value{})[std::to_string(tableCurSoldier.bid)];
    if (log.value("maxArmyId", ItemId{0}) != levels.list[size_t(best)].armyid) return best;
    const auto last = std::ranges::find(levels.list, log.value("trainArmyId", ItemId{0}), &armyLogic::Trainable::armyid);
    return last == levels.list.end() ? best : int(last - levels.list.begin());
}

void soldiersCampView::initDataWithArmyID(ItemId armyid, int type) {
    VeskDHideCurrentSceneViewAndMainUI({.isHideCurrentSceneView = false, .isHideMainUI = false}, &node());  // until it closes
    const int64_t bid = armyDesRead::getBuildID(armyid);
    const auto levels = armyLogic::getCanTrainList(bid).list;
    curIndex = int(std::ranges::find(levels, armyid, &armyLogic::Trainable::armyid) - levels.begin());
    initData(bid, type, 0, cityBuildMgr.getBuildByBid(bid));
}

// --- The wheel

static constexpr float wheelMargin = 140;  // how far a level may turn away before its name leaves the screen
engine::Size soldiersCampView::wheelSize() const { return {340, std::max(600.f, layoutRoot()->size().h - 270)}; }

void soldiersCampView::makeWheel() {
    Items nodes;
    for (size_t i = 0; i < tableSoldierList.size(); ++i) {
        soldierArray.push_back(engine::create<soldiersTrainScrollSingle>());
        soldierArray.back()->node().setAnchor({0.5f, 0.5f});
        nodes.push_back(&soldierArray.back()->node());
    }
    selectWheel = VeskDCreateWheelScrollView(nodes, wheelSize(), 130, {.circleR = 450, .endsInward = wheelMargin});
    selectWheel->setInertiaValue(0.1f);
    selectWheel->setItemSelectedListener([this](int place) { selected(place); });
    centre_.add(selectWheel).setPosition({VeskDFIsRA() ? 640 - selectWheel->size().w : 0, 0});
    selectWheel->selectedCellIndex(*curIndex);
    selectWheel->unfoldAction(0.3f);
    selected(*curIndex);
}

void soldiersCampView::turnWheelTo(int place) { selectWheel->selectedCellIndex(place - 1, 0.3f); }

void soldiersCampView::selected(int place) {
    if (armyid() == tableSoldierList[size_t(place)].armyid) return;
    if (voice_) VeskDPlayStopEffect(*voice_);
    voice_ = VeskDPlaySound("checkedSoldier", tableSoldierList[size_t(place)].armyid % 1000);
    curIndex = place;
    updateView();
    runTip();
}

// --- The level that is shown

soldierSkillSingle& soldiersCampView::skill(int place) {
    return widget<soldierSkillSingle>("CCS_soldierSkillSingle_" + std::to_string(place + 1));
}

void soldiersCampView::updateView(bool keepsCount) {
    if (tableSoldierList.empty()) return;
    tableCurSoldier.armyData = tableSoldierList[size_t(*curIndex)];
    figure_.initData(tableCurSoldier.armyData);
    updateLuckyBless();
    trapNode_.setVisible(isTrap());
    eliteNode_.setVisible(isElite());
    showArea();
    if (isWearing()) resetWarframeSlider();
    else if (tableCurSoldier.armyData.iscantrain) initSlier(keepsCount);
    attributes_.initData(armyid());

    const auto skills = armyDesRead::getSkill(armyid());
    for (int i = 0; i < skillSlots; ++i) {
        const bool has = i < std::ssize(skills);
        skill(i).node().setVisible(has);
        if (has) skill(i).initData(skills[size_t(i)]);
    }
    updateToolTrainInfo();
    updateArmyInfo();
}

/// Which of the lower area's states the level has: to be trained or worn, or what it still needs.
void soldiersCampView::showArea() {
    const bool isOff = armyltCtrl::isWarframeArmyID(armyid()) && !commonCheck::isOn("WARFRAME_WEAR");
    const bool trainable = tableCurSoldier.armyData.iscantrain && !isOff;
    trainNode_.setVisible(!trianQueue && trainable);
    untrainNode_.setVisible(!trianQueue && !trainable);
    line_.setVisible(trianQueue || trainable);
    requirement_.setText(isOff ? i18n("common_text_413") : requirement());
    jump_.setVisible(!isOff);
    trainGroup_.setVisible(!isWearing());
    trainNow_.node().setVisible(!isWearing() && !isElite());
    trainGroup_.setPosition(trainPlace_ + engine::Vec2(isElite() ? VeskDFSign(142) : 0, 0));  // alone: in the middle
    eliteNotice_.setVisible(false);
    queueNode_.setVisible(trianQueue.has_value());
    wear_.setVisible(isWearing());
}

void soldiersCampView::updateArmyInfo() {
    const auto& army = VeskDGetCtrl<armyCtrl>();
    own_.setText(i18n("common_text_531", {{"num", army.getArmyCount(armyid(), ARMY_OPTYPE::ALL_ARMY)}}));
    child<engine::Button>("Button_dissolve").setBright(army.getArmyCount(armyid(), ARMY_OPTYPE::NORMAL_ARMY) > 0 && !isWarForbid);
    const int64_t traps = army.getTrapTotalCount(), room = armyLogic::getTotalTrapCapacity().total;
    trapCount_.setText(i18n("common_text_329", {{"cur", traps}, {"max", room}}));
    trapCount_.setColour(traps >= room ? colours::good : engine::Colour{});
    updatePromoteIcon();
}

void soldiersCampView::updatePromoteIcon() {
    const auto& army = VeskDGetCtrl<armyCtrl>();
    tableSoldierList = armyLogic::getCanTrainList(tableCurSoldier.bid).list;
    for (size_t i = 0; i < soldierArray.size(); ++i) soldierArray[i]->initData(tableSoldierList[i], tableCurSoldier.type);
    const bool wears = army.isCanWearWarframe(armyid());
    promote_.setVisible(army.isCanPromote(armyid()) || wears);
    promote_.setTitle(i18n(wears ? "Soldiers_armor_text_26" : "arms_promotion_btn_01"));
    promote_.setBright(!isWarForbid && !VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::prompt_army));
}

/// What the building needs before it trains this level.
std::string soldiersCampView::requirement() const {
    const std::string name = buildDescribeRead::getName(tableCurSoldier.bid);
    if (armyltCtrl::isWarframeArmyID(armyid())) return i18n("Soldiers_armor_text_17", {{"var", 8}});
    if (tableCurSoldier.armyData.isStarArmy)
        return i18n("soldier_text_01", {{"name", name}, {"lv", int64_t(armyltCtrl::armyAttr(armyid(), ARMY_ATTR::STAR_LEVEL))}});
    const int level = int(armyltCtrl::armyAttr(armyid(), ARMY_ATTR::BARRACK_LEVEL));
    return i18n("common_text_327", {{"name", name}, {"lv", buildLogic::getBuildLvStr(level)}});
}

void soldiersCampView::leadToRequirement() {
    if (armyltCtrl::isWarframeArmyID(armyid())) return warframeWearing::leadToForge();
    VeskDRemoveAllPanelFromManager();
    mildGuideManager::starToUpgrade(tableCurSoldier.bid);
}

/// What is known of these troops runs through the strip without end.
void soldiersCampView::runTip() {
    constexpr float speed = 120, edge = 50;
    const std::string text = armyDesRead::getTip(armyid());
    engine::Node& strip = child("Panel_tip");
    auto& first = child<engine::Text>("Text_tip1");
    if (first.text() == text) return;
    strip.setVisible(!text.empty());
    first.setText(text);
    const float width = first.size().w, way = width + std::max(edge, strip.size().w - 2 * width - edge);
    const bool toRight = VeskDFIsRA();
    for (int i = 0; i < 2; ++i) {
        auto& line = child<engine::Text>(i ? "Text_tip2" : "Text_tip1");
        line.setText(text);
        line.setAnchor({toRight ? 1.f : 0.f, 0.5f});
        const float start = edge + way * float(i), sign = toRight ? 1 : -1;
        const engine::Vec2 begin{toRight ? strip.size().w - start : start, line.position().y};
        line.stopActions();
        line.run(engine::forever(engine::sequence({engine::place(begin), engine::moveBy(way / speed, {sign * way, 0})})));
    }
}

/// Items let the next trainings hold more soldiers.
void soldiersCampView::updateToolTrainInfo() {
    const auto boost = VeskDGetCtrl<armyCtrl>().getSingleAddInfo();
    const bool possible = !isElite() && !isTrap() && !isWearing();
    child("Node_tool_info").setVisible(possible && boost && boost->itemCount > 0);
    child("Button_tool")
        .setVisible(possible && !VeskDGetCtrl<backpackCtrl>().getItemsByEffect(gItemEffectDef::SINGLE_TRAIN_ADD_COUNT).empty());
    if (!boost) return;
    child<engine::Text>("Text_toolLeftTimes").setText(i18n("common_text_3528", {{"num", boost->itemCount}}));
    child<engine::Text>("Text_toolAddValue").setText(i18n("common_text_3529", {{"num", boost->addCount}}));
}

// --- The other buttons

void soldiersCampView::showInfoNode() {
    const auto details = engine::create<soldiersDetailView>();
    details->initData({tableCurSoldier.bid, tableCurSoldier.type, armyid()});
    details->show();
}

void soldiersCampView::dismiss() {
    if (!worldMapDefine::isInWarForbidSoldier()) openDismissal(armyid());
}

void soldiersCampView::promote() {
    const auto& army = VeskDGetCtrl<armyCtrl>();
    if (worldMapDefine::isInWarForbidSoldier()) return;
    if (VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::prompt_army)) return VeskDShowMsgTip(i18n("arms_promotion_text_02"));
    if (army.isCanWearWarframe(armyid())) {
        const auto kinds = army.getWarframeInfo(tableCurSoldier.bid);
        const auto kind = kinds.find(int(armyltCtrl::armyAttr(armyid(), ARMY_ATTR::ARMY_TYPE)));
        if (kind != kinds.end()) turnWheelTo(int(kind->second.armyid % 100));
        return;
    }
    VeskDRemoveAllPanelFromManager();
    mildGuideManager::starMildByNewPlayerQuestID(gNewPLayerTaskType::TROOP_FLAG);
}

engine::Node* soldiersCampView::gameGuide_getTarget(std::string_view itemName) {
    if (itemName == "Button_train" && !trainNode_.visible()) return trianQueue ? &queue_.goldButton() : nullptr;
    return basePanel::gameGuide_getTarget(itemName);
}
