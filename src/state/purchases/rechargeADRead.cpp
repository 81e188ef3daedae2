/*
 * Remembers for each screen which advert menu its strip opens, and answers whether a screen has
 * one. The entries are kept with the player and set by the cheat below.
 */
#include "state/purchases/rechargeADRead.h"

#include "state/developer/cheats.h"

struct AdvertStrips {
    static constexpr std::string_view name = "advertStrips";
    std::map<std::string, int> menus;  // by screen
    KEPT(menus)
};

// The presence of an entry decides, not its value: a menu of 0 still counts as an open strip.
std::optional<rechargeADRead::Advert> rechargeADRead::isADOpen(std::string_view screen) {
    const auto& menus = Realm::seen().player<AdvertStrips>().menus;
    const auto found = menus.find(std::string(screen));
    return found == menus.end() ? std::nullopt : std::optional(Advert{.menuID = found->second});
}

static const Cheat advertStrip("advertStrip", "SCREEN [MENU]", "that screen has a strip for an advert; without a menu none",
                               [](Realm& realm, std::string screen, std::optional<int> menu) -> ErrCode {
                                   auto& menus = realm.player<AdvertStrips>().menus;
                                   // Replaces an earlier menu of that screen; erasing one that was
                                   // never set does nothing.
                                   if (menu) menus[screen] = *menu;
                                   else menus.erase(screen);
                                   return Cheat::done;
                               });
