#pragma once
#include "base/records/chat.h"
#include "state/realm/realm.h"

/// Whom an alliance doesn't want to hear on its board and in its chat. By its aid.
struct BoardShields {
    static constexpr std::string_view name = "allianceShields";
    std::vector<Uid> lords;
    std::vector<int64_t> alliances;
    KEPT(lords, alliances)
};
/// Himself, or his alliance.
bool isSilencedOnBoard(const Realm& realm, int64_t aid, Uid lord);
/// With the right to it he silences any stranger, and whichever ally he outranks.
bool maySilence(const Realm& realm, Uid officer, Uid lord);
/// Needs the right to it. MESSAGE_ALLIACNE_UNLOCK_SHIELD_SUCCESS.
ErrCode operateShieldList(Realm& realm, Uid officer, gAShieldListOperate operation, const ShieldTarget& target);
