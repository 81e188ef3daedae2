#pragma once
#include <fmt/format.h>

#include "state/ctrl.h"

/// The account behind the player: here each has one city.
class accountExtCtrl : public Ctrl {
public:
    int64_t getAccountPid() const { return realm().uid(); }
    /// By which friends say who invited them.
    std::string getAccountInviteCode() const { return getAccountPid() ? fmt::format("{:x}", getAccountPid()) : ""; }
};
