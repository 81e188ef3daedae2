/*
 * Runs the dialog in which a player studies one craft of the brave statue. An id enters through
 * open or initData, refresh loads its record and details, and showState lays the dialog out for
 * one of three states, then hands over to checkReady or showProgress. While a study runs, a timer
 * drives countDown, which at the end shows the state that follows. timer_ is nonzero only while
 * that countdown runs, and studyNow relies on it.
 */
#include "screens/army/braveStatue/processStudyDetail.h"

#include "base/constants/queueTypeDef.h"
#include "base/constants/technologyDef.h"
#include "base/prices.h"
#include "base/records/effects.h"
#include "base/records/items.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/army/braveStatue/processSingle.h"
#include "screens/research/collegeDetailsSingle.h"
#include "screens/research/researchParts.h"
#include "state/army/braveStatue/technologyLocalData.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/queues/queueCtrl.h"
#include "state/research/technologyCtrl.h"
#include "ui/costs.h"
#include "ui/dialogs/commonSpeedUpByItemBox.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"

REGISTER_VIEW(processStudyDetail)

using engine::part;
using engine::Text;

namespace {
constexpr float buttonsApart = 140;
constexpr int64_t queueType = gQueueTypeDef::craft_study;

std::optional<Queue> runningStudy() { return VeskDGetCtrl<queueCtrl>().queryQueue(queueType); }
bool isMet(const TechnologyDetails::Building& need) { return need.isContentmented; }
}  // namespace

processStudyDetail::processStudyDetail()
    : touchBaseView("processStudyDetail"),
      craft_(widget<processSingle>("CCS_processSingle")),
      now_(widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_studyingNow")) {
    part<Text>(child("Node_line_top"), "Text_title").setText(i18n("common_text_380", {{"need", ""}}));
    now_.initData({.title = i18n("Soldiers_armor_text_10")});
    now_.getBtnInstance().onClick([this] { studyNow(); });
    study_.onClick([this] { study(); });
    speedUp_.onClick([this] { speedUp(); });
}

void processStudyDetail::open(const engine::Value& record) {
    // Without a tid the first craft of the first quality is taken. This default is worked out even
    // when a tid is given, so processData and its first list must not be empty.
    initData(record.value("tid", technologyLocalData::processData().front().technologyID.front()));
}

void processStudyDetail::initData(int64_t technologyID) {
    if (!VeskDGetCtrl<technologyCtrl>().isProcessTech(technologyID)) return refuseRecord("no craft " + std::to_string(technologyID));
    record_.technologyID = technologyID;
    refresh();
}

void processStudyDetail::onMessageListener() {
    VeskDAddMessage<MESSAGE_UPDATE_TECHNOLOGY, MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK, MESSAGE_EFFECTS_CHANGED>(this,
                                                                                                            [this](auto&) { refresh(); });
}

void processStudyDetail::refresh() {
    const auto& research = VeskDGetCtrl<technologyCtrl>();
    const int64_t id = record_.technologyID;
    record_ = research.getTechnoDataByID(id).value_or(record_);
    details_ = research.getTechnologyDetails(id, record_.currentLevel);

    const auto seconds = double(research.getResearchTime(details_.technologyTime, queueType));
    part<Text>(study_, "Text_showTime").setText(VeskDConvertSecondToString(seconds));
    // The words are asked for the level to come, capped at the highest. At level 3 of 5 that is 4,
    // and current and next are used as named; at 5 of 5 it is 5 itself, so its next words tell
    // what the craft gives now.
    const auto words = collegeDesRead::getSpecialDes(id, std::min(record_.currentLevel + 1, record_.maxLevel));
    const bool inWords = collegeDesRead::isSpecialShow(id);
    const bool isHighest = record_.currentLevel >= record_.maxLevel;
    part<Text>(node(), "Text_addPower").setText(researchPowerLine(id, record_.currentLevel));
    part<Text>(node(), "Text_name").setText(collegeDesRead::getDes(id));
    part<Text>(node(), "Text_curLv")
        .setText(currentEffectLine(inWords ? i18n(isHighest ? words.next : words.current) : details_.currentLevelEffect));
    part<Text>(node(), "Text_nextLv").setText(nextEffectLine(inWords ? i18n(words.next) : details_.nextLevelEffect));
    // The old timer goes before showState, which may start a new one; otherwise two would run side
    // by side and the first could no longer be removed through timer_.
    VeskDManagerRemoveTimer(this->id(), std::exchange(timer_, 0));
    showState(isHighest ? State::Maximum : details_.upgradeIngTechnology ? State::Studying : State::Ready);
    craft_.initData(id);
}

static constexpr float insideNeeds = 175;  // where the dialog grows and shrinks

void processStudyDetail::showState(State state) {
    constexpr float heights[] = {345, 440, 640};  // by State
    // The difference is taken from the present height, as listRequirements may have shrunk the
    // dialog, so repeated calls do not add up. From a full 640 to Studying it is 440 - 640 = -200.
    if (const float more = heights[int(state)] - layoutRoot()->size().h; more != 0) stretchAt(insideNeeds, more);
    const bool isReady = state == State::Ready, isStudying = state == State::Studying;
    part(child("Node_line_top"), "Node_title").setVisible(isReady);
    child("Node_line_top").setVisible(state != State::Maximum);
    child("Text_addPower").setVisible(state != State::Maximum);
    child("Text_nextLv").setVisible(state != State::Maximum);
    child("Node_btns").setVisible(state != State::Maximum);
    child("Node_line_bottom").setVisible(!isReady);
    child("Text_maxLv").setVisible(state == State::Maximum);
    child("Node_time").setVisible(isStudying);
    list_.setVisible(isReady);
    study_.setVisible(isReady);
    speedUp_.setVisible(isStudying);
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(collegeDesRead::getName(record_.technologyID));
    // These come last because they overrule what was set above: checkReady may hide the buttons
    // again and change the title, showProgress may hide the speed-up button.
    if (isReady) checkReady();
    else if (isStudying) showProgress();
}

// --- Before the study

void processStudyDetail::checkReady() {
    const auto studied = VeskDGetCtrl<technologyCtrl>().studyingTechnology(queueType);
    // An empty list of needs counts as met; a single unmet need in either list hides the buttons
    // and changes the title.
    const bool isOpen = std::ranges::all_of(details_.build, isMet) && std::ranges::all_of(details_.starbuild, isMet);
    const std::string name = collegeDesRead::getName(record_.technologyID);
    isQueueBusy_ = studied.has_value();
    child("Node_btns").setVisible(isOpen);
    if (!isOpen) widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("hero_mastery_02", {{"name", name}}));
    now_.node().setPosition({VeskDFSign(buttonsApart), now_.node().position().y});
    now_.showPrice(details_.cost);
    listRequirements();
}

void processStudyDetail::listRequirements() {
    std::vector<engine::Ref<collegeDetailsSingle>> rows;
    if (const auto studied = VeskDGetCtrl<technologyCtrl>().studyingTechnology(queueType))
        rows.emplace_back(engine::create<collegeDetailsSingle>())->initRunning(studied->technologyID, queueType);
    for (const auto& need : details_.starbuild)
        rows.emplace_back(engine::create<collegeDetailsSingle>())->initData(need, TECHNOLOGY_SINGLE_TYPE::STAR);

    const float height = collegeDetailsSingle::height * float(rows.size());
    // With few rows the dialog shrinks to fit them; with many the list keeps its height and
    // scrolls.
    if (height < list_.size().h) stretchAt(insideNeeds, height - list_.size().h);
    list_.content().removeChildren();
    list_.setContentSize({list_.size().w, height}, engine::ScrollView::Hold::Start);
    list_.setBounce(height > list_.size().h);
    // Heights count from the bottom, so rows are placed from the top down: of two rows the first
    // stands one row height up and the second at 0.
    float top = list_.contentSize().h;
    for (const auto& row : rows) list_.content().add(row).node().setPosition({0, top -= collegeDetailsSingle::height});
}

// --- While it runs

void processStudyDetail::showProgress() {
    const bool hasItems = hasSpeedUpItems(queueType);
    speedUp_.setVisible(hasItems);
    now_.node().setPosition({hasItems ? VeskDFSign(buttonsApart) : 0, now_.node().position().y});
    // timer_ is set before the first countDown, which fills the dialog at once and, if nothing is
    // left, removes the timer through this field. The other way round the timer would outlive the
    // end.
    timer_ = VeskdCreateTimer(id(), [this](float) { countDown(); });
    countDown();
}

void processStudyDetail::countDown() {
    const auto queue = runningStudy();
    // A queue that is gone gives 0 for both, which ends the count and skips the bar, so nothing is
    // divided by 0. With total 200 and left 50 the bar stands at 150 * 100 / 200 = 75.
    const int64_t left = queue ? std::max<int64_t>(0, queue->remaining()) : 0, total = queue ? queue->totaltime : 0;
    part<Text>(node(), "Text_time").setText(VeskDConvertSecondToString(double(left)));
    if (total > 0) part<engine::ProgressBar>(node(), "LoadingBar_time").setPercent(float(total - left) * 100 / float(total));
    now_.showPrice(queue ? queueCtrl::getSpeedUpGold(*queue) : 0);
    if (left > 0) return;
    VeskDManagerRemoveTimer(id(), std::exchange(timer_, 0));
    record_ = VeskDGetCtrl<technologyCtrl>().getTechnoDataByID(record_.technologyID).value_or(record_);
    // Chosen from the level alone and never Studying, so showState cannot lead back here through
    // showProgress.
    showState(record_.currentLevel >= record_.maxLevel ? State::Maximum : State::Ready);
}

// --- Acting

void processStudyDetail::study() {
    VeskDPlaySound();
    if (isQueueBusy_) {
        VeskDShowMsgBox(i18n("Soldiers_armor_text_14"), i18n("common_text_204"));
        return;
    }
    VeskDGetCtrl<technologyCtrl>().research(record_.technologyID, UPGRADE_CONDITION::RESOURCES_NOT_ENOUGH);
    study_.setEnabled(false);
    closePanel();
}

/// For gold nothing is asked, and the study of another craft goes on.
void processStudyDetail::studyNow() {
    VeskDPlaySound();
    // A queue alone is not enough, for it may hold another craft while this one is Ready. timer_
    // is set only in state Studying; without it the call goes on to the instant study for gold.
    if (const auto queue = runningStudy(); timer_ && queue) {
        VeskDShowSpeedUpBox(
            *queue, [closing = closingAfterSpeedUp()](int answer, int64_t) { closing(answer); }, i18n("common_text_765"));
        return;
    }
    if (!VeskDEnoughGold(details_.cost)) return;
    VeskDGetCtrl<technologyCtrl>().instantResearch(record_.technologyID);
    now_.setTouchEnabled(false);
    closePanel();
}

void processStudyDetail::speedUp() {
    VeskDPlaySound();
    openSpeedUpItems(queueType, closingAfterSpeedUp());
}

engine::Fn<int> processStudyDetail::closingAfterSpeedUp() {
    // The answer may come after the dialog is gone, so only a weak reference is held and tested.
    // An answer other than a speed-up leaves the dialog open.
    return [self = engine::WeakRef<processStudyDetail>(this)](int answer) {
        if (auto* details = self.get(); details && answer == MSGBOX_CALLBACK_SPEEDUP) details->closePanel();
    };
}
