#include "screens/chat/chatAudioTip.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "state/chat/rules/speaking.h"
#include "ui/nodes/animations.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(chatAudioTip)

chatAudioTip::chatAudioTip() : baseView("chatAudioTip") {
    node().name = "chatAudioTip";
    VeskDCreatAnimation("chatAudioTip", node());
    showOrHideAnim(false);
}

void chatAudioTip::open(const engine::Value& record) {
    initData(Kind(record.value("kind", int(Recording))));
    setTimeStr("00:07");
}

void chatAudioTip::show() {
    constexpr float aboveAllPanels = 200;
    engine::Node& scene = engine::scene();
    if (engine::Node* older = scene.find("chatAudioTip")) older->remove();
    scene.add(engine::Ref(this), aboveAllPanels);
    const engine::Size screen = engine::screenSize(), own = node().size();
    node().setPosition({(screen.w - own.w) / 2, (screen.h - own.h) / 2});
}

void chatAudioTip::initData(Kind kind) {
    constexpr float noticeStays = 0.7f;
    const bool isRecording = kind == Recording;
    icon_.setFrame(isRecording ? "icon_yjyh_yy_01.png" : "icon_yjyh_tx.png");
    icon_.setPosition({icon_.position().x, isRecording ? 30.f : 0.f});
    tips_.setText(i18n(isRecording ? "chat_text_68" : kind == TooShort ? "common_text_2052" : "chat_text_70"));
    time_.setVisible(isRecording);
    showOrHideAnim(isRecording);
    node().setVisible(true);
    VeskDManagerRemoveTimerByTarget(id());
    if (!isRecording)
        VeskDCreateDelayTimer(
            id(), [this] { node().setVisible(false); }, noticeStays);
}

void chatAudioTip::updateAudioTime(int seconds) {
    constexpr int countedDown = 5;
    const int left = voiceClip::longest + 1 - seconds;
    if (left > countedDown || left < 1) return;
    tips_.setText(i18n("chat_text_68"));
    icon_.setFrame("frame_ltyh_djs_0" + std::to_string(left) + ".png");
    showOrHideAnim(false);
}

void chatAudioTip::showOrHideAnim(bool isRecording) {
    capture_.setVisible(isRecording);
    icon_.setVisible(!isRecording);
}
