#pragma once
#include "ui/dialogs/commonPromptBox.h"

/// Tells that a newer client is needed.
class commonSystemMsgBox : public commonPromptBox {};
