/*
 * Defines the header's one extern variable and gives its start value.
 */
#include "base/constants/gameDefines.h"

#include "base/constants/wholeDefineInterface.h"

int GLOBAL_MAINUI_STYLE = gMainUIStype::QUICKSAND;
