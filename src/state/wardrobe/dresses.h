#pragma once
#include <map>
#include <string>

#include "base/constants/dressDef.h"
#include "state/realm/realm.h"

/// What a lord has to wear. The classic looks are everybody's and stand in no list.
struct Wardrobe {
    static constexpr std::string_view name = "wardrobe";
    /// A look is held once, whatever brought it.
    struct Holding {
        int64_t dress = 0, ends = 0;  // the variant that began it, or that made it last for ever: 0
        KEPT(dress, ends)
    };
    std::map<int64_t, Holding> held;      // by sub type
    std::map<std::string, int64_t> worn;  // by gDressType, the sub type
    std::map<std::string, int64_t> own;   // that he wore before one that ends
    KEPT(held, worn, own)
};

/// What a lord wears, by gDressType, as others see it: a dress of dressltCtrl.h; 0: the classic look. About a third of the lords whom the
/// realm plays have dressed up.
int64_t dressOf(const Realm& realm, Uid lord, std::string_view kind);
int64_t classicDress(int kind);  // by gDressType as a number

/// Why the wardrobe refuses.
namespace dressErrors {
inline constexpr ErrCode heldForEver = 92001, notHeld = 92002, notForSale = 92004;
}

/// So many times the variant's lifetime more. Refused for a look that is held for ever.
ErrCode holdDress(Realm& realm, Uid lord, int64_t dress, int64_t times = 1);
/// Puts a look on that is held, or a classic one.
ErrCode wearDress(Realm& realm, Uid lord, int64_t dress);
bool isHeldForEver(const Realm& realm, Uid lord, int64_t dress);
/// Also when it still waits in his bag: he has no use for more of that look, however long it would last.
bool isOwnedForEver(const Realm& realm, Uid lord, int64_t dress);
/// Takes a look away. Who wears it wears again what he wore before, and reads so: true.
bool endDress(Realm& realm, Uid lord, int64_t subType);
