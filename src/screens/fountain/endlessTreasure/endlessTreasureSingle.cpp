/*
 * Draws one numbered place for a treasure, held or empty. initData() stores the data and sets what
 * is visible, then showStatus() chooses words, colour, time and tint by the status. When a
 * countdown ends, the slot is read again from the controller and goes through initData() once
 * more. A tap opens the details of a held treasure, while an empty place offers the way to the
 * fountain.
 */
#include "screens/fountain/endlessTreasure/endlessTreasureSingle.h"

#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "screens/fountain/endlessTreasure/digCountdown.h"
#include "screens/fountain/endlessTreasure/endlessTreasureDigView.h"
#include "state/fountain/endlessTreasureRead.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/commonBtnInstance.h"

REGISTER_VIEW(endlessTreasureSingle)

using namespace gEndlessTreasureStatus;

endlessTreasureSingle::endlessTreasureSingle(engine::Body body) : baseView(furnished(std::move(body), "endlessTreasureSingle")) {
    // These motions are added once and stay. initData() merely shows or hides the nodes that carry
    // them, except Node_effect, whose content depends on the treasure.
    for (const auto& [place, layout] : {std::pair("Node_effectcm", "animationETCommon"),
                                        {"Node_js", "animationETJS"},
                                        {"Node_lq_bg", "animationETLQBG"},
                                        {"Node_lq", "animationETLQ"}})
        if (const auto motion = VeskDCreatAnimation(layout)) child(place).add(motion);
    child("Image_none").setGrey(true);
    child<engine::Text>("Text_none").setText(i18n("endless_treasures_text_45"));
    child("Button_touch").attach<commonBtnInstance>().setHandle([this](auto&&...) { btnTouchClick(); });
}

void endlessTreasureSingle::initData(int index, const EndlessTreasure& data) {
    index_ = index, data_ = data;
    mirror();
    const bool isHeld = data.tID != 0;
    // The place is filled again at each refresh; without this the effects of earlier treasures
    // would pile up.
    effect_.removeChildren();
    if (isHeld) {
        box_.setFrame(endlessTreasureRead::getTreasureIcon(data.tID));
        name_.setText(endlessTreasureRead::getTreasureName(data.tID));
        if (const auto motion = VeskDCreatAnimation(endlessTreasureRead::getTreasureEffect(data.tID))) effect_.add(motion);
    } else {
        name_.setText(i18n("endless_treasures_text_05") + std::to_string(index));
    }
    child("Node_none").setVisible(!isHeld);
    child("Node_own").setVisible(isHeld);
    // True for READY, DIG and QUEUE, the states for which showStatus() writes a time.
    child("Node_time").setVisible(data.status != NONE && data.status != REWARD);
    child("Node_effectcm").setVisible(data.status == READY || data.status == QUEUE);
    child("Node_js").setVisible(data.status == DIG);
    for (const char* claim : {"Node_lq", "Node_lq_bg"}) child(claim).setVisible(data.status == REWARD);
    // Must come before showStatus(), which can darken the place but doesn't brighten it: a place
    // once dark would otherwise stay so.
    showNoraml();
    showStatus();
}

/// The lines that join the rows run towards the middle of the screen.
void endlessTreasureSingle::mirror() {
    // If VeskDFIsRA() is false, index 1 gives -1, so the line goes to x = -8 and the ornament to
    // -139. Index 2 gives 1 and the opposite side. If it is true, the two swap.
    const float side = (index_ % 2 == 1) == VeskDFIsRA() ? 1.f : -1.f;
    engine::Node &line = child("Image_6"), &ornament = child("Node_ds");
    line.setFlip(side > 0, false);
    line.setPosition({8 * side, line.position().y});
    ornament.setPosition({139 * side, ornament.position().y});
    ornament.setScale({side, 1});
}

void endlessTreasureSingle::showStatus() {
    const auto say = [this](const char* key, engine::Colour colour) {
        statusText_.setText(i18n(key));
        statusText_.setColour(colour);
    };
    constexpr engine::Colour yellow = colours::value, red = colours::missing, cyan{159, 255, 229}, green = colours::good;
    switch (data_.status) {
        case READY: {
            // A ready treasure that can't even be queued is darkened and worded in red, but still
            // shows its full digging time.
            const bool isTaken = VeskDGetCtrl<endlessTreasureCtrl>().isUnableQueue(index_);
            if (isTaken) say("endless_treasures_text_29", red);
            else say("endless_treasures_text_26", yellow);
            if (isTaken) showDark();
            return showFixedTime(time_, endlessTreasureRead::getTreasureTime(data_.tID));
        }
        case DIG:
            say("endless_treasures_text_07", yellow);
            return showDiggingQueue();
        case QUEUE:
            say("endless_treasures_text_14", cyan);
            showDark();
            // countDigDown() reads the one treasure queue, so a waiting treasure shows the time
            // left of the dig that is running, not its own.
            return showDiggingQueue();
        case REWARD:
            return say("endless_treasures_text_37", green);
        default:
            return showDark();
    }
}

void endlessTreasureSingle::showDiggingQueue() {
    // There is no bar here, hence the null. data_ still holds the old status when the time is up,
    // so the slot is asked for anew.
    countDigDown(*this, time_, nullptr, [this] { initData(index_, VeskDGetCtrl<endlessTreasureCtrl>().getTreasureInfoByIndex(index_)); });
}

void endlessTreasureSingle::tint(engine::Colour colour) {
    name_.setColour(colour);
    child("Image_bg").setColour(colour);
    box_.setColour(colour);
}

void endlessTreasureSingle::btnTouchClick() {
    if (data_.status == NONE) {
        VeskDShowMsgBox(i18n("endless_treasures_text_06"), i18n("common_text_477"), {}, [](int answer, commonPromptBox&) {
            if (answer != MSGBOX_CALLBACK_YES) return;
            // Panels are cleared first, or the one opened next would go with them. The handler
            // captures nothing, so it doesn't depend on this place, which may vanish here.
            VeskDRemoveAllPanelFromManager();
            VeskDOpenPanel("treasureHuntView");
        });
        return;
    }
    const auto details = engine::create<endlessTreasureDigView>();
    details->initData(index_, data_);
    details->show();
}
