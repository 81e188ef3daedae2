#include "state/player/dresses.h"

#include "app/constdef/mapDef.h"
#include "state/chat/chatSkinRead.h"
#include "state/kingdom/cheats.h"
#include "state/kingdom/lords.h"
#include "state/player/titles.h"

namespace {
struct Wardrobe {
    static constexpr std::string_view name = "wornDresses";
    std::map<std::string, int64_t> worn;
    KEPT(worn)
};

/// Every third simulated lord has dressed up for the chat.
template <class Skin>
int64_t seededDress(Uid lord, const std::vector<Skin>& skins) {
    std::vector<int64_t> dresses;
    for (const Skin& skin : skins)
        if (skin.dress) dresses.push_back(skin.dress);
    return dresses.empty() || lord % 3 ? 0 : dresses[size_t(lord / 3) % dresses.size()];
}
int64_t seededDress(Uid lord, std::string_view kind) {
    if (kind == gDressType::CHAT_TEXT_FRAME) return seededDress(lord, chatSkinRead::bubble_cfg());
    if (kind == gDressType::CHAT_AVATAR_FRAME) return seededDress(lord, chatSkinRead::avatarframe_cfg());
    return kind == gDressType::CHAT_AVATAR_CROWN ? seededDress(lord, chatSkinRead::headwear_cfg()) : 0;
}

const Cheat wear("wear", "KIND DRESS", "puts a dress on: a number of gDressType and the dress's id, 0 for none",
                 [](Realm& realm, std::string kind, int64_t dress) -> ErrCode {
                     putOn(realm, realm.uid(), kind, dress);
                     return Cheat::done;
                 });
const Cheat title("title", "[legend|star|hegemon|gm]", "gives the player that title of the wars, or makes him a game master; or takes all",
                  [](Realm& realm, std::optional<std::string> name) -> ErrCode {
                      static const std::map<std::string, bool LordTitles::*> titles = {{"legend", &LordTitles::isLegendKing},
                                                                                       {"star", &LordTitles::isKingStar},
                                                                                       {"hegemon", &LordTitles::isHegemon},
                                                                                       {"gm", &LordTitles::isGM}};
                      if (name && !titles.contains(*name)) return Cheat::misused;
                      realm.player<LordTitles>() = {};
                      if (name) realm.player<LordTitles>().*titles.at(*name) = true;
                      return Cheat::done;
                  });
}  // namespace

int64_t dressOf(const Realm& realm, Uid lord, std::string_view kind) {
    if (isSimulated(lord) && !realm.has<Wardrobe>(lord)) return seededDress(lord, kind);
    const auto& worn = realm.read<Wardrobe>(lord).worn;
    const auto found = worn.find(std::string(kind));
    return found == worn.end() ? 0 : found->second;
}
void putOn(Realm& realm, Uid lord, std::string_view kind, int64_t dress) { realm.of<Wardrobe>(lord).worn[std::string(kind)] = dress; }

bool isKing(const Realm& realm, Uid lord) { return cardOf(realm, lord).official == gKingOfficialType::king; }
