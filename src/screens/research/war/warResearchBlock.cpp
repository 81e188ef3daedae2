/*
 * Shows the war research under way with its texts, time left and progress. follow chooses the
 * button and an optional category, then refresh looks up the running research and hides the block
 * when none fits. Otherwise it starts a timer whose tick reads the war queue until the time is up.
 * A technology message runs refresh again.
 */
#include "screens/research/war/warResearchBlock.h"

#include "base/text/format.h"
#include "engine/scene/part.h"
#include "screens/research/collegeScrollSingle.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/queues/queueCtrl.h"
#include "state/research/technologyCtrl.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonProgressBar.h"

REGISTER_VIEW(warResearchBlock)

warResearchBlock::warResearchBlock(engine::Body body)
    : baseView(furnished(std::move(body), "warResearchBlock")),
      badge_(widget<collegeScrollSingle>("CCS_collegeScrollSingle_tech")),
      bar_(widget<commonProgressBar>("CCS_commonProgressBar_time")) {
    badge_.hideName();
    badge_.setTimeVisble(false);
}

void warResearchBlock::follow(std::string type) {
    type_ = std::move(type);
    auto& button = child<engine::Button>(type_.empty() ? "Button_speedup" : "Button_details");
    button.setVisible(true);
    // The handler reads tid_ at the moment of the tap, so it needs no new wiring when another
    // research starts.
    button.onClick([this] {
        VeskDPlaySound();
        VeskDOpenPanel("collegeDetailsView", {{"tid", tid_}});
    });
    refresh();
}

void warResearchBlock::onMessageListener() {
    VeskDAddMessage<MESSAGE_UPDATE_TECHNOLOGY>(this, [this](auto&) { refresh(); });
}

void warResearchBlock::refresh() {
    // The old timer goes before the early return below, so a hidden block has none and repeated
    // refreshes don't pile them up. The exchange sets the id to 0, so a removed timer is not
    // remembered.
    VeskDManagerRemoveTimer(id(), std::exchange(countdown_, 0));
    const auto studying = VeskDGetCtrl<technologyCtrl>().studyingTechnology(gQueueTypeDef::war_tech_research);
    // With the type "warbattle", a research of the category "warlight" hides the block.
    node().setVisible(studying && (type_.empty() || type_ == studying->category));
    if (!node().visible()) return;
    tid_ = studying->technologyID;
    badge_.initData(tid_);
    engine::part<engine::Text>(node(), "Text_techName").setText(collegeDesRead::getName(tid_));
    engine::part<engine::Text>(node(), "Text_techDes").setText(collegeDesRead::getDes(tid_));
    // Created before the first tick, because that tick may find the time already up and must then
    // be able to remove it. Calling tick at once fills the time and bar without waiting for the
    // timer.
    countdown_ = VeskdCreateTimer(id(), [this](float) { tick(); });
    tick();
}

void warResearchBlock::tick() {
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::war_tech_research);
    if (!queue) return;
    const int64_t left = queue->remaining();
    time_.setText(VeskDConvertSecondToString(double(left)));
    // Total first, then the part done: of 600 seconds with 150 left it passes 600 and 450.
    bar_.setProgressDate({double(queue->totaltime), double(queue->totaltime - left)});
    if (left > 0) return;
    VeskDManagerRemoveTimer(id(), std::exchange(countdown_, 0));
    node().setVisible(false);
}
