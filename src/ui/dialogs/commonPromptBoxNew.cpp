#include "app/game/commonView/commonPromptBoxNew.h"

#include "app/game/viewClass.h"

REGISTER_VIEW(commonPromptBoxNew)
