/*
 * Answers native calls about voice clips, friends and the player's picture with made-up results.
 * Three tables pair call names with handlers; a handler works out the outcome, reports it through
 * phone.callBack and returns an empty Value, except getduration, which returns its result
 * directly. Outcomes rest on phone.log(), whose last entry is the running call, on phone.manner(),
 * where Refuse turns several replies into failures, and on a stored file that keeps each user's
 * last upload.
 */
#include "app/common/phone/simulatedPhone.h"
#include "app/common/phone/userSDKManager.h"
#include "app/records/serverTime.h"
#include "engine/store/files.h"

// Voice clips, friends and the player's own picture on the simulated phone.

using engine::Value;
using Call = SimulatedPhone::Call;
using Answer = std::optional<Value>;

namespace {
// --- Voice clips

/// Whether a recording was begun before the running call, the last of the log, and neither ended nor dropped.
bool isRecording(const SimulatedPhone& phone) {
    // The latest of these calls decides: after capture, a first stopCapture finds true, a second
    // one false.
    bool recording = false;
    // i + 1 leaves out the running call, which would otherwise clear the flag before stopCapture
    // had looked at it; it also keeps an empty log from wrapping round, as size() - 1 would.
    for (size_t i = 0; i + 1 < phone.log().size(); ++i) {
        const std::string& name = phone.log()[i].name;
        if (name == "UserSDKManager.capture") recording = true;
        if (name == "UserSDKManager.stopCapture" || name == "UserSDKManager.cancelCapture") recording = false;
    }
    return recording;
}
// One figure serves both as timeInterval in the message and as callBack's last argument. Handlers
// send 40 while there is sound and -1 at its end.
void tellSound(SimulatedPhone& phone, const char* callBack, double decibel, double seconds) {
    phone.callBack(callBack, Value{{"decibel", decibel}, {"timeInterval", seconds}}.json(), float(seconds));
}
// An empty name on either side makes finished false, just as Refuse does, yet both names are still
// reported.
void tellMoved(SimulatedPhone& phone, const char* callBack, const std::string& here, const std::string& remote) {
    const bool finished = phone.manner() != SimulatedPhone::Refuse && !here.empty() && !remote.empty();
    phone.callBack(callBack, Value{{"finished", finished}, {"localIdentifier", here}, {"remoteIdentifier", remote}}.json(), 0.3f);
}
constexpr std::string_view shared = "shared-";  // a clip's name for others

const NativeAnswer voice[] = {
    {"UserSDKManager.capture", [](SimulatedPhone& phone, const Call&) -> Answer {
         tellSound(phone, "userSDKManager_captureProgressCallBack", 40, 0.1);
         return Value();
     }},
    {"UserSDKManager.stopCapture", [](SimulatedPhone& phone, const Call&) -> Answer {
         const bool recorded = isRecording(phone) && phone.manner() != SimulatedPhone::Refuse;
         tellSound(phone, "userSDKManager_captureProgressCallBack", -1, 0.1);
         // An empty name tells that nothing was recorded; otherwise a capture count of 2 gives
         // clip-2.
         phone.callBack("userSDKManager_stopCaptureCallBack", recorded ? "clip-" + std::to_string(phone.count("UserSDKManager.capture")) : "", 0.2f);
         return Value();
     }},
    {"UserSDKManager.uploadRec", [](SimulatedPhone& phone, const Call& call) -> Answer {
         const std::string clip = SimulatedPhone::argument(call, 0, "recID");
         // clip-1 goes out as shared-clip-1. An empty recID still yields the bare prefix, so it is
         // the empty local name that makes the upload fail.
         tellMoved(phone, "userSDKManager_uploadRecCallBack", clip, std::string(shared) + clip);
         return Value();
     }},
    {"UserSDKManager.downloadRec", [](SimulatedPhone& phone, const Call& call) -> Answer {
         const std::string remote = SimulatedPhone::argument(call, 0, "recID");
         // Undoes the naming of uploadRec: shared-clip-1 becomes clip-1. A name without the prefix
         // leaves the local one empty, and tellMoved then reports failure.
         tellMoved(phone, "userSDKManager_downloadRecCallBack", remote.starts_with(shared) ? remote.substr(shared.size()) : "", remote);
         return Value();
     }},
    {"UserSDKManager.playOrStop", [](SimulatedPhone& phone, const Call&) -> Answer {
         tellSound(phone, "userSDKManager_playOrStopRecProgressCallBack", 40, 0.1);
         tellSound(phone, "userSDKManager_playOrStopRecProgressCallBack", -1, 1);
         return Value();
     }},
    {"UserSDKManager.getduration", [](SimulatedPhone&, const Call&) -> Answer { return 1; }},
};

// --- Friends

void tellFriends(SimulatedPhone& phone, const char* callBack, std::initializer_list<std::string_view> names) {
    enum { Connected = 1, Failed = 4 };
    const bool refused = phone.manner() == SimulatedPhone::Refuse;
    // Starts as an empty object, so friendList keeps its shape when a refusal adds no names.
    Value friends = *Value::parse("{}");
    for (const std::string_view name : names)
        if (!refused) friends.set(std::string(name), {{"fID", "friend-" + std::string(name)}, {"fName", name}, {"fHead", ""}});
    // The callback name follows the platform, not the module that was called.
    const std::string system = engine::platform() == engine::Platform::Ios ? "IOS_" : "Android_";
    phone.callBack("FacebookFriendModule_" + system + callBack, Value{{"flag", refused ? Failed : Connected}, {"friendList", friends}}.json(), 0.3f);
}
Answer joinedFriends(SimulatedPhone& phone, const Call&) {
    tellFriends(phone, "BackJoinedFriends", {"Layla", "Omar"});
    return Value();
}
Answer allFriends(SimulatedPhone& phone, const Call&) {
    tellFriends(phone, "BackAllFriends", {"Layla", "Omar", "Sami"});
    return Value();
}
Answer nextFriends(SimulatedPhone& phone, const Call&) {
    tellFriends(phone, "BackAllNextFriends", {"Huda", "Yusuf"});
    return Value();
}
const NativeAnswer friends[] = {
    {"AchievementModule.getFBJoinedFriends", joinedFriends}, {"GameCenterBridge.getFBJoinedFriends", joinedFriends},
    {"AchievementModule.getFBAllFriends", allFriends},       {"GameCenterBridge.getFBAllFriends", allFriends},
    {"AchievementModule.getFBNextFriends", nextFriends},     {"GameCenterBridge.getFBNextFriends", nextFriends},
    {"GameCenterBridge.authorize4FB", [](SimulatedPhone& phone, const Call&) -> Answer {
         phone.callBack("FacebookFriendModule_IOS_AuthorizeorBindBack");
         return Value();
     }},
};

// --- The player's own picture. The service remembers when it was uploaded.

std::string uploadRecord() { return "phone/avatar-" + engine::md5(userSDKManager::userid()) + ".json"; }

const NativeAnswer avatar[] = {
    {"UserSDKManager.popSelectAvatarMenu", [](SimulatedPhone& phone, const Call&) -> Answer {
         constexpr int noAccess = 1001;
         const bool refused = phone.manner() == SimulatedPhone::Refuse;
         const Value upload{{"isSuccess", !refused}, {"error", refused ? noAccess : 0}, {"status", refused ? 0 : 1}, {"uploadTime", refused ? 0 : serverTime()}};
         // Stored before the callback, so a listener that asks for the last upload time finds it.
         // A refusal leaves the earlier record as it was.
         if (!refused) engine::writeFile(uploadRecord(), upload.json());
         phone.callBack("userSDKManager_popSelectAvatarMenuSuccess", upload.json(), 0.5f);
         return Value();
     }},
    {"UserSDKManager.getAvatarLastTime", [](SimulatedPhone& phone, const Call&) -> Answer {
         // Sends the stored text unchanged, or zeros when this user has no record yet.
         phone.callBack("userSDKManager_getAvatarLastTimeCallBack", engine::readFile(uploadRecord()).value_or(R"({"status":0,"uploadTime":0})"));
         return Value();
     }},
    {"UserSDKManager.downloadAvatar", [](SimulatedPhone& phone, const Call&) -> Answer {
         phone.callBack("userSDKManager_downloadAvatarCallBack", "false");  // nobody else has one
         return Value();
     }},
    {"UserSDKManager.downloadBigAvatar", [](SimulatedPhone& phone, const Call&) -> Answer {
         phone.callBack("userSDKManager_downloadBigAvatarCallBack", "false");
         return Value();
     }},
};
}  // namespace
