/*
 * Gives the simulated phone its answers for voice clips, friends, large picture packs and players'
 * own pictures. The arrays of NativeAnswer register them by name during static initialisation, and
 * the phone runs the one that fits a call. Results that come later travel as JSON or plain text
 * through the phone's call-backs, and phone.manner() decides whether they tell of success. What
 * has to be remembered lies in the phone's log, in a page number for friends and in files. An
 * upload is first noted by the realm, and only its acceptance is written down.
 */
#include <png.h>

#include "base/constants/errDef.h"
#include "base/records/player.h"
#include "base/records/serverTime.h"
#include "engine/net/net.h"
#include "engine/store/files.h"
#include "engine/texture/symbols.h"
#include "state/player/lord.h"
#include "state/realm/answers.h"
#include "state/trade/fbTreasureCtrl.h"
#include "ui/phone/simulatedPhone.h"
#include "ui/phone/userSDKManager.h"

// Voice clips, friends and pictures on the simulated phone.

using engine::Value;
using Call = SimulatedPhone::Call;
using Answer = std::optional<Value>;

namespace {
// --- Voice clips

/// Whether a recording was begun before the running call, the last of the log, and neither ended nor dropped.
bool isRecording(const SimulatedPhone& phone) {
    bool recording = false;
    // The running call is left out, or a stopCapture would always find itself and report that
    // nothing was recorded. For a log of capture, stopCapture only the first is looked at, which
    // gives true. Writing i + 1 also keeps an empty log from wrapping below zero.
    for (size_t i = 0; i + 1 < phone.log().size(); ++i) {
        const std::string& name = phone.log()[i].name;
        if (name == "UserSDKManager.capture") recording = true;
        if (name == "UserSDKManager.stopCapture" || name == "UserSDKManager.cancelCapture") recording = false;
    }
    return recording;
}
// The seconds are both the interval reported and the delay of the call-back, so a reading of one
// second arrives after one second.
void tellSound(SimulatedPhone& phone, const char* callBack, double decibel, double seconds) {
    phone.callBack(callBack, Value{{"decibel", decibel}, {"timeInterval", seconds}}.json(), float(seconds));
}
void tellMoved(SimulatedPhone& phone, const char* callBack, const std::string& here, const std::string& remote) {
    // Either name being empty fails the transfer just as Refuse does; the names are sent along all
    // the same.
    const bool finished = phone.manner() != SimulatedPhone::Refuse && !here.empty() && !remote.empty();
    phone.callBack(callBack, Value{{"finished", finished}, {"localIdentifier", here}, {"remoteIdentifier", remote}}.json(), 0.3f);
}
constexpr std::string_view shared = "shared-";  // a clip's name for others

const NativeAnswer voice[] = {
    {"UserSDKManager.capture",
     [](SimulatedPhone& phone, const Call&) -> Answer {
         tellSound(phone, "userSDKManager_captureProgressCallBack", 40, 0.1);
         return Value();
     }},
    {"UserSDKManager.stopCapture",
     [](SimulatedPhone& phone, const Call&) -> Answer {
         // Asked of the log while stopCapture is its last entry. Stopping without a capture, or
         // after cancelCapture, sends an empty clip name.
         const bool recorded = isRecording(phone) && phone.manner() != SimulatedPhone::Refuse;
         tellSound(phone, "userSDKManager_captureProgressCallBack", -1, 0.1);
         // Numbered by the captures in the log: after the third the name is "clip-3", and after a
         // new start the count begins again. The delay of 0.2 puts it behind the last reading,
         // which comes at 0.1.
         phone.callBack("userSDKManager_stopCaptureCallBack",
                        recorded ? "clip-" + std::to_string(phone.count("UserSDKManager.capture")) : "", 0.2f);
         return Value();
     }},
    {"UserSDKManager.uploadRec",
     [](SimulatedPhone& phone, const Call& call) -> Answer {
         const std::string clip = SimulatedPhone::argument(call, 0, "recID");
         // "clip-3" becomes "shared-clip-3" for others, and downloadRec takes the prefix off
         // again.
         tellMoved(phone, "userSDKManager_uploadRecCallBack", clip, std::string(shared) + clip);
         return Value();
     }},
    {"UserSDKManager.downloadRec",
     [](SimulatedPhone& phone, const Call& call) -> Answer {
         const std::string remote = SimulatedPhone::argument(call, 0, "recID");
         // A name without the prefix can't have come from uploadRec; the empty local name makes
         // tellMoved report a failure.
         tellMoved(phone, "userSDKManager_downloadRecCallBack", remote.starts_with(shared) ? remote.substr(shared.size()) : "", remote);
         return Value();
     }},
    {"UserSDKManager.playOrStop",
     [](SimulatedPhone& phone, const Call&) -> Answer {
         // Two readings are enough for a whole playback: one at the start, and -1 after a second,
         // which agrees with the duration that getduration gives.
         tellSound(phone, "userSDKManager_playOrStopRecProgressCallBack", 40, 0.1);
         tellSound(phone, "userSDKManager_playOrStopRecProgressCallBack", -1, 1);
         return Value();
     }},
    {"UserSDKManager.getduration", [](SimulatedPhone&, const Call&) -> Answer { return 1; }},
};

// --- Friends

/// Past the last page the network answers with nothing that can be read.
void tellFriends(SimulatedPhone& phone, const char* callBack, SocialFriends friends) {
    if (phone.manner() == SimulatedPhone::Refuse) friends = {.flag = friendNetwork::Failed};
    // An object from the start, so that a list without friends is still sent as an object.
    Value listed = *Value::parse("{}");
    for (const SocialFriend& each : friends.friendList)
        listed.set(each.fID, {{"fID", each.fID}, {"fName", each.fName}, {"fHead", each.fHead}, {"fUserID", each.fUserID ? each.fID : ""}});
    // The platform is part of the function's name, as in
    // "FacebookFriendModule_IOS_BackAllFriends".
    const std::string system = engine::platform() == engine::Platform::Ios ? "IOS_" : "Android_";
    phone.callBack("FacebookFriendModule_" + system + callBack,
                   friends.flag ? Value{{"flag", friends.flag}, {"friendList", listed}}.json() : "", 0.3f);
}
// Shared by allFriends, which sets it back to 0, and nextFriends, which moves on before it asks:
// the pages run 0, 1, 2. A refused nextFriends moves on too, and starting the phone again doesn't
// reset it.
int friendsPage = 0;
Answer joinedFriends(SimulatedPhone& phone, const Call&) {
    tellFriends(phone, "BackJoinedFriends", friendNetwork::joinedFriends(Realm::seen()));
    return Value();
}
Answer allFriends(SimulatedPhone& phone, const Call&) {
    tellFriends(phone, "BackAllFriends", friendNetwork::friendsPage(Realm::seen(), friendsPage = 0));
    return Value();
}
Answer nextFriends(SimulatedPhone& phone, const Call&) {
    tellFriends(phone, "BackAllNextFriends", friendNetwork::friendsPage(Realm::seen(), ++friendsPage));
    return Value();
}
// There is no call-back here; a refusal shows only in that the network isn't connected.
Answer authorizeFriends(SimulatedPhone& phone, const Call&) {
    if (phone.manner() != SimulatedPhone::Refuse) friendNetwork::connect();
    return Value();
}
Answer callFriends(SimulatedPhone&, const Call& call) {
    friendNetwork::callForHelp(SimulatedPhone::argument(call, 1, "friendsList"));
    return Value();
}
const NativeAnswer friends[] = {
    {"AchievementModule.getFBJoinedFriends", joinedFriends}, {"GameCenterBridge.getFBJoinedFriends", joinedFriends},
    {"AchievementModule.getFBAllFriends", allFriends},       {"GameCenterBridge.getFBAllFriends", allFriends},
    {"AchievementModule.getFBNextFriends", nextFriends},     {"GameCenterBridge.getFBNextFriends", nextFriends},
    {"AchievementModule.authorize4FB", authorizeFriends},    {"GameCenterBridge.authorize4FB", authorizeFriends},
    {"AchievementModule.call4HelpFB", callFriends},          {"GameCenterBridge.call4HelpFB", callFriends},
};

// --- Players' own pictures. The service remembers when one was uploaded.

std::string toPng(uint32_t side, const std::vector<uint8_t>& rgb) {
    // Expects side * side * 3 bytes, row after row without padding.
    png_image image{.version = PNG_IMAGE_VERSION, .width = side, .height = side, .format = PNG_FORMAT_RGB};
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    // The buffer has the largest size the picture could need. libpng then sets size to the bytes
    // it wrote, and the rest is cut off.
    std::string png(size, '\0');
    png_image_write_to_memory(&image, png.data(), &size, 0, rgb.data(), 0, nullptr);
    return png.substr(0, size);
}

/// A path, or an address that ends in it, always gives the same picture, the small one and the big one alike.
std::string photo(std::string path) {
    static constexpr std::string_view faces[] = {"🦁", "🐪", "🦅", "🐎", "🦊", "🐆", "🦉", "🐢", "🦂", "🐘", "🦋", "🐺"};
    const size_t size = path.find("108x108_");
    // The symbol takes seven tenths of the side: 210 of 300, or 75 of 108.
    const int side = size == path.npos ? 300 : 108, face = side * 7 / 10;
    // The mark of the small picture goes before the name is hashed, so "108x108_5.png" and "5.png"
    // give the same animal and colours.
    if (size != path.npos) path.erase(size, 8);
    // Only what follows the last slash counts, which is why a path and a full address agree. Six
    // hexadecimal digits give 24 bits, enough for the choice of a face and the three colour shifts
    // below.
    const size_t kind = std::strtoul(engine::md5(path.substr(path.rfind('/') + 1)).substr(0, 6).c_str(), nullptr, 16);
    const engine::Bitmap animal = engine::drawSymbol(faces[kind % std::size(faces)], face, {.rim = 0, .shadow = 1});
    std::vector<uint8_t> pixels;
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            // Position within the symbol when that is centred. If it were larger than the picture,
            // the offsets would turn negative and its edges would be cropped.
            const int ax = x - (side - animal.width) / 2, ay = y - (side - animal.height) / 2;
            const bool inside = ax >= 0 && ay >= 0 && ax < animal.width && ay < animal.height;
            const uint8_t* over = inside ? &animal.rgba[(size_t(ay) * animal.width + ax) * 4] : nullptr;
            for (int c = 0; c < 3; ++c) {
                // Each channel takes other bits of the hash for a base of 90 to 199, and up to 50
                // is added towards the top. The largest sum is 249, so it fits a byte.
                const int sky = 90 + int(kind >> (4 + c * 4)) % 110 + (side - y) * 50 / side;
                // The blend for colours already multiplied by their alpha: at 255 nothing of the
                // sky is left, at 0 all of it.
                pixels.push_back(uint8_t(over ? over[c] + sky * (255 - over[3]) / 255 : sky));
            }
        }
    return toPng(uint32_t(side), pixels);
}

Answer downloadHead(SimulatedPhone& phone, const Call& call) {
    enum { Success = 1, Failure };
    const std::string url = SimulatedPhone::argument(call, 0, "url"), file = SimulatedPhone::argument(call, 1, "avatar");
    // Relies on the order of Manner: Once, Late and Twice come before Never and Refuse. With those
    // two no file is written.
    const bool there = phone.manner() < SimulatedPhone::Never && engine::writeFile(file, photo(url));
    phone.callBack("DownloadManager_avatarListener",
                   Value{{"event", there ? Success : Failure}, {"avatar", file}, {"localPath", file}}.json(), 0.4f);
    return Value();
}
/// "false", or the path and the file where the picture is.
void tellDownloaded(SimulatedPhone& phone, const Call& call, const char* callBack) {
    // Named after the path's hash, so the same path lands in the same file each time.
    const std::string path = SimulatedPhone::argument(call, 0, "url"), file = "phone/photo-" + engine::md5(path) + ".png";
    const bool there = phone.manner() < SimulatedPhone::Never && engine::writeFile(file, photo(path));
    phone.callBack(callBack, there ? path + "@avatar_split@" + file : "false", 0.4f);
}
/// Whoever looks at the player sees it from now on: the service tells the realm, and the player when that has noted it.
void noteUpload() {
    Realm::running().request("avatarUploaded", {}, [](Realm& realm) {
        // The time in the name gives a later upload another address. The avatar is set before the
        // message goes out, as the message carries nothing itself.
        realm.player<Lord>().avatar = "/avatar/" + std::to_string(realm.uid()) + "/108x108_" + std::to_string(realm.now()) + ".png";
        realm.post(MESSAGE_LORDINFO_UPDATE_BASE{});
        return gErrDef::Err_None;
    });
}

// One record for each user, so accounts on the same device don't share their upload times.
std::string uploadRecord() { return "phone/avatar-" + engine::md5(userSDKManager::userid()) + ".json"; }

// --- Large pictures: those that the device lacks come one after the other

Answer bringPacks(SimulatedPhone& phone, const Call&) {
    // Every tell adds 0.1 before it schedules, which keeps the steps in order: the first pack's at
    // 0.3, 0.4 and 0.5, the next pack's from 0.6. With no pack missing, only the finish comes, at
    // 0.3.
    float seconds = 0.2f;
    const auto tell = [&](const char* state, const std::string& name) {
        phone.callBack("BgAssetsManager_listener", Value{{"state", state}, {"fileName", name}}.json(), seconds += 0.1f);
    };
    for (const std::string& pack : engine::packsMissing()) {
        tell("download_progress", pack);
        if (phone.manner() == SimulatedPhone::Refuse) tell("download_file_fail", pack);
        else tell("download_file_success", pack), tell("download_key_success", pack);
    }
    tell("download_finish", "");
    return Value();
}
const NativeAnswer packs[] = {{"BgAssetsManager.initData", bringPacks}};

const NativeAnswer avatar[] = {
    {"UserSDKManager.popSelectAvatarMenu",
     [](SimulatedPhone& phone, const Call&) -> Answer {
         constexpr int noAccess = 1001;
         // The manner is copied now because the realm may answer after the call is over, when the
         // phone is back at Once.
         const auto answer = [&phone, manner = phone.manner()](bool isSuccess, int error) {
             const Value upload{
                 {"isSuccess", isSuccess}, {"error", error}, {"status", int(isSuccess)}, {"uploadTime", isSuccess ? serverTime() : 0}};
             // Written before the call-back is scheduled, so that getAvatarLastTime finds the
             // record when the client asks in reply.
             if (isSuccess) engine::writeFile(uploadRecord(), upload.json());
             phone.callBack(manner, "userSDKManager_popSelectAvatarMenuSuccess", upload.json(), 0.5f);
         };
         // Refuse never reaches the realm and reports noAccess; a request that the realm turns
         // down reports failure with error 0.
         if (phone.manner() == SimulatedPhone::Refuse) answer(false, noAccess);
         else requestAndHear(noteUpload, [answer](bool accepted) { answer(accepted, 0); });
         return Value();
     }},
    {"UserSDKManager.getAvatarLastTime",
     [](SimulatedPhone& phone, const Call&) -> Answer {
         phone.callBack("userSDKManager_getAvatarLastTimeCallBack",
                        engine::readFile(uploadRecord()).value_or(R"({"status":0,"uploadTime":0})"));
         return Value();
     }},
    {"UserSDKManager.downloadAvatar",
     [](SimulatedPhone& phone, const Call& call) -> Answer {
         tellDownloaded(phone, call, "userSDKManager_downloadAvatarCallBack");
         return Value();
     }},
    {"UserSDKManager.downloadBigAvatar",
     [](SimulatedPhone& phone, const Call& call) -> Answer {
         tellDownloaded(phone, call, "userSDKManager_downloadBigAvatarCallBack");
         return Value();
     }},
    {"DownloadManager.downloadHead", downloadHead},
};
}  // namespace
