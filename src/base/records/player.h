#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "base/records/playerCard.h"
#include "engine/store/kept.h"

/// The player himself.
struct OwnLord {
    Uid uid = 0;
    std::string nickName, avatar;
    int64_t imageId = 1;                 // built-in head
    int level = 1;
    int64_t gold = 0, physical = 0;      // premium currency, stamina
    int64_t partition = 0;               // kingdom
    int64_t sourceKid = 0;               // kingdom of origin, 0 at home
    int64_t totalFc = 0;                 // power
    std::string abbr;                    // alliance tag
    int64_t official = 0;                // royal post, 1 king
    bool isSrcKingWarEnabled = false;    // the home kingdom takes part in the war
    bool hasBindAccountReward = false, receiveBindPhone = false;
};

struct Vip { int level = 0; bool isActivated = false; };

/// Which sets one tap puts on together; 0: none of that kind.
struct Combination {
    int64_t warGemSetId = 0, defendSetId = 0;
    KEPT(warGemSetId, defendSetId)
};

/// Gold, name, level or stamina changed.
struct MESSAGE_LORDINFO_UPDATE_BASE {};
/// The VIP level changed, or whether it is active.
struct MESSAGE_LORDVALUE_VIP {};
/// Another player's record. Every screen hears it and takes only what it asked for itself.
struct MESSAGE_LORDINFO_BY_UID { std::optional<PlayerCard> lord; ErrCode err = 0; ClientData clientData; };
/// A page of a search for players.
struct MESSAGE_ITEM_LORD_SEARCH_BACK { PlayerPage data; };
/// That player betrayed his kingdom.
struct MESSAGE_LORDINFO_ISBETRAYBYUID { bool result = false; };
/// The reward for binding an account may have changed.
struct MESSAGE_LORDINFO_BIND_AWARD {};
/// The sets of a combination changed.
struct MESSAGE_REFRESH_COMBINATION {};
/// Invitations of friends changed.
struct MESSAGE_SERVER_FRIEND_UPDATE_TIP {};

// --- Developers ---

/// The realm granted items.
struct MESSAGE_CHEAT_ADDITEM_SUCCESS {};
/// The test values that are in force, by attribute.
struct MESSAGE_LORDINFO_VIRTUAL_BUFF { std::map<std::string, double> buff; };
