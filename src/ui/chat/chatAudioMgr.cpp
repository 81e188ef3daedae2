#include "ui/chat/chatAudioMgr.h"

#include "base/constants/chatroomDef.h"
#include "base/constants/gameDefines.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "state/chat/chatCtrl.h"
#include "state/chat/chatroomCtrl.h"
#include "state/chat/mailCtrl.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatSendMgr.h"
#include "ui/panels/dialogs.h"
#include "ui/phone/audioEngine.h"
#include "ui/phone/chat/voiceClips.h"
#include "ui/phone/chat/voiceRoom.h"

using namespace gChatNetStatus;

static void tellVoice(std::string_view key) { VeskDShowMsgTip(i18n(key), "#icon_liaotian_yuyin.png"); }
static void setNetStatus(const ChatRecordRef& record, int status) {
    record->netStatus = status;
    if (record->itemNode) record->itemNode->updateNetStatus();
}
static void setPlayStatus(const ChatRecordRef& record, int status) {
    record->playStatus = status;
    if (record->itemNode) record->itemNode->updatePlayStatus();
}

void chatAudioMgr::reset() {
    cancelCapture();
    if (current_) stopCurPlayAudio();
    recorded_.reset();
    uploads_.clear();
    downloads_.clear();
    waiting_ = nullptr;
    engine::scheduler().cancelAll(owner());
}

void chatAudioMgr::registerMessageListener() {
    chatBaseMgr::registerMessageListener();
    userSDKManager::setAudioTarget({
        .stopCapture = [this](const std::string& clip) { captured(clip); },
        .uploaded = [this](bool done, const std::string& clip, const std::string& audioId) { uploaded(done, clip, audioId); },
        .downloaded = [this](bool done, const std::string& clip, const std::string& audioId) { downloaded(done, clip, audioId); },
    });
    hear<MESSAGE_CHAT_DJ_LISTEN_UPDATE>([](auto&) { VoiceChatSDKManager::getInstance().followLiveRoom(); });
    hear<MESSAGE_MAINSCEN_GOTO_FOREG_BACK_GROUD>([this](auto& news) {
        if (news.groudType != GOTO_BACK_GROUD) return;
        stopCurPlayAudio();
        waiting_ = nullptr;
    });
}

void chatAudioMgr::warnAfter(const ChatRecordRef& record, float seconds, int status, int warning) {
    engine::scheduler().once(owner(), seconds, [=] {
        if (record->netStatus == status) setNetStatus(record, warning);
    });
}

// --- Recording

void chatAudioMgr::beginCapture() {
    isCapture_ = true;
    stopCurPlayAudio();
    AudioEngine::pauseMusic();
    userSDKManager::capture();
}
void chatAudioMgr::endCapture(const ChatChannelInfo& where, int seconds) {
    isCapture_ = false;
    recorded_ = {where, std::clamp(seconds, voiceClip::shortest, voiceClip::longest)};
    userSDKManager::stopCapture();
    AudioEngine::resumeMusic();
}
void chatAudioMgr::cancelCapture() {
    if (!std::exchange(isCapture_, false)) return;
    userSDKManager::cancelCapture();
    AudioEngine::resumeMusic();
}

/// The row shows at once, while its clip is still on its way.
void chatAudioMgr::captured(const std::string& clip) {
    const auto recorded = std::exchange(recorded_, std::nullopt);
    if (clip.empty()) return tellVoice("common_text_2051");
    if (!recorded) return;
    auto& sender = gChatMgrs().getMgr<chatSendMgr>();
    const auto record = sender.createSendingMessage(
        recorded->where, {.kind = gChatTypeDef::chat_content_audio, .audioLen = recorded->seconds, .chatIndex = sender.getNewChatIndex()});
    record->localAudioId = clip;
    gChatMgrs().getMgr<chatDataMgr>().addEcho(record);
    uploadAudio(record);
}

void chatAudioMgr::uploadAudio(const ChatRecordRef& record) {
    setNetStatus(record, uploading);
    uploads_[record->localAudioId] = record;
    warnAfter(record, gChatCheckOutTime::chatAudioUpLoading, uploading, warn_uploading);
    userSDKManager::uploadRec(record->localAudioId);
}

/// Also when it took too long: the row no longer warns then.
void chatAudioMgr::uploaded(bool done, const std::string& clip, const std::string& audioId) {
    if (!done || audioId.empty()) return tellVoice("common_text_2094");
    const auto waiting = uploads_.extract(clip);
    if (!waiting) return;
    waiting.mapped()->audioId = audioId;
    setNetStatus(waiting.mapped(), sending);
    gChatMgrs().getMgr<chatSendMgr>().deliver(waiting.mapped());
}

// --- Playing

bool chatAudioMgr::isSending(const ChatRecord& record) {
    const int status = record.netStatus;
    return status == sending || status == uploading || status == warn_sending || status == warn_uploading;
}
bool chatAudioMgr::isLoading(const ChatRecord& record) { return record.netStatus == downloading || record.netStatus == warn_downloading; }

static void reqReadAudio(const ChatRecord& record) {
    using namespace gChatChannel;
    const engine::Value& message = record.serverMsg;
    if (record.chatChannel == ALLIANCE || record.chatChannel == TEAM)
        VeskDGetCtrl<chatCtrl>().reportAllianceChatMsgStatus(message, gMsgStatus::READ);
    if (record.chatChannel == MAIL) VeskDGetCtrl<mailCtrl>().viewVoiceMsg(record.mid);
    if (record.chatChannel == CHATROOM)
        VeskDGetCtrl<chatroomCtrl>().reqChatRoomReportChatMsgStatus(message["chatroom"].value("crid", int64_t{0}), message,
                                                                    gMsgStatus::READ);
}

void chatAudioMgr::playOrStop(const ChatRecordRef& record) {
    if (isSending(*record) || isLoading(*record)) return;
    if (record == current_) {
        stopCurPlayAudio();
        waiting_ = nullptr;
        return;
    }
    if (record->readStatus == gChatReadStatus::unread) {
        record->readStatus = gChatReadStatus::normal;
        if (record->itemNode) record->itemNode->updateReadStatus();
        reqReadAudio(*record);
    }
    if (!record->localAudioId.empty()) {
        stopCurPlayAudio();
        waiting_ = nullptr;
        playAudio(record);
    } else if (record->audioId.empty()) {
        tellVoice("common_text_2089");
    } else {
        download(record);
    }
}

/// What plays goes on until the new one is here. A quick download never shows that it is one, but in place of a warning.
void chatAudioMgr::download(const ChatRecordRef& record) {
    if (record->netStatus == warn_downloading) setNetStatus(record, downloading);
    record->netStatus = downloading;
    waiting_ = record;
    downloads_.emplace(record->audioId, record);
    engine::scheduler().once(owner(), gChatCheckOutTime::chatAudioDelayShowLoading, [record] {
        if (record->netStatus == downloading && record->itemNode) record->itemNode->updateNetStatus();
    });
    warnAfter(record, gChatCheckOutTime::chatAudioDownLoading, downloading, warn_downloading);
    userSDKManager::downloadRec(record->audioId);
}

void chatAudioMgr::downloaded(bool done, const std::string& clip, const std::string& audioId) {
    if (!done || clip.empty()) return tellVoice("common_text_2089");
    const auto [first, last] = downloads_.equal_range(audioId);
    std::vector<ChatRecordRef> rows;
    for (auto each = first; each != last; ++each) rows.push_back(each->second);
    downloads_.erase(first, last);
    for (const ChatRecordRef& row : rows) {
        row->localAudioId = clip;
        setNetStatus(row, normal);
        if (row != waiting_ || !row->itemNode) continue;
        waiting_ = nullptr;
        stopCurPlayAudio();
        playAudio(row);
    }
}

void chatAudioMgr::playAudio(const ChatRecordRef& record) {
    if (isCapture_) return;
    current_ = record;
    setPlayStatus(record, gPlayStatus::playing_audio);
    AudioEngine::pauseMusic();
    userSDKManager::playOrStop(record->localAudioId);
    end_ = engine::scheduler().once(owner(), float(std::max(record->audioLen, voiceClip::shortest)), [this] {
        setPlayStatus(std::exchange(current_, nullptr), gPlayStatus::normal);
        AudioEngine::resumeMusic();
    });
}

void chatAudioMgr::stopCurPlayAudio() {
    userSDKManager::stopPlay();
    const ChatRecordRef stopped = std::exchange(current_, nullptr);
    if (!stopped) return;
    engine::scheduler().cancel(end_);
    setPlayStatus(stopped, gPlayStatus::normal);
}
void chatAudioMgr::resumeMusic() { AudioEngine::resumeMusic(); }
