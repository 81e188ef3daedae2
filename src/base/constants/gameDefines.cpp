#include "app/constdef/gameDefines.h"

#include "app/constdef/wholeDefineInterface.h"

int GLOBAL_MAINUI_STYLE = gMainUIStype::QUICKSAND;
