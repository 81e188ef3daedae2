#pragma once
#include <optional>
#include <vector>

#include "base/records/ids.h"
#include "base/records/serverTime.h"
#include "state/ctrl.h"

/// Heroes of others whom the player holds.
struct HeroJail {
    static constexpr std::string_view name = "heroJail";

    struct Prisoner {
        ItemId hero = 0;
        Uid owner = 0;
        int64_t executeFrom = 0;  // server time
        KEPT(hero, owner, executeFrom)
    };
    std::vector<Prisoner> prisoners;
    KEPT(prisoners)
};

class heroJailCtrl : public Ctrl {
public:
    bool isAnyoneInMyJail() const { return !player<HeroJail>().prisoners.empty(); }
    /// Seconds until the first of them can be executed; none when there is nobody to wait for.
    std::optional<int64_t> isAnyCanExecute() const;
};
