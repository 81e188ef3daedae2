#pragma once
#include <array>

#include "engine/widget/widgets.h"

// What only few widgets need: slider.attach<SliderLook>().well = "…", before it shows. A copy of the widget has it too.
namespace engine {
template <class Pictures>
struct Look : Behaviour, Pictures {
    using Behaviour::Behaviour;
};
template <class Pictures>
void copyLook(const Node& from, Node& to) {
    if (const auto* look = from.attached<Look<Pictures>>()) static_cast<Pictures&>(to.attach<Look<Pictures>>()) = *look;
}

/// The track that it fills, and the thumb: usual, pressed, without touch. A state without a picture shows the usual one.
struct SliderPictures {
    std::string well = "bar_well";
    std::array<std::string, 3> thumbs{"slider_thumb"};
    bool isPressed = false;
};
using SliderLook = Look<SliderPictures>;

/// What stands over a checked box; and both pictures while it takes no touch, where they differ.
struct CheckBoxPictures {
    std::string mark, disabledBox, disabledMark;
};
using CheckBoxLook = Look<CheckBoxPictures>;

struct EditBoxPictures {
    std::string ground;     // behind the text
    bool isSecret = false;  // a password shows as dots
};
using EditBoxLook = Look<EditBoxPictures>;

/// Hears that a field with a longest text took no more letters.
struct EditBoxLimit : Behaviour {
    using Behaviour::Behaviour;
    Fn<> reached;
};
}  // namespace engine
