#pragma once
#include <optional>

#include "app/records/alliance.h"
#include "state/ctrl.h"

/// The player's alliance.
class allianceMgr : public Ctrl {
public:
    int64_t getOwnAid() const;  // 0: none
    bool hasJoinAlliance(bool = true) const { return getOwnAid() != 0; }
    std::optional<Alliance> getAllianceInfo() const;
    std::vector<Alliance> getOpenAlliances() const;  // of his kingdom: public, and with room
    void reqJoinAlliance(int64_t aid);               // MESSAGE_ALLIACNE_MEMBER_UPDATE
};
