#include "app/game/commonView/commonLimitBox.h"

#include "app/game/viewClass.h"

REGISTER_VIEW(commonLimitBox)
