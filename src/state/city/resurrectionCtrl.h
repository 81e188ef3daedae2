#pragma once
#include "app/constdef/errDef.h"
#include "state/ctrl.h"

/// Revival of fallen soldiers, by the tree or the springs. Both are closed.
class resurrectionCtrl : public Ctrl {
public:
    int getResurrectionState() const { return 1; }  // CLOSE
};
class lifeWaterCtrl : public resurrectionCtrl {};
