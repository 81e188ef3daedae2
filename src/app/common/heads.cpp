#include "app/common/heads.h"

#include "app/common/gameMessageManager.h"
#include "app/common/phone/userSDKManager.h"
#include "app/records/platform.h"
#include "engine/net/net.h"
#include "engine/scene/node.h"
#include "engine/store/files.h"
#include "engine/texture/texture.h"

namespace {
using Key = std::pair<std::string, bool>;  // avatar, big
struct Waiting { engine::WeakRef<engine::Sprite> picture; Key key; };

std::map<Key, std::string> files;          // shown from here
std::set<Key> underway;
std::vector<Waiting> waiting;
const engine::OwnerId owner = engine::ownerKey("heads");

/// The big picture is the same file without the size before its name.
std::string pathOf(const Key& key) {
    std::string path = key.first;
    constexpr std::string_view size = "108x108_";
    if (const size_t at = path.find(size); key.second && at != path.npos) path.erase(at, size.size());
    return path;
}

void came(const Key& key, const std::string& file) {
    files[key] = file;
    std::erase_if(waiting, [&](const Waiting& each) {
        if (each.key != key) return !each.picture.get();
        if (engine::Sprite* picture = each.picture.get()) picture->setFrame(file);
        return true;
    });
}
void ended(const Key& key, bool there, const std::string& file) {
    underway.erase(key);  // what failed may be asked for again
    if (there) came(key, file);
    if (key.second) VeskDSendMessage(MESSAGE_LORDINFO_BIG_HEAD{key.first, there});
}
void load(const Key& key, const std::string& file) {
    engine::loadPicture(file, owner, [=](bool loaded) { ended(key, loaded, file); }, key.second ? 300 : 100);
}
}  // namespace

void VeskDGetHeadFromManager(engine::Sprite& picture, int64_t imageId, std::string_view avatar, bool isBig) {
    constexpr int64_t heads = 12;
    const Key key{avatar, isBig};
    std::erase_if(waiting, [&](const Waiting& each) { return each.picture.get() == &picture; });
    if (const auto known = files.find(key); known != files.end()) return picture.setFrame(known->second);
    picture.setFrame("head_" + std::to_string((std::max<int64_t>(imageId, 1) - 1) % heads + 1));
    if (avatar.empty()) return;
    waiting.push_back({&picture, key});
    VeskDPlayerHeadDownload(key.first, isBig);
}

void VeskDPlayerHeadDownload(const std::string& avatar, bool isBig) {
    const Key key{avatar, isBig};
    if (avatar.empty() || files.contains(key) || !underway.insert(key).second) return;
    const std::string path = pathOf(key), file = "head-" + engine::md5(path) + ".png";  // a path from outside names no file of ours
    if (engine::readFile(file)) return load(key, file);
    const auto url = userSDKManager::getAvatarURL(path);
    if (!url) return ended(key, false, {});
    engine::download(*url, file, owner, [key](bool there, const std::string& stored) {
        if (there) load(key, stored);
        else ended(key, false, {});
    });
}

bool VeskDHasHeadFromManager(std::string_view avatar, bool isBig) { return files.contains({std::string(avatar), isBig}); }
void VeskDSetHeadToManager(const std::string& avatar, const std::string& file, bool isBig) { load({avatar, isBig}, file); }
void VeskDCleanHeadManager() {
    files.clear();
    underway.clear();
    waiting.clear();
}
