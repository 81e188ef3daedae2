#include "ui/dialogs/commonSystemMsgBox.h"

#include "ui/viewClass.h"

REGISTER_VIEW(commonSystemMsgBox)
