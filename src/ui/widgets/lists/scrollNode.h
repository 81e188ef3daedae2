#pragma once
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "ui/baseView.h"

/// Makes any node in a list one that can be tapped: drags go to the list, and only what shows in it counts.
class scrollNode : public baseView {
public:
    explicit scrollNode(engine::Body body = engine::Body(engine::create<engine::Node>())) : baseView(std::move(body)) {}
    void setScroll(engine::ScrollView& list) { list_ = &list; }
    /// Whether what stands behind it hears the touch too.
    void setSwallowTouches(bool swallows) { engine::setTouch(node(), swallows ? engine::Touch::Swallow : engine::Touch::Pass); }
    /// A finger that moved farther than 8 points ends as Cancelled.
    void addTouchEventListener(engine::Fn<engine::Node&, engine::Phase> listener);

private:
    engine::WeakRef<engine::ScrollView> list_;
};
