/*
 * Passes voice clip commands to the desktop engine or to the phone's native code, and brings their
 * news back to one shared AudioTarget. The commands return at once; progress, finished clips and
 * transfers arrive later through handlers registered at program start. Two families of event
 * names, with different JSON keys, end in the same callbacks, so whoever set the target needn't
 * know the platform. Screen recording goes to native code only and announces its start as a game
 * message.
 */
#include "ui/phone/chat/voiceClips.h"

#include "base/constants/SDKDef.h"
#include "base/gameMessageManager.h"
#include "base/records/scenes.h"
#include "engine/phone/phone.h"
#include "ui/phone/native.h"
#include "ui/phone/userSDKManager.h"

using engine::Value;

namespace userSDKManager {
namespace {
AudioTarget target;

/// The engine and the phone name the same things differently.
void progress(const engine::Fn<double, double>& tell, const std::string& json, std::string_view time) {
    // News that can't be parsed is dropped. A missing decibel becomes -1, which the hearer takes
    // for the end: {"timeInterval": 3} arrives as (-1, 3).
    if (const auto news = Value::parse(json)) tell(news->value("decibel", -1.0), news->value(time, 0.0));
}
void moved(const engine::Fn<bool, const std::string&, const std::string&>& tell, const std::string& json, std::string_view done,
           std::string_view here, std::string_view remote) {
    // A missing flag counts as not done and a missing name as empty, so a partial answer never
    // passes for a success.
    if (const auto news = Value::parse(json)) tell(news->value(done, false), news->value(here, ""), news->value(remote, ""));
}

// The constant exists only so that its initializer registers the handlers before the game runs.
// They read target when news comes, not now, so a target set later is heard without registering
// again.
const bool listeningToClips = [] {
    const auto on = [](const char* name, void (*fn)(const std::string&)) { engine::onPhone(name, fn); };
    on("userSDKManager_captureProgressCallBack", [](const std::string& json) { progress(target.captureProgress, json, "timeInterval"); });
    on("userSDKManager_playOrStopRecProgressCallBack",
       [](const std::string& json) { progress(target.playProgress, json, "timeInterval"); });
    // Here the payload is the clip's name itself, not JSON.
    on("userSDKManager_stopCaptureCallBack", [](const std::string& clip) { target.stopCapture(clip); });
    on("userSDKManager_uploadRecCallBack",
       [](const std::string& json) { moved(target.uploaded, json, "finished", "localIdentifier", "remoteIdentifier"); });
    on("userSDKManager_downloadRecCallBack",
       [](const std::string& json) { moved(target.downloaded, json, "finished", "localIdentifier", "remoteIdentifier"); });
    on("userSDKManager_startRecordCallBack", [](const std::string&) { VeskDSendMessage(MESSAGE_MAIN_RECORD_SCREEN{}); });
    on("voiceCapture", [](const std::string& json) { progress(target.captureProgress, json, "seconds"); });
    on("voicePlaying", [](const std::string& json) { progress(target.playProgress, json, "seconds"); });
    on("voiceRecorded", [](const std::string& clip) { target.stopCapture(clip); });
    on("voiceUploaded", [](const std::string& json) { moved(target.uploaded, json, "done", "clip", "remote"); });
    on("voiceFetched", [](const std::string& json) { moved(target.downloaded, json, "done", "clip", "remote"); });
    return true;
}();

// The desktop gets the clip key even when the name is empty; native code gets recID only with a
// name. So playOrStop("a") asks the desktop to play clip a, or calls playOrStop with recID a.
void clip(std::string_view onPhone, std::string_view onDesktop, std::string_view name = {}) {
    if (engine::platform() == engine::Platform::Desktop) engine::ask("voice", onDesktop, {{"clip", name}});
    else if (name.empty()) callNative({onPhone});
    else callNative({onPhone}, {{"recID", name}});
}
}  // namespace

// Replaces all callbacks together: there is one hearer at a time, and the earlier one gets no more
// news, even of clips it started.
void setAudioTarget(AudioTarget hearer) { target = std::move(hearer); }
void capture() { clip("capture", "record"); }
void cancelCapture() { clip("cancelCapture", "cancel"); }
void stopCapture() { clip("stopCapture", "stop"); }
void uploadRec(std::string_view name) { clip("uploadRec", "upload", name); }
void downloadRec(std::string_view remote) { clip("downloadRec", "fetch", remote); }
void playOrStop(std::string_view name) { clip("playOrStop", "play", name); }
void stopPlay() { clip("stopPlay", "stopPlay"); }
int64_t getDuration(std::string_view name) {
    const bool desktop = engine::platform() == engine::Platform::Desktop;
    const auto length = desktop ? engine::ask("voice", "length", {{"clip", name}})
                                : callNative({"getduration", Gives::Number}, {{"localRecIdentifier", name}});
    // Unlike the other clip calls this one waits for its answer. No answer, or one that is no
    // number, gives 0, and a fraction is cut off: 3.7 becomes 3.
    return length ? int64_t(length->number().value_or(0)) : 0;
}

bool isSupportReplay() { return answerOr(callNative({"isSupportReplay", Gives::Truth}), false); }
bool isRecording() { return answerOr(callIos({"isRecording"}), false); }
void startRecording() {
    // Logged before the request, so it counts the attempts, whether or not a recording begins.
    logEvent(gSDKDef::TDonEvent::screen_recording_log, {{"type", 1}});
    callNative({"startRecording"});
}
void stopRecording() { callNative({"stopRecording"}); }
void discardRecording() { callNative({"discardRecording"}); }
void displayRecordingContent() { callNative({"displayRecordingContent"}); }
}  // namespace userSDKManager
