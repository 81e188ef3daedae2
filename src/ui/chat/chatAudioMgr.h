#pragma once
#include <map>

#include "base/records/chatRecord.h"
#include "engine/time/clock.h"
#include "state/chat/rules/speaking.h"
#include "ui/chat/chatBaseMgr.h"

/// Voice clips: sends what the player records, fetches and plays what others have. One plays at a time, and the music rests meanwhile.
class chatAudioMgr : public chatBaseMgr {
public:
    chatAudioMgr() : chatBaseMgr("chatAudioMgr") {}
    void reset() override;
    void registerMessageListener() override;

    // --- Recording: the input bar says when

    void beginCapture();
    /// Sends it to that conversation, whatever is shown by the time it has been uploaded.
    void endCapture(const ChatChannelInfo& where, int seconds);
    void cancelCapture();
    bool getIsCapture() const { return isCapture_; }

    // --- Playing

    void playOrStop(const ChatRecordRef& record);  // a row was tapped
    void stopCurPlayAudio();                       // the music rests on
    void resumeMusic();                            // the chat closes
    static bool isSending(const ChatRecord& record);
    static bool isLoading(const ChatRecord& record);

    // --- Once more, when it didn't come to an end

    void uploadAudio(const ChatRecordRef& record);
    void download(const ChatRecordRef& record);

private:
    struct Recorded {
        ChatChannelInfo where;
        int seconds = voiceClip::shortest;
    };
    void captured(const std::string& clip);
    void uploaded(bool done, const std::string& clip, const std::string& audioId);
    void downloaded(bool done, const std::string& clip, const std::string& audioId);
    void playAudio(const ChatRecordRef& record);
    void warnAfter(const ChatRecordRef& record, float seconds, int status, int warning);

    bool isCapture_ = false;
    std::optional<Recorded> recorded_;                     // the service hands the clip over soon
    std::map<std::string, ChatRecordRef> uploads_;         // by the clip's id on this device
    std::multimap<std::string, ChatRecordRef> downloads_;  // by its id for others
    ChatRecordRef current_, waiting_;                      // that plays; that plays once it is here
    engine::TimerId end_{};
};
