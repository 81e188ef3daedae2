#pragma once
#include "engine/object/value.h"

namespace engine {
/// The service "voice". Clips are known by a text: on this device the one that "voiceRecorded" or "voiceFetched" gives, for others the
/// one of "voiceUploaded".
///   record              begins; 60 s are the most
///   stop                ends it; cancel drops it
///   upload {clip}       for others to fetch
///   fetch {clip}        from others
///   play {clip}         begins, or ends it when it is the one playing; stopPlay ends any
///   length {clip}       in seconds
///   loseNext            for developers: nothing comes of the next upload or fetch
/// What comes of it arrives in later steps as calls from the phone:
///   voiceCapture {decibel, seconds}, ten times a second; decibel -1 is the end
///   voiceRecorded       the clip, "" when there is none; not after cancel
///   voiceUploaded, voiceFetched {done, clip, remote}
///   voicePlaying {clip, decibel, seconds}, ten times a second; decibel -1 is the end, which comes once, however it ends
class VoiceClips {
public:
    std::optional<Value> answer(std::string_view method, const Value& arguments);

private:
    bool record();
    void listen(float seconds);
    void endRecording(bool keep);
    void play(const std::string& clip);
    void endPlaying();
    void upload(const std::string& clip);
    void fetch(const std::string& remote);

    std::vector<int16_t> samples_;
    uint32_t microphone_ = 0;
    bool recording_ = false, isNextLost_ = false;
    float recorded_ = 0, played_ = 0;
    std::string playing_;
    int sound_ = 0;
};
}  // namespace engine
