#pragma once
#include "base/records/chat.h"

/// The screen around the live room's bar.
class djDelegate {
public:
    /// False when it may not be said, which the player was told: his text stays in the field.
    virtual bool chatSendOneMessage(ChatWords words) = 0;
    virtual void openPrizeUI() = 0;  // makes room for the gifts under the bar
    virtual void hidePrizeUI() = 0;
    virtual void showKeyboardMask() {}
    virtual void hideKeyboardMask() {}

protected:
    ~djDelegate() = default;
};
