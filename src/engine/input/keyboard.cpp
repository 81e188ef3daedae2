#include "engine/input/keyboard.h"

namespace engine {
namespace {
std::function<bool()> backHandler;
WeakRef<Node> typingIn;
input::Keyboard keyboard;
}  // namespace

void onBack(std::function<bool()> fn) { backHandler = std::move(fn); }

namespace input {
void back() {
    letGo();  // what he still holds, he no longer means
    if (typingIn.get()) keyboard.pressedElsewhere();
    else if (const auto handler = backHandler) handler();
}
void type(std::string_view text) {
    if (typingIn.get()) keyboard.typed(text);
}
void key(Key key) {
    if (typingIn.get()) keyboard.pressed(key);
}

void giveKeyboard(Node* entry, Keyboard newer) {
    typingIn = entry;
    keyboard = std::move(newer);
}

bool takesTyping() { return typingIn.get(); }

static bool isKeptOpen(const Node& entry, Vec2 press) {
    const auto* kept = entry.attached<KeptOpenBy>();
    const Node* button = kept ? kept->button.get() : nullptr;
    return entry.contains(press) || (button && button->visibleInScene() && button->contains(press));
}

bool closeKeyboardUnlessAt(Vec2 press) {
    const Ref<Node> entry = typingIn.get();
    if (!entry || isKeptOpen(*entry, press)) return false;
    keyboard.pressedElsewhere();
    return true;
}
}  // namespace input
}  // namespace engine
