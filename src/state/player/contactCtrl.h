#pragma once
#include <vector>

#include "app/records/playerCard.h"
#include "state/ctrl.h"

/// The player's friends. He has none.
class contactCtrl : public Ctrl {
public:
    std::vector<PlayerCard> getContactList() const { return {}; }
    std::vector<PlayerCard> getRecvInviteMap() const { return {}; }
};
