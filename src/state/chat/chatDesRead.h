#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/constants/chatClientDef.h"
#include "engine/store/columns.h"

/// What the tables say of emoticons. A message names the package and the emoticon's id.
namespace chatDesRead {
struct EmoticonPackage {
    int64_t packageid = 0;
    std::string packagename;  // that travels with a message
    std::string icon;
    int emoticontype = gChatEmoticonType::normal;
    COLUMNS(packageid, packagename, icon, emoticontype)
};
struct Emoticon {
    int64_t id = 0, packageid = 0;
    std::string img, imgEn;  // imgEn: where the language isn't Arabic, if it differs
    std::string reskey;      // the pack that an animation is downloaded with
    std::string imgformat;   // its frames' names, with a number from astart to aend
    int astart = 0, aend = 0;
    COLUMNS(id, packageid, img, imgEn, reskey, imgformat, astart, aend)
};

const std::vector<EmoticonPackage>& getEmotionList();
std::vector<Emoticon> getEmotionData(int64_t packageid);  // in the order of the picker
/// Null, 0 or "" for what there isn't.
const EmoticonPackage* getEmotionListCfg(int64_t packageid);
int64_t getPackageIdByName(std::string_view packagename);
const Emoticon* getEmotionCfgById(int64_t packageid, int64_t id);
std::string getEmotionImgByName(std::string_view packagename, int64_t id);
std::string getEmotionImgById(int64_t id);  // of whichever package

/// What those who have no time to write may say. A message names its place in the list, from 1 on.
struct QuickMessage {
    std::string message;  // a text's key
    COLUMNS(message)
};
const std::vector<QuickMessage>& getQuickMessages();

/// How notices and system messages are worded that come with typed values; nothing for kinds without such a text.
struct Wording {
    std::string des;  // a text's key
};
std::optional<Wording> getChatNoticeCfg(int64_t kingdomMsgType);
std::optional<Wording> getChatSysCfg(int64_t chatSysMsgType);
/// The key of an action's label (chatConst::OpId); empty for one without.
std::string getMenuName(int operation);
}  // namespace chatDesRead
