#include "ui/dialogs/commonPromptBoxNew.h"

#include "ui/viewClass.h"

REGISTER_VIEW(commonPromptBoxNew)
