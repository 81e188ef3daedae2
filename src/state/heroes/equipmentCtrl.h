#pragma once
#include "state/ctrl.h"

/// The lord's equipment. Nothing is being forged.
class equipmentCtrl : public Ctrl {
public:
    bool canGetEquipment() const { return false; }
};
