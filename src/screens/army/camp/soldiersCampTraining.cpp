/*
 * Carries a chosen count from the slider to the training request. initSlier sets the range, and
 * updateTrainNode turns the count into costs, leaving needRes, needElite, needResList and
 * trainGold for the paying methods; it must therefore run again when the count or the soldier
 * changes. Both training buttons pass mayTrain, perhaps a purchase or a question, then
 * checkIsMaxSingleAdd and trainArmySent. Warframes branch off to their own costs and button.
 * Answers to dialogs hold a weak reference, because the view may be gone by then.
 */
#include "base/constants/activityDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/constValue.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/dailyRemindManager.h"
#include "base/prices.h"
#include "base/settings.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/army/camp/soldiersCampView.h"
#include "screens/army/camp/warframeWearing.h"
#include "screens/city/buildings/cityBuildBaseEntity.h"
#include "screens/city/buildings/cityBuildMgr.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyltCtrl.h"
#include "state/army/braveStatue/armorSystemRead.h"
#include "state/army/troopIds.h"
#include "state/commonCheck.h"
#include "state/descriptions/armyDesRead.h"
#include "state/descriptions/publicRead.h"
#include "state/research/offerCtrls.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/dialogs/buildCreateResBuy.h"
#include "ui/dialogs/commonBuyBox.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/uiManager.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/widgets/buildCreateResBuySingle.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"
#include "ui/widgets/controls/commonSlider.h"
#include "ui/widgets/queueBlock.h"
#include "ui/widgets/timerLabel.h"

// The lower area of the training screen: how many, what they cost, how they are paid; warframes; and the queue while it runs.

using engine::Value;

// --- How many

int64_t soldiersCampView::mostAtOnce() const {
    return isTrap() ? armyLogic::getMaxTrapBuildCount(armyid()) : armyLogic::getMaxTrainCount(tableCurSoldier.bid).total;
}

/// What is offered first: all that fit, or those that can be paid. If a task of the mobilization would end meanwhile, only what it lacks.
int64_t soldiersCampView::getMaxCampCount() const {
    // Nothing can be offered while a queue runs or the soldier is still locked.
    if (trianQueue || !tableCurSoldier.armyData.iscantrain) return 0;
    int64_t count = mostAtOnce();
    const TrainCost cost = armyLogic::getTrainResCast(tableCurSoldier.bid, armyid());
    // Elite points cap the count: 500 points at 20 each allow 25. A price of zero is skipped, as
    // it would divide by zero.
    if (isElite() && cost._costElitePointInfo && cost._costElitePointInfo->costElitePoint > 0)
        count = std::min(count, cost._costElitePointInfo->currentElitePoint / cost._costElitePointInfo->costElitePoint);
    // Stock limits the first offer for traps only: 1000 in stock at 30 each allow 33. For soldiers
    // the offer may exceed the stock, and the shortage is dealt with when paying.
    if (isTrap())
        for (const auto& resource : cost._costRes)
            if (resource.rescount > 0) count = std::min(count, int64_t(double(resource.curcount) / resource.rescount));
    // The lookup gets the training time of the whole count in seconds. Its answer can lower the
    // count but not raise it, and zero leaves it as it was.
    const int64_t urgent = VeskDGetCtrl<playerMobilizationCtrl>().getUrgentTraining(armyid(), double(count) * cost._costTime);
    return urgent > 0 ? std::min(count, urgent) : count;
}

/// Whoever had chosen all that fit goes on with all once a boost lets more in.
void soldiersCampView::initSlier(bool keepsCount) {
    const int64_t most = mostAtOnce(), before = std::exchange(mostBefore_, most);
    // Compares with the former maximum, before the slider is set anew. With 60 chosen of 100, a
    // rise to 150 keeps 60; with 100 of 100 the count is worked out afresh by getMaxCampCount.
    keepsCount &= slider_.getSliderCurValue() < before;
    // A maximum of zero darkens the buttons for traps and elite soldiers, but not for ordinary
    // ones. mayTrain later reads this brightness as its answer.
    const bool enabled = !isWarForbid && (most > 0 || (!isTrap() && !isElite()));
    train_.setBright(enabled);
    trainNow_.setBright(enabled);
    time_.setVisible(enabled);
    eliteNotice_.setVisible(isElite() && most == 0);
    slider_.initData(
        {.maxValue = double(most), .minValue = 1, .curValue = double(keepsCount ? slider_.getSliderCurValue() : getMaxCampCount())});
}

// --- What they cost

void soldiersCampView::updateTrainNode() {
    // No soldier has been chosen yet, so there is nothing to price.
    if (!armyid()) return;
    if (isWearing()) return updateWearView();
    // Must come before the price below, since it fills resCostGold.
    showCosts();
    // The time is rounded down after multiplying: 3 soldiers at 2.5 seconds take 7. The gold for
    // the time is reckoned from this rounded value.
    const double seconds =
        std::floor(double(tableCurSoldier.armyCount) * armyLogic::getTrainResCast(tableCurSoldier.bid, armyid())._costTime);
    timeText_.setText(VeskDConvertSecondToString(seconds));
    trainGold = resCostGold + serviceFunctions::timeConvertToGold(seconds, serviceFunctions::GoldWork::Army);
    trainNow_.showPrice(trainGold);
}

void soldiersCampView::showCosts() {
    const TrainCost cost = armyLogic::getTrainResCast(tableCurSoldier.bid, armyid());
    const auto& blessing = VeskDGetCtrl<luckyBlessCtrl>();
    // The sums and flags are built up below with += and |=, so they start from nothing on each
    // call.
    tableCurSoldier.needRes = tableCurSoldier.needElite = false;
    resCostGold = 0;
    needResList.clear();
    costs_.begin();
    // A soldier who cannot be trained gets no resource rows, and needRes stays false.
    if (armyLogic::isCanTrain(tableCurSoldier.bid, armyid()))
        for (const auto& resource : cost._costRes) {
            // Rounded up once for the whole count: 5 soldiers at 0.5 each need 3, not 5.
            const int64_t full = int64_t(std::ceil(resource.rescount * double(tableCurSoldier.armyCount)));
            // While the blessing is open, shortage, gold and needResList follow its result,
            // whereas the row receives the full price. If 1000 becomes 800 and 700 are in stock,
            // 100 are missing.
            const int64_t need = luckyBlessIsOpen ? blessing.getResult(full) : full,
                          missing = std::max<int64_t>(0, need - resource.curcount);
            costs_.add({resource.resid, full}, resource.curcount < full, [this](ItemId id) { jumpRes(id); })
                .luckyBlessOpen(luckyBlessIsOpen, resource.curcount);
            resCostGold += serviceFunctions::resConvertToGold(resource.resid, missing);
            tableCurSoldier.needRes |= missing > 0;
            needResList.push_back({resource.resid, need});
        }
    if (const auto& points = cost._costElitePointInfo) {
        // Missing elite points add nothing to the gold price. They set needElite, which stops both
        // buttons in mayTrain.
        const int64_t need = points->costElitePoint * tableCurSoldier.armyCount;
        tableCurSoldier.needElite = points->currentElitePoint < need;
        costs_
            .add({gIDDef::ELITE_POINT, need}, tableCurSoldier.needElite,
                 [](ItemId) { VeskDShowHelpMsgTip(i18n("common_text_3233")); })  // how they are won
            .luckyBlessOpen(false, 0);
        elitePoints_.setText(formatnumberthousands(points->currentElitePoint));
    }
    costs_.end();
}

void soldiersCampView::jumpRes(ItemId resid) {
    const auto shop = engine::create<resourceBuyView>();
    shop->initData(resid, needResList);
    shop->show();
}

/// The offer that makes training cheaper for a while.
void soldiersCampView::updateLuckyBless() {
    const auto& blessing = VeskDGetCtrl<luckyBlessCtrl>();
    const int discount = blessing.discountFor(gLuckyBlessActivityEffectType::TRAIN_SOLDIERS);
    // Warframes are left out of the discount.
    luckyBlessIsOpen = discount > 0 && !armyltCtrl::isWarframeArmyID(armyid());
    lucky_.setVisible(luckyBlessIsOpen);
    timerLabel& countdown = VeskDCreateTimerLabel(lucky_);
    if (!luckyBlessIsOpen) return;
    countdown.setTimeLast([=](const std::string& time, double) {
        // The discount is held in tenths of a percent, so 150 reads as 15%. The division is whole,
        // and 155 would read the same.
        return i18n("lucky_text_20", {{"num", std::to_string(discount / 10) + "%"}, {"time", time}});
    });
    // The order matters: the costs read luckyBlessIsOpen, which the first call brings up to date.
    countdown.setTimeEndListener([this] {
        updateLuckyBless();
        updateTrainNode();
    });
    countdown.beginTime(double(blessing.getRealTime()));
}

// --- Paying

/// Tells what neither resources nor gold can help.
bool soldiersCampView::mayTrain() {
    // initSlier darkened the button. The cases below find out why: a ban during war, no room for
    // traps, or an elite maximum of zero.
    if (!train_.bright()) {
        if (isWarForbid) worldMapDefine::showWarTips();
        else if (isTrap()) mildGuideManager::drawFingerToTarget(child("Button_trap"));
        else VeskDShowMsgTip(i18n("common_text_3232"));
        return false;
    }
    if (tableCurSoldier.needElite) {
        VeskDShowMsgTip(i18n("common_text_3230"), publicRead::getIcon(gIDDef::ELITE_POINT));
        return false;
    }
    // The limit counts those held everywhere, not just in the city, and having reached it exactly
    // already stops training.
    if (VeskDGetCtrl<armyCtrl>().getArmyCount(armyid(), ARMY_OPTYPE::ALL_ARMY) >= gConstValue::MAX_ARMY) {
        VeskDShowMsgTip(i18n("complement_tips_06"));
        return false;
    }
    auto* camp = cityBuildMgr.getBuildByBid(tableCurSoldier.bid);
    // Without a building object nothing objects; otherwise the building has the last word.
    return !camp || camp->checkCanTrainOrUpgrade();
}

void soldiersCampView::btnTrainClickCallBack() {
    if (!mayTrain()) return;
    // In the guide no purchase is offered: training goes on at once, with gold standing in for
    // what is missing.
    if (tableCurSoldier.needRes && !VeskDIsGameGuide()) return showResBuyView();
    checkIsMaxSingleAdd(tableCurSoldier.needRes ? OPERATE_MODE::GOLD_REPLACE : OPERATE_MODE::NORMAL);
}

void soldiersCampView::showResBuyView() {
    const WholeCosts costs{.resources = needResList};
    // True means that the quick offer has taken over, so the purchase dialog must not open as
    // well.
    if (uiManager::offerQuickAdd(costs.missing().retCostRes)) return;
    offerTopUp(costs, isTrap() ? RESBUYVIEW_TYPE::TRAIN_TRAP : RESBUYVIEW_TYPE::TRAIN_ARMY, [self = engine::WeakRef(this)] {
        if (auto* view = self.get()) view->checkIsMaxSingleAdd(OPERATE_MODE::GOLD_REPLACE);
    }).onlyAt([self = engine::WeakRef(this)] {
        // Reads the list anew at each call, so it follows changes made while the dialog is open.
        // Once the view is gone the list is empty.
        return WholeCosts{.resources = self.get() ? self.get()->needResList : decltype(needResList){}};
    });
}

void soldiersCampView::btnTrainNowClickCallBack() {
    if (!mayTrain()) return;
    const int kind = isTrap() ? REMIND_TYPE::soldiersCampView_trap : REMIND_TYPE::soldiersCampView_soldier;
    const auto train = [self = engine::WeakRef(this)] {
        // Gold is checked when the training starts, against the price of that moment, which may
        // differ from the one first shown.
        if (auto* view = self.get(); view && VeskDEnoughGold(view->trainGold)) view->checkIsMaxSingleAdd(OPERATE_MODE::IMMEDIATELY);
    };
    const int64_t forMissing = WholeCosts{.resources = needResList}.missing().resToGold;  // he is asked each time when it costs more
    if (!forMissing && !dailyRemindManager::checkNeedRemind(kind)) return train();
    VeskDShowBuyBox({.msg = withPriceOfMissing(i18n(isTrap() ? "common_text_4308" : "common_text_3166"), forMissing),
                     .gold = trainGold,
                     .title = trainNow_.getTitleStr()},
                    [=](int answer, bool) {
                        // Declining returns before the reminder is recorded, so the question is
                        // not silenced by a refusal.
                        if (answer != MSGBOX_CALLBACK_YES) return;
                        dailyRemindManager::addRemindToManager(kind);
                        train();
                    })
        .onlyAt([self = engine::WeakRef(this)] { return self.get() ? self.get()->trainGold : 0; });
}

/// An item lets the next trainings hold more soldiers: asks before it is spent on a smaller number.
void soldiersCampView::checkIsMaxSingleAdd(int mode) {
    const auto boost = VeskDGetCtrl<armyCtrl>().getSingleAddInfo();
    const int64_t count = slider_.getSliderCurValue();
    // Only a count strictly between the base and the boosted maximum uses the item partly. With a
    // base of 1000 and a maximum of 1500, 1200 asks; 900 does not need the item, and 1500 uses it
    // fully.
    const bool wasted = boost && boost->itemCount > 0 && boost->addCount > 0 && count < mostAtOnce() &&
                        count > armyLogic::getMaxTrainCount(tableCurSoldier.bid).base;
    if (!wasted) return trainArmySent(mode);
    VeskDShowMsgBox(i18n("parliament_text_138"), i18n("common_text_204"), i18n("common_text_185"),
                    [self = engine::WeakRef(this), mode](int answer, commonPromptBox&) {
                        if (auto* view = self.get(); view && answer == MSGBOX_CALLBACK_YES) view->trainArmySent(mode);
                    });
}

void soldiersCampView::trainArmySent(int mode) {
    // Checked again, because a dialog may have been open since the button was pressed and things
    // may have changed.
    if (!mayTrain()) return;
    // The building is marked as waiting before the request goes out, not when the reply comes.
    if (buildEntity) buildEntity->setIsWaitTraining(true);
    const int64_t bid = tableCurSoldier.bid;
    const auto levels = armyLogic::getCanTrainList(bid);
    Value log = VeskDConfigGet(Config::SoldiersCampView_trainSoldiersLog).value_or(Value{});
    // If no level can be trained, highest may be negative; the clamp then takes the first entry.
    // The list must not be empty.
    log.set(std::to_string(bid), {{"maxArmyId", levels.list[size_t(std::max(0, levels.highest))].armyid}, {"trainArmyId", armyid()}});
    VeskDConfigSet(Config::SoldiersCampView_trainSoldiersLog, log);
    // The reply's capture refers to the button itself and not to a local, so it outlasts this
    // function, but not the view.
    engine::Node& pressed = mode == OPERATE_MODE::IMMEDIATELY ? trainNow_.node() : train_;
    training_.ask([&] { VeskDGetCtrl<armyCtrl>().trainArmyReq(bid, armyid(), tableCurSoldier.armyCount, mode); },
                  [&pressed](bool) { VeskDCloseLoading(&pressed); });
    // The guide closes the panel without waiting; otherwise the pressed button shows loading until
    // the reply.
    if (VeskDIsGameGuide()) closePanel();
    else VeskDShowLoading(&pressed);
}

// --- Warframes

bool soldiersCampView::isWearing() const {
    // A warframe that is not yet trainable, or with the switch off, is handled by the ordinary
    // costs.
    return tableCurSoldier.armyData.iscantrain && armyltCtrl::isWarframeArmyID(armyid()) && commonCheck::isOn("WARFRAME_WEAR");
}

void soldiersCampView::resetWarframeSlider() {
    slider_.initData(warframeWearing::rangeOf(armorSystemRead::getArmorIdByArmyId(armyid()).value_or(0)));
}

void soldiersCampView::updateWearView() {
    const auto needs = warframeWearing::needsOf(armorSystemRead::getArmorIdByArmyId(armyid()).value_or(0), tableCurSoldier.armyCount);
    // showCosts is skipped for warframes, so flags left by the previous soldier have to be cleared
    // here.
    tableCurSoldier.needRes = tableCurSoldier.needElite = false;
    costs_.begin();
    for (const auto& need : needs) {
        costs_.add({need.resid, need.rescount}, need.isShort(), [this](ItemId id) { jumpToTrainOrForg(id); }).luckyBlessOpen(false, 0);
        tableCurSoldier.needRes |= need.isShort();
    }
    costs_.end();
    showPayable(wear_.title(), !tableCurSoldier.needRes, {});
}

void soldiersCampView::jumpToTrainOrForg(ItemId resid) {
    constexpr int wearers = 12;  // their level
    // A missing troop turns the wheel to the level it comes from; anything else is made in the
    // forge.
    if (serviceFunctions::getIDType(resid) == gIDType::TROOP) turnWheelTo(wearers);
    else warframeWearing::leadToForge();
}

void soldiersCampView::btnWearClickCallBack() {
    // A count of 0 is enough, since only the ids are read. The first two entries must exist.
    const auto needs = warframeWearing::needsOf(armorSystemRead::getArmorIdByArmyId(armyid()).value_or(0), 0);
    // Builds a callback for each id. It copies the weak reference and does nothing once the view
    // is closed.
    const auto lead = [self = engine::WeakRef(this)](ItemId to) {
        return [=] {
            if (auto* view = self.get()) view->jumpToTrainOrForg(to);
        };
    };
    warframeWearing::wear(needs[0].resid, tableCurSoldier.armyCount, {lead(needs[1].resid), lead(needs[0].resid)});
}

// --- The running queue

void soldiersCampView::isTraining(bool training) {
    // Stopped in either case, so an earlier countdown cannot run on. When training is true,
    // trianQueue must be set, as it is read below.
    queue_.stop();
    if (!training) return;
    queueName_.setText(
        i18n("common_text_938", {{"name", armyDesRead::getName(trianQueue->data.armyid)}, {"num", trianQueue->data.armycount}}));
    queue_.initData(*trianQueue);
}

void soldiersCampView::queueOver() {
    // Finished soldiers are still to be collected at the building, so the panel makes way for it.
    // With none waiting, or no building, the screen starts over.
    if (buildEntity && VeskDGetCtrl<armyCtrl>().getTrainArmy(tableCurSoldier.bid)) closePanel();  // they wait above the building
    else again();
}
