#pragma once
#include "state/ctrl.h"

/// What waits in the pet centre. Only a cheat sets it.
struct Pets {
    static constexpr std::string_view name = "pets";
    bool canUnlock = false, canAdvance = false;
    int skillTools = 0;
    KEPT(canUnlock, canAdvance, skillTools)
};

/// MESSAGE_MAINCITYVIEW_UPDATE_PET_CENTER_VIEW tells of a change.
class petCtrl : public Ctrl {
public:
    bool getHasCanUnlockPet() const { return player<Pets>().canUnlock; }
    bool getHasCanAdvancePet() const { return player<Pets>().canAdvance; }
    int getCanReceiveSpecialSkillToolNum() const { return player<Pets>().skillTools; }
};
