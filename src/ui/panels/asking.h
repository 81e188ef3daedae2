#pragma once
#include <memory>
#include <string_view>

#include "engine/object/fn.h"
#include "engine/object/object.h"

class basePanel;
namespace engine {
class Node;
}

/// Asked, not answered yet. It belongs to whoever asks, and hears nothing once that has gone.
class Asking {
public:
    Asking() = default;
    Asking(const Asking&) = delete;
    /// Sends what `request` asks for, unless an answer is still awaited. `answered` hears whether it was accepted, before the messages
    /// that follow from it; a request that nobody answers counts as refused.
    void ask(const engine::Fn<>& request, engine::Fn<bool> answered = {});
    /// The same with the waiting sign over the button that asks, one of the asker's own.
    void askAt(engine::Node& button, const engine::Fn<>& request);
    bool isOpen() const { return question_ != nullptr; }
    /// An answer that is still to come is no longer of interest.
    void forget() { question_.reset(); }

private:
    std::shared_ptr<int> question_;
};

/// Says that text once all that `request` asks for was accepted, wherever the player is by then.
void VeskDTellWhenAccepted(const engine::Fn<>& request, std::string_view textKey);

/// Where the player was when he asked for something. What comes late doesn't open any more once he has left.
class PlaceOfAsking {
public:
    PlaceOfAsking();
    bool isLeft() const;

private:
    bool wasInPanel_;
    engine::WeakRef<basePanel> panel_;
};
