#include "base/records/wardrobe.h"
#include "state/developer/cheats.h"
#include "state/player/titles.h"
#include "state/wardrobe/dresses.h"
#include "state/wardrobe/dressltCtrl.h"

namespace {
/// A variant that lasts is given for so long. For ever: the look, whichever variant it is.
void grant(Realm& realm, int64_t dress, std::optional<int64_t> seconds) {
    Wardrobe::Holding& holding = realm.player<Wardrobe>().held[dressltCtrl::getSubType(dress)];
    holding = {.dress = dress, .ends = seconds ? realm.now() + *seconds : 0};
}
bool isDress(int64_t id) { return dressltCtrl::findDress(id) != nullptr; }

const Cheat give("dress", "DRESS [SECONDS]", "grants a dress for so long, or for ever",
                 [](Realm& realm, int64_t dress, std::optional<int64_t> seconds) -> ErrCode {
                     if (!isDress(dress) || seconds.value_or(1) < 1) return Cheat::misused;
                     grant(realm, dress, seconds);
                     realm.post(MESSAGE_ITEM_CASTLE_DRESS_CHANGE{});
                     return Cheat::done;
                 });
const Cheat take("undress", "DRESS", "ends the holding of a dress", [](Realm& realm, int64_t dress) -> ErrCode {
    if (!isDress(dress)) return Cheat::misused;
    endDress(realm, realm.uid(), dressltCtrl::getSubType(dress));
    return Cheat::done;
});
const Cheat wear("wear", "KIND DRESS",
                 "puts a dress on, granting it if need be: a number of gDressType and the dress's id, 0 for the classic",
                 [](Realm& realm, int kind, int64_t dress) -> ErrCode {
                     if (!dress) dress = classicDress(kind);
                     if (dressltCtrl::getDressKind(dress) != kind) return Cheat::misused;
                     if (wearDress(realm, realm.uid(), dress) == gErrDef::Err_None) return Cheat::done;
                     grant(realm, dress, {});
                     return wearDress(realm, realm.uid(), dress);
                 });
const Cheat title("title", "[king|legend|star|hegemon|gm]", "gives the player that title, or makes him a game master; or takes all",
                  [](Realm& realm, std::optional<std::string> name) -> ErrCode {
                      static const std::map<std::string, bool LordTitles::*> titles = {{"king", &LordTitles::isKing},
                                                                                       {"legend", &LordTitles::isLegendKing},
                                                                                       {"star", &LordTitles::isKingStar},
                                                                                       {"hegemon", &LordTitles::isHegemon},
                                                                                       {"gm", &LordTitles::isGM}};
                      if (name && !titles.contains(*name)) return Cheat::misused;
                      realm.player<LordTitles>() = {};
                      if (name) realm.player<LordTitles>().*titles.at(*name) = true;
                      return Cheat::done;
                  });
}  // namespace
