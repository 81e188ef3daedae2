#include "screens/chat/input/chatAudioCapture.h"

#include "base/text/format.h"
#include "engine/text/text.h"
#include "screens/chat/chatAudioTip.h"
#include "screens/chat/input/chatDelegate.h"
#include "screens/chat/input/chatGates.h"
#include "ui/chat/chatAudioMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/nodes/mirroring.h"
#include "ui/timers.h"

static chatAudioMgr& audio() { return gChatMgrs().getMgr<chatAudioMgr>(); }

chatAudioCapture::chatAudioCapture(engine::Body bar)
    : baseView(std::move(bar)),
      arrow_{child("img_arrow_record"), 0},
      slideTip_{child("text_op_tip"), 0},
      dot_{child("img_red_point"), 0},
      time_{child("text_record_time"), 0} {
    constexpr float width = 640, middle = width / 2, beside = 20, early = 25;
    const float half = slideTip_.node.drawnSize().w / 2;
    arrow_.node.setPosition({middle + VeskDFSign(half + beside), arrow_.node.position().y});
    for (Follower* each : {&arrow_, &slideTip_, &dot_, &time_}) each->home = each->node.position().x;
    cancelAt_ = std::abs(middle - beside - half);
    followAt_ = std::abs(dot_.home - arrow_.home) - early;

    const auto park = [&](Follower& follower, float edge, int side) {
        follower.node.setPosition({VeskDFPosX(edge + float(side) * follower.node.size().w / 2), follower.node.position().y});
    };
    park(slideTip_, 0, -1), park(arrow_, 0, -1), park(dot_, width, 1), park(time_, width, 1);
    slideTip_.node.setVisible(false);
    arrow_.node.setVisible(false);
    hideStrip();
    engine::observeTouch(button_, [this](engine::Touch& finger, engine::Phase phase) { touched(finger, phase); });
}

void chatAudioCapture::onExitOther() {
    if (tip_) tip_->node().remove();
    tip_ = nullptr;
    audio().cancelCapture();
    state_ = State::Idle;
}

void chatAudioCapture::hideStrip() {
    dot_.node.setVisible(false);
    time_.node.setVisible(false);
}

void chatAudioCapture::touched(const engine::Touch& finger, engine::Phase phase) {
    switch (phase) {
        case engine::Phase::Began:
            return pressed();
        case engine::Phase::Moved:
            return slid(finger.point.y - finger.start.y);
        default:
            return released(phase == engine::Phase::Ended);
    }
}

// --- Recording

void chatAudioCapture::pressed() {
    constexpr float untilCapture = 0.01f;
    seconds_ = 0;
    showedMask_ = false;
    state_ = State::Forbidden;
    where_ = currentConversation();
    if (!maySpeakIn(where_)) return;
    state_ = State::Recording;
    if (chatDelegate_ && !chatDelegate_->maskArea().visible()) {
        chatDelegate_->maskArea().setVisible(true);
        showedMask_ = true;
    }
    tip_ = engine::create<chatAudioTip>();
    tip_->show();
    tip_->initData(chatAudioTip::Recording);
    tip_->setTimeStr(VeskDConvertSecondToStringNoDayNoHour(0));
    dot_.node.setVisible(true);
    time_.node.setVisible(true);
    VeskDManagerRemoveTimerByTarget(id());
    VeskDCreateDelayTimer(
        id(), [this] { begin(); }, untilCapture);
}

void chatAudioCapture::begin() {
    audio().beginCapture();
    VeskdCreateTimer(id(), [this](float) { tick(); });
}

void chatAudioCapture::tick() {
    ++seconds_;
    tip_->updateAudioTime(seconds_);
    tip_->setTimeStr(VeskDConvertSecondToStringNoDayNoHour(seconds_));
    if (seconds_ < voiceClip::longest) return;
    state_ = State::Stopped;
    endRecording();
    tellWhy(chatAudioTip::TooLong);
    send();
}

/// Dot and time come along for the last part of the way.
void chatAudioCapture::slid(float up) {
    if (state_ != State::Recording || up <= 0) return;
    if (up > cancelAt_) {
        state_ = State::Cancelled;
        endRecording();
        return audio().cancelCapture();
    }
    const auto follow = [](Follower& follower, float way) {
        follower.node.setPosition({follower.home + VeskDFSign(way), follower.node.position().y});
    };
    follow(arrow_, up), follow(slideTip_, up);
    if (up > followAt_) follow(dot_, up - followAt_), follow(time_, up - followAt_);
}

void chatAudioCapture::released(bool isInside) {
    if (std::exchange(showedMask_, false)) chatDelegate_->maskArea().setVisible(false);
    const State was = std::exchange(state_, State::Idle);
    if (was == State::Cancelled && !isInside) child("Button_Emotion").setVisible(true);
    if (was != State::Recording) return;
    endRecording();
    if (seconds_ >= voiceClip::shortest) return send();
    audio().cancelCapture();
    tellWhy(chatAudioTip::TooShort);
}

void chatAudioCapture::endRecording() {
    constexpr float stripStays = 0.15f;
    VeskDManagerRemoveTimerByTarget(id());
    tip_->node().setVisible(false);
    VeskDCreateDelayTimer(
        id(), [this] { hideStrip(); }, stripStays);
}

void chatAudioCapture::send() { audio().endCapture(where_, seconds_); }

void chatAudioCapture::tellWhy(int kind) { tip_->initData(chatAudioTip::Kind(kind)); }
