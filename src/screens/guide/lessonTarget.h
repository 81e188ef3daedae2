#pragma once
#include "engine/scene/node.h"
#include "state/guide/guideCtrl.h"

/// What a step of a lesson points at, as it stands on the screen now.
class LessonTarget {
public:
    LessonTarget() = default;  // nothing: it isn't there
    static LessonTarget of(const GuideStep& step);

    explicit operator bool() const { return node_; }
    engine::Rect seen() const;              // all that one sees of it, and at least the room of a finger
    bool isReached(engine::Vec2 at) const;  // by a touch there, past whatever lies over it
    /// There, or in its middle if something else lies there. False when that can't be reached either.
    bool tap(engine::Vec2 at) const;

private:
    engine::Node* node_ = nullptr;
    int64_t site_ = 0;  // of the city, where it is a building or a free place
};

/// A building's buttons stand over the city.
bool isRingOpen();
