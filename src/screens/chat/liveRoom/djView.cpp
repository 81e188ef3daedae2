#include "screens/chat/liveRoom/djView.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "screens/chat/commonChatBg.h"
#include "screens/chat/liveRoom/djBottomView.h"
#include "screens/chat/liveRoom/djHead.h"
#include "screens/chat/liveRoom/djScrollView.h"
#include "screens/chat/liveRoom/liveRoom.h"
#include "ui/panels/dialogs.h"
#include "ui/phone/chat/voiceRoom.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(djView)

static constexpr float raiseSeconds = 0.25f;

djView::djView() : basePanel("djView"), listHome_(list_.node().position().y), barHome_(bar_.node().position().y) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_chat").setTitle(i18n("Anchor_btn_01"));
    bar_.setChatDelegate(*this);
    bar_.initData(gChatDJShowType::DJ_VIEW);
    head_.initData(0, gChatDJShowType::DJ_VIEW);
}

void djView::endShow() {
    list_.initWithChatChannel({{gChatChannel::DJ, gChatSet::TOTAL, "1"}}, gChatDJShowType::DJ_VIEW, head_);
    list_.enterRoom();
}

// --- Leaving ends the broadcast, after a question

void djView::close(engine::Node* sender, engine::Phase phase) {
    if (phase != engine::Phase::Ended) return;
    const auto& room = liveRoom();
    if (!room.isBroadcastDJ()) return basePanel::close(sender, phase);
    VeskDShowMsgBox(i18n("Anchor_text_33", {{"time", VeskDConvertSecondToString(double(room.getCurDJLiveBeginTime()))}}),
                    i18n("common_text_204"), i18n("common_text_185"), [window = engine::WeakRef(this)](int answer, commonPromptBox&) {
                        if (answer != MSGBOX_CALLBACK_YES || !window.get()) return;
                        auto& studio = liveRoom();
                        if (studio.isBroadcastDJ()) studio.sendDJOpen();
                        window.get()->closePanel();
                    });
}

void djView::onExitPanel() {
    basePanel::onExitPanel();
    auto& voice = VoiceChatSDKManager::getInstance();
    if (voice.isInDJ && !liveRoom().isListen()) voice.leaveChannel();
}

// --- Gifts push the room up

void djView::openPrizeUI() {
    constexpr float height = 270;
    isOpenPrize_ = true;
    onOffsetUI(raiseSeconds, height);
    background_.node().run(engine::moveTo(raiseSeconds, {0, height}));
}
void djView::hidePrizeUI() {
    isOpenPrize_ = false;
    onOffsetUI(raiseSeconds, 0);
    background_.node().run(engine::moveTo(raiseSeconds, {0, 0}));
}
void djView::onOffsetUI(float duration, float offsetY) {
    const auto raise = [](engine::Node& node, float seconds, float y) {
        node.stopActions();
        node.run(engine::moveTo(seconds, {node.position().x, y}));
    };
    raise(bar_.node(), raiseSeconds, barHome_ + offsetY);
    raise(list_.node(), duration, listHome_ + offsetY);
}
