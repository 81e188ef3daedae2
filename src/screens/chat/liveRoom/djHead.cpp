#include "screens/chat/liveRoom/djHead.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/chat/liveRoom/liveRoom.h"
#include "state/player/gametop.h"
#include "ui/nodes/heads.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/phone/chat/voiceRoom.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/gameSettingCommonSwitch.h"

REGISTER_VIEW(djHead)

using namespace gChatDJShowType;

djHead::djHead(engine::Body body) : baseView(furnished(std::move(body), "djHead")), showType_(OTHER) {
    const auto opens = [this](engine::Button& button, const char* screen) {
        button.onClick([this, screen] {
            VeskDPlaySound();
            VeskDOpenPanel(screen, {{"uid", djuid_}});
        });
    };
    opens(headButton_, "djInfoView");
    opens(schedule_, "djListView");
    opens(child<engine::Button>("Button_rank"), "djRankView");
    child<engine::Button>("Button_list").onClick([this] { showHelp(); });
    schedule_.setTitle(i18n("Anchor_text_37"));
    switch_.setCallBack([this](bool) { onListen(); });
    voice_.onClick([this] { onVoice(); });
    resetVoiceBtn();
}

void djHead::onMessageListener() {
    VeskDAddMessage<MESSAGE_CHAT_DJ_INFO_UPDATE, MESSAGE_CHAT_DJ_LISTEN_UPDATE>(this, [this](auto&) { updateData(); });
    VeskDAddMessage<MESSAGE_CHAT_DJ_ROOM_BACK>(this, [this](auto&) {
        resetVoiceBtn();
        switch_.setEnabledTouch(true);
    });
}

void djHead::initData(Uid uid, int showType) {
    uid_ = uid;
    showType_ = showType;
    updateData();
}

void djHead::fold(bool isFolded) {
    if (std::exchange(isFolded_, isFolded) != isFolded) updateData();
}

Uid djHead::shownAnchor() const {
    if (uid_ && showType_ == OTHER) return uid_;
    return showType_ == DJ_VIEW && liveRoom().isDJ() ? gametop::getPlayerID() : liveRoom().getCurDJInfo().uid;
}

void djHead::updateData() {
    constexpr float closed = 120, open = 180;
    djuid_ = shownAnchor();
    djInfo_ = liveRoom().getDJInfo(djuid_);
    showAnchor();
    const bool isLive = showType_ != OTHER && liveRoom().isBroadcast();
    open_.setVisible(isLive);
    if (isLive) showLive();
    setHeight(isLive && !isFolded_ ? open : closed);
    if (node().visibleInScene()) VeskDCloseLoading();  // else somebody else waits
}

void djHead::showAnchor() {
    const bool isOnAir = liveRoom().isBroadcast();
    if (isOnAir) VeskDGetHeadFromManager(head_, djInfo_.iconID, djInfo_.avatar);
    else head_.setFrame("frame_zblt_tx.png");
    name_.setText(isOnAir ? djInfo_.nick_name : i18n("Anchor_text_21"));
    slogan_.setText(isOnAir ? djInfo_.anchor_sign : i18n("Anchor_text_22"));
    schedule_.setVisible(!isOnAir);
    headButton_.setEnabled(isOnAir);
}

void djHead::showLive() {
    constexpr float besidePoints = 10;
    switch_.node().setVisible(showType_ == CHAT_VIEW && !liveRoom().isBroadcastDJ());
    switch_.setVal(liveRoom().isListen());
    microphone_.setVisible(showType_ == DJ_VIEW && liveRoom().isDJ());
    points_.setText(formatnumberthousands(djInfo_.contributeCount));
    people_.setText(formatnumberthousands(djInfo_.listenNum));
    rankSign_.setPosition({points_.position().x - VeskDFSign(points_.size().w + besidePoints), rankSign_.position().y});
}

/// Everything hangs from the upper edge.
void djHead::setHeight(float height) {
    constexpr float width = 640, behindTop = 20;
    const bool isOther = info_.position().y != height;
    node().setSize({width, height});
    background_.setSize({width, height + behindTop});
    cut_.setSize({width, height});
    info_.setPosition({info_.position().x, height});
    if (isOther) VeskDSendMessage(MESSAGE_CHAT_DJ_HEAD_UPDATE{});
}

void djHead::showHelp() const {
    VeskDPlaySound();
    VeskDShowHelpMsgTip(liveRoom().getKidListStr(djuid_), {.title = i18n("Anchor_text_28")});
}

// --- The player listens

void djHead::onListen() {
    auto& voice = VoiceChatSDKManager::getInstance();
    voice.req4Permission();
    if (voice.isChatInVoiceRoom()) {
        VeskDShowMsgTip(i18n("Anchor_text_57"));
        return VeskDSendMessage(MESSAGE_CHAT_DJ_INFO_UPDATE{});
    }
    VeskDShowLoading();
    switch_.setEnabledTouch(false);
    const auto refused = [this] {
        switch_.setEnabledTouch(true);
        updateData();
    };
    askOr([] { liveRoom().sendDJListen(); }, refused);
}

// --- The anchor speaks

void djHead::onVoice() {
    VeskDPlaySound();
    if (!liveRoom().isDJ() || !liveRoom().isBroadcastDJ()) return;
    auto& voice = VoiceChatSDKManager::getInstance();
    const std::string self = std::to_string(gametop::getPlayerID());
    canSpeak_ = !canSpeak_;
    if (canSpeak_) {
        voice.unmute(self);
        voice.start2Speak();
    } else {
        voice.end2Speak();
        voice.mute(self);
    }
    showVoice();
}

void djHead::showVoice() {
    constexpr engine::Colour bright{225, 225, 225}, dim{120, 120, 120};
    engine::part(voice_, "frame_zbyh_gb").setVisible(!canSpeak_);
    engine::part(voice_, "icon_voice_speak_hold").setColour(canSpeak_ ? bright : dim);
}

void djHead::resetVoiceBtn() {
    canSpeak_ = true;
    showVoice();
}
