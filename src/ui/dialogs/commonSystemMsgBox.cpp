#include "app/game/commonView/commonSystemMsgBox.h"

#include "app/game/viewClass.h"

REGISTER_VIEW(commonSystemMsgBox)
