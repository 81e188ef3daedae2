/*
 * Runs the training panel of one building: a wheel of levels, the worth of the level in the
 * middle, and the ways to train, dismiss or promote it. Control enters through open or
 * initDataWithArmyID, which both end in initData; that loads the list of levels, settles curIndex,
 * builds the wheel once and looks up the running queue. Turning the wheel leads through selected
 * to updateView, which copies the list entry at curIndex into armyData, and the rest of the panel
 * reads from that copy. Messages come back either to updateView, for changed numbers, or to
 * initData, when the queue may have changed too.
 */
#include "app/game/buildView/soldiersCampView/soldiersCampView.h"

#include "app/common/core/settings.h"
#include "app/common/helpers/costs.h"
#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/loading.h"
#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/panels.h"
#include "app/common/helpers/scenes.h"
#include "app/common/helpers/sound.h"
#include "app/common/nodes/labels.h"
#include "app/common/nodes/mirroring.h"
#include "app/common/nodes/scrollers.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/constdef/buildDef.h"
#include "app/constdef/gameIDDef.h"
#include "app/constdef/queueTypeDef.h"
#include "app/constdef/wholeDefineItem.h"
#include "app/constdef/wholeDefineTask.h"
#include "app/game/buildPanels/buildCreateResBuySingle.h"
#include "app/game/cityBuild/cityBuildMgr.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/commonProgressBar.h"
#include "app/game/commonUIWidget/commonResourcesMenu.h"
#include "app/game/commonUIWidget/controls/commonGoldNormalBtn.h"
#include "app/game/commonUIWidget/controls/commonSlider.h"
#include "app/game/commonUIWidget/timerLabel.h"
#include "app/game/guide/mildGuideManager.h"
#include "app/game/viewClass.h"
#include "app/records/army.h"
#include "app/records/city.h"
#include "app/records/items.h"
#include "app/records/research.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyltCtrl.h"
#include "state/city/buildLogic.h"
#include "state/items/backpackCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/texts/armyDesRead.h"
#include "state/texts/buildDescribeRead.h"
#include "state/worldmap/worldMapDefine.h"

REGISTER_VIEW(soldiersCampView)

using engine::Value;

soldiersCampView::soldiersCampView()
    : basePanel("soldiersCampView"), queueTime_(VeskDCreateTimerLabel(engine::part<engine::Text>(queueBar_.node(), "Text_time"))) {
    isHideCurrentSceneView = true;
    bindBtnClose();
    // Wraps a handler so that the click sound comes before the action; the buttons bound through
    // it need no sound call of their own.
    const auto press = [](engine::Button& button, engine::Fn<> act) {
        button.onClick([act] {
            VeskDPlaySound();
            act();
        });
    };
    press(train_, [this] { btnTrainClickCallBack(); });
    press(trainNow_.getBtnInstance(), [this] { btnTrainNowClickCallBack(); });
    press(child<engine::Button>("Button_info"), [this] { showInfoNode(); });
    press(child<engine::Button>("Button_dissolve"), [this] { dismiss(); });
    press(child<engine::Button>("Button_trap"), [] { VeskDShowHelpMsgTip(i18n("common_text_328")); });
    press(child<engine::Button>("Button_elite"), [] { VeskDShowHelpMsgTip(i18n("common_text_3233")); });
    press(child<engine::Button>("Button_tip"), [] { VeskDShowHelpMsgTip(i18n("common_text_4353")); });
    press(child<engine::Button>("Button_tool"), [] {
        VeskDOpenPanel("trainArmyLimitView", {{"itemType", gItemType::SINGLE_TRAIN_ADD_COUNT}});
    });
    press(jump_, [this] { leadToRequirement(); });
    press(promote_, [this] { promote(); });
    // The slider is the one control that changes the count, so it stores the new value before
    // updateTrainNode works from it.
    slider_.setSliderCallBack([this](int64_t count) {
        armyCount = count;
        updateTrainNode();
    });
    widget<commonResourcesMenu>("CCS_commonResourcesMenu_up").setNeedScale(true);
    for (commonGoldNormalBtn* paid : {&trainNow_, &speedUp_}) {
        paid->setColor(gBtnColorDef::YELLOW);
        paid->setBtnSize(paid->node().size());
    }
    jump_.setTitle(i18n("common_text_477"));
    eliteNotice_.setText(i18n("common_text_3231"));
    // Hidden first, so that updateLuckyBless starts from a known state.
    lucky_.setVisible(false);
    updateLuckyBless();
}

// The type follows from the building unless the record names one: {bid: FORTRESS} gives traps,
// another bid gives soldiers, and an explicit "type" wins over both. Without a bid the panel shows
// CHARIOT_PLANT.
void soldiersCampView::open(const Value& record) {
    const int64_t bid = record.value("bid", int64_t{BUILDID::CHARIOT_PLANT});
    initData(bid, record.value("type", bid == BUILDID::FORTRESS ? TRAIN_TYPE::TRAP : TRAIN_TYPE::SOLDIERS),
             record.value("index", int64_t{0}), cityBuildMgr.getBuildByBid(bid));
}

void soldiersCampView::onMessageListener() {
    // The true is handed on to initSlier as keepsCount, unlike a change of level, which starts
    // again from 1.
    const auto refresh = [this](auto&) { updateView(true); };
    const auto blessing = [this](auto&) { updateLuckyBless(); };
    // Goes through initData with the panel's own fields. As curIndex and the wheel already exist,
    // the level on show stays, while the list and the queue are read anew.
    const auto again = [this](auto&) { initData(bid_, type_, index_, buildEntity); };
    VeskDAddMessage<MESSAGE_ARMY_DISMISSAL>(this, refresh);
    VeskDAddMessage<MESSAGE_ARMY_TOOL_UPDATE>(this, refresh);
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, refresh);
    // Resources touch only what can be afforded, so the wheel, the bars and the running strip are
    // left alone.
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { updateTrainNode(); });
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) {
        updateSpeedUpTool();
        updateToolTrainInfo();
    });
    VeskDAddMessage<MESSAGE_SERVER_LUCKY_DAY_UPDATE>(this, blessing);
    VeskDAddMessage<MESSAGE_SERVER_LUCKYBLESS_UPDATE>(this, blessing);
    VeskDAddMessage<MESSAGE_UI_PANDECT_ARMY>(this, again);
    VeskDAddMessage<MESSAGE_CITY_CELL_CHANGED>(this, again);  // its training began
    VeskDAddMessage<MESSAGE_ARMY_TRAIN_IMM_BACK>(this, [this](auto& back) {
        // The reply may belong to another building's training; then neither the loading sign on
        // trainNow_ nor the level shown here may change.
        if (back.bid != bid_) return;
        VeskDCloseLoading(&trainNow_.node());
        updateView();
    });
}

// --- Which building, which level

bool soldiersCampView::isElite() const { return bid_ == BUILDID::ELITE_PALACE; }

// May be called repeatedly. The ids are stored first because chooseLevel, isTrap and the wheel
// entries depend on them. With an empty list it returns early: no wheel is made, curIndex stays as
// it was, and updateView has its own check for that case.
void soldiersCampView::initData(int64_t bid, int type, int64_t index, cityBuildBaseEntity* building) {
    bid_ = bid, type_ = type, index_ = index, buildEntity = building;
    auto& army = VeskDGetCtrl<armyCtrl>();
    if (army.getTrainArmy(bid)) army.getTrainArmyReq(bid);
    const auto levels = armyLogic::getCanTrainList(bid);
    tableSoldierList = levels.list;
    if (tableSoldierList.empty()) return;
    // A place set beforehand by scrollToChoose, by initDataWithArmyID or by an earlier pass is
    // kept; chooseLevel decides only when there is none.
    if (!curIndex) curIndex = chooseLevel(levels);
    // Everything after this indexes the list with curIndex unchecked. With 10 levels, a place of
    // 10 (level not found) becomes 9, and a negative one becomes 0.
    curIndex = std::clamp(*curIndex, 0, int(tableSoldierList.size()) - 1);
    train_.setTitle(i18n(isTrap() ? "common_text_042" : "common_text_061"));
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(buildDescribeRead::getName(bid));
    trainNow_.setTitleStr(i18n(isTrap() ? "common_text_379" : "common_text_317"));
    // makeWheel ends in selected and so in updateView; an existing wheel needs only the refresh.
    if (!selectWheel) makeWheel();
    else updateView(true);
    const auto queueType = buildDescribeRead::getQueueType(bid);
    // A building without a queue type counts as not training. The refresh above still used the
    // former trianQueue, so isTraining has to follow with the new state.
    trianQueue = queueType ? VeskDGetCtrl<queueCtrl>().queryQueue(*queueType) : std::nullopt;
    isTraining(trianQueue.has_value());
}

/// The one trained last, or a better one that has become possible since.
int soldiersCampView::chooseLevel(const armyLogic::TrainList& levels) {
    // A negative highest means that no level can be trained yet; the first one is shown then.
    const int best = std::max(0, levels.highest);
    // A guide step for this building goes before the log. Its lv counts from 1 and is held to the
    // list: lv 3 gives place 2, and lv 12 of 10 levels gives place 9.
    if (const Value led = mildGuideManager::getVariate(className()); led.value("bid", int64_t{0}) == bid_ && led.value("lv", 0) > 0)
        return std::min(led.value("lv", 0), int(levels.list.size())) - 1;
    const Value log = VeskDConfigGet(Config::SoldiersCampView_trainSoldiersLog).value_or(Value{})[std::to_string(bid_)];
    // The log counts only while the best level is still the one noted in it. If level 5 was best
    // when level 3 was trained, the wheel opens at 3; once level 6 is possible, it opens at 6.
    if (log.value("maxArmyId", ItemId{0}) != levels.list[size_t(best)].armyid) return best;
    const auto last = std::ranges::find(levels.list, log.value("trainArmyId", ItemId{0}), &armyLogic::Trainable::armyid);
    // A logged id that is no longer in the list falls back to the best level.
    return last == levels.list.end() ? best : int(last - levels.list.begin());
}

void soldiersCampView::initDataWithArmyID(ItemId armyid, int type) {
    VeskDHideCurrentSceneViewAndMainUI({.isHideCurrentSceneView = false, .isHideMainUI = false}, &node());
    const int64_t bid = armyDesRead::getBuildID(armyid);
    const auto levels = armyLogic::getCanTrainList(bid).list;
    // Must be set before initData, or chooseLevel would pick the level. If the id is not in the
    // list, the result equals the list's size and initData pulls it back to the last place.
    curIndex = int(std::ranges::find(levels, armyid, &armyLogic::Trainable::armyid) - levels.begin());
    initData(bid, type, 0, cityBuildMgr.getBuildByBid(bid));
}

// Called once per panel, when selectWheel is still empty. It makes one entry for each level; nodes
// passes the same entries to the wheel as plain pointers, while soldierArray holds the Refs
// through which fillWheel updates them later.
void soldiersCampView::makeWheel() {
    Items nodes;
    for (size_t i = 0; i < tableSoldierList.size(); ++i) {
        soldierArray.push_back(engine::create<soldiersTrainScrollSingle>());
        soldierArray.back()->node().setAnchor({0.5f, 0.5f});
        nodes.push_back(&soldierArray.back()->node());
    }
    fillWheel();
    const engine::Size view{340, centre_.size().h};
    selectWheel = VeskDCreateWheelScrollView(nodes, view, 126, {.circleR = 450.f});
    selectWheel->setInertiaValue(0.1f);
    selectWheel->setItemSelectedListener([this](int place) { selected(place); });
    // In the mirrored layout the view stands at the computed x; otherwise it is moved left by its
    // own width of 340.
    centre_.add(selectWheel).setPosition({VeskDFPosX(300, 640) - (VeskDFIsRA() ? 0 : view.w), 0});
    selectWheel->selectedCellIndex(*curIndex);
    selectWheel->unfoldAction(0.3f);
    // Shows the first level even if the wheel has not reported it. If it has, the id check in
    // selected turns this into a no-op.
    selected(*curIndex);
}

void soldiersCampView::fillWheel() {
    // Entry i shows level i, and the number of entries stays that of the first fill, so
    // tableSoldierList must not be shorter than soldierArray.
    for (size_t i = 0; i < soldierArray.size(); ++i) soldierArray[i]->initData(tableSoldierList[i], type_);
}

void soldiersCampView::selected(int place) {
    // Coming to rest on the level already shown changes nothing, so the chosen count survives.
    if (armyData.armyid == tableSoldierList[size_t(place)].armyid) return;
    // armyid() still names the level before this one. It is zero before anything has been shown,
    // which keeps the panel silent while it opens. The sound is picked by the last three digits:
    // an id of 12007 gives 7.
    if (armyid()) VeskDPlaySound("checkedSoldier", tableSoldierList[size_t(place)].armyid % 1000);
    curIndex = place;
    armyCount = 1;
    updateView();
}

// --- The level that is shown

void soldiersCampView::updateView(bool keepsCount) {
    if (tableSoldierList.empty()) return;
    const auto& army = VeskDGetCtrl<armyCtrl>();
    // Has to come first: armyid(), requirement() and the methods called below all read armyData,
    // not the wheel.
    armyData = tableSoldierList[size_t(*curIndex)];
    const bool noWarframes = armyltCtrl::isWarframeArmyID(armyid());  // they are worn, not trained
    const bool trainable = armyData.iscantrain && !noWarframes;
    figure_.setFrame(armyDesRead::getPortrait(armyid()));
    figure_.setGrey(!armyData.iscantrain);
    own_.setText(i18n("common_text_531", {{"num", formatnumberthousands(army.getArmyCount(armyid(), ARMY_OPTYPE::ALL_ARMY))}}));

    trapNode_.setVisible(isTrap());
    const int64_t traps = army.getTrapTotalCount(), room = armyLogic::getTotalTrapCapacity().total;
    trapCount_.setText(i18n("common_text_329", {{"cur", formatnumberthousands(traps)}, {"max", formatnumberthousands(room)}}));
    // The full mark applies from exactly the limit on: 500 of 500 is coloured, 499 of 500 is not.
    trapCount_.setColour(traps >= room ? engine::Colour::hex(0xa6ec5a) : engine::Colour{});
    eliteNode_.setVisible(isElite());

    // While a queue runs, both nodes keep the visibility they have, so a refresh cannot bring the
    // training controls back over it.
    if (!trianQueue) {
        trainNode_.setVisible(trainable);
        untrainNode_.setVisible(!trainable);
    }
    requirement_.setText(noWarframes ? i18n("common_text_413") : requirement());
    jump_.setVisible(!noWarframes);
    if (trainable) initSlier(keepsCount);
    setBaseInfo();
    runTip();
    updateToolTrainInfo();

    // One button serves two purposes. If the troops can both be promoted and wear a warframe, the
    // title for wearing is shown.
    promote_.setVisible(army.isCanPromote(armyid()) || army.isCanWearWarframe(armyid()));
    promote_.setTitle(i18n(army.isCanWearWarframe(armyid()) ? "Soldiers_armor_text_26" : "arms_promotion_btn_01"));
    promote_.setBright(!VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::prompt_army));
    fillWheel();
}

/// What the building needs before it trains this level.
std::string soldiersCampView::requirement() const {
    const std::string name = buildDescribeRead::getName(bid_);
    // Star troops depend on a star level, others on a barrack level. The latter is given as a war
    // level when transformBuildLvToWarLv yields one, and as a plain number when it yields 0.
    if (armyData.isStarArmy)
        return i18n("soldier_text_01", {{"name", name}, {"lv", int64_t(armyltCtrl::armyAttr(armyid(), ARMY_ATTR::STAR_LEVEL))}});
    const int level = int(armyltCtrl::armyAttr(armyid(), ARMY_ATTR::BARRACK_LEVEL)), war = buildLogic::transformBuildLvToWarLv(level);
    return i18n("common_text_327", {{"name", name}, {"lv", war ? i18n("common_text_1948", {{"lv", war}}) : std::to_string(level)}});
}

// Fills three rows of text, bonus and bar. With a base of 120, a boosted value of 138.26 and a
// best of 400 in this building, the row shows 120, "+18.3" and a bar at 30.
void soldiersCampView::setBaseInfo() {
    struct Row {
        const char* name;
        std::string_view soldiers, traps;
        const char *title, *trapTitle;
        // Pointer to the Strength field that belongs to the row, so that one loop can subtract the
        // right base from the right boosted value.
        double armyLogic::Strength::*boosted;
    };
    // Traps share the widgets of soldiers but not their meaning: the second row holds ATK_DISTANCE
    // and the third POWER.
    static const Row rows[] = {
        {"attack", ARMY_ATTR::ATTACK, ARMY_ATTR::ATTACK, "common_text_319", "common_text_319", &armyLogic::Strength::attack},
        {"defend", ARMY_ATTR::DEFENSE, ARMY_ATTR::ATK_DISTANCE, "common_text_320", "common_text_322", &armyLogic::Strength::defence},
        {"blood", ARMY_ATTR::LIFE, ARMY_ATTR::POWER, "common_text_321", "common_text_097", &armyLogic::Strength::life},
    };
    const armyLogic::Strength boosted = armyLogic::getArmyShowADH(armyid());
    for (const Row& row : rows) {
        const std::string name = row.name;
        const std::string_view column = isTrap() ? row.traps : row.soldiers;
        const double base = armyltCtrl::armyAttr(armyid(), column), most = armyltCtrl::getMostAttrByBid(bid_, column);
        // Rounded to one decimal. Traps have no bonus, and a bonus of zero or less leaves the text
        // empty.
        const double bonus = isTrap() ? 0 : std::round((boosted.*row.boosted - base) * 10) / 10;
        child<engine::Text>("Text_" + name).setText(i18n(isTrap() ? row.trapTitle : row.title) + " " + numberText(base));
        child<engine::Text>("Text_" + name + "_value_add").setText(bonus > 0 ? "+" + numberText(bonus) : "");
        VeskDLoadingBarAction(child<engine::ProgressBar>("LoadingBar_" + name), most > 0 ? float(std::min(100.0, base * 100 / most)) : 0);
    }
}

/// What is known of these troops runs through the strip without end.
void soldiersCampView::runTip() {
    constexpr float speed = 120, edge = 50;
    const std::string text = armyDesRead::getDes(armyid());
    engine::Node& strip = child("Panel_tip");
    auto& first = child<engine::Text>("Text_tip1");
    // updateView comes here on every refresh; without this check, the strip would jump back to its
    // start each time.
    if (first.text() == text) return;
    strip.setVisible(!text.empty());
    first.setText(text);
    // The distance between the two copies, at least the text plus 50. A strip of 400 with a text
    // of 300 gives 350, so the second copy starts at 400, just outside; a text of 100 gives 100 +
    // 150 = 250, and it starts at 300. The width can be read only after setText.
    const float width = first.size().w, way = width + std::max(edge, strip.size().w - 2 * width - edge);
    const bool toRight = VeskDFIsRA();
    for (int i = 0; i < 2; ++i) {
        auto& line = child<engine::Text>(i ? "Text_tip2" : "Text_tip1");
        line.setText(text);
        line.setAnchor({toRight ? 1.f : 0.f, 0.5f});
        const float start = edge + way * float(i), sign = toRight ? 1 : -1;
        const engine::Vec2 begin{toRight ? strip.size().w - start : start, line.position().y};
        // The former endless loop must end first, or two loops would move the same line.
        line.stopActions();
        // Each round takes way / speed seconds, about 2.9 for 350, and ends with the second copy
        // where the first one began; place then sets both back.
        line.run(engine::forever(engine::sequence({engine::place(begin), engine::moveBy(way / speed, {sign * way, 0})})));
    }
}

/// Items let the next trainings hold more soldiers.
void soldiersCampView::updateToolTrainInfo() {
    const auto boost = VeskDGetCtrl<armyCtrl>().getSingleAddInfo();
    const bool possible = !isElite() && bid_ != BUILDID::FORTRESS;
    // Visibility is settled before the return below, so the node also disappears when there is no
    // boost.
    child("Node_tool_info").setVisible(possible && boost && boost->itemCount > 0);
    child("Button_tool")
        .setVisible(possible && !VeskDGetCtrl<backpackCtrl>().getItemsByEffect(gItemEffectDef::SINGLE_TRAIN_ADD_COUNT).empty());
    if (!boost) return;
    child<engine::Text>("Text_toolLeftTimes").setText(i18n("common_text_3528", {{"num", boost->itemCount}}));
    child<engine::Text>("Text_toolAddValue").setText(i18n("common_text_3529", {{"num", formatnumberthousands(boost->addCount)}}));
}

void soldiersCampView::showInfoNode() { VeskDOpenPanel("soldiersDetailView", {{"armyid", armyid()}, {"bid", bid_}, {"type", type_}}); }

void soldiersCampView::leadToRequirement() {
    const bool warframe = armyltCtrl::isWarframeArmyID(armyid());
    const int64_t bid = bid_;
    const int level = int(armyltCtrl::armyAttr(armyid(), armyData.isStarArmy ? ARMY_ATTR::STAR_LEVEL : ARMY_ATTR::BARRACK_LEVEL));
    // bid, level and warframe are read into locals before this call, so nothing after it needs the
    // panel itself.
    VeskDRemoveAllPanelFromManager();
    if (warframe) mildGuideManager::starMildByNewPlayerQuestID(gNewPLayerTaskType::TO_BUILD_STATUE_BRAVE, {{"key", "OpWarframeForg"}});
    else mildGuideManager::starToUpgrade(bid, level);
}

/// Soldiers within one level of the best are kept.
void soldiersCampView::dismiss() {
    if (worldMapDefine::isInWarForbidSoldier()) return;
    const auto levels = armyLogic::getCanTrainList(armyDesRead::getBuildID(armyid()));
    const int best = levels.highest < 0 ? 0 : armyLogic::getArmyLV(levels.list[size_t(levels.highest)].armyid);
    // With a best level of 10, troops of level 9 and above are refused and level 8 may go. Traps
    // are exempt from this rule.
    if (!isTrap() && best <= armyLogic::getArmyLV(armyid()) + 1) {
        VeskDShowMsgBox(i18n("common_text_2564"), i18n("common_text_204"));
        return;
    }
    VeskDOpenPanel("dissolveSoldiersView", {{"armyid", armyid()}, {"type", type_}});
}

void soldiersCampView::promote() {
    if (worldMapDefine::isInWarForbidSoldier()) return;
    // The same queue dims the button in updateView; a press during that time ends in a tip and
    // leaves the panels open.
    if (VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::prompt_army)) return VeskDShowMsgTip(i18n("arms_promotion_text_02"));
    VeskDRemoveAllPanelFromManager();
    mildGuideManager::starMildByNewPlayerQuestID(gNewPLayerTaskType::TROOP_FLAG);
}

engine::Node* soldiersCampView::gameGuide_getTarget(std::string_view itemName) {
    // A guide that points at the train button finds it hidden while a training runs or the level
    // is locked. It is sent to the speed-up button in the first case and gets no target in the
    // second.
    if (itemName == "Button_train" && !trainNode_.visible()) return trianQueue ? &speedUp_.getBtnInstance() : nullptr;
    return basePanel::gameGuide_getTarget(itemName);
}
