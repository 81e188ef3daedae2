/*
 * Shows the treasure of one slot and sends the player's requests about it. What is drawn follows
 * from a stored copy of the treasure and two flags asked of the controller: initData() stores
 * them, then suitView() sizes the panel and initView() fills it. Digging, claiming, joining and
 * cancelling put up the loading cover and send a request. The refresh message then leads to
 * updateData(), which takes the cover off and either closes the view or draws it anew from the
 * controller. A countdown that runs out takes the same path.
 */
#include "screens/fountain/endlessTreasure/endlessTreasureDigView.h"

#include "base/constants/activityDef.h"
#include "base/records/activities.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/fountain/endlessTreasure/digCountdown.h"
#include "screens/purchases/rechargeView.h"
#include "state/descriptions/publicRead.h"
#include "state/fountain/endlessTreasureRead.h"
#include "state/items/backpackCtrl.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"

REGISTER_VIEW(endlessTreasureDigView)

using namespace gEndlessTreasureStatus;

namespace {
constexpr int choices = 3, itemsOfChoice = 3;

endlessTreasureCtrl& treasures() { return VeskDGetCtrl<endlessTreasureCtrl>(); }
std::string nameOfTreasure(int64_t tID) { return endlessTreasureRead::getTreasureName(tID); }
std::string digTime(int64_t tID) { return VeskDConvertSecondToString(double(endlessTreasureRead::getTreasureTime(tID))); }
std::string numbered(std::string_view stem, int number) { return std::string(stem) + std::to_string(number); }
}  // namespace

endlessTreasureDigView::endlessTreasureDigView() : touchBaseView("endlessTreasureDigView") {
    if (const auto motion = VeskDCreatAnimation("animationDigAct")) child("Node_effect").add(motion);
    // Binds a button to a method, with the click sound before it. The handler keeps `this` and the
    // method but not `name`, which is needed just for the lookup.
    const auto onTap = [this](const char* name, void (endlessTreasureDigView::*act)()) {
        child<engine::Button>(name).onClick([this, act] {
            VeskDPlaySound();
            (this->*act)();
        });
    };
    child<engine::Button>("Button_close").onClick([this] { closePanel(); });
    onTap("Button_dig", &endlessTreasureDigView::btnDigClick);
    onTap("Button_join", &endlessTreasureDigView::btnJoinClick);
    onTap("Button_delete", &endlessTreasureDigView::btnDeleteClick);
    for (const char* stop : {"btn_stop", "btn_stop_speed"}) onTap(stop, &endlessTreasureDigView::btnStopClick);
    for (const char* speed : {"Button_speed", "Button_toSpeed"}) {
        onTap(speed, &endlessTreasureDigView::btnSpeedClick);
        child<engine::Button>(speed).setTitle(i18n("common_text_018"));
        VeskDAutoSizeButtonText(child<engine::Button>(speed));
    }
    // `choice` is captured by value, so the panels keep their own numbers 1 to 3. That number ends
    // up in selectIndex_ and goes to reqReward() unchanged.
    for (int choice = 1; choice <= choices; ++choice)
        engine::onTap(engine::part(child(numbered("Node_reward_", choice)), "Panel_choose"),
                      [this, choice](engine::Touch&) { btnChooseClick(choice); });
    // Hidden until a choice is tapped; btnChooseClick() then shows it and moves it to that column.
    select_.setVisible(false);
}

// Opened without an index it takes slot 1. A slot that holds nothing has tID 0, and a ready
// treasure 3 is shown in its place.
void endlessTreasureDigView::open(const engine::Value& record) {
    const int slot = record.value("index", 1);
    const EndlessTreasure held = treasures().getTreasureInfoByIndex(slot);
    initData(slot, held.tID ? held : EndlessTreasure{.tID = 3, .status = READY});
}

void endlessTreasureDigView::onMessageListener() {
    VeskDAddMessage<MESSAGE_TREVIFOUNTAIN_ENDLESSTREASURE_REFRESH>(this, [this](auto& change) { updateData(change.isReward); });
}

void endlessTreasureDigView::updateData(bool isReward) {
    // Comes before the early return, so the cover is gone whether the view closes or stays.
    VeskDCloseLoading(&node());
    // data_ is a copy from the last drawing, so the slot has to be read again to learn its new
    // status.
    const EndlessTreasure data = treasures().getTreasureInfoByIndex(index_);
    // After a reward, or once the slot is empty (tID 0), there is nothing left to show here.
    if (isReward || !data.tID) return close();
    initData(index_, data);
}

void endlessTreasureDigView::initData(int index, const EndlessTreasure& data) {
    index_ = index, data_ = data;
    // Both flags must be set before the two calls below: these ask isLong(), which depends on the
    // status and on isUnableDig_.
    isUnableDig_ = treasures().isUnableDig(index), isUnableQueue_ = treasures().isUnableQueue(index);
    suitView();
    initView();
}

// --- What it shows

bool endlessTreasureDigView::isLong() const { return status() == QUEUE || (status() == READY && isUnableDig_); }

/// Long, it has room for the queue.
void endlessTreasureDigView::suitView() {
    // The other heights follow from this one. At 522, Node_middle sits at 261 and Image_line at
    // -261; at 682 they sit at 341 and -341.
    const float height = isLong() ? 682 : 522;
    for (const char* half : {"Image_L", "Image_R"}) child(half).setSize({312, height});
    child("Panel_touch").setSize({624, height});
    child("Center_Node").setSize({624, height});
    child("Node_middle").setPosition({312, height / 2});
    const auto place = [this](const char* name, float y) { child(name).setPosition({child(name).position().x, y}); };
    place("Image_line", -height / 2);
    place("Node_top", isLong() ? 80 : 0);
    place("Node_line", isLong() ? -170 : -150);
    // Node_queue is visible just in the long form and Button_dig just in the short one, so the one
    // that doesn't show needs no place.
    if (isLong()) place("Node_queue", -160);
    else place("Button_dig", -210);
}

void endlessTreasureDigView::initView() {
    text("Text_name").setText(nameOfTreasure(data_.tID));
    child<engine::Image>("Image_box").setFrame(endlessTreasureRead::getTreasureIcon(data_.tID));
    const bool isReward = status() == REWARD, isAtRest = status() == READY || status() == QUEUE;
    // One button serves two steps: it starts the dig of a ready treasure and claims the reward of
    // a finished one. btnDigClick() tells them apart by the same status.
    dig_.setTitle(i18n(isReward ? "common_text_1146" : "endless_treasures_text_27"));
    dig_.setVisible(isReward || (status() == READY && !isUnableDig_));
    // A reward can't be claimed before one is chosen. A redraw leaves isSelected_ alone, so a
    // choice already made survives a refresh.
    setUsable(dig_, !isReward || isSelected_);
    child("Button_delete").setVisible(isAtRest);
    child("Node_time").setVisible(isAtRest);
    text("Text_status").setVisible(status() == DIG);
    child("Node_speed").setVisible(status() == DIG);
    child("Node_queue").setVisible(isLong());
    // A queued treasure always has this line. A ready one has it when the place in the queue is
    // taken, and showReady() then writes the reason.
    text("Text_other").setVisible(status() == QUEUE || (isLong() && isUnableQueue_));
    text("Text_tip").setText(i18n(isReward ? "endless_treasures_text_38" : "endless_treasures_text_08"));
    showAwards();

    if (isAtRest) {
        // The placeholder is filled with nothing because the time has a text of its own, set on
        // the next line.
        text("Text_timeOpen").setText(i18n(status() == QUEUE ? "endless_treasures_text_18" : "common_text_942", {{"time", ""}}));
        showFixedTime(text("Text_time"), endlessTreasureRead::getTreasureTime(data_.tID));
        VeskDToCenter(child("Node_time"), 10, VeskDFIsRA());
    }
    if (status() == DIG) {
        text("Text_status").setText(i18n("endless_treasures_text_03"));
        // These three nodes are for the dig of this very treasure. showQueueSection() passes
        // another set, for a dig that runs while this one waits or is ready.
        showDig("Text_digging", "Text_pTime", "progress_bar_score", nameOfTreasure(data_.tID));
    } else if (status() == QUEUE) {
        text("Text_other").setText(i18n("endless_treasures_text_19"));
        text("Text_other").setColour(colours::good);
        // This treasure is itself the waiting one, so the button takes it out of the queue instead
        // of adding it.
        showQueueSection(false, i18n("endless_treasures_text_22"), endlessTreasureRead::getTreasureIcon(data_.tID));
    } else if (isLong()) {
        showReady();
    }
}

/// While another treasure is dug for.
void endlessTreasureDigView::showReady() {
    const auto waiting = treasures().getQueueTreasureInfo();
    // Nobody waits, so the button offers to join, and the empty picture name leaves the place
    // grey.
    if (!waiting) return showQueueSection(true, i18n("endless_treasures_text_25"), "");
    const int64_t tID = waiting->data.tID;
    text("Text_other").setText(i18n("endless_treasures_text_46"));
    text("Text_other").setColour(colours::missing);
    // The place is taken by another treasure: its name and digging time are shown, and the button
    // takes that one out.
    showQueueSection(
        false, i18n("endless_treasures_text_33", {{"name", nameOfTreasure(tID)}}) + "\n" + i18n("common_text_942") + " " + digTime(tID),
        endlessTreasureRead::getTreasureIcon(tID));
}

/// `waiting` is the picture of the one that is next; without one its place is empty.
void endlessTreasureDigView::showQueueSection(bool joins, std::string_view description, const std::string& waiting) {
    // Kept for btnJoinClick(), so that a tap does what the title set here promises, even if the
    // queue has changed since the last drawing.
    isJoin_ = joins;
    join_.setTitle(i18n(joins ? "endless_treasures_text_31" : "endless_treasures_text_34"));
    VeskDAutoSizeButtonText(join_);
    text("Text_des").setText(description);
    auto& place = child<engine::Image>("Image_treasureQueue");
    place.setFrame(waiting.empty() ? "icon_wjbz_bz_01.png" : waiting);
    // Set both ways, since the same image is used again when a refresh fills or empties the place.
    place.setGrey(waiting.empty());
    const auto running = treasures().getDigTreasureInfo();
    // Without a running dig there is no name, picture or end time to take from it.
    if (!running) return;
    child<engine::Image>("Image_treasure").setFrame(endlessTreasureRead::getTreasureIcon(running->data.tID));
    showDig("Text_tDigging", "Text_tTime", "progress_bar_tscore", nameOfTreasure(running->data.tID));
}

void endlessTreasureDigView::showDig(std::string_view words, std::string_view time, std::string_view bar, const std::string& name) {
    text(words).setText(i18n("endless_treasures_text_20", {{"name", name}}));
    // updateData() is called with isReward false, so the end of a dig redraws the view and closes
    // it only if the slot has become empty.
    countDigDown(*this, text(time), &child<engine::ProgressBar>(bar), [this] { updateData(); });
}

void endlessTreasureDigView::showAwards() {
    const auto rewards = endlessTreasureRead::getTreasureAward(data_.tID);
    for (int choice = 1; choice <= choices; ++choice) {
        engine::Node& column = child(numbered("Node_reward_", choice));
        // The columns are shown in all states as a preview of what may be won, but they take taps
        // just while a reward is due.
        engine::setTouch(engine::part(column, "Panel_choose"), status() == REWARD ? engine::Touch::Swallow : engine::Touch::Off);
        for (int i = 0; i < itemsOfChoice; ++i) {
            // Choices count from 1 and the lists from 0: for choice 2 and i = 0 this reads list 1,
            // entry 0, which goes to Node_item_1 in Node_reward_2.
            const ItemStack item = rewards.at(size_t(choice - 1)).at(size_t(i));
            engine::Node& place = engine::part(column, numbered("Node_item_", i + 1));
            auto& cell = engine::part(place, "CCS_commonItemAward_item").attach<commonItemAward>();
            cell.setOwnView(node());
            cell.setScale(0.53f);
            cell.setBaseScale(1);
            cell.initData(item.id, item.count);
            for (const char* small : {"Text_num", "Text_figure"})  // the words beside it say both
                if (auto* number = cell.node().find(small)) number->setVisible(false);
            engine::part<engine::Text>(place, "Text_itemName")
                .setText(i18n("endless_treasures_text_prize",
                              {{"name", publicRead::getName(item.id)}, {"num", VeskDConvertNumberWithUnit(double(item.count))}}));
        }
    }
}

// --- What the player does

void endlessTreasureDigView::btnChooseClick(int choice) {
    // Tapping another column just replaces the number. Nothing is sent until the dig button is
    // pressed, which becomes usable here.
    isSelected_ = true, selectIndex_ = choice;
    setUsable(dig_, true);
    select_.setVisible(true);
    // The marker takes the x of the chosen column and keeps its own y.
    select_.setPosition({child(numbered("Node_reward_", choice)).position().x, select_.position().y});
}

void endlessTreasureDigView::btnDigClick() {
    VeskDShowLoading(&node());
    // selectIndex_ starts at 1, yet that default isn't sent unasked, because the button stays
    // unusable until a column has been tapped.
    if (status() == REWARD) treasures().reqReward(index_, selectIndex_);
    else treasures().reqDig(index_);
}

void endlessTreasureDigView::btnJoinClick() {
    VeskDShowLoading(&node());
    if (isJoin_) return treasures().reqJoin(index_);
    const auto waiting = treasures().getQueueTreasureInfo();
    // The waiting treasure may lie in another slot than the one shown: in the view of slot 1 with
    // slot 3 waiting, 3 is cancelled. If none is found, the slot of this view is sent.
    treasures().reqCancel(waiting ? waiting->slot : index_);
}

void endlessTreasureDigView::btnStopClick() {
    // The dig is looked up by itself, since the one to stop may belong to another slot than
    // index_.
    const auto running = treasures().getDigTreasureInfo();
    const std::string name = running ? nameOfTreasure(running->data.tID) : "";
    VeskDShowMsgBox(i18n("Treasure_text_4", {{"var", name}}) + "\n" + i18n("Treasure_text_5"), i18n("common_text_204"), {},
                    [slot = running ? running->slot : 0](int answer, commonPromptBox&) {
                        // The slot was fixed when the question was asked, so a yes concerns the
                        // dig named in it, even if another has begun since. 0 means that none was
                        // running, and then nothing is sent.
                        if (answer == MSGBOX_CALLBACK_YES && slot) treasures().reqStopDig(slot);
                    })
        .onlyWhile([slot = running ? running->slot : 0] { return treasures().getTreasureStatus(slot) == DIG; },
                   "common_text_nothingToStop");
}

void endlessTreasureDigView::btnDeleteClick() {
    VeskDShowMsgBox(i18n("endless_treasures_text_15", {{"name", nameOfTreasure(data_.tID)}}), i18n("common_text_204"), {},
                    [view = engine::WeakRef(this), slot = index_](int answer, commonPromptBox&) {
                        if (answer != MSGBOX_CALLBACK_YES) return;
                        treasures().reqRemove(slot);
                        if (view.get()) view.get()->close();
                    })
        .onlyWhile([slot = index_] { return treasures().getTreasureStatus(slot) == READY || treasures().getTreasureStatus(slot) == QUEUE; },
                   "notice_0026");
}

void endlessTreasureDigView::btnSpeedClick() {
    // Three outcomes, in this order: with a speed-up in the bag its box opens; without one, a
    // running activity allows an offer to go to the shop; otherwise a tip is all there is.
    if (VeskDGetCtrl<backpackCtrl>().getItemCount(endlessTreasureCtrl::speedUpItem) > 0) {
        VeskDOpenPanel("endlessTreasureSpeedUpBox");
    } else if (clientEventMgr::judgeIsOpen(gActivityTimeActivityID::PRECIOUS_TREASURE_ACTIVITY)) {
        VeskDShowMsgBox(i18n("endless_treasures_text_40"), i18n("Secret_explore_text_14"), {}, [](int answer, commonPromptBox&) {
            if (answer != MSGBOX_CALLBACK_YES) return;
            const auto shop = engine::create<rechargeView>();
            shop->jumpToLimitNodeByList(12, {13934, 13935, 13936, 13937});  // gifts that hold digging speed-ups
            shop->show();
        });
    } else {
        VeskDShowMsgTip(i18n("endless_treasures_text_40"));
    }
}
