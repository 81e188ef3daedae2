#pragma once
#include <optional>
#include <string>

#include "state/ctrl.h"
#include "state/worldMap/marches/marchRecord.h"

// Allies send carts to each other. The lord whom one of them asks may let troops go with it, a few times a day.

/// Beside a cart's march, under its id.
struct Cart {
    static constexpr std::string_view name = "cart";
    int level = 1;
    Uid guest = 0;  // whom its lord has asked; 0: nobody any more
    KEPT(level, guest)
};

namespace escortErrors {
inline constexpr ErrCode noMoreHelp = 91141;  // today
}

/// An ally's cart is ready and waits for the player's answer, for 10 minutes.
ErrCode inviteToEscort(Realm& realm, Uid ally, Uid guest);
bool isInvitedTo(const Realm& realm, Uid lord, const MarchRecord& march);
/// Why he can't join that march, if it is a cart.
ErrCode checkEscort(const Realm& realm, Uid lord, const MarchRecord& march);

class escortCtrl : public Ctrl {
public:
    /// He has helped as often as he may today.
    bool isReachAssistLimit() const;
    /// Where the player's troops go with a cart, else some ally's cart on its way.
    std::optional<int64_t> getMovingEscort() const;
};

class escortAssistCtrl : public Ctrl {
public:
    /// MESSAGE_SERVER_ESCORT_WATCHTOWER_INVITE_ACCEPTED: now troops can be sent.
    void reqAcceptAssist(Uid uid);
    /// The cart sets out at once.
    void reqRejectAssist(Uid uid);
};

namespace escortDesRead {
inline std::string getCarName(int cartLv) { return "escort_car_" + std::to_string(cartLv); }  // a text key
}  // namespace escortDesRead
