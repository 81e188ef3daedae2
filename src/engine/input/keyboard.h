#pragma once
#include "engine/input/touch.h"

namespace engine::input {
/// Attached to a text entry: a press on that button leaves it open, as one on the entry itself does.
struct KeptOpenBy : Behaviour {
    using Behaviour::Behaviour;
    WeakRef<Node> button;
};
bool takesTyping();  // a text entry is open
/// Whether a press there closes an open text entry; such a touch does nothing else, unless a control honours it.
bool closeKeyboardUnlessAt(Vec2 press);
/// For a control that was aimed at: the touch counts although it closed a text entry.
void honourPress(const Touch& touch);
}  // namespace engine::input
