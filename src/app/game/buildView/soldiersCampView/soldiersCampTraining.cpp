/*
 * Works out how many soldiers or traps can be trained, what they cost and how they are paid, and
 * runs the display of a queue. updateTrainNode prices armyCount and leaves needRes, needElite,
 * resCostGold and trainGold behind for the two train buttons to read. Both buttons lead through
 * checkIsMaxSingleAdd to trainArmySent, which sends the order with a payment mode. While
 * trianQueue is set, isTraining shows the countdown and the speed-up buttons; queueOver clears it
 * and brings the training side back.
 */
#include "app/common/core/dailyRemindManager.h"
#include "app/common/core/prices.h"
#include "app/common/core/settings.h"
#include "app/common/helpers/costs.h"
#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/loading.h"
#include "app/common/helpers/panels.h"
#include "app/common/helpers/scenes.h"
#include "app/common/helpers/sound.h"
#include "app/common/nodes/arrange.h"
#include "app/common/nodes/mirroring.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/constdef/activityDef.h"
#include "app/constdef/buildDef.h"
#include "app/constdef/constValue.h"
#include "app/constdef/gameDefines.h"
#include "app/constdef/gameIDDef.h"
#include "app/constdef/wholeDefine.h"
#include "app/constdef/wholeDefineEvent.h"
#include "app/constdef/wholeDefineInterface.h"
#include "app/game/buildPanels/buildCreateResBuy.h"
#include "app/game/buildPanels/buildCreateResBuySingle.h"
#include "app/game/buildView/soldiersCampView/soldiersCampView.h"
#include "app/game/cityBuild/cityBuildBaseEntity.h"
#include "app/game/commonUIWidget/commonProgressBar.h"
#include "app/game/commonUIWidget/controls/commonGoldNormalBtn.h"
#include "app/game/commonUIWidget/controls/commonSlider.h"
#include "app/game/commonUIWidget/timerLabel.h"
#include "app/game/commonView/commonSpeedUpBox.h"
#include "app/game/commonView/commonSpeedUpByItemBox.h"
#include "app/game/guide/mildGuideManager.h"
#include "engine/scene/part.h"
#include "state/army/armyCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/research/offerCtrls.h"
#include "state/texts/armyDesRead.h"
#include "state/texts/publicRead.h"
#include "state/worldmap/worldMapDefine.h"

// How many, what they cost, how they are paid; and the queue while it runs.

using engine::Value;

// --- How many

int64_t soldiersCampView::mostAtOnce() const {
    // This is the slider's upper end. For soldiers the total may lie above the base limit, and
    // checkIsMaxSingleAdd works with that difference.
    return isTrap() ? armyLogic::getMaxTrapBuildCount(armyid()) : armyLogic::getMaxTrainCount(bid_).total;
}

/// What is offered first: all that fit, or those that can be paid.
int64_t soldiersCampView::getMaxCampCount() const {
    if (trianQueue || !armyData.iscantrain) return 0;
    int64_t count = mostAtOnce();
    const TrainCost cost = armyLogic::getTrainResCast(bid_, armyid());
    // Whole numbers, so the division rounds down: 50 points at 8 each pay for 6. The test for a
    // cost above 0 keeps it from dividing by zero.
    if (isElite() && cost._costElitePointInfo && cost._costElitePointInfo->costElitePoint > 0)
        count = std::min(count, cost._costElitePointInfo->currentElitePoint / cost._costElitePointInfo->costElitePoint);
    // Resources cap the offer for traps alone; for soldiers the offer ignores them. Dividing in
    // double and cutting the remainder gives 66 for 100 in stock at 1.5 each, and the scarcest
    // resource decides.
    if (isTrap())
        for (const auto& resource : cost._costRes)
            if (resource.rescount > 0) count = std::min(count, int64_t(double(resource.curcount) / resource.rescount));
    return count;
}

void soldiersCampView::initSlier(bool keepsCount) {
    const int64_t most = mostAtOnce();
    // Traps and elite soldiers need room for at least one, other soldiers pass whatever the limit
    // is, and a war ban disables them all. Brightness is more than looks: both click handlers read
    // train_.bright() to learn whether training is allowed.
    const bool enabled = (isTrap() || isElite() ? most > 0 : true) && !worldMapDefine::isInWarForbidSoldier(true);
    train_.setBright(enabled);
    trainNow_.setBright(enabled);
    trainNow_.node().setVisible(!isElite());
    time_.setVisible(enabled);
    eliteNotice_.setVisible(isElite() && most == 0);
    // The old slider value is read before initData replaces it. Without keepsCount the start is
    // the larger of the offer and armyCount, so an offer of 40 with an armyCount of 60 starts at
    // 60.
    slider_.initData({.maxValue = double(most),
                      .minValue = 1,
                      .curValue = double(keepsCount ? slider_.getSliderCurValue() : std::max(getMaxCampCount(), armyCount))});
}

// --- What they cost

void soldiersCampView::updateTrainNode() {
    if (!armyid()) return;
    // Cleared before showCosts, which adds to resCostGold and needRes resource by resource;
    // otherwise each redraw would raise the price.
    needRes = needElite = false;
    resCostGold = 0;
    showCosts();
    // Multiplied first and rounded down once at the end: 3 soldiers at 2.5 seconds take 7 seconds,
    // not 6.
    const double seconds = std::floor(double(armyCount) * armyLogic::getTrainResCast(bid_, armyid())._costTime);
    timeText_.setText(VeskDConvertSecondToString(seconds));
    // Training at once costs the gold for the missing resources plus the gold for the time
    // skipped, so showCosts must have run before.
    trainGold = resCostGold + serviceFunctions::timeConvertToGold(seconds, serviceFunctions::GoldWork::Army);
    trainNow_.setGoldText(trainGold);
    trainNow_.setEnouhGold(VeskDEnoughGold(trainGold, true));
}

void soldiersCampView::showCosts() {
    const TrainCost cost = armyLogic::getTrainResCast(bid_, armyid());
    const auto& blessing = VeskDGetCtrl<luckyBlessCtrl>();
    std::vector<engine::Node*> shown;
    // Hands out the next cell and creates one only when the existing cells are used up;
    // shown.size() doubles as the index of the next free cell. The cells are hidden before the
    // first call, so leftovers from an army with more costs do not stay visible.
    const auto nextCell = [&]() -> buildCreateResBuySingle& {
        if (shown.size() == tableResSingle.size())
            tableResSingle.push_back(engine::Ref(&cells_.add(engine::create<buildCreateResBuySingle>())));
        auto& cell = *tableResSingle[shown.size()];
        cell.node().setVisible(true);
        shown.push_back(&cell.node());
        return cell;
    };
    for (const auto& cell : tableResSingle) cell->node().setVisible(false);

    if (armyLogic::isCanTrain(bid_, armyid()))
        for (const auto& resource : cost._costRes) {
            // Rounded up once for the whole batch: 7 at 1.5 each cost 11, while rounding each
            // soldier would make it 14.
            const int64_t full = int64_t(std::ceil(resource.rescount * double(armyCount)));
            // Gold and needRes follow the price after the offer, not the full one. With 100 full,
            // 80 after the offer and 90 in stock, missing is 0 and nothing is charged; the lower
            // bound of 0 keeps a surplus from reducing the gold.
            const int64_t need = luckyBlessIsOpen ? blessing.getResult(full) : full,
                          missing = std::max<int64_t>(0, need - resource.curcount);
            auto& cell = nextCell();
            cell.initData({resource.resid, full}, resource.curcount < full);
            cell.luckyBlessOpen(luckyBlessIsOpen, resource.curcount);
            cell.setBtnJump([](ItemId id) { VeskDOpenPanel("resourceBuyView", {{"resid", id}}); });
            resCostGold += serviceFunctions::resConvertToGold(resource.resid, missing);
            needRes |= missing > 0;
        }
    // Missing elite points add nothing to resCostGold. They only set needElite, which stops the
    // normal training button.
    if (const auto& points = cost._costElitePointInfo) {
        const int64_t need = points->costElitePoint * armyCount;
        needElite = points->currentElitePoint < need;
        nextCell().initData({gIDDef::ELITE_POINT, need}, needElite);
        elitePoints_.setText(formatnumberthousands(points->currentElitePoint));
    }
    constexpr float pitch = 112;
    // Centres the row: with 3 cells the first stands 112 to one side of the middle, the second on
    // it and the third 112 to the other side. Start and step share VeskDFSign, so a change of sign
    // mirrors the whole row. With no cell the subtraction wraps round, but x is then not used.
    float x = cells_.size().w / 2 + VeskDFSign(pitch * float(shown.size() - 1) / 2);
    for (engine::Node* cell : shown) {
        cell->setPosition({x - cell->size().w / 2, 0});
        x -= VeskDFSign(pitch);
    }
}

/// The offer that makes training cheaper for a while.
void soldiersCampView::updateLuckyBless() {
    const auto& blessing = VeskDGetCtrl<luckyBlessCtrl>();
    const int discount = blessing.discountFor(gLuckyBlessActivityEffectType::TRAIN_SOLDIERS);
    luckyBlessIsOpen = discount > 0;
    lucky_.setVisible(luckyBlessIsOpen);
    if (luckyBlessIsOpen) {
        timerLabel& countdown = VeskDCreateTimerLabel(lucky_);
        countdown.setTimeLast([=](const std::string& time, double) {
            // The discount counts tenths of a percent and the division drops the rest: 150 and 155
            // both read "15%".
            return i18n("lucky_text_20", {{"num", std::to_string(discount / 10) + "%"}, {"time", time}});
        });
        // When the time is up the offer is looked up again, which hides the label and restores the
        // full prices if no discount is left.
        countdown.setTimeEndListener([this] { updateLuckyBless(); });
        countdown.beginTime(double(blessing.getRealTime()));
    }
    // Runs with or without an offer, and after luckyBlessIsOpen is set, because showCosts reads
    // that flag.
    updateTrainNode();
}

// --- Paying

void soldiersCampView::btnTrainClickCallBack() {
    if (worldMapDefine::isInWarForbidSoldier()) return;
    // A dimmed button still answers a press: for traps a finger points to the trap button, for
    // soldiers a message appears.
    if (!train_.bright() && isTrap()) return mildGuideManager::drawFingerToTarget(child("Button_trap"));
    if (!train_.bright()) return VeskDShowMsgTip(i18n("common_text_3232"));
    // Tested before the resources, since the purchase view covers only those and could not make up
    // for missing elite points.
    if (needElite) return VeskDShowMsgTip(i18n("common_text_3230"), publicRead::getIcon(gIDDef::ELITE_POINT));
    // During the guide the purchase view is skipped, and the order goes out directly with gold
    // replacing what is missing.
    if (needRes && !VeskDIsGameGuide()) return showResBuyView();
    checkIsMaxSingleAdd(needRes ? OPERATE_MODE::GOLD_REPLACE : OPERATE_MODE::NORMAL);
}

void soldiersCampView::showResBuyView() {
    MissingCosts missing{.resToGold = resCostGold};
    for (const auto& resource : armyLogic::getTrainResCast(bid_, armyid())._costRes) {
        // Uses the same rounding and the same offer as showCosts, so the amounts listed here match
        // resCostGold, which is passed along as their price. Change both places together.
        const int64_t full = int64_t(std::ceil(resource.rescount * double(armyCount)));
        const int64_t lack = (luckyBlessIsOpen ? VeskDGetCtrl<luckyBlessCtrl>().getResult(full) : full) - resource.curcount;
        if (lack > 0) missing.retCostRes.push_back({resource.resid, lack});
    }
    // The answer may come after the view is gone; the weak reference then yields null and no order
    // is sent.
    offerTopUp(missing, isTrap() ? RESBUYVIEW_TYPE::TRAIN_TRAP : RESBUYVIEW_TYPE::TRAIN_ARMY, [self = engine::WeakRef(this)] {
        if (auto* view = self.get()) view->checkIsMaxSingleAdd(OPERATE_MODE::GOLD_REPLACE);
    });
}

void soldiersCampView::btnTrainNowClickCallBack() {
    if (worldMapDefine::isInWarForbidSoldier()) return;
    if (!train_.bright() && isTrap()) mildGuideManager::drawFingerToTarget(child("Button_trap"));
    if (!train_.bright()) return;
    const int kind = isTrap() ? REMIND_TYPE::soldiersCampView_trap : REMIND_TYPE::soldiersCampView_soldier;
    // Gold is checked when the order is about to go out, against the view's current trainGold,
    // because the price can change while the question is open.
    const auto train = [self = engine::WeakRef(this)] {
        if (auto* view = self.get(); view && VeskDEnoughGold(view->trainGold)) view->checkIsMaxSingleAdd(OPERATE_MODE::IMMEDIATELY);
    };
    if (!dailyRemindManager::checkNeedRemind(kind)) return train();
    VeskDShowBuyBox({.msg = i18n(isTrap() ? "common_text_4308" : "common_text_3166"), .gold = trainGold, .title = trainNow_.getTitleStr()},
                    [=](int answer, bool) {
                        if (answer != MSGBOX_CALLBACK_YES) return;
                        // Recorded only after a yes, and under separate kinds for traps and
                        // soldiers, so an answer for one does not count for the other.
                        dailyRemindManager::addRemindToManager(kind);
                        train();
                    });
}

/// An item lets the next trainings hold more soldiers: asks before it is spent on a smaller number.
void soldiersCampView::checkIsMaxSingleAdd(int mode) {
    const auto boost = VeskDGetCtrl<armyCtrl>().getSingleAddInfo();
    // With a base of 100 and a boosted limit of 150, a count of 120 asks first: it needs the item
    // but leaves part of it unused. At 100 or fewer the item is not needed, and at 150 it is used
    // in full, so both go straight on.
    const int64_t count = slider_.getSliderCurValue();
    const bool wasted =
        boost && boost->itemCount > 0 && boost->addCount > 0 && count < mostAtOnce() && count > armyLogic::getMaxTrainCount(bid_).base;
    if (!wasted) return trainArmySent(mode);
    VeskDShowMsgBox(i18n("parliament_text_138"), i18n("common_text_204"), i18n("common_text_185"),
                    [self = engine::WeakRef(this), mode](int answer, commonPromptBox&) {
                        if (auto* view = self.get(); view && answer == MSGBOX_CALLBACK_YES) view->trainArmySent(mode);
                    });
}

void soldiersCampView::trainArmySent(int mode) {
    auto& army = VeskDGetCtrl<armyCtrl>();
    // Both refusals come before the building is marked as waiting, so a rejected order does not
    // leave it in that state.
    if (army.getArmyCount(armyid(), ARMY_OPTYPE::ALL_ARMY) >= gConstValue::MAX_ARMY) return VeskDShowMsgTip(i18n("complement_tips_06"));
    if (buildEntity && !buildEntity->checkCanTrainOrUpgrade()) return;
    if (buildEntity) buildEntity->setIsWaitTraining(true);
    const auto levels = armyLogic::getCanTrainList(bid_);
    // One stored value holds an entry for each building, so it is read, changed under this
    // building's key and written back whole; a fresh value would lose the others. A negative
    // highest falls back to the first level, which requires a list that is not empty.
    Value log = VeskDConfigGet(Config::SoldiersCampView_trainSoldiersLog).value_or(Value{});
    log.set(std::to_string(bid_), {{"maxArmyId", levels.list[size_t(std::max(0, levels.highest))].armyid}, {"trainArmyId", armyid()}});
    VeskDConfigSet(Config::SoldiersCampView_trainSoldiersLog, log);
    army.trainArmyReq(bid_, armyid(), armyCount, mode);
    if (VeskDIsGameGuide()) closePanel();
    else if (mode == OPERATE_MODE::IMMEDIATELY) VeskDShowLoading(&trainNow_.node());
}

// --- The running queue

void soldiersCampView::isTraining(bool training) {
    // Exactly one of the three nodes shows: the queue while training, else the training controls
    // or the notice for an army that cannot be trained yet.
    const bool trainable = armyData.iscantrain;
    queueNode_.setVisible(training);
    trainNode_.setVisible(!training && trainable);
    untrainNode_.setVisible(!training && !trainable);
    // Stopped before the early return, so no old countdown keeps running behind the other nodes.
    queueTime_.removeTime();
    if (!training) return;
    // Callers may pass true only while trianQueue is set. The callbacks work on this copy, so they
    // do not depend on trianQueue after queueOver resets it.
    const Queue queue = *trianQueue;
    // When ottime is present it replaces totaltime as the length of the full bar.
    const double total = double(queue.ottime.value_or(queue.totaltime));
    queueName_.setText(armyDesRead::getName(queue.data.armyid));
    updateSpeedUpTool();
    queueTime_.setTimeLast([=, this](const std::string& time, double left) {
        // With 200 in total and 50 left the bar stands at 75. A total of 0 shows a full bar
        // instead of dividing by zero.
        engine::part<engine::ProgressBar>(queueBar_.node(), "LoadingBar_progress")
            .setPercent(total > 0 ? float(100 * (total - left) / total) : 100);
        // Priced again at each tick, so the gold falls along with the time left.
        speedUp_.setGoldText(serviceFunctions::timeConvertToGold(left, serviceFunctions::GoldWork::Army));
        return time;
    });
    queueTime_.setTimeEndListener([this] { queueOver(); });
    queueTime_.beginTimeNode([queue] { return double(queue.remaining()); });
}

void soldiersCampView::queueOver() {
    // Cleared before the view is updated, because getMaxCampCount offers 0 as long as a queue is
    // set.
    trianQueue.reset();
    if (buildEntity && buildEntity->getState() == "harvesting") return closePanel();  // they wait to be collected
    isTraining(false);
    updateView();
}

/// The items for it stand beside the gold, when there are any.
void soldiersCampView::updateSpeedUpTool() {
    if (!trianQueue) return;
    const int64_t type = trianQueue->qtype;
    // Shared by both speed-up boxes: after a speed-up the view starts over from its own ids and
    // fetches its state afresh. The reference is weak because a box can outlast the view.
    const auto over = [self = engine::WeakRef(this)](int answer) {
        if (auto* view = self.get(); view && answer == MSGBOX_CALLBACK_SPEEDUP)
            view->initData(view->bid_, view->type_, view->index_, view->buildEntity);
    };
    const bool tools = !VeskDGetCtrl<backpackCtrl>().getSpeedUpItemList(queueCtrl::getSpeedUpFamily(type)).empty();
    speedUpTool_.setVisible(tools);
    engine::part<engine::Text>(speedUpTool_, "Text_speedUpTool").setText(i18n("common_text_018"));
    speedUpTool_.onClick([=] {
        VeskDPlaySound();
        const auto box = engine::create<commonSpeedUpByItemBox>();
        box->initData(type, over);
        box->show();
    });
    speedUp_.setTitleStr(i18n("common_text_018"));
    // Alone, the gold button stands in the middle of the 640 width; beside the item button it
    // moves to 178, adapted by VeskDFPosX for mirrored layouts.
    speedUp_.node().setPosition({tools ? VeskDFPosX(178, 640) : 320, speedUp_.node().position().y});
    // The handler keeps its own copy of the queue, so a press does not read trianQueue, which may
    // be empty by then.
    speedUp_.getBtnInstance().onClick([=, queue = *trianQueue] {
        VeskDPlaySound();
        VeskDShowSpeedUpBox(
            queue, [over](int answer, int64_t) { over(answer); }, i18n("common_text_765"));
    });
}
