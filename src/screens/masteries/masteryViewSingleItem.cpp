/*
 * Draws one cell of the mastery list and handles a tap on it. initData stores what is shown,
 * resets what an earlier filling left behind and passes on to showState, which derives colours,
 * star, note and animations from the state. While this building's mastery is being raised,
 * showLevelUp runs a progress bar and a countdown fed from the queue. A tap either asks for the
 * unlock or reports the cell's index to the click handler.
 */
#include "screens/masteries/masteryViewSingleItem.h"

#include "base/constants/queueTypeDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/masteries/masteryStarSingle.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/queues/queueCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/widgets/commonProgressBar.h"
#include "ui/widgets/timerLabel.h"

// Returns whether the request was sent. A building in the demolish queue gets a message instead,
// and masteryMainView relies on the result to decide about needBack.
bool tryMasteryUnlock(int64_t bid, int64_t mid) {
    const bool isFalling = buildLogic::checkDemolishQueue(bid);
    if (isFalling) VeskDShowMsgTip(i18n("specialization_tips_03"));
    else VeskDGetCtrl<cityCtrl>().sendReqMasteryUnlock(mid);
    return !isFalling;
}

masteryViewSingleItem::masteryViewSingleItem(engine::Body cell)
    : baseView(std::move(cell)),
      star_(child("Node_star").add(engine::create<masteryStarSingle>())),
      countdown_(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))) {
    // Sets the scale alone; the level follows in initData once the mastery is known.
    star_.initData({.scale = 0.8f});
    engine::onTap(building_, [this](engine::Touch&) { tapped(); }, {.slop = 10});
    engine::setTouch(building_, engine::Touch::Pass);
}

void masteryViewSingleItem::initData(const Shown& shown) {
    constexpr float lampInset = 28, plusGap = 20;
    shown_ = shown;
    const float width = node().size().w;
    // The first row alone has lamps. In a cell 300 wide, index 1 has its lamp at 272 and index 2
    // at 28, before VeskDFPosX adjusts them.
    lamp_.setVisible(shown.index <= 2);
    lamp_.setPosition({VeskDFPosX(shown.index % 2 ? width - lampInset : lampInset, width), lamp_.position().y});
    // A cell can be filled again, so the former countdown is stopped first, even if the cell now
    // stays blank.
    countdown_.removeTime();
    engine::part(node(), "Node_content").setVisible(shown.bid != 0);
    if (!shown.bid) return;
    picture_.setFrame(specializationRead::getBuildIcon(shown.bid));
    name_.setText(specializationRead::getMasteryName(shown.bid));
    // The plus follows the end of the centred name, but no further than the label reaches. In a
    // cell 300 wide with a label of 160, a text of 120 puts it at 150 + 60 + 20 = 230 and one of
    // 200 at 250.
    plus_.setPosition({width / 2 + std::min(VeskDGetTextLen(name_), name_.size().w) / 2 + plusGap, plus_.position().y});
    if (const auto mastery = VeskDGetCtrl<cityCtrl>().getMasteryByMid(shown.mid)) star_.initData({.lev = mastery->lev});
    showState();
}

void masteryViewSingleItem::showState() {
    using enum MASTERY_STATE;
    const MASTERY_STATE state = shown_.state;
    const bool isLocked = state == lock || state == canLock, inForce = !isLocked && state != invalid;
    const bool hasStars = state == canStars || state == canUpgradeAndStars;
    // showLevelUp also starts the bar and the countdown, so it must not be called for a mastery
    // that isn't in force; the && sees to that.
    const bool isRising = inForce && showLevelUp();
    building_.setGrey(!inForce, true);
    picture_.setGrey(false);  // in its own colours, only darker
    picture_.setColour(inForce ? engine::Colour() : engine::Colour{150, 150, 150});
    starPlace_.setVisible(!isLocked);
    starPlace_.setGrey(state == invalid, true);
    // initData may just have lit the glow for the highest level, so it is put out again here.
    if (state == invalid) star_.hideEffect();
    plus_.setVisible(hasStars);
    bar_.node().setVisible(isRising);
    showAnimation(lock_, "petLock", "Node_lock", state == canLock);
    // A running upgrade hides the invitation to upgrade.
    showAnimation(glow_, "zhuanjingshengji", "Node_glow", !isRising && (state == canUpgrade || state == canUpgradeAndStars));

    // Hidden first, because several states have no note and the cell may still carry an old one.
    note_.setVisible(false);
    if (state == lock)
        showNote(i18n("specialization_text_06", {{"Lvl", specializationRead::getCondBuildingLv(shown_.bid)}}), colours::missing);
    else if (state == invalid) showNote(i18n("specialization_text_07"), colours::missing);
    else if (hasStars && !isRising) showNote(i18n("specialization_text_05"), colours::good);
}

void masteryViewSingleItem::showNote(const std::string& text, engine::Colour colour) {
    note_.setVisible(true);
    note_.setText(text);
    note_.setColour(colour);
}

void masteryViewSingleItem::showAnimation(engine::Ref<engine::Node>& made, const char* layout, const char* place, bool shown) {
    // The animation is made when it is first needed and kept in `made`; later calls just show or
    // hide it.
    if (shown && !made) engine::part(node(), place).add(made = VeskDCreatAnimation(layout));
    if (made) made->setVisible(shown);
}

/// False when this one's level isn't rising.
bool masteryViewSingleItem::showLevelUp() {
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::build_mastery);
    // The queue may belong to another building, whose cell then shows the progress.
    if (!queue || queue->data.bid != shown_.bid) return false;
    const double total = double(queue->totaltime);
    // The bar takes the total and the time already spent: 600 seconds with 150 remaining start it
    // at 450.
    bar_.setProgressDate({total, total - double(queue->remaining())});
    countdown_.setTimeUpdateListener([this, total](double left) {
        bar_.updateData(total - left);
        countdown_.setString(VeskDConvertSecondToString(left));  // the bar has written its numbers there
    });
    // The time left is read from queueCtrl by the callback instead of being fixed here, so a
    // change to the queue can reach the countdown.
    countdown_.beginTimeNode([] { return VeskDGetCtrl<queueCtrl>().secondsLeft(gQueueTypeDef::build_mastery); });
    return true;
}

void masteryViewSingleItem::tapped() {
    VeskDPlaySound();
    // An unlock needs no detail screen, so it is requested from the cell itself. Other states go
    // to the list's handler with the index counted from 1.
    if (shown_.state == MASTERY_STATE::canLock) tryMasteryUnlock(shown_.bid, shown_.mid);
    else clicked_(shown_.index);
}
