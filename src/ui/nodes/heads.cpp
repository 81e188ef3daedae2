#include "ui/nodes/heads.h"

#include "base/gameMessageManager.h"
#include "base/lists.h"
#include "base/records/platform.h"
#include "engine/net/net.h"
#include "engine/phone/phone.h"
#include "engine/scene/node.h"
#include "engine/store/files.h"
#include "engine/texture/texture.h"
#include "engine/time/clock.h"
#include "state/descriptions/lordLocalData.h"
#include "ui/phone/native.h"
#include "ui/phone/userSDKManager.h"

using engine::Value;

namespace {
enum Cut { Whole = 0, Small = 100, Big = 300 };  // points of the square that is cut out
struct Key {
    std::string avatar;
    Cut cut = Small;
    auto operator<=>(const Key&) const = default;
};
struct Waiting {
    engine::WeakRef<engine::Sprite> picture;
    Key key;
    std::string until;  // what it shows; if somebody has shown something else meanwhile, that stays
};

std::map<Key, std::string> files;         // shown from here
std::map<Key, engine::TimerId> underway;  // the timer gives up a download that the phone doesn't answer
std::optional<Key> downloading;           // one after the other
std::vector<Key> later;                   // the newest comes next: it is what the player looks at
std::vector<Waiting> waiting;
const engine::OwnerId owner = engine::ownerKey("heads");

/// The big picture is the same file without the sizes ("108x108_") before its name.
std::string pathOf(const Key& key) {
    std::string path = key.avatar;
    const size_t name = path.rfind('/') + 1;
    for (int size = 0; key.cut == Big; path.erase(name, std::exchange(size, 0)))
        if (std::sscanf(path.c_str() + name, "%*ux%*u_%n", &size) != 0 || !size) break;
    return path;
}
/// A path from outside names no file of ours.
std::string fileOf(const Key& key) { return "head-" + engine::md5(pathOf(key)) + ".png"; }

void came(const Key& key, const std::string& file) {
    files[key] = file;
    std::erase_if(waiting, [&](const Waiting& each) {
        if (each.key != key) return !each.picture.get();
        if (engine::Sprite* picture = each.picture.get(); picture && picture->frame() == each.until) picture->setFrame(file);
        return true;
    });
}
void fetch(const Key& key);
void ended(const Key& key, bool there, const std::string& file) {
    if (const auto ended = underway.extract(key)) engine::scheduler().cancel(ended.mapped());  // what failed may be asked for again
    if (there) came(key, file);
    if (key.cut == Big) VeskDSendMessage(MESSAGE_LORDINFO_BIG_HEAD{key.avatar, there});
    if (downloading == key) downloading.reset();
    while (!downloading && !later.empty()) {
        const Key next = later.back();
        later.pop_back();
        fetch(next);
    }
}
void load(const Key& key, const std::string& file) {
    engine::loadPicture(
        file, owner,
        [=](bool loaded) {
            if (!loaded) engine::removeFiles(fileOf(key));  // what came is no picture: it is fetched anew
            ended(key, loaded, file);
        },
        key.cut);
}

/// On a phone its own side fetches them, and names the file when it is there.
void VeskDInitAvatarDownloadHandle() {
    static bool isAvatarInit = false;
    if (std::exchange(isAvatarInit, true)) return;
    engine::onPhone("DownloadManager_avatarListener", [](const std::string& json) {
        const Value news = Value::parse(json).value_or(Value{});
        const std::string file = news.value("avatar", "");
        const auto* found = findIf(underway, [&](const auto& each) { return fileOf(each.first) == file; });
        if (!found) return;
        const Key key = found->first;
        if (news.value("event", 0) == 1) load(key, news.value("localPath", file));
        else ended(key, false, {});
    });
}
void fetchOnPhone(const Key& key, const std::string& url) {
    constexpr float patience = 30;
    VeskDInitAvatarDownloadHandle();
    callNative({"setAvatarListener", Gives::Nothing, "DownloadManager"}, {{"listener", "DownloadManager_avatarListener"}});
    callNative({"downloadHead", Gives::Nothing, "DownloadManager"}, {{"url", url}, {"avatar", fileOf(key)}});
    underway[key] = engine::scheduler().once(owner, patience, [key] { ended(key, false, {}); });
}

void fetch(const Key& key) {
    if (key.avatar.empty() || files.contains(key) || underway.contains(key)) return;
    const bool isHere = !engine::findFile(fileOf(key)).empty();
    std::erase(later, key);
    if (!isHere && downloading) return later.push_back(key);
    underway[key];
    if (isHere) return load(key, fileOf(key));
    downloading = key;
    const auto url = key.cut == Whole ? std::optional(key.avatar) : userSDKManager::getAvatarURL(pathOf(key));
    if (!url) return ended(key, false, {});
    if (engine::platform() != engine::Platform::Desktop) return fetchOnPhone(key, *url);
    engine::download(*url, fileOf(key), owner, [key](bool there, const std::string& stored) {
        if (there) load(key, stored);
        else ended(key, false, {});
    });
}
/// The last call for a sprite holds: rows of lists are used again for other players.
void show(engine::Sprite& picture, const Key& key, std::string_view until) {
    std::erase_if(waiting, [&](const Waiting& each) { return each.picture.get() == &picture; });
    if (const auto known = files.find(key); known != files.end()) return picture.setFrame(known->second);
    if (!until.empty()) picture.setFrame(until);
    if (key.avatar.empty()) return;
    waiting.push_back({&picture, key, picture.frame()});
    fetch(key);
}
Key headKey(std::string_view avatar, bool isBig) { return {std::string(avatar), isBig ? Big : Small}; }
}  // namespace

std::string builtInHead(int64_t imageId) { return lordLocalData::getHead(imageId); }
void VeskDGetHeadFromManager(engine::Sprite& picture, int64_t imageId, std::string_view avatar, bool isBig) {
    show(picture, headKey(avatar, isBig), builtInHead(imageId));
}
void VeskDGetPictureFromManager(engine::Sprite& picture, std::string_view picUrl) { show(picture, {std::string(picUrl), Whole}, {}); }
void VeskDPlayerHeadDownload(const std::string& avatar, bool isBig) { fetch(headKey(avatar, isBig)); }

bool VeskDHasHeadFromManager(std::string_view avatar, bool isBig) { return files.contains(headKey(avatar, isBig)); }
bool VeskDPlayerHeadExist(std::string_view avatar, bool isBig) { return !engine::findFile(fileOf(headKey(avatar, isBig))).empty(); }
void VeskDSetHeadToManager(const std::string& avatar, const std::string& file, bool isBig) { load(headKey(avatar, isBig), file); }
void VeskDCleanHeadManager() {
    engine::scheduler().cancelAll(owner);
    files.clear();
    underway.clear();
    downloading.reset();
    later.clear();
    waiting.clear();
}
