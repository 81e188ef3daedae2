#pragma once
#include "app/game/commonView/commonPromptBox.h"

/// Tells that a newer client is needed.
class commonSystemMsgBox : public commonPromptBox {};
