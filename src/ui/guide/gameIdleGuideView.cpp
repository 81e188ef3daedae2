#include "ui/guide/gameIdleGuideView.h"

#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "state/guide/newPlayerTaskRead.h"
#include "ui/animations/animationCollectItems.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panels.h"
#include "ui/panels/secondTap.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(gameIdleGuideView)

gameIdleGuideView::gameIdleGuideView() : basePanel("gameIdleGuideView") {
    constexpr float dark = 140;
    isHidePrePanel = false;
    isCantCloseByReturn = true;
    setBackGround(dark, colours::ink);
    child("Node_guide")
        .add(VeskDCreateGuideNPC(
            {.scale = 0.85f, .pos = engine::Vec2(0), .isFlipX = !VeskDFIsRA(), .contentSize = {400, 460}, .npcPos = {200, -25}}));
    engine::onTap(node(), [this](engine::Touch&) { tapped(); });
}

void gameIdleGuideView::open(const engine::Value& record) {
    const int64_t first = newPlayerTaskRead::chapters().front().id;
    setChapterID(record.value("chapterID", first));
    setMsg(record.value("msg", newPlayerTaskRead::getNPCNoticeByCID(chapter_)));
    if (const std::string next = record.value("next", ""); !next.empty())
        setEndCallBack([next, chapter = chapter_] { VeskDOpenPanel(next, {{"id", chapter}}); });
}

/// What a chapter brings flies in clear sight. The panel takes all touches, so it isn't unseen for longer, whatever else he gains.
void gameIdleGuideView::onEnterPanel() {
    constexpr float longest = 3;
    if (!animationCollectItems::isAnythingFlying()) return;
    node().setOpacity(0);
    flight_ = VeskdCreateTimer(
        id(),
        [this, unseen = 0.f](float seconds) mutable {
            if (!animationCollectItems::isAnythingFlying() || (unseen += seconds) > longest) appear();
        },
        true);
}
void gameIdleGuideView::appear() {
    VeskDManagerRemoveTimer(id(), std::exchange(flight_, 0));
    node().run(engine::fadeTo(0.2f, 255));
    speak();
    passOverHastyTaps();
}

void gameIdleGuideView::setMsgs(std::vector<std::string> lines) {
    lines_ = std::move(lines);
    line_ = 0;
    speak();
}

void gameIdleGuideView::speak() {
    speaking_ = true;
    next_.setVisible(false);
    VeskDTalkModelShowText(text_, lines_[line_], 1, [this] {
        speaking_ = false;
        next_.setVisible(true);
    });
}

void gameIdleGuideView::tapped() {
    if (flight_) return;
    VeskDPlaySound();
    if (speaking_) {
        VeskDManagerRemoveTimerByTarget(text_.id());
        text_.setText(lines_[line_]);
        speaking_ = false;
        next_.setVisible(true);
    } else if (++line_ < lines_.size()) {
        speak();
    } else {
        const auto ended = std::exchange(ended_, nullptr);
        closePanel();
        ended();
    }
}
