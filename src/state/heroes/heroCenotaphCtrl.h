#pragma once
#include "state/ctrl.h"

/// The blessing of the fallen heroes. Only a cheat opens it.
struct HeroBlessing {
    static constexpr std::string_view name = "heroBlessing";
    bool isOpen = false;
    KEPT(isOpen)
};

/// MESSAGE_MAINCITYVIEW_UPDATE_MONUMENT_VIEW tells of a change.
class heroCenotaphCtrl : public Ctrl {
public:
    bool isOpenBlessing() const { return player<HeroBlessing>().isOpen; }
};
