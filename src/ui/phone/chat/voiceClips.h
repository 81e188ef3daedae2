#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/object/fn.h"

/// Voice clips of the chat, and films of the screen. On the desktop the engine records and plays the clips.
namespace userSDKManager {
struct AudioTarget {                                                                // whoever hears what comes of them
    engine::Fn<double, double> captureProgress, playProgress;                       // decibel, -1 at the end; seconds
    engine::Fn<const std::string&> stopCapture;                                     // the clip, empty when nothing was recorded
    engine::Fn<bool, const std::string&, const std::string&> uploaded, downloaded;  // done, the clip here, its name for others
};
void setAudioTarget(AudioTarget target);

void capture();
void cancelCapture();
void stopCapture();
void uploadRec(std::string_view clip);
void downloadRec(std::string_view remote);
void playOrStop(std::string_view clip);
void stopPlay();
int64_t getDuration(std::string_view clip);

bool isSupportReplay();
bool isRecording();
void startRecording();
void stopRecording();
void discardRecording();
void displayRecordingContent();
}  // namespace userSDKManager
