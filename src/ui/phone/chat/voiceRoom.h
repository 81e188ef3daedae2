#pragma once
#include <optional>
#include <string>
#include <string_view>

enum class gVoiceState { offLine = 1, onLine, inRoom };
enum class gSpeakStyle { hold = 1, free, mute };

/// The player's connection to a voice room, or to the live room. The music is silent meanwhile.
class VoiceChatSDKManager {
public:
    static VoiceChatSDKManager& getInstance();
    bool isOnLine();  // the phone's voice service can be used
    void openView();
    void share(std::string_view roomId, std::string_view roomName);

    bool isListenToDJ() const { return isInVoiceRoom && isInDJ; }
    bool isChatInVoiceRoom() const { return isInVoiceRoom && !isInDJ; }
    bool getPermissionState();
    void req4Permission();
    void changeSpeakStyle(gSpeakStyle style);
    void changeIsMute(bool muted);

    void joinChannel(const std::string& channel, bool isDJ = false);
    void leaveChannel(std::string channel = {});  // by default the one he is in
    void followLiveRoom();                        // joins while the player listens to it, leaves when he doesn't any more
    void leaveChannelTimeOut();                   // nobody answered the wish to join
    void mute(std::string_view uid);
    void unmute(std::string_view uid);
    void start2Speak();
    void end2Speak();
    void enableAudio();
    void disableAudio();
    void called(const std::string& json);  // by the phone

    gVoiceState voiceState = gVoiceState::offLine;
    gSpeakStyle speakStyle = gSpeakStyle::hold;
    bool isBeMuted = false, isInDJ = false, canTalk = false, vociePermission = false, isInVoiceRoom = false;
    std::optional<std::string> chatRoomId, sdkUID;

private:
    VoiceChatSDKManager() { resetData(); }
    bool isOff() const;
    bool getInitState() const;
    void resetData();
    void left();
    void muteMusic();
    void unmuteMusic();
    void joined(const std::string& channel, const std::string& uid);
    void joinedDJ(const std::string& channel, const std::string& uid);
    void speaking(const std::string& json);
    void failed(const std::string& code);
    template <class M>
    void tell(M message) const;  // the screens of voice rooms; the live room has its own message
    std::optional<std::string> willJoinChannel_;
    bool isLeaving_ = false;  // the phone hasn't said yet that he has left
};
