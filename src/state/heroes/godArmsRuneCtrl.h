#pragma once
#include "state/ctrl.h"
#include "state/heroes/heroltCtrl.h"

/// The runes of the artifacts.
class godArmsRuneCtrl : public Ctrl {
public:
    /// What they give the march that carries that artifact, by gBuffEffect.
    Effects getRuneBuff(int64_t armsId) const { return heroltCtrl::skillsOf({}, {armsId}); }
};
