#pragma once
#include <set>

#include "base/records/seasonalWar.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class atlantisMemberSingle;

/// One of the places for managers.
struct ManagerSlot {
    int index = 1;
    std::optional<CampPlayer> manager;  // none: it is free
    std::set<Uid> shieldUidMap;         // all managers
};

/// A manager with a button to name another one in his place, or to fill a free place.
class atlantisManagerSingle : public baseView {
public:
    static constexpr engine::Size size{320, 260};
    explicit atlantisManagerSingle(engine::Body body = "atlantisManagerSingle");
    void initData(const ManagerSlot& slot);

private:
    void chooseManager() const;

    ManagerSlot slot_;
    atlantisMemberSingle& member_ = widget<atlantisMemberSingle>("CCS_atlantisMemberSingle");
};

/// Only the admin changes managers and flag, and not during the battle; he hears why not.
bool mayChangeTeam();
