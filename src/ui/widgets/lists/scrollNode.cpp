#include "ui/widgets/lists/scrollNode.h"

#include "ui/viewClass.h"

REGISTER_VIEW(scrollNode)

void scrollNode::addTouchEventListener(engine::Fn<engine::Node&, engine::Phase> listener) {
    engine::onTouch(node(), [this, listener = std::move(listener)](engine::Touch& touch, engine::Phase phase) {
        if (phase == engine::Phase::Began && list_.get() && !list_.get()->contains(touch.point)) return false;
        const bool isTap = phase != engine::Phase::Ended || (!touch.dragged() && node().contains(touch.point));
        listener(node(), isTap ? phase : engine::Phase::Cancelled);
        return true;
    });
}
