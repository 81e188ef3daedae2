#pragma once
#include <vector>

#include "engine/scene/node.h"

const engine::Node& lookedAt();  // the panel on top; without one, all that is there

/// The words, pictures and buttons that a screen shows. Not a list or a row of it, nor what is meant to lie over the rest.
class InSight {
public:
    static constexpr float widest = 320;
    enum By { Speech, Hand };  // a hand also takes the touches on a button that it hides
    explicit InSight(By by, const engine::Node& screen = lookedAt()) : by_(by) { collect(screen); }
    /// How much of it something there would hide. Words are missed most, and what is faint, as the outer rows of a wheel, less.
    float hiddenBy(const engine::Rect& area) const;

private:
    void collect(const engine::Node& node, float clarity = 1);

    struct Part {
        engine::Rect area;
        float worth;
    };
    std::vector<Part> parts_;
    By by_;
};

/// At which height the adviser, who stands at `figureX` beside her speech, hides neither the target nor much of the rest.
float quietHeight(const engine::Rect& target, float figureX);
