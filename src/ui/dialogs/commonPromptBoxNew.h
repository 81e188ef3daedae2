#pragma once
#include "ui/dialogs/commonPromptBox.h"

/// A question for the queue of pop-ups, which goes on when the box closes.
class commonPromptBoxNew : public commonPromptBox {
public:
    commonPromptBoxNew() { isAddToPopManager = true; }
};
