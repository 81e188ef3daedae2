#include "ui/dialogs/commonLimitBox.h"

#include "ui/viewClass.h"

REGISTER_VIEW(commonLimitBox)
