#pragma once
#include "app/play.h"

namespace play {
/// What a script has named.
struct Target {
    engine::Node* node = nullptr;
    /// Where on the screen it is touched, when not simply in the node's middle. Whatever lies there in the same screen gets the touch.
    std::optional<engine::Vec2> at;
    /// What the player sees there, and may touch elsewhere too.
    engine::Node* seen = nullptr;
    /// Where the next part of the path is looked for after the node itself, in this order.
    std::vector<engine::Node*> near;

    explicit operator bool() const { return node; }
    engine::Vec2 point() const;
};

/// Targets that are written KIND:WHAT, or by the kind alone. It registers itself, from any source.
struct TargetKind {
    struct Search {
        engine::Node& within;
        std::string_view what;
    };
    /// All that fit, the best first: "#2" takes the second.
    using Find = std::vector<Target> (*)(const Search& search);
    struct Options {
        float patience = 0;  // seconds, for what takes longer to come than others
        /// Moves the camera there, for what has no node of its own in a list.
        void (*bringIntoView)(std::string_view what) = nullptr;
    };
    TargetKind(std::string_view name, Find find, Options options);
    TargetKind(std::string_view name, Find find) : TargetKind(name, find, Options{}) {}
};

Target findTarget(std::string_view path);
/// Waits until the target is visible and `isGood`, and scrolls lists to find and show it. Nothing when that doesn't come about.
Target awaitTarget(std::string_view path, const std::function<bool(const Target&)>& isGood);
/// Whether a press at its point would do what a player expects of it.
bool canBeTouched(const Target& target);
/// Why a player can't see or touch it, in words.
std::string whyOutOfReach(std::string_view path);
}  // namespace play
