#pragma once
#include <vector>

#include "app/records/ids.h"
#include "state/ctrl.h"

/// The player in the chats: whom he doesn't want to hear.
class chatCtrl : public Ctrl {
public:
    std::vector<Uid> getShieldList() const;
    std::vector<Uid> getAllianceShield() const { return getShieldList(); }
    /// MESSAGE_CHAT_SHIELD_USER, MESSAGE_CHAT_UNSHIELD_USER.
    void shieldUser(Uid uid);
    void unShieldUser(Uid uid);
};
