#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/chat/liveRoom/djBottomView.h"
#include "screens/chat/liveRoom/liveRoom.h"
#include "state/descriptions/msgNotice.h"
#include "state/realm/mishaps.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/phone/chat/voiceRoom.h"
#include "ui/sound.h"
#include "ui/timers.h"

// The anchor's row of the live room's bar.

void djBottomView::bindAnchorButtons() {
    topicButton_.onClick([this] { onTopic(); });
    start_.onClick([this] { onStart(); });
    auto& screen = child<engine::Button>("Button_screen");
    screen.setTitle(i18n("Anchor_text_34"));
    screen.onClick([] {
        VeskDPlaySound();
        VeskDOpenPanel("djMsgScreenView");
    });
}

void djBottomView::updateDJ() {
    const bool isOnAir = liveRoom().isBroadcastDJ();
    topicButton_.setTitle(i18n(liveRoom().topic() ? "Anchor_text_31" : "Anchor_text_29"));
    start_.setTitle(i18n(isOnAir ? "Anchor_text_66" : "Anchor_text_65"));
    start_.setFrames(isOnAir ? "btn_red_normal_01.png" : "btn_green_normal_01.png");
    airTime_.setVisible(isOnAir);
    if (isOnAir) {
        if (!timer_) timer_ = VeskdCreateTimer(id(), [this](float) { showLiveTime(); });
        showLiveTime();
        followVoiceChannel();
    } else {
        leaveVoiceChannel();
        if (timer_) VeskDManagerRemoveTimer(id(), *std::exchange(timer_, {}));
    }
}

void djBottomView::followVoiceChannel() {
    auto& voice = VoiceChatSDKManager::getInstance();
    const int64_t channel = liveRoom().getCurDJInfo().uniqueChannel;
    if (!voice.isOnLine() || voice.voiceState == gVoiceState::inRoom || !channel) return;
    if (voice.getPermissionState()) return voice.joinChannel(std::to_string(channel), true);
    if (std::exchange(toldMute_, channel) != channel) VeskDShowMsgTip(i18n("chat_text_55"));
}

void djBottomView::leaveVoiceChannel() {
    auto& voice = VoiceChatSDKManager::getInstance();
    if (voice.voiceState == gVoiceState::inRoom && voice.isInDJ && !liveRoom().isListen()) voice.leaveChannel();
}

std::string djBottomView::liveTime() const { return VeskDConvertSecondToString(double(liveRoom().getCurDJLiveBeginTime())); }
void djBottomView::showLiveTime() { airTime_.setText(i18n("Anchor_text_32", {{"time", liveTime()}})); }

void djBottomView::onTopic() {
    VeskDPlaySound();
    if (const ErrCode why = liveRoom().whyNoTopic()) return VeskDShowMsgTip(i18n(msgNotice::getTipCode(why)));
    if (!liveRoom().topic()) return (void)VeskDOpenPanel("djTopicView");
    liveRoom().sendChatDJCloseTopic();
    VeskDShowLoading();
}

void djBottomView::onStart() {
    VeskDPlaySound();
    if (!liveRoom().isBroadcastDJ()) {
        VoiceChatSDKManager::getInstance().req4Permission();
        return toggleBroadcast();
    }
    VeskDShowMsgBox(i18n("Anchor_text_33", {{"time", liveTime()}}), i18n("common_text_204"), i18n("common_text_185"),
                    [bar = engine::WeakRef(this)](int answer, commonPromptBox&) {
                        if (bar.get() && answer == MSGBOX_CALLBACK_YES && liveRoom().isBroadcastDJ()) bar.get()->toggleBroadcast();
                    });
}

void djBottomView::toggleBroadcast() {
    constexpr float patience = 10;
    if (liveRoom().isDJ()) {
        requestPatiently([] { liveRoom().sendDJOpen(); });
        VeskDShowLoading(nullptr, {.timeOut = patience});
        return;
    }
    VeskDShowMsgTip(i18n("Anchor_text_18"));
    VeskDRemoveAllPanelFromManager();
}
