#include "state/chat/chatDesRead.h"

#include "base/constants/chatConst.h"
#include "base/lists.h"
#include "engine/store/table.h"
#include "engine/text/language.h"
#include "state/chat/chatKinds.h"

namespace chatDesRead {
static const engine::Table<EmoticonPackage> packages("chatEmoticonPacks");
static const engine::Table<Emoticon> emoticons("chatEmoticons");
static const engine::Table<QuickMessage> quickMessages("devilvalley_message");

const std::vector<QuickMessage>& getQuickMessages() { return quickMessages.rows(); }

/// As the player's language wants it.
static std::string pictureOf(const Emoticon* emoticon) {
    if (!emoticon) return {};
    return emoticon->imgEn.empty() || engine::language() == "ar" ? emoticon->img : emoticon->imgEn;
}

const std::vector<EmoticonPackage>& getEmotionList() { return packages.rows(); }
std::vector<Emoticon> getEmotionData(int64_t packageid) {
    std::vector<Emoticon> all;
    std::ranges::copy_if(emoticons.rows(), std::back_inserter(all), [&](const Emoticon& each) { return each.packageid == packageid; });
    return all;
}
const EmoticonPackage* getEmotionListCfg(int64_t packageid) { return packages.find(packageid); }
int64_t getPackageIdByName(std::string_view packagename) {
    const auto* found = findIn(packages.rows(), packagename, &EmoticonPackage::packagename);
    return found ? found->packageid : 0;
}
const Emoticon* getEmotionCfgById(int64_t packageid, int64_t id) {
    const Emoticon* found = emoticons.find(id);
    return found && found->packageid == packageid ? found : nullptr;
}
std::string getEmotionImgByName(std::string_view packagename, int64_t id) {
    return pictureOf(getEmotionCfgById(getPackageIdByName(packagename), id));
}
std::string getEmotionImgById(int64_t id) { return pictureOf(emoticons.find(id)); }

static std::optional<Wording> wordingOf(int64_t id, bool isNotice) {
    const ChatKind* kind = findChatKind(id);
    const std::string des = kind && kind->isNotice == isNotice ? textOf(*kind) : std::string();
    return des.empty() ? std::nullopt : std::optional(Wording{des});
}
std::optional<Wording> getChatNoticeCfg(int64_t kingdomMsgType) { return wordingOf(kingdomMsgType, true); }
std::optional<Wording> getChatSysCfg(int64_t chatSysMsgType) { return wordingOf(chatSysMsgType, false); }

std::string getMenuName(int operation) {
    const chatConst::Operation* found = chatConst::OpConfig(operation);
    return found ? std::string(found->des) : std::string();
}
}  // namespace chatDesRead
