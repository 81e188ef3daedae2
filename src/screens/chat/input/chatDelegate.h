#pragma once
#include <optional>

#include "base/records/chat.h"

namespace engine {
class Node;
}

/// The screen around an input bar and what one chooses from to write: the chat's window, an alliance's message board.
class chatDelegate {
public:
    /// False when it may not be said there, which the player was told: his text stays in the field.
    virtual bool chatSendOneMessage(ChatWords words) = 0;

    // --- What opens under the messages

    virtual void openEmotionUI() {}
    virtual void hideEmotionUI() {}
    virtual void showKeyboardMask() = 0;
    virtual void hideKeyboardMask() = 0;
    virtual void toogleSelectBottomUI(std::optional<bool> /*show*/ = {}) {}  // ready messages; by default the other way round

    /// Bars touches to the messages while something is open.
    virtual engine::Node& maskArea() = 0;

protected:
    ~chatDelegate() = default;
};
